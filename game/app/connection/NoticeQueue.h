// The short notices that wait until the player can see them: while the load screen is up, or before there is a toast.
#pragma once

#include "game/app/connection/AppNotice.h"

namespace Project::App {

class NoticeQueue {
public:
    /// Older ones than these are dropped.
    static constexpr size_t Limit = 4;

    /// The function is asked when the notice is shown, so that it comes in the language of that moment.
    static void Send(std::function<std::string()> text);
    /// The number takes its place in the text.
    static void Send(AppNotice notice, int value = 0);
    /// Once per frame.
    static void Flush();
};

}  // namespace Project::App
