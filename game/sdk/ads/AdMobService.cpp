#include "game/sdk/ads/AdMobService.h"

#include "engine/render/Graphics.h"

void AdMobConsent::GatherConsent(const std::function<void(const std::string& error)>& onComplete) {
    if (onComplete) onComplete("");
}

void AdMobService::OnStart() {
    Object().Get<AdMobConsent>()->GatherConsent([](const std::string& error) {
        if (!error.empty()) engine::Log::Warning("[UMP] {}", error);
    });
}

bool AdMobService::IsReady() const { return engine::Graphics::DeviceType() != "Null"; }
