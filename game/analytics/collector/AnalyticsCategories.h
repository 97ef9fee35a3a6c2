// An event's categories, from broad to narrow.
#pragma once

#include <string_view>

// A plain aggregate, filled in order from c1 to c3. The views own no text, so whatever they point
// to must outlive the category; the constants below use literals, which last as long as the
// program.
struct AnalyticsCategory {
    std::string_view c1;
    std::string_view c2;
    std::string_view c3 = "";  ///< empty if two levels suffice
};

/// For "time", the third level is the scope being timed.
struct AnalyticsCategories {
    // Static constexpr members are implicitly inline, so these constants need no definition in a
    // .cpp file.
    static constexpr AnalyticsCategory StartupConfig{"startup", "config"};
    static constexpr AnalyticsCategory StartupTiming{"startup", "timing"};
    static constexpr AnalyticsCategory StartupAuth{"startup", "auth"};
    // "game_server" is also a second level under "match" and "lobby", so it identifies a category
    // only together with the first level.
    static constexpr AnalyticsCategory StartupGameServer{"startup", "game_server"};
    static constexpr AnalyticsCategory StartupConnection{"startup", "connection"};
    static constexpr AnalyticsCategory StartupContent{"startup", "content"};

    static constexpr AnalyticsCategory NodeLifecycle{"node", "lifecycle"};
    static constexpr AnalyticsCategory NodeSeat{"node", "seat"};

    // Here "connection" is the first level; in StartupConnection it is the second. A search for
    // the word on one level misses the other.
    static constexpr AnalyticsCategory ConnectionProblem{"connection", "problem"};

    static constexpr AnalyticsCategory SessionEnd{"session", "end"};
    static constexpr AnalyticsCategory SessionLifecycle{"session", "lifecycle"};
    static constexpr AnalyticsCategory SessionMemory{"session", "memory"};

    static constexpr AnalyticsCategory SaveDelivery{"save", "delivery"};

    static constexpr AnalyticsCategory ChatLifecycle{"chat", "lifecycle"};

    static constexpr AnalyticsCategory NetworkRelay{"network", "relay"};

    static constexpr AnalyticsCategory SdkInitializationSteps{"sdk", "initialization_steps"};
    static constexpr AnalyticsCategory SdkFirebase{"sdk", "firebase"};

    // The middle level is "authentication", which the constant's name leaves out.
    static constexpr AnalyticsCategory PlayServicesGoogleId{"play_services", "authentication", "google_id"};

    static constexpr AnalyticsCategory MatchRoom{"match", "room"};
    static constexpr AnalyticsCategory MatchGameServer{"match", "game_server"};
    static constexpr AnalyticsCategory MatchLifecycle{"match", "lifecycle"};
    // Separate from TimeStepMatchConnect, which files the time steps of connecting under "time".
    static constexpr AnalyticsCategory MatchConnectFlow{"match", "connect_flow"};
    static constexpr AnalyticsCategory MatchPreMatch{"match", "pre_match"};
    static constexpr AnalyticsCategory MatchWeaponsChanged{"match", "weapons", "changed"};
    // Deaths and kills share "match" and "player"; the third level alone tells them apart.
    static constexpr AnalyticsCategory MatchPlayerDied{"match", "player", "died"};
    static constexpr AnalyticsCategory MatchPlayerKilled{"match", "player", "killed"};
    static constexpr AnalyticsCategory MatchReward{"match", "reward"};
    static constexpr AnalyticsCategory MatchPostMatch{"match", "post_match"};
    static constexpr AnalyticsCategory MatchFirstAction{"match", "first_action"};
    static constexpr AnalyticsCategory MatchRematch{"match", "rematch"};

    // TimeAnalytics.cpp pairs each of these six with a scope. Timing another scope takes a
    // constant here and a row in that table; without the row, TimeStep drops the call.
    static constexpr AnalyticsCategory TimeStepSession{"time", "step", "session"};
    static constexpr AnalyticsCategory TimeStepLobby{"time", "step", "lobby"};
    static constexpr AnalyticsCategory TimeStepMatchConnect{"time", "step", "match_connect"};
    static constexpr AnalyticsCategory TimeStepPreMatch{"time", "step", "pre_match"};
    static constexpr AnalyticsCategory TimeStepMapLoad{"time", "step", "map_load"};
    static constexpr AnalyticsCategory TimeStepMatch{"time", "step", "match"};

