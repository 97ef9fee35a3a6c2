// The members of an enumeration by name, wherever it was described with BOOST_DESCRIBE_ENUM. Such an enumeration can
// also be formatted: {} gives the member's name, or the number when no member has it.
#pragma once

#include "engine/core/ForgottenMembers.h"

#include <fmt/format.h>
#include <boost/describe/enum.hpp>
#include <boost/describe/enumerators.hpp>

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace engine {

struct EnumMember {
    std::string_view name;
    std::string snakeName;
    int64_t value;
};

template <class E>
concept DescribedEnum = std::is_enum_v<E> && boost::describe::has_describe_enumerators<E>::value;

EnumMember MakeEnumMember(const char* name, int64_t value);
/// The first of that value, or none.
const EnumMember* FindEnumMember(std::span<const EnumMember> members, int64_t value);
const EnumMember* FindEnumMember(std::span<const EnumMember> members, std::string_view name, bool ignoreCase = false);
const EnumMember* FindSnakeName(std::span<const EnumMember> members, std::string_view name);
/// A value without a member gives the name of value 0, or "unknown".
const std::string& SnakeNameOf(std::span<const EnumMember> members, int64_t value);

template <DescribedEnum E>
std::span<const EnumMember> MembersOf() {
    static_assert(!ForgetsValue<E>, "Name every value in BOOST_DESCRIBE_ENUM");
    static const auto members = []<template <class...> class List, class... D>(List<D...>) {
        return std::array{MakeEnumMember(D::name, int64_t(D::value))...};
    }(boost::describe::describe_enumerators<E>{});
    return members;
}

/// The member's name; the number as text when no member has it.
template <DescribedEnum E>
std::string EnumName(E value) {
    const EnumMember* member = FindEnumMember(MembersOf<E>(), int64_t(value));
    return member ? std::string(member->name) : std::to_string(int64_t(value));
}

template <DescribedEnum E>
std::optional<E> ParseEnum(std::string_view name, bool ignoreCase = false) {
    const EnumMember* member = FindEnumMember(MembersOf<E>(), name, ignoreCase);
    return member ? std::optional(E(member->value)) : std::nullopt;
}

/// As other programs read it: "after_match" for AfterMatch.
template <DescribedEnum E>
const std::string& EnumSnakeName(E value) {
    return SnakeNameOf(MembersOf<E>(), int64_t(value));
}

template <DescribedEnum E>
std::optional<E> ParseEnumSnakeName(std::string_view name) {
    const EnumMember* member = FindSnakeName(MembersOf<E>(), name);
    return member ? std::optional(E(member->value)) : std::nullopt;
}

}  // namespace engine

template <engine::DescribedEnum E>
struct fmt::formatter<E> : fmt::formatter<std::string> {
    auto format(E value, fmt::format_context& context) const {
        return fmt::formatter<std::string>::format(engine::EnumName(value), context);
    }
};
