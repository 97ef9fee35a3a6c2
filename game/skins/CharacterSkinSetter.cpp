/*
 * Loads a character skin by key and puts its materials on a model. SetSkin cancels the previous
 * request and starts ApplySkinProcess, which waits for the skin and passes it to the subclass's
 * Wear. The TPS version also chooses the visible head and boots, while the FPS version changes
 * only the arms.
 */
#include "game/skins/CharacterSkinSetter.h"

#include "game/profile/DataBase.h"
#include "game/skins/CharacterSkinsStorage.h"

using namespace engine;

void CharacterSkinSetter::SetSkin(std::string key) {
    _applying.Cancel();
    // Linked to the component's lifetime, so the load is cancelled with the component as well as
    // by a newer request.
    _applying = CancellationSource::Linked({LifetimeToken()});
    ApplySkinProcess(std::move(key), _applying.Token()).Forget();
}

Task<> CharacterSkinSetter::ApplySkinProcess(std::string key, CancellationToken token) {
    auto skin = co_await DataBase::StaticData().characterSkinsStorage->GetSkinAsync(key, token);
    if (skin) {
        Wear(*skin);
    } else {
        Log::Error("[{}] ApplySkinProcess: Error applying skin with key {}", ShortTypeName(typeid(*this)), key);
    }
}

// These renderers stay registered whatever the skin; heads and boots are added and removed by
// ShowPart.
void CharacterSkinSetterTPS::OnCreate() {
    hitBlink->AddRenderer(*jacket);
    for (auto& renderer : arms) hitBlink->AddRenderer(*renderer);
    for (auto& renderer : legs) hitBlink->AddRenderer(*renderer);
}

// The base method is not virtual, so OnSkinChanging is raised only when the call is made through
// this type.
void CharacterSkinSetterTPS::SetSkin(std::string key) {
    OnSkinChanging.Raise();
    CharacterSkinSetter::SetSkin(std::move(key));
}

void CharacterSkinSetterTPS::Wear(const CharacterSkinData& skin) {
    jacket->sharedMaterials = {skin.jacket};
    for (auto& renderer : arms) renderer->sharedMaterials = {skin.arms};
    for (auto& renderer : legs) renderer->sharedMaterials = {skin.legs};
    ShowPart(boots, skin.bootsType, skin.boots, "boots");
    ShowPart(heads, skin.headType, skin.head, "head");
}

template <class Part, class Type>
void CharacterSkinSetterTPS::ShowPart(const std::vector<Ref<Part>>& parts, Type type, const MaterialRef& material,
                                      std::string_view name) {
    // If no part has the type, all of them end up hidden and the error below is logged.
    bool isFound = false;
    for (auto& part : parts) {
        const bool isShown = part->type == type;
        isFound |= isShown;
        part->SetActive(isShown);
        // A skin without a material of its own restores the part's original material.
        if (isShown) part->SetMaterials(material ? std::vector{material} : std::vector<MaterialRef>());
        for (auto& renderer : part->renderers) {
            isShown ? hitBlink->AddRenderer(*renderer) : hitBlink->RemoveRenderer(*renderer);
        }
    }
    if (!isFound) Log::Error("[CharacterSkinSetterTPS] Failed to find a {} of type '{}'.", name, type);
}

void CharacterSkinSetterFPS::Wear(const CharacterSkinData& skin) {
    for (auto& arm : arms) arm->sharedMaterials = {skin.armsFPS, skin.armsFPS};
}
