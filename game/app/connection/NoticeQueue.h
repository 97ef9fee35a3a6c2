// Queues short notices while the load screen is up or no toast exists yet.
#pragma once

#include "game/app/connection/AppNotice.h"

namespace Project::App {

class NoticeQueue {
public:
    /// Beyond this, the oldest are dropped.
    static constexpr size_t Limit = 4;

    /// `text` is called at display time, so it uses the current language.
    static void Send(std::function<std::string()> text);
    /// Leaves it to the next Flush. For news that may also take the player elsewhere: a toast would go with the scene.
    static void Add(std::function<std::string()> text);
    /// `value` is formatted into the text.
    static void Send(AppNotice notice, int value = 0);
    /// Once per frame, after the app's flow.
    static void Flush();
};

}  // namespace Project::App
