/*
 * Picks one virtual camera and copies its pose and field of view to the main camera. The first one
 * to be enabled hooks LeadMainCamera() into the frame loop; without a live or a main camera that
 * changes nothing.
 */
#include "engine/render/cameras/VirtualCamera.h"

#include "engine/frame/FrameLoop.h"
#include "engine/render/cameras/Camera.h"

#include <algorithm>
#include <ranges>

namespace engine {

Ref<VirtualCamera> VirtualCamera::Live() {
    // max_element returns the first of equal maxima, so going backwards lets the later entry win:
    // of the priorities 5, 5, 1 the second.
    auto newestFirst = Running() | std::views::reverse;
    auto best = std::ranges::max_element(newestFirst, {}, &VirtualCamera::priority);
    return best == newestFirst.end() ? nullptr : Ref<VirtualCamera>(*best);
}

void VirtualCamera::LeadMainCamera() {
    Ref<VirtualCamera> live = Live();
    if (!live) return;
    Ref<Camera> main = Camera::Main();
    if (!main) return;
    main->Object().SetPose(live->Object().Position(), live->Object().Rotation());
    main->fieldOfView = live->fieldOfView;
}

void VirtualCamera::OnEnable() {
    // After every LateUpdate, where cameras are moved.
    [[maybe_unused]] static const bool isAdded = FrameLoop::Add("LateUpdate", {"VirtualCameras", LeadMainCamera});
    Listed::OnEnable();
}

}  // namespace engine
