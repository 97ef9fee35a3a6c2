/*
 * Finds listed words in a text even when they are spelled with digits, signs, look-alike letters,
 * gaps, repeats or stars, and puts stars in their place. Normalize turns the text into units that
 * remember their source characters; Match walks a trie of word keys from each word start with a
 * set of possible nodes, and MaskWord spares exceptions or marks the characters. Words pass
 * through Normalize too, so that their keys compare with texts. Texts and words are read twice: as
 * written, and with Russian in Latin letters.
 */
#include "game/social/chat/ChatProfanityMatcher.h"

#include "engine/text/Unicode.h"

#include <algorithm>
#include <charconv>

using namespace engine;

namespace {

constexpr size_t maxStates = 4096;   ///< matching gives up beyond this many trie states
constexpr size_t maxSteps = 40'000;  ///< a text that takes more becomes all stars; ordinary ones take a tenth
constexpr int wildcardLetters = 3;   ///< the most that a star stands for
constexpr size_t maxRun = 3;         ///< letters of a run that are kept

template <class Take>
void EachLine(std::string_view text, Take take) {
    while (!text.empty()) {
        size_t end = std::min(text.find_first_of("\r\n"), text.size());
        if (end > 0) take(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

bool IsSign(char32_t c) { return c == U'!' || c == U'$' || c == U'+' || c == U'@'; }

bool IsPartOfWord(std::u32string_view text, int at) {
    return at >= 0 && at < int(text.size()) && (IsLetter(text[at]) || IsDecimalDigit(text[at]));
}

/// Whether only the ending of a short form stands there: he's, don't.
bool EndsShortForm(std::u32string_view text, int at) {
    // In "he's" the s would otherwise count as the start of a word, since the apostrophe ends a
    // group. Closing punctuation may follow, but then a space or the end of the text has to come.
    if (at < 2 || (text[at - 1] != U'\'' && text[at - 1] != U'’') || !IsLetter(text[at - 2])) return false;
    const char32_t letter = ToLower(text[at]);
    const size_t end = text.find_first_not_of(U".,:;!?", at + 1);
    return (letter == U's' || letter == U't') && (end == text.npos || text[end] == U' ');
}

/// The text as it is written, but for case, soft signs and punctuation. Each accent is a character of its own.
std::u32string Phrase(std::u32string_view text) {
    // For example, "Don't  Stop" gives "don t stop": each stretch of other characters shrinks to
    // one space.
    std::u32string phrase;
    for (char32_t c : text) {
        for (char32_t part : Decompose(ToLower(c))) {
            if (part == U'ь') continue;
            if (IsLetter(part) || IsMark(part) || IsDecimalDigit(part)) {
                phrase += part;
            } else if (!phrase.ends_with(U' ')) {
                phrase += U' ';
            }
        }
    }
    return phrase;
}

bool IsRussian(char32_t c) { return (c >= U'А' && c <= U'я') || c == U'Ё' || c == U'ё'; }

/// The letter that a digit or sign is written for.
char32_t Substitute(char32_t c) {
    // One reading each; Normalize adds z as a second one for 3.
    switch (c) {
        case U'!':
        case U'1':
        case U'ı': return U'i';
        case U'$':
        case U'5': return U's';
        case U'+':
        case U'7': return U't';
        case U'0': return U'o';
        case U'2': return U'z';
        case U'3': return U'e';
        case U'4':
        case U'@': return U'a';
        case U'6':
        case U'8': return U'b';
        case U'9': return U'g';
        default: return c;
    }
}

/// Latin letters that look like a Russian one: how that one is written in Latin.
char32_t LookAlike(char32_t letter) {
    switch (letter) {
        case U'b': return U'v';
        case U'c': return U's';
        case U'g': return U'd';
        case U'h': return U'n';
        case U'n': return U'p';
        case U'p': return U'r';
        case U'r': return U'g';
        case U'u': return U'i';
        case U'x': return U'h';
        case U'y': return U'u';
        default: return letter;
    }
}

std::u32string_view Transliterate(char32_t lower) {
    static constexpr std::u32string_view latin[] = {
        U"a", U"b", U"v", U"g", U"d", U"e", U"zh", U"z",  U"i",  U"i",   U"k", U"l", U"m", U"n", U"o",  U"p",
        U"r", U"s", U"t", U"u", U"f", U"h", U"ts", U"ch", U"sh", U"sch", U"",  U"y", U"",  U"e", U"yu", U"ya"};
    // The argument must lie from а to я, in whose order the table stands: ж is at index 6 and
    // gives "zh".
    return latin[lower - U'а'];
}

}  // namespace

/// A set of trie nodes in insertion order.
class ChatProfanityMatcher::NodeSet {
public:
    explicit NodeSet(size_t treeSize) : _has(treeSize) {}

    void Add(int node) {
        if (_has[node]) return;
        _has[node] = true;
        _nodes.push_back(node);
    }
    void Clear() {
        // Resetting just the nodes that were added makes the cost follow the size of the set, not
        // that of the trie.
        for (int node : _nodes) _has[node] = false;
        _nodes.clear();
    }
    size_t Size() const { return _nodes.size(); }
    auto begin() const { return _nodes.begin(); }
    auto end() const { return _nodes.end(); }

private:
    std::vector<bool> _has;
    std::vector<int> _nodes;
};

ChatProfanityMatcher::ChatProfanityMatcher(std::string_view confusables, std::string_view exceptions) {
    EachLine(confusables, [&](std::string_view line) {
        size_t equals = line.find('=');
        // A line holds a hexadecimal code, one equals sign and the replacement: "0440=p" would
        // make U+0440 read as p. Other lines are skipped.
        if (equals == std::string_view::npos || line.find('=', equals + 1) != std::string_view::npos) return;
        std::string_view code = Trim(line.substr(0, equals));
        uint32_t character = 0;
        auto [end, error] = std::from_chars(code.begin(), code.end(), character, 16);
        if (error == std::errc() && end == code.end()) _confusables[character] = ToUtf32(line.substr(equals + 1));
    });
    EachLine(exceptions, [&](std::string_view line) {
        // The keys of a phrase would also free a word that is spelled with its letters; those of "näher", "naher".
        std::u32string phrase = Phrase(ToUtf32(line));
        const bool hasSpace = line.find(' ') != std::string_view::npos;
        // MaskWord looks phrases up with and without accents, so an entry stored without them
        // frees both spellings.
        if (hasSpace) std::erase_if(phrase, IsMark);
        if (hasSpace || std::ranges::any_of(phrase, IsMark)) {
            _exceptions.insert(phrase);
            return;
        }
        for (bool transliterate : {false, true}) _exceptions.insert(Key(line, transliterate));
    });
}

void ChatProfanityMatcher::AddWords(std::string_view words, bool suffixes) {
    EachLine(words, [&](std::string_view line) {
        // Key drops stars, so "b*d" would enter the trie as "bd".
        if (line.find('*') != std::string_view::npos) return;
        for (bool transliterate : {false, true}) Add(Key(line, transliterate), suffixes);
    });
}

void ChatProfanityMatcher::Add(const std::u32string& key, bool suffixes) {
    if (key.size() < 2 || _exceptions.contains(key)) return;
    int node = 0;
    for (char32_t letter : key) {
        int child = Child(node, letter);
        if (child == 0) {
            child = int(_nodes.size());
            // Nodes refer to each other by index, so the vector may grow. Index 0 is the root,
            // which is nobody's child, so 0 can mean that there is none.
            _nodes.push_back({.letter = letter, .nextSibling = _nodes[node].firstChild});
            _nodes[node].firstChild = child;
        }
        node = child;
    }
    _nodes[node].isTerminal = true;
    // Once a stem, a word stays one, even if a plain list holds it too.
    _nodes[node].hasSuffixes |= suffixes;
    _maxLength = std::max(_maxLength, int(key.size()));
}

int ChatProfanityMatcher::Child(int node, char32_t letter) const {
    int child = _nodes[node].firstChild;
    while (child != 0 && _nodes[child].letter != letter) child = _nodes[child].nextSibling;
    return child;
}

std::u32string ChatProfanityMatcher::Key(std::string_view text, bool transliterate) const {
    std::u32string key;
    // Groups are not part of a key: "e-mail" and "email" give the same one.
    for (const Unit& unit : Normalize(ToUtf32(text), transliterate)) {
        if (unit.value != U'*') key += unit.value;
    }
    return key;
}

// Each unit is a letter or a star, with the range of characters it stands for and a group number
// that changes at word borders. In "a$s" the units are a in group 0, s in group 1 and s in group
// 2; the middle one is optional, so Follow may skip it.
std::vector<ChatProfanityMatcher::Unit> ChatProfanityMatcher::Normalize(std::u32string_view text,
                                                                        bool transliterate) const {
    std::vector<Unit> units;
    units.reserve(text.size());
    int group = 0;
    // From the fourth letter of a run on, the last unit grows instead: "aaaaa" gives three units,
    // of which the third covers characters 2 to 4.
    auto isRunOf = [&](char32_t letter) {
        return units.size() >= maxRun && units.back().group == group &&
               std::all_of(units.end() - maxRun, units.end(), [&](const Unit& unit) { return unit.value == letter; });
    };
    for (int at = 0; at < int(text.size()); ++at) {
        char32_t c = text[at];
        // Skipped without ending the group, so an accent or an invisible format character does not
        // split a word.
        if (IsMark(c) || IsFormat(c)) continue;
        if (c == U'*') {
            const int end = int(std::min(text.find_first_not_of(U'*', at), text.size()));
            // Stars of their own hide a whole word already.
            if (!IsPartOfWord(text, at - 1) && !IsPartOfWord(text, end)) {
                ++group;
                at = end - 1;
                continue;
            }
            // Stars in a row become one unit: in "b**d" it covers characters 1 and 2.
            if (!units.empty() && units.back().value == U'*' && units.back().end == at) {
                units.back().end = at + 1;
            } else {
                units.push_back({.value = U'*', .start = at, .end = at + 1, .group = group});
            }
            continue;
        }
        // Digits and signs are words of their own, so that a word may begin behind one.
        bool isSubstitute = IsSign(c) || (c <= 0xFFFF && IsDecimalDigit(c));
        if (isSubstitute) ++group;
        bool hasLetters = false;
        for (char32_t part : Spell(c, transliterate)) {
            char32_t letter = Substitute(part);
            if (letter > 0xFFFF || !IsLetter(letter)) continue;
            hasLetters = true;
            auto confusable = _confusables.find(letter);
            std::u32string_view plain = confusable == _confusables.end() ? std::u32string_view(&letter, 1)
                                                                         : std::u32string_view(confusable->second);
            // One character may give several units with the same range, as ж gives z and h in the
            // Latin pass; masking either one stars it.
            for (char32_t value : plain) {
                if (isRunOf(value)) {
                    units.back().end = at + 1;
                } else {
                    units.push_back({.value = value,
                                     .start = at,
                                     .end = at + 1,
                                     .group = group,
                                     .alternate = part == U'3' ? U'z' : 0,
                                     .isOptional = IsSign(c)});
                }
            }
        }
        // Neither sign has a Latin letter. A soft one is within a word, a hard one behind a prefix.
        const bool endsPrefix = c == U'ъ' || c == U'Ъ';
        // A character that gives no letter and is none itself ends the group, as does ъ in the
        // Latin pass. Gaps in the numbers do not matter, since groups are compared for equality.
        if (isSubstitute || (!hasLetters && (endsPrefix || !IsLetter(c)))) ++group;
    }
    return units;
}

/// The lower-case letters, digits and signs that a character is made of or looks like.
std::u32string ChatProfanityMatcher::Spell(char32_t character, bool transliterate) const {
    std::u32string parts;
    // Russian letters bypass the table in the Latin pass, as Transliterate spells them below.
    auto confusable =
        character < 0x80 || (transliterate && IsRussian(character)) ? _confusables.end() : _confusables.find(character);
    if (confusable != _confusables.end()) {
        parts = confusable->second;
    } else {
        parts = Decompose(character);
        for (char32_t& part : parts) part = ToLower(part);
    }
    std::erase_if(parts, IsMark);
    if (!transliterate) return parts;

    std::u32string latin;
    for (char32_t part : parts) {
        if (part >= U'а' && part <= U'я') {
            latin += Transliterate(part);
        } else {
            latin += part;
        }
    }
    return latin;
}

void ChatProfanityMatcher::Match(std::u32string_view text, const std::vector<Unit>& units, Mask& masked) const {
    const int count = int(units.size());
    auto endsWord = [&](int at) { return at + 1 == count || units[at + 1].group != units[at].group; };
    NodeSet current(_nodes.size()), next(_nodes.size());
    // Shared by all starts, so it bounds the work for the whole pass.
    size_t steps = 0;
    for (int first = 0; first < count; ++first) {
        bool startsWord = first == 0 || endsWord(first - 1);
        if (!startsWord || units[first].value == U'*' || EndsShortForm(text, units[first].start)) continue;
        current.Clear();
        current.Add(0);
        int letters = 0;
        // The window leaves room for repeats and skipped signs: with a longest key of 5 it is 21
        // units.
        for (int at = first; at < count && at - first < 3 * _maxLength + 6; ++at) {
            next.Clear();
            Follow(units, first, at, current, next);
            steps += next.Size();
            if (steps > maxSteps) return std::fill(masked.begin(), masked.end(), true);
            if (next.Size() == 0 || next.Size() > maxStates) break;
            if (units[at].value != U'*') ++letters;
            // Stars are not counted, so a match needs at least two units that are not stars.
            if (letters >= 2) {
                // A hit inside a group counts for stems alone, and then the group is masked to its
                // end: the stem "bad" hits all of "badly", the plain word "bad" does not. The walk
                // goes on after a hit, as a longer entry may cover more.
                int wordEnd = at;
                while (!endsWord(wordEnd)) ++wordEnd;
                const auto isWord = [&](int node) {
                    return _nodes[node].isTerminal && (wordEnd == at || _nodes[node].hasSuffixes);
                };
                if (std::any_of(next.begin(), next.end(), isWord)) {
                    // Reading a character takes as long as following ten states.
                    steps += 10 * MaskWord(text, units, first, wordEnd, masked);
                }
            }
            std::swap(current, next);
        }
    }
}

/// Advances the given trie nodes by one unit.
void ChatProfanityMatcher::Follow(const std::vector<Unit>& units, int first, int at, const NodeSet& from,
                                  NodeSet& to) const {
    const Unit& unit = units[at];
    if (unit.value == U'*') {
        for (int node : from) {
            to.Add(node);
            FollowWildcard(node, wildcardLetters, to);
        }
        return;
    }
    // A repeated letter is ignored, within a word or where each stands alone ("b a a d").
    bool isRepeated = false;
    if (at > first && units[at - 1].value == unit.value) {
        // In "ba ad" the second a does count, because each of the two belongs to a longer group.
        bool previousIsAlone = at - 2 < first || units[at - 2].group != units[at - 1].group;
        bool isLast = at + 1 == int(units.size()) || units[at + 1].group != unit.group;
        isRepeated = units[at - 1].group == unit.group || (previousIsAlone && isLast);
    }
    char32_t alternate = unit.alternate != 0 ? unit.alternate : LookAlike(unit.value);
    const bool maySkip = unit.isOptional && at > first;  // no word begins with a sign that it doesn't need
    for (int node : from) {
        // Staying on the node skips the unit. Its letter is followed as well, so entries with a
        // double letter still match.
        if (maySkip || isRepeated) to.Add(node);
        if (int child = Child(node, unit.value)) to.Add(child);
        if (alternate == unit.value) continue;
        if (int child = Child(node, alternate)) to.Add(child);
    }
}

// Adds the descendants down to the given depth. Once the set exceeds maxStates it stops early, and
// Match then drops this start.
void ChatProfanityMatcher::FollowWildcard(int node, int remaining, NodeSet& to) const {
    if (remaining == 0 || to.Size() > maxStates) return;
    for (int child = _nodes[node].firstChild; child != 0; child = _nodes[child].nextSibling) {
        to.Add(child);
        FollowWildcard(child, remaining - 1, to);
    }
}

int ChatProfanityMatcher::MaskWord(std::u32string_view text, const std::vector<Unit>& units, int first, int last,
                                   Mask& masked) const {
    while (last >= first && (units[last].isOptional || units[last].value == U'*')) --last;
    // The loop above takes signs and stars off the end, so that the closing mark of "word!" is
    // neither compared nor masked.
    if (last < first) return 0;
    std::u32string word;
    for (int i = first; i <= last; ++i) {
        if (units[i].value != U'*') word += units[i].value;
    }
    const int start = units[first].start;
    int end = units[last].end;
    while (end < int(text.size()) && IsMark(text[end])) ++end;  // the last letter's accents
    // Exceptions are looked up in three forms: by the units' letters, as written with accents, and
    // as written without them.
    std::u32string phrase = Phrase(text.substr(start, end - start));
    if (_exceptions.contains(word) || _exceptions.contains(phrase)) return end - start;
    std::erase_if(phrase, IsMark);
    if (_exceptions.contains(phrase)) return end - start;
    // Spaces and punctuation between the units stay: "b a d" becomes "* * *".
    for (int i = first; i <= last; ++i) {
        std::fill(masked.begin() + units[i].start, masked.begin() + units[i].end, true);
    }
    return end - start;
}

std::string ChatProfanityMatcher::Filter(std::string text) const {
    const std::u32string characters = ToUtf32(text);
    Mask masked(characters.size());
    for (bool transliterate : {false, true}) Match(characters, Normalize(characters, transliterate), masked);
    // Returning the text itself when nothing is masked is what lets ContainsBadWord compare for
    // equality.
    if (std::ranges::find(masked, true) == masked.end()) return text;

    std::u32string clean;
    for (size_t i = 0; i < characters.size(); ++i) {
        if (masked[i]) {
            // A character beyond U+FFFF takes two UTF-16 units, so two stars keep the length in
            // such units.
            clean.append(characters[i] > 0xFFFF ? 2 : 1, U'*');
        } else {
            clean += characters[i];
        }
    }
    return ToUtf8(clean);
}
