/*
 * Answers the calls meant for a web page without one. Platform, language and device type come from
 * TessaroInit and the device profile; the other functions here log the name of the request, drop
 * its arguments and, where a result is due, return a fixed one. Callers can therefore run
 * unchanged, but must not expect an effect.
 */
#include "game/sdk/portal/TessaroJS.h"

#include "engine/core/Log.h"
#include "engine/device/DeviceProfile.h"
#include "engine/text/EnumNames.h"
#include "game/sdk/TessaroInit.h"

using engine::DeviceProfile;

namespace Tessaro {

namespace {

// The text is passed as an argument and not as the format, so braces in it would be printed as
// they are.
void Note(const char* wish) { engine::Log::Warning("{}", wish); }

}  // namespace

// Needs the instance of TessaroInit, so it must not be called before that exists.
Platform TessaroJS::TSR_GetCurrentPlatform() { return TessaroInit::Instance()->Platform(); }
Language TessaroJS::TSR_GetLanguage() {
    // The device's language is matched by name against the enum, and a name that it lacks gives
    // English.
    return engine::ParseEnum<Language>(DeviceProfile::Current().language).value_or(Language::English);
}
bool TessaroJS::TSR_IsMobile() { return DeviceProfile::Current().IsPhone(); }

void TessaroJS::TSR_ReloadPage() { Note("TSR_ReloadPageExtern"); }
void TessaroJS::TSR_ShowPromoModal(int, int, Text, Text) { Note("TSR_ShowPromoGameModalExtern"); }
void TessaroJS::TSR_ShowCustomModal(Text, bool) { Note("TSR_ShowCustomModalExtern"); }
void TessaroJS::TSR_ShowCollectionModal(Text) { Note("TSR_ShowCollectionModalExtern"); }
void TessaroJS::TSR_SetCollectionData(int, Text, Text, Text) { Note("TSR_SetCollectionDataExtern"); }
void TessaroJS::TSR_ShowLeaderboard() { Note("TSR_ShowLeaderboardExtern"); }
void TessaroJS::TSR_SetLeaderboardData(int, int, Text, Text, Text, bool) { Note("TSR_SetLeaderboardDataExtern"); }
void TessaroJS::TSR_ShowRequestReview() { Note("TSR_ShowRequestReviewExtern"); }
void TessaroJS::TSR_ShowLoginPanel() { Note("TSR_ShowLoginPanelExtern"); }
void TessaroJS::TSR_GetCurrencyIconYandex() { Note("TSR_GetCurrencyIconYandexExtern"); }
void TessaroJS::TSR_ShowInviteButtonCrazyGames(Text) { Note("TSR_ShowInviteButtonCrazyGamesExtern"); }
void TessaroJS::TSR_HideInviteButtonCrazyGames() { Note("TSR_HideInviteButtonCrazyGamesExtern"); }

std::string TessaroJS::TSR_GetInviteRoomIdCrazyGames() {
    Note("TSR_GetInviteRoomIdCrazyGamesExtern: 123");
    return "123";
}
bool TessaroJS::TSR_IsInstantJoinCrazyGames() {
    Note("TSR_IsInstantJoinCrazyGamesExtern: false");
    return false;
}
engine::Task<std::optional<std::string>> TessaroJS::TSR_GetFlagsYandexAsync() {
    Note("TSR_GetFlagsYandexAsync");
    // Completes without waiting, and the empty result tells the caller that there are no flags.
    co_return std::nullopt;
}

}  // namespace Tessaro
