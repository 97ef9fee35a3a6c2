// Named shader properties, such as "_BaseColor". A material has a set; a renderer may override them without changing
// the shared material.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/Image.h"
#include "engine/math/Vector.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

/// Interns a property name. The id is stable for the process, so cache it.
int ShaderProperty(std::string_view name);

/// The properties that every surface knows.
namespace SurfaceProperty {
enum : int {
    BaseColor = 1,
    EmissionColor,
    BlinkColor,     ///< blended over the surface by its alpha
    BaseMap,        ///< a texture
    BaseMapWindow,  ///< the part of it that is shown: scale x and y, offset x and y
};
}  // namespace SurfaceProperty

/// The colours of a sky.
namespace SkyProperty {
enum : int { Top = SurfaceProperty::BaseMapWindow + 1, Horizon, Ground };
}

class PropertyBlock {
public:
    void Clear() { _values.clear(); }
    bool IsEmpty() const { return _values.empty(); }
    bool Has(int property) const { return Find(property) != nullptr; }

    /// A missing property reads as zero, or as a null texture.
    Vector4 GetVector(int property) const;
    Color GetColor(int property) const;
    float GetFloat(int property) const { return GetVector(property).x; }
    int GetInt(int property) const { return static_cast<int>(GetFloat(property)); }
    std::shared_ptr<const Image> GetTexture(int property) const;

    void SetVector(int property, const Vector4& value) { At(property).value = value; }
    void SetColor(int property, const Color& color) { SetVector(property, {color.r, color.g, color.b, color.a}); }
    void SetFloat(int property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void SetInt(int property, int value) { SetFloat(property, static_cast<float>(value)); }
    void SetTexture(int property, std::shared_ptr<const Image> image) { At(property).image = std::move(image); }

private:
    struct Value {
        int property;
        Vector4 value{0};
        std::shared_ptr<const Image> image;
    };

    const Value* Find(int property) const;
    Value& At(int property);

    std::vector<Value> _values;  ///< only a handful: linear search beats a map
};

}  // namespace engine
