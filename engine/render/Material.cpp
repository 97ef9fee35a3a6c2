/*
 * Finds shaders by name in a fixed list and builds lit or unlit materials of one colour. Colours
 * and textures are kept in the property block that a material derives from, so the accessors here
 * only choose the key.
 */
#include "engine/render/Material.h"

#include <algorithm>

namespace engine {

const Shader* Shader::Find(std::string_view name) {
    // Neither changed nor destroyed, so that the pointers handed out stay valid for good.
    static const auto& known =
        *new std::vector<Shader>{{"Lit"}, {"Vertex Lit"}, {"Unlit"}, {"Sky"}, {"Custom/StochasticBlur"}};
    auto found = std::ranges::find(known, name, &Shader::name);
    return found == known.end() ? nullptr : &*found;
}

std::shared_ptr<Material> Material::Make(const Color& color, const Color& glow) {
    auto material = std::make_shared<Material>();
    material->SetBaseColor(color);
    if (color.a < 1) material->surface = Surface::Transparent;
    // A glow with an alpha of 0 sets neither the colour nor the keyword that lets it show.
    if (glow.a > 0) {
        material->SetColor(SurfaceProperty::EmissionColor, glow);
        material->EnableKeyword("_EMISSION");
    }
    return material;
}

std::shared_ptr<Material> Material::MakeUnlit(const Color& color, const Color& glow) {
    auto material = Make(color, glow);
    material->shader = Shader::Find("Unlit");
    return material;
}

Color Material::BaseColor() const {
    return Has(SurfaceProperty::BaseColor) ? GetColor(SurfaceProperty::BaseColor) : Color::White;
}
void Material::SetBaseColor(const Color& color) { SetColor(SurfaceProperty::BaseColor, color); }

std::shared_ptr<const Image> Material::MainTexture() const { return GetTexture(SurfaceProperty::BaseMap); }
void Material::SetMainTexture(std::shared_ptr<const Image> image) {
    SetTexture(SurfaceProperty::BaseMap, std::move(image));
}

}  // namespace engine
