// The JSON document: members keep their order, integers and floats stay distinct, dates stay strings.
#pragma once

#include <nlohmann/json.hpp>

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Json = nlohmann::ordered_json;

/// Base of all JSON syntax and value errors.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The text is not JSON, or breaks a rule of its reader.
class JsonSyntaxError : public JsonError {
public:
    using JsonError::JsonError;
};

/// The text is valid JSON, but a value does not fit its target.
class JsonValueError : public JsonError {
public:
    using JsonError::JsonError;
};

struct JsonRules {
    int maxDepth = 64;
    bool comments = true;
    bool uniqueMembers = false;  ///< otherwise the last duplicate wins
};

Json ParseJson(std::string_view text, const JsonRules& rules = {});
bool IsJson(std::string_view text);

/// Compact, without whitespace. Invalid UTF-8 bytes become U+FFFD.
std::string ToText(const Json& json);
std::string ToIndentedText(const Json& json);

/// The member of that name; null when there is none or this is no object.
const Json* Find(const Json& json, std::string_view name);
/// Like Find, but falls back to a case-insensitive match.
const Json* FindIgnoringCase(const Json& json, std::string_view name);

/// A parsed document that keeps the source range of each object and array. The text must outlive it.
class JsonSource {
public:
    explicit JsonSource(std::string_view text, const JsonRules& rules = {});

    const Json& Root() const { return _root; }
    /// The exact characters of an object or array of this document, from bracket to bracket.
    std::string_view TextOf(const Json& container) const;

private:
    friend class JsonTextReader;
    struct Span {
        const void* container;
        size_t start, end;
    };

    std::string_view _text;
    std::vector<Span> _spans;
    Json _root;
};

}  // namespace engine
