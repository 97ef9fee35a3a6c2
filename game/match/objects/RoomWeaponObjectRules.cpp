#include "game/match/objects/RoomWeaponObjectRules.h"

#include "engine/text/Unicode.h"
#include "game/match/rooms/NetworkRoom.h"
#include "game/weapons/core/balance/WeaponBalanceConfig.h"

#include <algorithm>
#include <cmath>

using namespace engine;
using Rules = RoomWeaponObjectRules;
using enum WeaponKey;

namespace {

constexpr size_t mostVectors = Rules::MaxFlames + 1;  // where a bottle bursts, then its flames
constexpr size_t longestSkinKey = 128;
constexpr float longestLifetime = 86400;

bool IsWithin(float value, float least, float most) { return value >= least && value <= most; }
bool IsFlag(float value) { return value == 0 || value == 1; }
bool IsInteractableIndex(float value, float least) {
    return IsWithin(value, least, 2e9f) && value == std::floor(value);
}
bool AllSpatial(Rules::Array vectors, size_t maxCount) {
    return vectors.size() <= maxCount && std::ranges::all_of(vectors, Rules::Spatial);
}
bool HasLength(const std::string& text, size_t most) { return !text.empty() && Utf16Length(text) <= most; }

bool AreFractionsInRange(const Json& json) {
    if (json.is_structured()) return std::ranges::all_of(json, AreFractionsInRange);
    return !json.is_number_float() || std::abs(json.get<double>()) <= 1e9;
}

bool IsIntegerWithin(const Json* json, int64_t least, int64_t most) {
    return json && json->is_number_integer() && *json >= least && *json <= most;
}

bool IsConfigOf(WeaponKey key, const Json& config) {
    constexpr int version = WeaponBalanceConfig::SchemaVersion;
    if (config.size() != 2 || !IsIntegerWithin(Find(config, "SchemaVersion"), version, version)) return false;
    const Json* weapons = Find(config, "Weapons");
    const Json* weapon = weapons && weapons->size() == 1 ? Find(*weapons, EnumName(key)) : nullptr;
    const Json* settings = weapon ? Find(*weapon, "Settings") : nullptr;
    if (!settings || !settings->is_object() || !AreFractionsInRange(config)) return false;
    if (key != Molotov) return true;
    const Json* flames = Find(*weapon, "FlameSettings");
    return flames && IsIntegerWithin(Find(*flames, "Count"), 1, Rules::MaxFlames);
}

}  // namespace

bool Rules::Finite(float value) { return std::isfinite(value); }
bool Rules::Vector(const Vector3& vector) { return Finite(vector.x) && Finite(vector.y) && Finite(vector.z); }
bool Rules::Spatial(const Vector3& vector) { return Vector(vector) && SqrLength(vector) <= 1e12f; }

bool Rules::Rotation(const Quaternion& rotation) {
    const float squared = glm::dot(rotation, rotation);
    return squared > 0.01f && squared < 100;
}

bool Rules::Vectors(Array vectors, size_t maxCount) {
    return vectors.size() <= maxCount && std::ranges::all_of(vectors, Vector);
}

bool Rules::Profile(const RoomWeaponProfile& profile) {
    if (profile.id == 0 || !NetworkRoom::IsRoomWeapon(profile.weapon)) return false;
    if (!HasLength(profile.skin, longestSkinKey) || !HasLength(profile.config, MaxConfigLength)) return false;
    try {
        // The reader's depth limit also bounds the recursion of the checks.
        return IsConfigOf(profile.weapon, ParseJson(profile.config, {.uniqueMembers = true}));
    } catch (const JsonError&) {
        return false;
    }
}

bool Rules::Creation(WeaponKey weapon, uint32_t index, Array vectors, const Color& color) {
    const bool isPlaced = weapon == PortalGun || weapon == JumpPadPlacer;
    const size_t count = isPlaced ? 4 : weapon == SubspaceTripmine ? 3 : 2;
    if (vectors.size() != count || !Vectors(vectors, count) || !AllSpatial(vectors.first(2), 2)) return false;
    if (!IsWithin(color.r, 0, 64) || !IsWithin(color.g, 0, 64) || !IsWithin(color.b, 0, 64)) return false;
    if (!IsWithin(color.a, 0, 1)) return false;
    if (!isPlaced) return index != 0;

    if (!IsWithin(SqrLength(vectors[2]), 0.5f, 1.5f)) return false;
    if (weapon == JumpPadPlacer) return SqrLength(vectors[0]) > 1e-6f && IsInteractableIndex(vectors[3].x, 100);
    return index != 0 && IsFlag(vectors[3].x) && IsInteractableIndex(vectors[3].y, 10'000'002);
}

bool Rules::Attack(WeaponKey weapon, uint32_t index, Array vectors) {
    const bool isKnown = weapon != None && FindEnumMember(MembersOf<WeaponKey>(), int64_t(weapon));
    if (!isKnown || !Vectors(vectors, mostVectors)) return false;
    const bool isMissedPortalShot = weapon == PortalGun && vectors.size() == 4 && Same(vectors[2], Zero);
    if (isMissedPortalShot) return index != 0 && IsFlag(vectors[3].x) && AllSpatial(vectors.first(2), 2);
    if (NetworkRoom::IsRoomWeapon(weapon)) return Creation(weapon, index, vectors, Color::White);

    if (!AllSpatial(vectors, mostVectors)) return false;
    switch (weapon) {
        case Fists:
        case Knife:
        case Scythe:
        case Chainsaw: return vectors.size() < 2;
        case EnergyRifle:  // the points of its beam
        case SawedOff:     // the look direction, then one for each pellet
        case Remington870: return !vectors.empty();
        default: return vectors.size() == 1;
    }
}

bool Rules::Event(WeaponKey weapon, Array vectors) {
    if (!AllSpatial(vectors, mostVectors)) return false;
    const size_t count = vectors.size();
    switch (weapon) {
        case RPG: return count == 1 || count == 2;
        case Slingshot: return count == 0 || count == 2;
        case Molotov: return count >= 1;
        case Bow: return count <= 1;
        case GrenadeLauncher:
        case Grenade:
        case FlashGrenade:
        case SmokeGrenade:
        case PortalGem: return count == 1;
        case SubspaceTripmine: return (count == 2 || count == 3) && IsFlag(vectors[1].x);
        default: return false;
    }
}

bool Rules::Snapshot(const RoomWeaponObjectState& state) {
    if (!state.hasSnapshot || !Rotation(state.rotation)) return false;
    if (!Spatial(state.position) || !Spatial(state.velocity) || !Spatial(state.angularVelocity)) return false;
    if (state.remainingLifetime != -1 && !IsWithin(state.remainingLifetime, 0, longestLifetime)) return false;
    if (state.hasView && !(Vector(state.viewPosition) && Rotation(state.viewRotation))) return false;
    if (state.eventVersion != 0 ? !Event(state.weapon, state.event) : !state.event.empty()) return false;
    const size_t mostGroups = state.weapon == Molotov ? MaxFlames : state.weapon == RPG ? 1 : 0;
    return state.extra.size() % 4 == 0 && AllSpatial(state.extra, mostGroups * 4);
}