    static constexpr AnalyticsCategory LobbyLifecycle{"lobby", "lifecycle"};
    static constexpr AnalyticsCategory LobbyGameServer{"lobby", "game_server"};
    static constexpr AnalyticsCategory LobbyShopWeapon{"lobby", "shop", "weapon"};
    static constexpr AnalyticsCategory LobbyShopCharacter{"lobby", "shop", "character"};
    static constexpr AnalyticsCategory LobbyShopCurrency{"lobby", "shop", "currency"};
    // Under "lobby", the second level "match" covers choosing a match; a first level of "match"
    // covers the match itself.
    static constexpr AnalyticsCategory LobbyMatchSelection{"lobby", "match", "selection"};
    static constexpr AnalyticsCategory LobbyMatchDeathmatch{"lobby", "match", "deathmatch"};
    static constexpr AnalyticsCategory LobbyMatch1x1{"lobby", "match", "1x1"};
    static constexpr AnalyticsCategory LobbyMatchPolygon{"lobby", "match", "polygon"};
    // "friends_party" is a second level of its own, so a filter on "lobby" and "party" does not
    // include it.
    static constexpr AnalyticsCategory LobbyFriendsParty{"lobby", "friends_party"};
    static constexpr AnalyticsCategory LobbyPartyJoined{"lobby", "party", "joined"};
    static constexpr AnalyticsCategory LobbyPartyInvite{"lobby", "party", "invite"};
    // Filed under "party", although the name begins with Friend; LobbyFriendRequest is the one
    // under "friend".
    static constexpr AnalyticsCategory LobbyFriendJoinedParty{"lobby", "party", "friend_joined"};
    static constexpr AnalyticsCategory LobbyFriendRequest{"lobby", "friend", "request"};
    // Plural "skins" here, singular "skin" in FirstRewardSkin. The strings are separate values, so
    // take care to match the spelling in queries.
    static constexpr AnalyticsCategory LobbyRewardSkins{"lobby", "reward", "skins"};
    static constexpr AnalyticsCategory LobbyNameChange{"lobby", "name_change"};

    static constexpr AnalyticsCategory FirstGameStart{"first", "game", "start"};
    static constexpr AnalyticsCategory FirstMatchStart{"first", "match", "start"};
    static constexpr AnalyticsCategory FirstMatchFinish{"first", "match", "finish"};
    static constexpr AnalyticsCategory FirstShopOpen{"first", "shop", "open"};
    // Stops at two levels, unlike the other "first" categories, so its c3 is empty.
    static constexpr AnalyticsCategory FirstPurchase{"first", "purchase"};
    static constexpr AnalyticsCategory FirstRewardSkin{"first", "reward", "skin"};
    // Spawn and shot sit beside start and finish under "first" and "match", so a filter on those
    // two levels returns all four.
    static constexpr AnalyticsCategory FirstSpawn{"first", "match", "spawn"};
    static constexpr AnalyticsCategory FirstShot{"first", "match", "shot"};

    static constexpr AnalyticsCategory NewcomerCurrency{"newcomer", "currency", "granted"};

    // As a first level, "purchase" does not cover FirstPurchase, which has it as the second.
    static constexpr AnalyticsCategory PurchaseSimple{"purchase", "simple"};

    static constexpr AnalyticsCategory AdRewarded{"ad", "rewarded"};
    static constexpr AnalyticsCategory AdInterstitial{"ad", "interstitial"};
    static constexpr AnalyticsCategory AdRevenue{"ad", "revenue"};

    // The second level tells a required update from an optional one.
    static constexpr AnalyticsCategory AppUpdateRequired{"app_update", "required"};
    static constexpr AnalyticsCategory AppUpdateOptional{"app_update", "optional"};

    static constexpr AnalyticsCategory ControlsLayout{"controls", "layout"};

    // The default category of the Track helper in TutorialAnalytics.cpp, so a new tutorial event
    // lands here unless it names another.
    static constexpr AnalyticsCategory TutorialLifecycle{"tutorial", "lifecycle"};
    // Given to completed steps; starting a step sends no event.
    static constexpr AnalyticsCategory TutorialStep{"tutorial", "step"};

    static constexpr AnalyticsCategory TestWindowUnlock{"test_window", "unlock"};
};
