#include "content/characters/OwnBody.h"

#include "content/characters/CharacterFigure.h"
#include "content/characters/CharacterSounds.h"
#include "game/character/camera/CameraViewExecutor.h"

using namespace engine;

OwnerController& Content::AddOwnBody(SceneObject& root) {
    constexpr float height = 1.8f;
    root.SetLayer(Layers::Named("Player"));
    root.tag = "Player";
    auto& capsule = root.Add<CharacterCapsule>();
    capsule.SetRadius(0.3f);
    capsule.SetHeight(height);
    capsule.SetCenter({0, height / 2, 0});
    auto& owner = root.Add<OwnerController>();
    owner._soundsController = AddOwnerSounds(root);
    return owner;
}

Content::BodyPivots Content::AddPivots(SceneObject& root, const char* name) {
    SceneObject& around = AddPart(root, name);
    // The capsule floats a little above the ground; the feet don't.
    return {around, AddPart(around, "Head", Up * EyeHeight),
            AddPart(around, "Body", Up * -root.Get<CharacterCapsule>()->contactOffset)};
}

VirtualCamera& Content::AddViewCamera(SceneObject& parent, int priority) {
    auto& camera = AddPart(parent, "Camera").Add<VirtualCamera>();
    camera.priority = priority;
    camera.Object().Add<CameraViewExecutor>();
    return camera;
}

CameraOutsideController& Content::AddBoom(SceneObject& head, const Vector3& offset, int priority) {
    // Within the capsule: a probe that already touches a ceiling or wall at its start passes through it.
    constexpr float start = -0.1f, top = 0.18f;
    SceneObject& boom = AddPart(head, "Boom", {0, start, 0});
    return boom.Add<CameraOutsideController>([&](CameraOutsideController& controller) {
        controller._offsetContainer = AddViewCamera(boom, priority).Object();
        controller._offset = offset + Up * (top - start);
        controller._offsetContainer->SetLocalPosition(controller._offset);  // or it would begin in the head
        controller._maskObstacles = Layers::Mask({"Default", "Bullet Pass Through"});
    });
}
