#include "engine/json/JsonWriter.h"

#include "engine/text/Unicode.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <set>
#include <span>

namespace engine {

namespace {

const std::string* FindRepeated(std::span<const std::string> names) {
    constexpr size_t few = 12;
    if (names.size() <= few) {
        for (size_t i = 1; i < names.size(); ++i) {
            if (std::find(names.begin(), names.begin() + i, names[i]) != names.begin() + i) return &names[i];
        }
        return nullptr;
    }
    std::set<std::string_view> seen;  // a sender can choose names that share one hash
    for (auto& name : names) {
        if (!seen.insert(name).second) return &name;
    }
    return nullptr;
}

}  // namespace

void JsonTextWriter::Separate() {
    if (_needsComma) _out += ',';
    _needsComma = true;
}

void JsonTextWriter::Open(char bracket) {
    Separate();
    _out += bracket;
    _needsComma = false;
}

void JsonTextWriter::Close(char bracket) {
    _out += bracket;
    _needsComma = true;
}

void JsonTextWriter::Key(std::string_view name) {
    Text(name);
    _out += ':';
    _needsComma = false;
}

void JsonTextWriter::Raw(std::string_view json) {
    Separate();
    _out += json;
}

void JsonTextWriter::Integer(int64_t value) { Raw(fmt::format_int(value).c_str()); }
void JsonTextWriter::Unsigned(uint64_t value) { Raw(fmt::format_int(value).c_str()); }

void JsonTextWriter::Number(double value) {
    if (!std::isfinite(value)) return Null();
    Separate();
    size_t start = _out.size();
    _out += fmt::format("{}", value);
    // Keep the decimal point, so that a reader can tell a float from an integer.
    if (_out.find_first_of(".e", start) == std::string::npos) _out += ".0";
}

void JsonTextWriter::Text(std::string_view value) {
    if (!IsUtf8(value)) return Text(ToValidUtf8(value));
    Separate();
    _out += '"';
    size_t written = 0;
    for (size_t i = 0; i < value.size(); ++i) {
        unsigned char c = value[i];
        if (c >= 0x20 && c != '"' && c != '\\') continue;
        _out.append(value, written, i - written);
        written = i + 1;
        switch (c) {
            case '"': _out += "\\\""; break;
            case '\\': _out += "\\\\"; break;
            case '\b': _out += "\\b"; break;
            case '\f': _out += "\\f"; break;
            case '\n': _out += "\\n"; break;
            case '\r': _out += "\\r"; break;
            case '\t': _out += "\\t"; break;
            default: _out += fmt::format("\\u{:04x}", int(c));
        }
    }
    _out.append(value, written);
    _out += '"';
}

void JsonTreeWriter::EndArray() {
    auto first = _values.begin() + _open.back().value;
    Json::array_t array(std::make_move_iterator(first), std::make_move_iterator(_values.end()));
    _values.erase(first, _values.end());
    _open.pop_back();
    Value(std::move(array));
}

void JsonTreeWriter::EndObject() {
    auto [firstValue, firstKey] = _open.back();
    std::span keys{_keys.data() + firstKey, _keys.size() - firstKey};
    std::span values{_values.data() + firstValue, keys.size()};

    // Growing would copy every value, since the keys are constant.
    Json::object_t object;
    object.reserve(keys.size());
    if (const std::string* repeated = FindRepeated(keys)) {
        if (_uniqueMembers) {
            throw JsonSyntaxError(fmt::format("The member '{}' stands twice in one object", *repeated));
        }
        // A duplicate key keeps its first position and takes its last value.
        std::map<std::string, size_t> places;
        for (size_t i = 0; i < keys.size(); ++i) {
            auto [place, isNew] = places.try_emplace(keys[i], object.size());
            if (isNew) {
                object.emplace_back(std::move(keys[i]), std::move(values[i]));
            } else {
                object.begin()[place->second].second = std::move(values[i]);
            }
        }
    } else {
        for (size_t i = 0; i < keys.size(); ++i) object.emplace_back(std::move(keys[i]), std::move(values[i]));
    }

    _values.resize(firstValue);
    _keys.resize(firstKey);
    _open.pop_back();
    Value(std::move(object));
}

}  // namespace engine
