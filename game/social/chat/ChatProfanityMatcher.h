// Finds bad words however they are spelled: with letters of other alphabets, digits and signs, Russian in Latin
// letters, letters repeated or set apart, stars in place of some. Words are kept as a tree of plain letters, and a text
// is reduced to the same letters before it is matched.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

class ChatProfanityMatcher {
public:
    /// Lines of "<hexadecimal code point>=<what it reads as>", and words and phrases that are never masked, one a
    /// line. A phrase counts only as it is written, and a word with an accent only with that accent.
    ChatProfanityMatcher(std::string_view confusables, std::string_view exceptions);

    /// One word or phrase a line; lines with a star don't count. With suffixes an entry also matches as a prefix.
    void AddWords(std::string_view words, bool suffixes);

    /// Each character of a bad word becomes a star, or two where UTF-16 takes two units for it.
    std::string Filter(std::string text) const;

private:
    /// One plain letter of a text, or a wildcard.
    struct Unit {
        char32_t value;
        int start, end;           ///< the characters it covers
        int group;                ///< letters of one word share it
        char32_t alternate = 0;   ///< a second letter that it may stand for
        bool isOptional = false;  ///< may be passed over
    };
    struct Node {
        char32_t letter = 0;
        int firstChild = 0, nextSibling = 0;  ///< 0 for none: the root is nobody's child
        bool isTerminal = false, hasSuffixes = false;
    };
    class NodeSet;
    using Mask = std::vector<bool>;

    void Add(const std::u32string& key, bool suffixes);
    int Child(int node, char32_t letter) const;

    std::u32string Key(std::string_view text, bool transliterate) const;
    std::vector<Unit> Normalize(std::u32string_view text, bool transliterate) const;
    std::u32string Spell(char32_t character, bool transliterate) const;

    void Match(std::u32string_view text, const std::vector<Unit>& units, Mask& masked) const;
    void Follow(const std::vector<Unit>& units, int first, int at, const NodeSet& from, NodeSet& to) const;
    void FollowWildcard(int node, int remaining, NodeSet& to) const;
    /// Returns how many characters it has read.
    int MaskWord(std::u32string_view text, const std::vector<Unit>& units, int first, int last, Mask& masked) const;

    std::vector<Node> _nodes{Node{}};
    std::unordered_map<char32_t, std::u32string> _confusables;
    std::unordered_set<std::u32string> _exceptions;
    int _maxLength = 0;
};
