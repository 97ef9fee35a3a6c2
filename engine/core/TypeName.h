// Readable names of types: they appear in logs, messages and as data keys.
#pragma once

#include <exception>
#include <string>
#include <typeinfo>

namespace engine {

/// The name of a type without its namespaces, for example "SceneObject".
std::string ShortTypeName(const std::type_info& type);

template <class T>
const std::string& ShortTypeName() {
    static const std::string name = ShortTypeName(typeid(T));
    return name;
}

/// "TypeName: message", the form in which a failure is reported everywhere.
std::string Describe(const std::exception& error);
std::string Describe(std::exception_ptr error);

}  // namespace engine
