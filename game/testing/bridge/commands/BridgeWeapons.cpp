/*
 * Registers two bridge commands for dev configurations: one hands the player a loadout and a slot,
 * the other reports where the components of a named class stand and how they look. Both handlers
 * check the configuration first, then work on the live scene and answer with JSON. Refusals are
 * thrown as BridgeException, so a handler has no error value to return.
 */
#include "game/testing/bridge/commands/BridgeWeapons.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "game/config/GameLaunchConfiguration.h"
#include "game/hud/loadout/SwitchWeaponsPanel.h"
#include "game/localisation/LocalizationManager.h"
#include "game/testing/bridge/BridgeCommands.h"
#include "game/testing/bridge/commands/BridgeGame.h"
#include "game/weapons/core/WeaponsController.h"

#include <ranges>

using namespace engine;

namespace {

// Runs before a handler reads its arguments or touches the scene, so a refused command changes
// nothing.
void RequireDev() {
    if (!GameLaunchConfiguration::IsDevConfigs()) throw BridgeException("только на Dev и в редакторе", 409);
}

/// By the name that the game shows, or by its key.
WeaponKey ReadWeapon(std::string_view name) {
    // The shown name is tried first, ignoring case and outer spaces, and the first match wins. The
    // key is read only when no shown name fits.
    for (const EnumMember& weapon : MembersOf<WeaponKey>().subspan(1)) {  // after None
        if (EqualIgnoringCase(LocalizationManager::GetText(weapon.name), Trim(name))) return WeaponKey(weapon.value);
    }
    return BridgeArgs({{"weapons", name}}).EnumValue<WeaponKey>("weapons");
}

// All names are read before SetNewWeapons is called, so a throw on the third of four names leaves
// the old loadout in place.
Json Equip(const BridgeArgs& args) {
    RequireDev();
    const auto weapons = Scenes::FindFirst<WeaponsController>();
    if (!weapons) throw BridgeException("игрока с оружием нет", 409);
    std::vector<WeaponId> loadout;
    const std::string names = args.Str("weapons");
    // An empty string splits into no parts, so the loadout stays empty and the current weapons are
    // kept. The parts point into names, which has to outlive the loop.
    for (const auto name : std::views::split(names, ',')) {
        loadout.push_back({ReadWeapon({name.begin(), name.end()}), "Standard"});
    }
    if (!loadout.empty()) weapons->SetNewWeapons(loadout);
    if (args.Has("slot")) {
        if (const auto panel = SwitchWeaponsPanel::Instance()) panel->ChangeWeapon(args.Int("slot"));
        weapons->SwitchWeaponToIndex(args.Int("slot"));  // the panel passes over the slot that it shows already
    }

    const Ref<WeaponOwner> weapon = weapons->CurrentWeapon();
    if (!weapon) return Json::object();
    return {{"weapon", EnumName(weapon->Key())}, {"state", EnumName(weapon->State())}};
}

/// Its name and the colours of its solids, which tell the skin that it wears.
std::string LookOf(const SceneObject& object) {
    std::string look = object.name;
    for (const Ref<MeshRenderer>& solid : object.GetAllInChildren<MeshRenderer>()) {
        if (solid->IsEnabled() && solid->SharedMaterial()) look += " #" + solid->SharedMaterial()->BaseColor().ToHex();
    }
    return look;
}

Json FindComponents(const BridgeArgs& args) {
    RequireDev();
    const std::string type = args.RequireStr("component");
    // Filled in step: the entries at one index of both lists are about the same object.
    Json positions = Json::array(), looks = Json::array();
    for (const Ref<Component>& found : Scenes::FindAll<Component>()) {
        const Component& component = *found;
        // The search is for the base class, so the filter compares the exact runtime type. A
        // subclass is not found under its parent's name.
        if (ShortTypeName(typeid(component)) != type) continue;
        positions.push_back(BridgeGame::Position(component.Object().Position()));
        looks.push_back(LookOf(component.Object()));
    }
    return {{"positions", positions}, {"looks", looks}};
}

}  // namespace

// The help texts state the arguments by hand, so a change to what a handler reads has to be
// repeated here.
void BridgeWeapons::Register() {
    BridgeCommands::Add("player.equip",
                        "[weapons=<четыре имени через запятую>] [slot=0..3] - выдать набор оружия и взять слот в руки; "
                        "в ответе оружие в руках и его состояние. Только на Dev и в редакторе",
                        Equip);
    BridgeCommands::Add(
        "scene.find",
        "component=<класс, например JumpPad> - где стоят и как выглядят активные объекты с этим компонентом. Только "
        "на Dev и в редакторе",
        FindComponents);
}
