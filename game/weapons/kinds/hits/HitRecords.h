// Ray and blast results, passed from the attack modules to bullets and their views.
#pragma once

#include "engine/physics/Physics.h"
#include "engine/physics/Rigidbody.h"
#include "game/weapons/kinds/hits/HitBox.h"

class OwnerShooterController;

namespace WeaponSpace {

/// What one blast or swing reached, each once, with its distance from the centre.
struct HitOverlap {
    template <class T>
    struct Reached {
        engine::Ref<T> obj;
        float distance = 0;
    };
    using PlayerObj = Reached<OwnerShooterController>;

    std::vector<Reached<HitBoxesOwner>> owners;  ///< by their nearest hit box
    std::vector<Reached<engine::Rigidbody>> otherObjects;
    PlayerObj player;  ///< none when the local player is out of reach

    /// Whether it was there.
    bool Remove(const engine::Ref<HitBoxesOwner>& owner) {
        return std::erase_if(owners, [&](const auto& reached) { return reached.obj == owner; }) > 0;
    }
};

/// What a trace shows.
struct HitScanVisualInfo {
    engine::Vector3 startPoint{0};
    engine::Vector3 endPoint{0};
    engine::Vector3 normal{0};  ///< zero when nothing was hit
    bool isUnit = false;        ///< it hit something other than static geometry

    static HitScanVisualInfo From(const engine::Vector3& start, const engine::RaycastHit& hit);
};

/// A placement ray.
struct HitToGroundData {
    engine::Vector3 startPoint{0};
    engine::Vector3 endPoint{0};
    engine::Vector3 normal{0};

    static HitToGroundData From(const engine::Vector3& start, const engine::RaycastHit& hit) {
        return {start, hit.point, hit.normal};
    }
    bool IsHited() const { return engine::SqrLength(normal) >= 1e-10f; }
};

/// One ray.
struct HitScanData {
    engine::Vector3 startPoint{0};
    engine::Vector3 endPoint{0};
    engine::Vector3 normal{0};
    bool isHited = false;
    engine::Ref<HitBox> hitBox = nullptr;

    HitScanVisualInfo Info() const { return {startPoint, endPoint, normal, bool(hitBox)}; }
};

/// One ray through several bodies.
struct HitPiercingData {
    struct Hited {
        engine::Vector3 normal{0};
        engine::Ref<HitBox> hitBox = nullptr;
    };

    engine::Vector3 startPoint{0};
    engine::Vector3 endPoint{0};
    std::vector<Hited> hiteds = {};  ///< the nearest first

    HitScanVisualInfo Info() const {
        if (hiteds.empty()) return {startPoint, endPoint};
        return {startPoint, endPoint, hiteds.back().normal, bool(hiteds.back().hitBox)};
    }
};

/// A beam that bounces.
struct HitLaserData {
    struct HitOnHitBox {
        engine::Ref<HitBox> hitBox;
        float distance = 0;  ///< along the beam
    };

    engine::Vector3 startPoint{0};
    engine::Vector3 endPoint{0};
    std::vector<engine::Vector3> hits = {};  ///< where it bounced
    std::vector<HitOnHitBox> hitBoxes = {};
    bool isHited = false;
};

}  // namespace WeaponSpace
