/*
 * Keeps functions that build notice texts in one process-wide queue and hands them to Notification
 * once it is available and the load screen is out of the way.
 */
#include "game/app/connection/NoticeQueue.h"

#include "game/app/AppLayer.h"
#include "game/app/ClientApp.h"
#include "game/app/connection/ConnectionTexts.h"
#include "game/localisation/LocalizationManager.h"
#include "game/ui/Notification.h"

namespace Project::App {

namespace {

std::deque<std::function<std::string()>>& Pending() {
    static auto& pending = *new std::deque<std::function<std::string()>>;
    return pending;
}

}  // namespace

void NoticeQueue::Add(std::function<std::string()> text) {
    Pending().push_back(std::move(text));
    if (Pending().size() > Limit) Pending().pop_front();
}

void NoticeQueue::Send(std::function<std::string()> text) {
    Add(std::move(text));
    Flush();
}

void NoticeQueue::Send(AppNotice notice, int value) {
    Send([notice, value] { return LocalizationManager::GetText(ConnectionTexts::NoticeKey(notice), value); });
}

void NoticeQueue::Flush() {
    if (Pending().empty() || !Notification::IsAvailable()) return;
    const auto app = ClientApp::App();
    if (app && app->loading->Visible()) return;
    // The queue is emptied before the first notice goes out, so one added during the sending waits
    // for the next Flush and cannot disturb this loop.
    for (auto& text : std::exchange(Pending(), {})) Notification::Send(std::move(text));
}

}  // namespace Project::App
