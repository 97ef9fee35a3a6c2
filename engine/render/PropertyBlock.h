// Values that drawing reads by name, such as "_BaseColor". A material has a set of them; a renderer may lay its own
// over it without touching the material, which others share.
#pragma once

#include "engine/draw/Color.h"
#include "engine/draw/Image.h"
#include "engine/math/Vector.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

/// The number that stands for a name for the rest of the process. Ask once and keep it.
int ShaderProperty(std::string_view name);

/// The properties that every surface knows.
namespace SurfaceProperty {
enum : int {
    BaseColor = 1,
    EmissionColor,
    BlinkColor,     ///< laid over the surface by its opacity
    BaseMap,        ///< a picture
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

    /// What is not there reads as zero, and as no picture.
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

    std::vector<Value> _values;  ///< a handful: looking through them beats any map
};

}  // namespace engine
