/*
 * Light for one camera is collected into plain values: the sun, the ambient colours, the nearest
 * point lights, the fog and the sky. Gather starts from the defaults of SceneLight and fills in
 * what the scene has, so a missing sun or fog leaves zeros behind. SunView then uses the gathered
 * direction to the sun to place the shadow map, and so must come after Gather.
 */
#include "engine/render/SceneLight.h"

#include <glm/gtc/matrix_transform.hpp>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The environment's chosen sun wins while it is active and enabled; otherwise the first running
// light of the sun kind serves, or null.
const Light* FindSun() {
    if (const Light* sun = Environment::Current().sun.Get(); sun && sun->IsActiveAndEnabled()) return sun;
    auto found = std::ranges::find(Light::Running(), LightKind::Sun, &Light::kind);
    return found == Light::Running().end() ? nullptr : *found;
}

void GatherPoints(SceneLight& scene, const Viewpoint& view, int most) {
    std::vector<const Light*> seen;
    for (const Light* light : Light::Running()) {
        if (light->kind != LightKind::Point || light->intensity <= 0 || light->range <= 0) continue;
        if (view.Sees(light->Object().Position(), light->range)) seen.push_back(light);
    }
    // Sorts by the distance to the edge of a light's range, not to its centre. A light 10 m away
    // with range 8 scores 2 and precedes one 5 m away with range 1, which scores 4.
    std::ranges::sort(seen, {}, [&](const Light* light) {
        return Distance(light->Object().Position(), view.position) - light->range;
    });
    if (seen.size() > static_cast<size_t>(most)) seen.resize(most);
    for (const Light* light : seen) {
        // Two entries per light, so readers must step by two. With range 5, w is 0.04: a squared
        // distance times w reaches 1 just at the range.
        scene.points.emplace_back(light->Object().Position(), 1 / (light->range * light->range));
        scene.points.emplace_back(Squared(light->color) * light->intensity, 0);
    }
}

}  // namespace

Vector3 Squared(const Color& color) { return {color.r * color.r, color.g * color.g, color.b * color.b}; }

SceneLight SceneLight::Gather(const Viewpoint& view, int maxPointLights) {
    const Environment& environment = Environment::Current();
    SceneLight scene;
    if (const Light* sun = FindSun()) {
        // A light shines along its forward axis, so the way to the sun is the opposite.
        scene.toSun = -sun->Object().Forward();
        scene.sun = Squared(sun->color) * sun->intensity;
        scene.shadow = Squared(environment.shadowColor) * 0.25f;
        scene.castsShadow = sun->castsShadow && sun->intensity > 0;
    }

    auto skyColor = [&](int property, uint32_t usual) {
        bool isSet = environment.sky && environment.sky->Has(property);
        return Squared(isSet ? environment.sky->GetColor(property) : Color::Rgb(usual));
    };
    scene.skyTop = skyColor(SkyProperty::Top, 0x3F7FD0);
    scene.skyHorizon = skyColor(SkyProperty::Horizon, 0xC4DDF2);
    scene.skyGround = skyColor(SkyProperty::Ground, 0x7C8794);

    switch (environment.ambientMode) {
        case AmbientMode::Sky:
            // The ambient intensity scales just this mode; the other two use their colours as set.
            scene.above = (scene.skyTop * 0.4f + scene.skyHorizon * 0.3f) * environment.ambientIntensity;
            scene.around = scene.skyHorizon * 0.3f * environment.ambientIntensity;
            scene.below = scene.skyGround * 0.3f * environment.ambientIntensity;
            break;
        case AmbientMode::Gradient:
            scene.above = Squared(environment.ambientSky);
            scene.around = Squared(environment.ambientEquator);
            scene.below = Squared(environment.ambientGround);
            break;
        case AmbientMode::Flat: scene.above = scene.around = scene.below = Squared(environment.ambientColor); break;
    }

    GatherPoints(scene, view, maxPointLights);
    if (environment.hasFog) {
        scene.fog = Squared(environment.fogColor);
        scene.fogStart = environment.fogStart;
        scene.fogEnd = environment.fogEnd;
    }
    return scene;
}

Viewpoint SceneLight::SunView(const Viewpoint& view, float reach, int pixels) const {
    // The map lies on the ground, along the world's axes like most walls. So the shadow of a wall's edge follows a row
    // of texels, where a map that faces the sun would make it a row of teeth. A low sun would stretch it without end.
    constexpr float lowSun = 0.3f;
    // The columns are the map's axes in world space. In the first case they need not be at right
    // angles, so going back takes a true inverse, not a transpose.
    const glm::mat3 axes =
        toSun.y > lowSun ? glm::mat3(Right, Forward, -toSun) : glm::mat3_cast(LookRotation(-toSun, Up));
    // Snap to whole texels, or shadow edges shimmer when the camera moves.
    const glm::mat3 toMap = glm::inverse(axes);
    // The map reaches this far ahead and behind its middle. With a reach of 30, a level view along
    // a map axis puts the middle 21 m ahead, leaving 9 m covered behind the camera.
    const Vector3 middle = toMap * (view.position + view.forward * (reach * 0.7f));
    // Both reach and pixels must be above zero. A reach of 30 over 2048 pixels gives texels of
    // about 3 cm.
    const float texel = reach * 2 / float(pixels);
    const Vector3 snapped(glm::floor(Vector2(middle) / texel) * texel, middle.z);

    constexpr float depth = 100;  // metres towards the sun within which objects still cast shadows
    const glm::mat4 toClip = glm::scale(glm::mat4(1), 1.f / Vector3(reach, reach, depth));
    // The matrices apply from right to left: into map space, then relative to the snapped middle,
    // then scaled so that the covered box runs from -1 to 1.
    return {axes * snapped, toClip * glm::translate(glm::mat4(1), -snapped) * glm::mat4(toMap)};
}

}  // namespace engine
