// The keys of the tutorial's texts.
#pragma once

#include "game/localisation/LocalizationManager.h"

// Names the tutorial's texts by their localisation keys and looks them up. A text that must follow
// a language change is passed around as a Translate, which is called again whenever the text is
// needed, and not as a finished string. Get hands the key and the values for the text to
// LocalizationManager and returns the result. The strings have to match the keys in the
// localisation data, so changing one here means changing it there too.
struct TutorialTexts {
    using Key = const char*;
    /// Returns a text in the current language.
    using Translate = std::function<std::string()>;

    // The note behind a key names the values its text takes, in the order in which they are
    // passed. For this one the card passes the step number, then the number of its bars.
    static constexpr Key Header = "FST_HEADER";       ///< step number, step count
    static constexpr Key StepDone = "FST_STEP_DONE";  ///< the same
    static constexpr Key Ok = "FST_OK";

    static constexpr Key MoveTitle = "FST_MOVE_TITLE";
    static constexpr Key MoveMobile = "FST_MOVE_SUB_MOBILE";
    static constexpr Key MovePc = "FST_MOVE_SUB_PC";  ///< the keys' names
    static constexpr Key MoveDone = "FST_MOVE_DONE";

    static constexpr Key AimTitle = "FST_AIM_TITLE";
    static constexpr Key AimMobile = "FST_AIM_SUB_MOBILE";
    static constexpr Key AimPc = "FST_AIM_SUB_PC";
    static constexpr Key AimAuto = "FST_AIM_SUB_AUTO";
    static constexpr Key AimFireMobile = "FST_AIM_SUB_FIRE_MOBILE";
    static constexpr Key AimFirePc = "FST_AIM_SUB_FIRE_PC";
    static constexpr Key AimDone = "FST_AIM_DONE";

    static constexpr Key GrenadeTitle = "FST_GRENADE_TITLE";
    static constexpr Key GrenadeTakeMobile = "FST_GRENADE_TAKE_MOBILE";
    static constexpr Key GrenadeTakePc = "FST_GRENADE_TAKE_PC";  ///< the key's name
    static constexpr Key GrenadeBullets = "FST_GRENADE_BULLETS";
    static constexpr Key GrenadeThrowTitle = "FST_GRENADE_THROW_TITLE";
    static constexpr Key GrenadeAgainTitle = "FST_GRENADE_AGAIN_TITLE";
    static constexpr Key GrenadeThrowMobile = "FST_GRENADE_THROW_MOBILE";
    static constexpr Key GrenadeThrowPc = "FST_GRENADE_THROW_PC";
    static constexpr Key GrenadeToast = "FST_GRENADE_TOAST";
    static constexpr Key GrenadeDone = "FST_GRENADE_DONE";

    static constexpr Key RunnersTitle = "FST_RUNNERS_TITLE";
    static constexpr Key RunnersLeft = "FST_RUNNERS_LEFT";  ///< their number
    static constexpr Key RunnersDone = "FST_RUNNERS_DONE";

    static constexpr Key ResultTitle = "FST_RESULT_TITLE";
    static constexpr Key WelcomeTitle = "FST_WELCOME_TITLE";
    static constexpr Key SkinName = "FST_SKIN_NAME";  ///< the skin's name

    template <class... Tokens>
    static std::string Get(std::string_view key, const Tokens&... tokens) {
        return LocalizationManager::GetText(key, tokens...);
    }
};
