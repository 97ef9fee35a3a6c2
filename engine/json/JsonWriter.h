// Streaming JSON output, to text or to a tree.
#pragma once

#include "engine/json/Json.h"

namespace engine {

class JsonWriter {
public:
    virtual ~JsonWriter() = default;

    virtual void StartObject() = 0;
    virtual void Key(std::string_view name) = 0;
    virtual void EndObject() = 0;
    virtual void StartArray() = 0;
    virtual void EndArray() = 0;

    virtual void Null() = 0;
    virtual void Bool(bool value) = 0;
    virtual void Integer(int64_t value) = 0;
    virtual void Unsigned(uint64_t value) = 0;
    /// NaN and infinities become null.
    virtual void Number(double value) = 0;
    virtual void Text(std::string_view value) = 0;
    /// Serialised JSON, copied verbatim when writing text.
    virtual void Raw(std::string_view json) = 0;
    virtual void Tree(const Json& json) = 0;
};

/// Appends compact text.
class JsonTextWriter : public JsonWriter {
public:
    explicit JsonTextWriter(std::string& out) : _out(out) {}

    void StartObject() override { Open('{'); }
    void Key(std::string_view name) override;
    void EndObject() override { Close('}'); }
    void StartArray() override { Open('['); }
    void EndArray() override { Close(']'); }
    void Null() override { Raw("null"); }
    void Bool(bool value) override { Raw(value ? "true" : "false"); }
    void Integer(int64_t value) override;
    void Unsigned(uint64_t value) override;
    void Number(double value) override;
    void Text(std::string_view value) override;
    void Raw(std::string_view json) override;
    void Tree(const Json& json) override { Raw(ToText(json)); }

private:
    void Separate();
    void Open(char bracket);
    void Close(char bracket);

    std::string& _out;
    bool _needsComma = false;
};

/// Builds a tree. Each container is made once, with its final size.
class JsonTreeWriter : public JsonWriter {
public:
    explicit JsonTreeWriter(bool uniqueMembers = false) : _uniqueMembers(uniqueMembers) {}

    void StartObject() override { _open.push_back({_values.size(), _keys.size()}); }
    void Key(std::string_view name) override { _keys.emplace_back(name); }
    void Key(std::string&& name) { _keys.push_back(std::move(name)); }
    void EndObject() override;
    void StartArray() override { _open.push_back({_values.size(), _keys.size()}); }
    void EndArray() override;
    void Null() override { Value(nullptr); }
    void Bool(bool value) override { Value(value); }
    void Integer(int64_t value) override { Value(value); }
    void Unsigned(uint64_t value) override { Value(value); }
    void Number(double value) override { Value(value); }
    void Text(std::string_view value) override { Value(std::string(value)); }
    void Raw(std::string_view json) override { Value(ParseJson(json)); }
    void Tree(const Json& json) override { Value(json); }

    void Value(Json value) { _values.push_back(std::move(value)); }

    size_t Depth() const { return _open.size(); }
    bool IsComplete() const { return _open.empty() && !_values.empty(); }
    /// The value that was written last.
    const Json& Last() const { return _values.back(); }
    Json Take() { return std::move(_values.front()); }

private:
    struct Start {
        size_t value, key;
    };

    std::vector<Start> _open;
    std::vector<Json> _values;
    std::vector<std::string> _keys;
    bool _uniqueMembers;
};

}  // namespace engine
