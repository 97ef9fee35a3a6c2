// Keeps bad words out of chats and nicknames.
#pragma once

#include <string>

class ChatFilter {
public:
    /// True once the built-in words are loaded, which the first text does.
    static bool Inited();

    static std::string Filter(std::string text);
    static bool ContainsBadWord(const std::string& text);
};
