#include "engine/json/Json.h"

#include "engine/json/JsonWriter.h"
#include "engine/text/Unicode.h"

#include <fmt/format.h>

#include <algorithm>

namespace engine {

namespace {

/// An iterator over the text that exposes its position to the reader.
class Cursor {
public:
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    Cursor(const char* at, const char** place) : _at(at), _place(place) {}
    const char& operator*() const { return *_at; }
    Cursor& operator++() {
        *_place = ++_at;
        return *this;
    }
    bool operator==(const Cursor& other) const { return _at == other._at; }

private:
    const char* _at;
    const char** _place;
};

}  // namespace

/// Takes the library's parse events.
class JsonTextReader {
public:
    JsonTextReader(std::string_view text, const JsonRules& rules, std::vector<JsonSource::Span>* spans)
        : _text(text), _rules(rules), _spans(spans), _tree(rules.uniqueMembers), _at(text.data()) {}

    Json Read() {
        const char* end = _text.data() + _text.size();
        Json::sax_parse(Cursor(_at, &_at), Cursor(end, &_at), this, Json::input_format_t::json, true, _rules.comments);
        // The library treats a zero byte as the end of input.
        if (_at != end) throw JsonSyntaxError("Additional text after JSON value");
        return _tree.Take();
    }

    bool null() { return Value(nullptr); }
    bool boolean(bool value) { return Value(value); }
    bool number_integer(int64_t value) { return Value(value); }
    bool number_unsigned(uint64_t value) { return Value(value); }
    bool number_float(double value, const std::string&) { return Value(value); }
    bool string(std::string& value) { return Value(std::move(value)); }
    bool binary(Json::binary_t&) { return false; }
    bool key(std::string& name) {
        _tree.Key(std::move(name));
        return true;
    }
    bool start_object(size_t) {
        Enter();
        _tree.StartObject();
        return true;
    }
    bool end_object() {
        _tree.EndObject();
        Leave(&_tree.Last().get_ref<const Json::object_t&>());
        return true;
    }
    bool start_array(size_t) {
        Enter();
        _tree.StartArray();
        return true;
    }
    bool end_array() {
        _tree.EndArray();
        Leave(&_tree.Last().get_ref<const Json::array_t&>());
        return true;
    }
    bool parse_error(size_t, const std::string&, const Json::exception& error) {
        if (_tree.IsComplete()) throw JsonSyntaxError("Additional text after JSON value");
        std::string_view message = error.what();
        message.remove_prefix(message.find("] ") + 2);
        // Errors are logged, and what was read may be a secret.
        throw JsonSyntaxError(std::string(message.substr(0, message.find("; last read"))));
    }

private:
    bool Value(Json value) {
        _tree.Value(std::move(value));
        return true;
    }
    void Enter() {
        if (_tree.Depth() >= size_t(_rules.maxDepth)) {
            throw JsonSyntaxError(fmt::format("The JSON text is nested deeper than {} levels", _rules.maxDepth));
        }
        if (_spans) _starts.push_back(_at - _text.data() - 1);
    }
    void Leave(const void* container) {
        if (!_spans) return;
        _spans->push_back({container, _starts.back(), size_t(_at - _text.data())});
        _starts.pop_back();
    }

    std::string_view _text;
    const JsonRules& _rules;
    std::vector<JsonSource::Span>* _spans;
    std::vector<size_t> _starts;
    JsonTreeWriter _tree;
    const char* _at;
};

Json ParseJson(std::string_view text, const JsonRules& rules) { return JsonTextReader(text, rules, nullptr).Read(); }

bool IsJson(std::string_view text) {
    try {
        ParseJson(text);
        return true;
    } catch (const JsonSyntaxError&) {
        return false;
    }
}

std::string ToText(const Json& json) { return json.dump(-1, ' ', false, Json::error_handler_t::replace); }
std::string ToIndentedText(const Json& json) { return json.dump(2, ' ', false, Json::error_handler_t::replace); }

const Json* Find(const Json& json, std::string_view name) {
    if (!json.is_object()) return nullptr;
    auto found = json.find(name);
    return found == json.end() ? nullptr : &*found;
}

const Json* FindIgnoringCase(const Json& json, std::string_view name) {
    if (const Json* exact = Find(json, name)) return exact;
    if (!json.is_object()) return nullptr;
    for (auto& [key, value] : json.get_ref<const Json::object_t&>()) {
        if (EqualIgnoringCase(key, name)) return &value;
    }
    return nullptr;
}

JsonSource::JsonSource(std::string_view text, const JsonRules& rules)
    : _text(text), _root(JsonTextReader(text, rules, &_spans).Read()) {}

std::string_view JsonSource::TextOf(const Json& container) const {
    const void* address = container.is_object()  ? static_cast<const void*>(&container.get_ref<const Json::object_t&>())
                          : container.is_array() ? static_cast<const void*>(&container.get_ref<const Json::array_t&>())
                                                 : nullptr;
    // Search backwards: a later container may have reused a dropped duplicate's address.
    auto span = std::find_if(_spans.rbegin(), _spans.rend(), [&](const Span& s) { return s.container == address; });
    if (span == _spans.rend()) throw JsonValueError("Raw JSON boundaries do not match the source text");
    return _text.substr(span->start, span->end - span->start);
}

}  // namespace engine
