// Puts the player's one jump pad on the ground under the crosshair, and shows beforehand whether that is flat enough.
#pragma once

#include "engine/render/Material.h"
#include "game/weapons/kinds/placers/Placer.h"

class JumpPad;
namespace engine {
class Renderer;
}

namespace WeaponSpace {

class JumpPadPlacer : public Placer {
public:
    // Set by the scene
    engine::Ref<engine::SceneObject> _placeIndicator;
    engine::Ref<engine::Renderer> _placeIndicatorRenderer;

    /// The forward direction of a pad at `endPoint`: along the surface, and towards the viewer when it may stand there.
    static engine::Vector3 GetRotateDirection(bool available, const engine::Vector3& startPoint,
                                              const engine::Vector3& endPoint, const engine::Vector3& normal);

    void Init(WeaponKey key, std::shared_ptr<WeaponData> data) override;
    void Place();

    void OnUpdate() override;
    void OnLateUpdate() override;
    void OnDestroy() override;

private:
    bool IsAvailable(const HitToGroundData& surface) const;
    HitToGroundData Surface() const;
    engine::Task<> PlaceProcess(engine::CancellationToken token);
    void OnEndPlace();

    void OnCreateBulletHandler(Bullet& bullet) override;
    void OnMakeAttackHandler(const HitToGroundData& hit) override;
    void SetRoomNetworkIndex(int index) override;
    void ClearRoomPlacement() override;

    engine::Ref<JumpPad> _jumpPad;
    int _jumpPadNetworkIndex = 0;
};

}  // namespace WeaponSpace
