// Puts character skins on models. The skin may still be loading; the last one that was asked for wins.
#pragma once

#include "game/skins/CharacterSkinPart.h"
#include "game/ui/widgets/HitBlink.h"

class CharacterSkinSetter : public engine::Component {
public:
    /// The model keeps its look until the skin has loaded, or permanently if there is no such skin.
    void SetSkin(std::string key);

protected:
    virtual void Wear(const CharacterSkinData& skin) = 0;

private:
    engine::Task<> ApplySkinProcess(std::string key, engine::CancellationToken token);

    engine::CancellationSource _applying;
};

/// On whole bodies, as others see them.
class CharacterSkinSetterTPS : public CharacterSkinSetter {
public:
    // Set by the scene
    engine::Ref<HitBlink> hitBlink;  ///< kept in sync with the visible renderers
    engine::Ref<engine::Renderer> jacket;
    std::vector<engine::Ref<engine::Renderer>> arms;
    std::vector<engine::Ref<engine::Renderer>> legs;
    std::vector<engine::Ref<CharacterPartHead>> heads;
    std::vector<engine::Ref<CharacterPartBoots>> boots;

    void OnCreate() override;
    void SetSkin(std::string key);

    engine::Event<> OnSkinChanging;  ///< before anything happens

protected:
    void Wear(const CharacterSkinData& skin) override;

private:
    template <class Part, class Type>
    void ShowPart(const std::vector<engine::Ref<Part>>& parts, Type type, const engine::MaterialRef& material,
                  std::string_view name);
};

/// On the arms that a player sees.
class CharacterSkinSetterFPS : public CharacterSkinSetter {
public:
    // Set by the scene
    std::vector<engine::Ref<engine::Renderer>> arms;

protected:
    void Wear(const CharacterSkinData& skin) override;
};
