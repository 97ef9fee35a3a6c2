/*
 * Property names become small integer ids, and a block keeps its values under those ids in a flat
 * list. Reads go through Find and leave the block as it is, while writes go through At, which adds
 * an entry on first use.
 */
#include "engine/render/PropertyBlock.h"

#include <algorithm>
#include <string>

namespace engine {

int ShaderProperty(std::string_view name) {
    // The first ones are the members of SurfaceProperty and SkyProperty.
    static auto& names =
        *new std::vector<std::string>{"_BaseColor",  "_EmissionColor", "_BlinkColor",   "_BaseMap",
                                      "_BaseMap_ST", "_TopColor",      "_HorizonColor", "_GroundColor"};
    auto found = std::ranges::find(names, name);
    if (found == names.end()) found = names.emplace(names.end(), name);
    // The index plus one, so the first name gets 1, matching BaseColor, and "_TopColor" at index 5
    // gets 6, matching SkyProperty::Top. Reordering the names would break those constants.
    return static_cast<int>(found - names.begin()) + 1;
}

const PropertyBlock::Value* PropertyBlock::Find(int property) const {
    auto found = std::ranges::find(_values, property, &Value::property);
    return found == _values.end() ? nullptr : &*found;
}

// The reference holds until another property is added, since growth may move the entries.
PropertyBlock::Value& PropertyBlock::At(int property) {
    auto found = std::ranges::find(_values, property, &Value::property);
    return found == _values.end() ? _values.emplace_back(property) : *found;
}

Vector4 PropertyBlock::GetVector(int property) const {
    const Value* found = Find(property);
    return found ? found->value : Vector4(0);
}

Color PropertyBlock::GetColor(int property) const {
    Vector4 v = GetVector(property);
    return {v.x, v.y, v.z, v.w};
}

std::shared_ptr<const Image> PropertyBlock::GetTexture(int property) const {
    const Value* found = Find(property);
    return found ? found->image : nullptr;
}

}  // namespace engine
