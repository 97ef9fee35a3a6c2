/*
 * Keeps one ad service alive across scenes and reports consent as complete at once, with an empty
 * error, without asking the player.
 */
#include "game/ads/network/AdMobService.h"

#include "engine/render/Graphics.h"

namespace {

engine::Ref<AdMobService>& Current() {
    static auto& current = *new engine::Ref<AdMobService>;
    return current;
}

}  // namespace

void AdMobConsent::GatherConsent(const std::function<void(const std::string& error)>& onComplete) {
    if (onComplete) onComplete("");
}

engine::Ref<AdMobService> AdMobService::Instance() { return Current(); }

void AdMobService::OnCreate() {
    // A later copy, such as one from a reloaded scene, destroys its own object, so the first one
    // stays current.
    if (Current()) {
        Object().Destroy();
        return;
    }
    Current() = this;
    Object().KeepAcrossScenes();
}

void AdMobService::OnStart() {
    Object().Get<AdMobConsent>()->GatherConsent([](const std::string& error) {
        if (!error.empty()) engine::Log::Warning("[UMP] {}", error);
    });
}

bool AdMobService::IsReady() const { return engine::Graphics::DeviceType() != "Null"; }
