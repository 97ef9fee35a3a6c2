// Keeps bad words out of chats and nicknames.
#pragma once

#include <string>

class ChatFilter {
public:
    /// Also starts to fetch the latest words, which join the built-in ones.
    static void Init();
    /// True once the built-in words are loaded: by Init, or by the first text.
    static bool Inited();

    static std::string Filter(std::string text);
    static bool ContainsBadWord(const std::string& text);
};
