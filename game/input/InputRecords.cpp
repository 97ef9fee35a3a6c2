/*
 * Turns each input record into labelled text, built from the inside out: records that hold buttons
 * call InputButton's ToString, flags go through FlagText and vectors through TextOf. A button's
 * text has no line break, so it can stand after a label, while the larger records end each line
 * with one, so that their texts can be joined without a separator.
 */
#include "game/input/InputRecords.h"

#include "engine/text/Names.h"

#include <fmt/format.h>

using engine::FlagText;

// Rounds to two decimals, so (0.123, -1) becomes (0.12, -1.00) and a look delta of 0.004 shows as
// 0.00.
static std::string TextOf(const engine::Vector2& value) { return fmt::format("({:.2f}, {:.2f})", value.x, value.y); }

std::string InputButton::ToString() const {
    return fmt::format("PressUp:{} | PressDown:{} | Pressed:{}", FlagText(pressUp), FlagText(pressDown),
                       FlagText(pressed));
}

std::string InputMotion::ToString() const {
    return fmt::format("Move {}\nSprint {}\nJump {}\nCrouch {}\n", TextOf(move), sprint.ToString(), jump.ToString(),
                       crouch.ToString());
}

std::string InputRotation::ToString() const {
    return fmt::format("Rotate {}\nLobbyCameraRotation {}\nIsActiveRotationMobile {}\n", TextOf(rotate),
                       FlagText(lobbyCameraRotation), FlagText(isActiveRotationMobile));
}

std::string InputWeapons::ToString() const {
    // Arguments fill the placeholders by position, so a new field needs its label and its argument
    // at the same place.
    return fmt::format(
        "Attack {}\nAltAction {}\nRecharge {}\nScroll {}\nInspect {}\n"
        "Weapon1 {}\nWeapon2 {}\nWeapon3 {}\nWeapon4 {}\n",
        attack.ToString(), altAction.ToString(), FlagText(recharge), scroll, FlagText(inspect), FlagText(weapon1),
        FlagText(weapon2), FlagText(weapon3), FlagText(weapon4));
}

std::string InputMainControol::ToString() const {
    return fmt::format("Escape: {}\nTab: {}\nHotPopUp: {}\nChat: {}\nChangeWeapon: {}\nRespawn: {}\n", FlagText(escape),
                       tab.ToString(), FlagText(hotPopUp), FlagText(chat), FlagText(changeWeapon), FlagText(respawn));
}

std::string InputEnvironment::ToString() const { return fmt::format("Interaction {}\n", FlagText(interaction)); }
