/*
 * Shortens demangled type names and puts exceptions into words, with the dynamic type of the
 * exception in front of its message.
 */
#include "engine/core/TypeName.h"

#include <boost/core/demangle.hpp>

namespace engine {

namespace {

// Drops every "namespace::" in front of a name, also inside template arguments.
std::string WithoutNamespaces(const std::string& name) {
    static constexpr std::string_view unnamed = "(anonymous namespace)::";
    std::string result;
    for (size_t i = 0; i < name.size(); ++i) {
        // Skipped as a whole, because the space inside it would otherwise count as the start of a
        // name below.
        if (name.compare(i, unnamed.size(), unnamed) == 0) i += unnamed.size();
        if (name.compare(i, 2, "::") != 0) {
            result += name[i];
            continue;
        }
        // In "std::vector<engine::Ref>" the first "::" clears "std", and the second cuts
        // "vector<engine" back to "vector<".
        size_t begin = result.find_last_of("<, ");
        result.resize(begin == std::string::npos ? 0 : begin + 1);
        ++i;
    }
    return result;
}

}  // namespace

std::string ShortTypeName(const std::type_info& type) { return WithoutNamespaces(boost::core::demangle(type.name())); }

std::string Describe(const std::exception& error) { return ShortTypeName(typeid(error)) + ": " + error.what(); }

std::string Describe(std::exception_ptr error) {
    if (!error) return "no error";
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& known) {
        return Describe(known);
    } catch (...) {
        return "unknown error";
    }
}

}  // namespace engine
