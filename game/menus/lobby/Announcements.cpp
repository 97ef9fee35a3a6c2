/*
 * Loads announcement files over HTTP and shows them as banners, daily countdowns or plain titles.
 * The manager hands a base address to its announcements; each downloads its own file, picks the
 * text for the player's language and passes it to Show, which fills the content through
 * RefreshContent. The file is kept, so a language change can fill the content again without a
 * download. One cancellation source per announcement ties the download to Enable, Hide and
 * destruction. CheckFile tests the same format strictly, without showing anything.
 */
#include "game/menus/lobby/Announcements.h"

#include "engine/http/HttpClient.h"
#include "engine/text/TimeText.h"
#include "game/base/inhouse/InstanceSlot.h"
#include "game/config/ConfigJson.h"
#include "game/config/NetworkConfigLoader.h"

namespace Quorvane::Announcements {

using namespace engine;
using namespace std::chrono;

BOOST_DESCRIBE_STRUCT(AnnouncementDictionary, (), (Version, JSONs))

namespace {

/// The union of the fields of all announcement kinds.
struct Record {
    std::string title, text, utcTime;

    bool operator==(const Record&) const = default;
};
BOOST_DESCRIBE_STRUCT(Record, (), (title, text, utcTime))

std::string LanguageKey() { return LocalizationManager::GetText("AnnouncementKey"); }

/// Empty if the file has neither the player's language nor the default one.
std::string Translation(const AnnouncementDictionary& file) {
    // The default is used only if the language is absent. A blank text in the player's language
    // gives an empty result, which hides the announcement for that language.
    auto found = file.JSONs.find(LanguageKey());
    if (found == file.JSONs.end()) found = file.JSONs.find(Announcement::DefaultAnnouncementKey);
    return found == file.JSONs.end() ? "" : std::string(Trim(found->second));
}

/// "18:00" or "18:00:30".
seconds ParseTimeOfDay(const std::string& text) {
    unsigned hour = 0, minute = 0, second = 0;
    int parsed = -1;  // characters, up to the last complete field after the hour
    // For "18:00" the first %n stores 5, the whole length, and the missing seconds stay 0. For
    // "18:00:" it also stores 5, but the length is 6, so the text is refused, as is anything else
    // left over.
    std::sscanf(text.c_str(), "%2u:%2u %n:%2u %n", &hour, &minute, &parsed, &second, &parsed);
    if (parsed != int(text.size()) || hour > 23 || minute > 59 || second > 59) {
        throw JsonValueError(text + " is not a time of day");
    }
    return hours(hour) + minutes(minute) + seconds(second);
}

std::string LocalTimeOfDay(UtcTime time) {
    std::string clock = FormatLocalTime(time, "HH:mm").value_or(FormatTime(time, "HH:mm"));
    if (LanguageKey() == "RU") return clock;
    // stoi stops at the colon, so "13:30" gives 13 and becomes "1:30 PM". Adding 11 before the
    // remainder turns 0 into 12, so "00:05" becomes "12:05 AM".
    const int hour = std::stoi(clock);
    return fmt::format("{}{} {}", (hour + 11) % 12 + 1, clock.substr(2), hour < 12 ? "AM" : "PM");
}

// First() gives the slot itself, so it can be both read and assigned.
constexpr auto& First = InstanceSlot<AnnouncementManager>;

}  // namespace

void CheckFile(const std::string& json, bool isDaily) {
    for (const auto& [language, text] : ReadConfig<AnnouncementDictionary>(json, StrictConfigJson).JSONs) {
        if (IsBlank(text)) continue;  // not shown in this language
        try {
            const auto record = ReadConfig<Record>(text, StrictConfigJson);
            // Only the daily kind needs a time; for the others it is enough that the record can be
            // read.
            if (!isDaily || record == Record()) continue;  // an empty one switches the reminder off
            if (record.utcTime.empty()) throw JsonValueError("utcTime expects a time of day, such as 18:00");
            ParseTimeOfDay(record.utcTime);
        } catch (const JsonError& error) {
            throw JsonValueError(fmt::format("JSONs.{}: {}", language, error.what()));
        }
    }
}

void Announcement::OnCreate() {
    _languageSubscription = LocalizationSubscription::Subscribe(*this, &Announcement::RefreshLanguage);
}

void Announcement::OnDestroy() { _cts.Cancel(); }

void Announcement::Enable(const std::string& address) {
    // A download still running from an earlier call is cancelled first. The new source is needed
    // because a cancelled one stays cancelled.
    _cts.Cancel();
    _cts = {};
    // Exactly one slash joins the two parts: "a/b//" is cut to "a/b" and "/news.json" to
    // "news.json". The min covers a name without other characters, where substr would throw on
    // npos.
    const std::string folder = address.substr(0, address.find_last_not_of("/\\") + 1);
    const std::string file = _fileName.substr(std::min(_fileName.find_first_not_of("/\\"), _fileName.size()));
    Load(folder + "/" + file, _cts.Token()).Forget();
}

// The url and the token are taken by value, because the coroutine outlives the call in Enable that
// starts it.
Task<> Announcement::Load(std::string url, CancellationToken cancellation) {
    HttpRequest request;
    request.url = url;
    const HttpResponse response = co_await HttpClient::Send(std::move(request), cancellation);
    // An answer that arrives after Hide, OnDestroy or a newer Enable must not show anything.
    cancellation.ThrowIfCancelled();
    if (!response.Succeeded()) co_return Log::Warning("[Announcement] {} was not loaded: {}", url, response.error);

    try {
        const auto file = ReadConfig<AnnouncementDictionary>(response.body);
        const std::string json = Translation(file);
        // A version that was already handled is not shown again, unless the file carries
        // UnlimShowVersion.
        if (json.empty() || (file.Version != UnlimShowVersion && file.Version == _showVersion)) co_return;
        _translations = file;
        Show(json);
        // Noted only after Show has returned, so a text that fails to parse is tried again at the
        // next Enable.
        _showVersion = file.Version;
    } catch (const JsonError&) {
        Log::Warning("[Announcement] Error parse {}", url);
    }
}

void Announcement::Show(const std::string& json) {
    // The content goes first: if the record cannot be read, this throws and the object is not
    // switched on.
    RefreshContent(json);
    _mainObject->SetActive(true);
}

void Announcement::Hide() {
    _cts.Cancel();
    StopAllRoutines();
    if (_mainObject) _mainObject->SetActive(false);
}

void Announcement::RefreshLanguage() {
    try {
        // Only the texts change here, so a hidden announcement stays hidden.
        if (const std::string json = Translation(_translations); !json.empty()) RefreshContent(json);
    } catch (const JsonError&) {  // a broken translation must not keep the rest of the game in the old language
        Log::Warning("[Announcement] Error parse {}", _fileName);
    }
}

// The kinds

void AnnouncementBanner::RefreshContent(const std::string& json) {
    const auto banner = ReadConfig<Record>(json);
    _header->SetText(banner.title);
    _text->SetText(banner.text);
}

void AnnouncementDaily::Show(const std::string& json) {
    const UtcTime now = Time::Utc();
    UtcTime target = floor<days>(now) + ParseTimeOfDay(ReadConfig<Record>(json).utcTime);
    // A time already past today means tomorrow: at 23:30, a target of 00:10 moves a day on and is
    // 40 minutes away. An empty time has already thrown above, before anything is shown.
    if (target < now) target += days(1);
    // The countdown shows minutes and seconds only, so a full hour left would read 00:00.
    if (target - now > 59min) return;

    // Set before the base Show, whose RefreshContent writes this time into the text.
    _targetDateUtc = target;
    Announcement::Show(json);
    // Without this, a second Show would leave two countdowns writing to the same label.
    StopAllRoutines();
    StartRoutine(CountDown());
}

void AnnouncementDaily::RefreshContent(const std::string& json) {
    constexpr std::string_view token = "{time}";
    auto daily = ReadConfig<Record>(json);
    // Replaces each token in turn; the loop ends because a clock text never contains the token.
    for (size_t at; (at = daily.text.find(token)) != std::string::npos;) {
        daily.text.replace(at, token.size(), LocalTimeOfDay(_targetDateUtc));
    }
    _header->SetText(daily.title);
    _text->SetText(daily.text);
}

Routine AnnouncementDaily::CountDown() {
    while (true) {
        // Worked out from the clock on each pass, so late wake-ups do not add up. 125 seconds read
        // 02:05, and a target already past counts as 0 and ends the routine.
        const auto left = std::max(floor<seconds>(_targetDateUtc - Time::Utc()), 0s).count();
        _timerText->SetText(fmt::format("{:02}:{:02}", left / 60 % 60, left % 60));
        if (left == 0) co_return;
        co_yield RoutineWait::RealSeconds(1);
    }
}

void AnnouncementTimer::RefreshContent(const std::string& json) { _text->SetText(ReadConfig<Record>(json).title); }

// The manager

Ref<AnnouncementManager> AnnouncementManager::Instance() { return First(); }

void AnnouncementManager::OnCreate() {
    // The first manager stays; a later one destroys itself without taking the slot.
    if (First()) return Object().Destroy();
    First() = this;
}

void AnnouncementManager::Enable() {
    const std::string& address = NetworkConfigLoader::MainConfigsAddress();
    if (IsBlank(address)) return Log::Error("AnnouncementManager.Enable - Address is null");
    for (const auto& announcement : _announcements) announcement->Enable(address);
}

void AnnouncementManager::Hide() {
    for (const auto& announcement : _announcements) announcement->Hide();
}

void AnnouncementMonoTrigger::OnStart() {
    // Announcements are loaded when the trigger starts and hidden when it is destroyed. Without a
    // manager both do nothing.
    if (First()) First()->Enable();
}

void AnnouncementMonoTrigger::OnDestroy() {
    if (First()) First()->Hide();
}

}  // namespace Quorvane::Announcements
