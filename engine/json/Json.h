// The JSON document: members keep their order, whole numbers and fractions stay apart, dates stay texts.
#pragma once

#include <nlohmann/json.hpp>

#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

using Json = nlohmann::ordered_json;

/// Whatever is wrong with a JSON text or with what it holds.
class JsonError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The text is not JSON, or breaks a rule of its reader.
class JsonSyntaxError : public JsonError {
public:
    using JsonError::JsonError;
};

/// The text is JSON, but a value does not fit where it stands.
class JsonValueError : public JsonError {
public:
    using JsonError::JsonError;
};

struct JsonRules {
    int maxDepth = 64;
    bool comments = true;
    bool uniqueMembers = false;  ///< otherwise the last member of a name holds
};

Json ParseJson(std::string_view text, const JsonRules& rules = {});
bool IsJson(std::string_view text);

/// Without any blank. Bytes that are no UTF-8 become U+FFFD.
std::string ToText(const Json& json);
std::string ToIndentedText(const Json& json);

/// The member of that name; null when there is none or this is no object.
const Json* Find(const Json& json, std::string_view name);
/// As Find, but a name that differs only in case will do when the exact one is missing.
const Json* FindIgnoringCase(const Json& json, std::string_view name);

/// A parsed text that still knows where in it each object and array stood. The text must outlive it.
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
