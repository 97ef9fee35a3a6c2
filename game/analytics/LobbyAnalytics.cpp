/*
 * Turns what happens in the lobby into RAnalytics events. LobbyEntered starts a new visit in the
 * shared AnalyticsContext before it reports, and a lost server connection is marked there as well.
 * The shop methods look up a row in ShopTabs, so opening and closing a page always use a matching
 * pair of events. ShopOpened also reports to AppMetrica, which has its own names for the source.
 * The remaining methods hold no state and pass their arguments on, with blank or too small ones
 * replaced.
 */
#include "game/analytics/LobbyAnalytics.h"

#include "engine/text/Unicode.h"
#include "game/analytics/collector/AnalyticsContext.h"
#include "game/analytics/collector/RAnalytics.h"
#include "game/analytics/outside/AppMetricaEvents.h"
#include "game/analytics/probes/MemoryProbe.h"

namespace Project::Scripts::Analytics::Facades {

namespace {

using Event = RAnalyticsEventName;
using Category = AnalyticsCategories;
using OpenSource = LobbyAnalytics::LobbyOpenSource;
using std::to_string;

// One row ties a page to its pair of events, their shared category and the name used for
// AppMetrica.
struct ShopTab {
    ShopPage page;
    Event opened;
    Event closed;
    AnalyticsCategory category;
    const char* productName;
};

// A shop page that has no row here is logged and not reported, so a new page needs a row with both
// of its events.
constexpr ShopTab ShopTabs[] = {
    {ShopPage::Weapons, Event::LobbyShopWeapon, Event::LobbyShopWeaponClosed, Category::LobbyShopWeapon, "weapon"},
    {ShopPage::Currency, Event::LobbyShopCurrency, Event::LobbyShopCurrencyClosed, Category::LobbyShopCurrency,
     "currency"},
    {ShopPage::CharacterSkins, Event::LobbyShopCharacter, Event::LobbyShopCharacterClosed, Category::LobbyShopCharacter,
     "character"},
};

// Returns a pointer into the constant table, valid for the whole run, or null after logging an
// unsupported page, so callers must check it. The caller argument only labels the log line.
const ShopTab* FindTab(ShopPage page, const char* caller) {
    auto tab = std::ranges::find(ShopTabs, page, &ShopTab::page);
    if (tab != std::end(ShopTabs)) return tab;
    engine::Log::Error("[LobbyAnalytics] {}: Unsupported shop page: {}.", caller, page);
    return nullptr;
}

const char* ToWire(OpenSource source) {
    switch (source) {
        case OpenSource::Ui: return "ui";
        case OpenSource::Scene: return "scene";
        case OpenSource::Auto: return "auto";
        default: return "unknown";
    }
}

// Only Ui and Scene have names of their own in AppMetrica; Auto and Unknown go on to ToWire and
// give "auto" and "unknown".
const char* ToAppMetricaSource(OpenSource source) {
    switch (source) {
        case OpenSource::Ui: return "button";
        case OpenSource::Scene: return "lobby_object";
        default: return ToWire(source);
    }
}

const char* NameChangeResultToWire(std::optional<NicknameChangeResult> result) {
    if (!result) return "closed";
    switch (*result) {
        case NicknameChangeResult::Changed: return "changed";
        case NicknameChangeResult::Taken: return "taken_on_save";
        case NicknameChangeResult::NetworkError: return "network";
        case NicknameChangeResult::ServerError: return "server";
        case NicknameChangeResult::Rejected: return "rejected";
    }
    // The switch has no default, so the compiler can warn when a new enumerator lacks a case; this
    // line covers a value outside the enum.
    return "unknown";
}

void TrackMatchSelected(Event name, const AnalyticsCategory& category, GameModeType gameMode) {
    RAnalytics::Track(name, category, {.gameMode = AnalyticsGameModes::ToWire(gameMode)});
}

}  // namespace

void LobbyAnalytics::LobbyEntered() {
    // The visit starts first, so that the entry source read next and the event itself belong to
    // the new visit.
    AnalyticsContext::BeginLobbyVisit();
    AnalyticsProperties properties{{"entry_source", AnalyticsContext::Instance().lobbyEntrySource}};
    MemoryProbe::AddSnapshot(properties, Event::LobbyVisited);
    MemoryProbe::AddArchitecture(properties);
    MemoryProbe::AddRenderSettings(properties);
    RAnalytics::Track(Event::LobbyVisited, Category::LobbyLifecycle, {.properties = std::move(properties)});
}

void LobbyAnalytics::GameServerDisconnected(Text serverId, int64_t uptimeMs, Text disconnectEvent, Text reason,
                                            const AnalyticsProperties& properties) {
    AnalyticsContext::MarkDisconnectedOutsideMatch();
    AnalyticsProperties all{{"disconnect_event", disconnectEvent},
                            {"disconnect_reason", reason},
                            {"net", AnalyticsContext::Reachability()}};
    // The caller's properties are copied last, so they win over the three above if a name is the
    // same.
    for (auto& [name, value] : properties) all[name] = value;
    RAnalytics::Track(Event::LobbyGameServerDisconnected, Category::LobbyGameServer,
                      {.error = AnalyticsErrorCode::GameServerConnectionLost,
                       .durationMs = uptimeMs,
                       .serverId = serverId,
                       .properties = std::move(all)});
}

void LobbyAnalytics::ShopOpened(ShopPage page, LobbyOpenSource source) {
    const ShopTab* tab = FindTab(page, "ShopOpened");
    if (!tab) return;
    RAnalytics::Track(tab->opened, tab->category, {.properties = {{"open_source", ToWire(source)}}});
    // AppMetrica gets the source nested under the product name: a Weapons page opened through Ui
    // is sent as "weapon" holding the source "button".
    engine::Json attributes;
    attributes["source"] = ToAppMetricaSource(source);
    AppMetricaEvents::Send(AppMetricaEventName::ShopOpen, AppMetricaEvents::Under(tab->productName, attributes));
}

void LobbyAnalytics::ShopClosed(ShopPage page) {
    if (const ShopTab* tab = FindTab(page, "ShopClosed")) RAnalytics::Track(tab->closed, tab->category);
}

void LobbyAnalytics::RewardSkinsOpened(LobbyOpenSource source) {
    RAnalytics::Track(Event::LobbyRewardSkins, Category::LobbyRewardSkins,
                      {.properties = {{"open_source", ToWire(source)}}});
}

void LobbyAnalytics::RewardSkinsClosed() {
    RAnalytics::Track(Event::LobbyRewardSkinsClosed, Category::LobbyRewardSkins);
}

void LobbyAnalytics::MatchSelectionOpened() {
    RAnalytics::Track(Event::LobbyMatchSelection, Category::LobbyMatchSelection);
}

void LobbyAnalytics::MatchSelected(GameModeType gameMode) {
    // Each selectable mode has its own event and category. None and Lobby are known modes that
    // can't be chosen as a match, and default catches a mode without a case; both only log an
    // error.
    switch (gameMode) {
        case GameModeType::Deathmatch:
            return TrackMatchSelected(Event::LobbyMatchDeathmatch, Category::LobbyMatchDeathmatch, gameMode);
        case GameModeType::Game1vs1: return TrackMatchSelected(Event::LobbyMatch1x1, Category::LobbyMatch1x1, gameMode);
        case GameModeType::Polygon:
            return TrackMatchSelected(Event::LobbyMatchPolygon, Category::LobbyMatchPolygon, gameMode);
        case GameModeType::None:
        case GameModeType::Lobby:
            return engine::Log::Error("[LobbyAnalytics] MatchSelected: {} is not a selectable match.", gameMode);
        default: return engine::Log::Error("[LobbyAnalytics] MatchSelected: Unsupported game mode: {}.", gameMode);
    }
}

void LobbyAnalytics::NameChangeFinished(std::optional<NicknameChangeResult> lastSave, bool sawTaken,
                                        int32_t changesLeftAtOpen, int64_t durationMs) {
    // A negative number of changes left is sent as zero, so -1 becomes "0" while 2 stays "2".
    RAnalytics::Track(Event::LobbyNameChange, Category::LobbyNameChange,
                      {.durationMs = durationMs,
                       .properties = {{"result", NameChangeResultToWire(lastSave)},
                                      {"saw_taken", AnalyticsFlag(sawTaken)},
                                      {"changes_left", to_string(std::max(changesLeftAtOpen, 0))}}});
}

void LobbyAnalytics::FriendsPartyOpened() { RAnalytics::Track(Event::LobbyFriendsParty, Category::LobbyFriendsParty); }

void LobbyAnalytics::PartyJoined() { RAnalytics::Track(Event::LobbyPartyJoined, Category::LobbyPartyJoined); }

void LobbyAnalytics::FriendRequestSent() { RAnalytics::Track(Event::LobbyFriendRequest, Category::LobbyFriendRequest); }

void LobbyAnalytics::FriendInviteSent(Text source, int32_t partySize, Text invitationId) {
    // A blank source becomes "unknown", and the party size is at least 1, since the sender belongs
    // to the party: 0 is sent as "1".
    RAnalytics::Track(Event::FriendInviteSent, Category::LobbyPartyInvite,
                      {.properties = {{"source", engine::IsBlank(source) ? "unknown" : source},
                                      {"party_size", to_string(std::max(partySize, 1))},
                                      {"invitation_id", invitationId}}});
}

void LobbyAnalytics::FriendJoinedParty(int32_t partySize, Text invitationId) {
    RAnalytics::Track(
        Event::FriendJoinedParty, Category::LobbyFriendJoinedParty,
        {.properties = {{"party_size", to_string(std::max(partySize, 1))}, {"invitation_id", invitationId}}});
}

}  // namespace Project::Scripts::Analytics::Facades
