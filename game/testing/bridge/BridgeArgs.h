// The arguments of a command. Values may come as strings or as JSON, and names are case-insensitive; invalid values are
// refused with a helpful message.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/text/EnumNames.h"
#include "game/testing/bridge/BridgeMessages.h"

class BridgeArgs {
public:
    explicit BridgeArgs(engine::Json values = engine::Json::object(), engine::CancellationToken cancellation = {})
        : Cancellation(std::move(cancellation)), _values(std::move(values)) {}

    /// Cancelled when nobody waits for the answer any more.
    engine::CancellationToken Cancellation;

    std::optional<std::string> Find(std::string_view name) const;
    std::string Str(std::string_view name, std::string_view fallback = {}) const;
    /// Given and not empty.
    bool Has(std::string_view name) const { return !Str(name).empty(); }
    std::string RequireStr(std::string_view name) const;

    int32_t Int(std::string_view name, int32_t fallback = 0) const;
    int64_t Long(std::string_view name, int64_t fallback = 0) const;
    /// Always finite.
    float Float(std::string_view name, float fallback = 0) const;
    bool Bool(std::string_view name, bool fallback = false) const;
    bool RequireBool(std::string_view name) const;

    /// A member by its name or number.
    template <engine::DescribedEnum E>
    E EnumValue(std::string_view name) const {
        return E(EnumMember(name, engine::MembersOf<E>()));
    }

    /// Refuses a cursor that comes from another process, since numbering has restarted.
    void CheckRun() const;

private:
    int64_t EnumMember(std::string_view name, std::span<const engine::EnumMember> members) const;

    engine::Json _values;
};
