// How a surface looks. Renderers share materials; a property block changes the look of one renderer alone.
#pragma once

#include "engine/render/PropertyBlock.h"

#include <set>
#include <string>

namespace engine {

/// A shader, identified by name.
struct Shader {
    std::string name;

    /// Null when there is none of this name. Known: "Lit", "Vertex Lit", "Unlit", "Sky" and "Custom/StochasticBlur".
    static const Shader* Find(std::string_view name);
};

enum class Surface {
    Opaque,
    Transparent,
    Additive,  ///< adds its light to what is behind
};

class Material : public PropertyBlock {
public:
    explicit Material(const Shader* shader = Shader::Find("Lit")) : shader(shader) {}

    /// A lit surface of one colour, the usual case. An alpha below 1 makes it transparent.
    static std::shared_ptr<Material> Make(const Color& color, const Color& glow = Color::Clear);
    /// Shows its colour whatever the light.
    static std::shared_ptr<Material> MakeUnlit(const Color& color, const Color& glow = Color::Clear);

    std::string name;
    const Shader* shader;
    Surface surface = Surface::Opaque;
    /// Textures keep their size in metres on boxes of any size, instead of being stretched.
    bool tilesByMetre = false;
    /// The texture glides over the surface as the eye moves, like a reflection.
    bool isPolished = false;
    /// Back faces are drawn too.
    bool isTwoSided = false;

    Color BaseColor() const;
    void SetBaseColor(const Color& color);
    std::shared_ptr<const Image> MainTexture() const;
    void SetMainTexture(std::shared_ptr<const Image> image);

    /// "_EMISSION" lets "_EmissionColor" glow.
    void EnableKeyword(std::string keyword) { _keywords.insert(std::move(keyword)); }
    bool IsKeywordEnabled(const std::string& keyword) const { return _keywords.contains(keyword); }

private:
    std::set<std::string> _keywords;
};

using MaterialRef = std::shared_ptr<Material>;

}  // namespace engine
