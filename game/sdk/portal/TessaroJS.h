// What a web build asks of the page that it runs in. This build has no page: the few answers are fixed, and requests
// are only logged.
#pragma once

#include "engine/tasks/Task.h"
#include "game/sdk/Language.h"
#include "game/sdk/Platform.h"

#include <functional>
#include <optional>

namespace Tessaro {

class TessaroJS {
public:
    using Text = const std::string&;
    using Callback = std::function<void()>;

    static Platform TSR_GetCurrentPlatform();
    /// English for a language that the game doesn't support.
    static Language TSR_GetLanguage();
    /// The player has a touch screen in place of keyboard and mouse.
    static bool TSR_IsMobile();
    static bool TSR_IsDraft() { return false; }
    static bool TSR_IsIOS() { return false; }

    static void TSR_ReloadPage();
    static void TSR_ShowPromoModal(int idGp, int idYa, Text titleRu, Text titleEn);
    static void TSR_ShowCustomModal(Text text, bool isCanClose);
    static void TSR_ShowCollectionModal(Text nameCollection);
    static void TSR_SetCollectionData(int index, Text nameGame, Text link, Text urlBanner);
    static void TSR_ShowLeaderboard();
    static void TSR_SetLeaderboardData(int index, int number, Text avatarUrl, Text name, Text score, bool isPlayer);
    static void TSR_ShowRequestReview();
    static void TSR_ShowLoginPanel();
    static void TSR_GetCurrencyIconYandex();
    static void TSR_ShowInviteButtonCrazyGames(Text roomId);
    static void TSR_HideInviteButtonCrazyGames();
    static std::string TSR_GetInviteRoomIdCrazyGames();
    static bool TSR_IsInstantJoinCrazyGames();
    static engine::Task<std::optional<std::string>> TSR_GetFlagsYandexAsync();

    // None of these callbacks is ever called.

    static void TSR_ShowInterstitialCrazyGames(Callback /*startAd*/, Callback /*finishAd*/) {}
    static void TSR_ShowRewardedCrazyGames(Callback /*startAd*/, Callback /*finishAd*/) {}
    static void TSR_AddListenerEscapeButton(Callback /*onEscapeButtonPressed*/) {}
};

}  // namespace Tessaro
