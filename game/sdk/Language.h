// The languages that the game supports. The numbers are stored and sent.
#pragma once

#include <boost/describe/enum.hpp>

#include <cstdint>
#include <string>
#include <string_view>

namespace Tessaro {

enum class Language : int32_t { Russian = 0, English = 1, German = 2, Spanish = 3, Turkish = 4, Japanese = 5 };
BOOST_DESCRIBE_ENUM(Language, Russian, English, German, Spanish, Turkish, Japanese)

/// Picks this language's variant, falling back to English if it is missing or empty.
template <class T>
const T& InLanguage(Language language, const T& russian, const T& english, const T& german, const T& spanish,
                    const T& turkish, const T& japanese) {
    const T* all[] = {&russian, &english, &german, &spanish, &turkish, &japanese};
    const auto index = static_cast<size_t>(language);
    return index < std::size(all) && *all[index] != T{} ? *all[index] : english;
}

/// As the backend names it in texts of several languages.
inline std::string LanguageCode(Language language) {
    return std::string(InLanguage<std::string_view>(language, "ru", "en", "de", "es", "tr", "ja"));
}

}  // namespace Tessaro
