/*
 * Compares hashes with known results and checks that signed text is only read back unchanged and
 * with its own key, and that new identifiers have the right form.
 */
#include "engine/crypto/Hash.h"

#include "engine/crypto/SecureRandom.h"
#include "engine/crypto/SignedText.h"
#include "engine/text/Hex.h"
#include "tests/support/Frames.h"

using namespace engine;

namespace {

TEST(Hash, GivesThePublishedValues) {
    EXPECT_EQ(ToHex(Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
    EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_TRUE(EqualSecrets("abc", "abc"));
    EXPECT_FALSE(EqualSecrets("abc", "abd"));
    // Texts of different length are unequal even if one begins the other.
    EXPECT_FALSE(EqualSecrets("abc", "ab"));
}

TEST(SignedText, ShowsWhetherItWasChanged) {
    const std::string text = SignText("a.b", "key");
    EXPECT_EQ(ReadSignedText(text, "key"), "a.b");
    EXPECT_FALSE(ReadSignedText(text, "another key"));
    // Covers a changed content, a longer signature, and texts whose signature is missing or empty.
    for (const std::string& forged : {"x" + text, text + "0", std::string("a.b"), std::string("a.b."), std::string()}) {
        EXPECT_FALSE(ReadSignedText(forged, "key")) << forged;
    }
}

TEST(Guid, HasItsForm) {
    EXPECT_THAT(NewGuid(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    // The same digits without the four hyphens: 36 - 4 = 32.
    EXPECT_EQ(NewGuidDigits().size(), 32u);
    EXPECT_NE(NewGuid(), NewGuid());
}

}  // namespace
