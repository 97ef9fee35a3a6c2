// Tells while compiling what BOOST_DESCRIBE_STRUCT or BOOST_DESCRIBE_ENUM leaves out, since that would be neither saved
// nor sent.
#pragma once

#include <boost/describe/bases.hpp>
#include <boost/describe/enumerators.hpp>
#include <boost/describe/members.hpp>

#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

namespace detail {

/// Initialises any member but an event. Events stand last in a record, and aren't described.
struct AnyMember {
    template <class T>
        requires(!requires(T& member) { member.HasSubscribers(); })
    operator T() const;
};

template <class T, size_t... I>
constexpr bool TakesInitialisers(std::index_sequence<I...>) {
    return requires { T{(void(I), AnyMember())...}; };
}

/// How many of these values of an enumeration have a name.
template <auto... values>
constexpr size_t CountNamed() {
    size_t count = sizeof...(values);
    // This function's name ends in a list such as "Color::Red, (Color)7", with numbers for values without a name.
    for (const char* text = __PRETTY_FUNCTION__; *text; ++text) {
        if (text[0] == ')' && (text[1] == '-' || (text[1] >= '0' && text[1] <= '9'))) --count;
    }
    return count;
}

}  // namespace detail

/// The record or one of its bases takes more initialisers than it has described bases and members. Those with a
/// constructor aren't checked.
template <class T>
constexpr bool ForgetsMember =
    []<template <class...> class List, class... B, class... M>(List<B...>, List<M...>) {
        constexpr std::make_index_sequence<sizeof...(B) + sizeof...(M) + 1> oneMore;
        return (std::is_aggregate_v<T> && detail::TakesInitialisers<T>(oneMore)) ||
               (ForgetsMember<typename B::type> || ...);
    }(boost::describe::describe_bases<T, boost::describe::mod_any_access>(),
      boost::describe::describe_members<T, boost::describe::mod_any_access>());

/// Of the values that follow a described one, more have a name than are described.
template <class E>
constexpr bool ForgetsValue = []<template <class...> class List, class... D>(List<D...>) {
    constexpr auto isDescribed = [](E value) { return ((value == D::value) || ...); };
    return detail::CountNamed<E(int64_t(D::value) + 1)...>() > (size_t() + ... + isDescribed(E(int64_t(D::value) + 1)));
}(boost::describe::describe_enumerators<E>());

}  // namespace engine
