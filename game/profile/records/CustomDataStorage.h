// Values that features keep in the profile without a field of their own, by key. Callers choose the types. To read or
// write a value, also include game/profile/records/CustomValues.h, which is kept out of this widely used header.
#pragma once

#include <boost/describe/class.hpp>

#include <map>
#include <optional>
#include <string>

struct CustomDataStorage {
    std::map<std::string, std::string> data;  ///< JSON texts

    /// Replaces an earlier value.
    template <class T>
    void Set(const std::string& key, const T& value);
    template <class T>
    std::optional<T> TryGet(const std::string& key) const;
    /// Throws std::out_of_range when there is none.
    template <class T>
    T Get(const std::string& key) const;
    template <class T>
    T GetOrNew(const std::string& key) const;

    bool Contains(const std::string& key) const { return data.contains(key); }
    bool Remove(const std::string& key) { return data.erase(key) > 0; }
    void Clear() { data.clear(); }
};
BOOST_DESCRIBE_STRUCT(CustomDataStorage, (), (data))
