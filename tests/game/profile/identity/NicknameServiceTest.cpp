/*
 * Checks the rules for a nickname and the service that asks the server about names and changes
 * them. The rules need no server and name the first fault they find. For the service, a test puts
 * answers into the fake server in the order of use, runs a call to its end, and compares both the
 * result and the names that were asked about. A successful change also reaches the listeners of
 * AuthorizationManager.
 */
#include "game/profile/identity/NicknameService.h"

#include "engine/assets/Assets.h"
#include "tests/game/profile/identity/SessionFixture.h"

using namespace testing;
using enum NicknameIssue;

namespace {

TEST(NicknameRules, FindTheFirstThingWrongWithAName) {
    // A word list of one word, so that the check for bad words depends on this test alone. "Pest"
    // is found although its case differs.
    engine::Assets::Register<std::string>("ChatFilter/English", {},
                                          [] { return std::make_shared<std::string>("pest"); });
    struct Case {
        const char* name;
        NicknameCheck expected;
    };
    // Two characters are too few, three are enough. The single letter "я" is short as well but is
    // reported as an invalid character, so characters are checked before the length. A fault names
    // a whole UTF-16 unit, not a byte of it, and case does not make a name differ from the current
    // one.
    for (auto [name, expected] :
         {Case{"", {Empty}}, Case{"ab", {TooShort}}, Case{"abc", {}}, Case{"12345", {}}, Case{"abcdefghijklm", {}},
          Case{"ab c", {InvalidCharacter, u' '}}, Case{"ab_c", {InvalidCharacter, u'_'}},
          Case{"café", {InvalidCharacter, u'é'}}, Case{"я", {InvalidCharacter, u'я'}},
          Case{"Player2504", {SameAsCurrent}}, Case{"PLAYER2504", {SameAsCurrent}}, Case{"Pest", {BadWord}}}) {
        EXPECT_EQ(NicknameRules::Check(name, "Player2504"), expected) << name;
    }
}

struct NicknameServiceTest : SessionFixture {
    // The base has already prepared the answer, so each test starts logged in as "Player2504".
    NicknameServiceTest() { Finish(session->LoginAsync({"id"})); }

    /// The names that the server was asked about.
    std::vector<std::string> Asked() const {
        std::vector<std::string> names;
        for (auto& request : server.requests) {
            size_t at = request.url.find("?name=");
            // Skips the six characters of "?name=". The names are compared as they stand in the
            // address, which works for plain letters and digits.
            if (at != std::string::npos) names.push_back(request.url.substr(at + 6));
        }
        return names;
    }

    PlayerProgress progress;
    std::shared_ptr<NicknameService> service =
        std::make_shared<NicknameService>(session, AuthorizationManager::Instance(), progress);
};

TEST_F(NicknameServiceTest, OffersFreeVariantsThatFit) {
    auto free = Answer({{"available", true}}), taken = Answer({{"available", false}, {"reason", "taken"}});
    server.answers["/v1/names/check"] = {free, taken, free, free, free};
    // The wish has 14 characters, and each variant is cut to end up with 12: ten letters and two
    // digits, nine and three, nine and "Pro". The second is taken, so the first, third and fourth
    // make up the three. The fifth was asked about too but is left out.
    auto names = Finish(service->FindFreeAlternativesAsync("abcdefghijklmn", 3, {}));
    auto asked = Asked();
    ASSERT_THAT(asked, ElementsAre(MatchesRegex("abcdefghij[0-9]{2}"), MatchesRegex("abcdefghi[0-9]{3}"),
                                   "abcdefghiPro", MatchesRegex("abcdefgh[0-9]{4}"), "abcdefghijGG"));
    EXPECT_THAT(names, ElementsAre(asked[0], asked[2], asked[3]));

    // This one answer serves all the checks that follow. With nothing free the list is empty; it
    // is not filled up with taken names.
    server.answers["/v1/names/check"] = {taken};
    EXPECT_THAT(Finish(service->FindFreeAlternativesAsync("abc", 3, {})), IsEmpty());
    EXPECT_EQ(Finish(service->CheckAvailabilityAsync("abc", {})), NicknameAvailability::Taken);
}

TEST_F(NicknameServiceTest, SpendsAChangeOnlyWhenTheNameChanged) {
    std::vector<std::string> told;
    auto subscription = AuthorizationManager::Instance().OnNameChanged.Subscribe(
        [&](const std::string& name) { told.push_back(name); });
    EXPECT_EQ(service->CurrentName(), "Player2504");

    auto& answers = server.answers["/v1/me/name"];
    // The response without any content counts as a network error, and a refusal that is not about
    // the name as a server error. None of the four uses up a change.
    for (auto [answer, result] : {std::pair{Api::Refusal("name_invalid"), NicknameChangeResult::Rejected},
                                  {Api::Refusal("name_taken"), NicknameChangeResult::Taken},
                                  {Api::ApiHttpResponse{}, NicknameChangeResult::NetworkError},
                                  {Api::Refusal("forbidden"), NicknameChangeResult::ServerError}}) {
        answers = {answer};
        EXPECT_EQ(Finish(service->ChangeAsync("Neo")), result);
    }
    EXPECT_EQ(service->ChangesLeft(), 1);

    // Listeners get the name as the server stored it, not as it was asked for. The second round
    // starts with no changes left and still succeeds, and the count stays at 0 instead of going
    // below.
    for (const char* stored : {"Neo", "NEO1"}) {  // as the server writes it
        answers = {Answer({{"name", stored}, {"token", "t2"}, {"expiresInMs", 5}})};
        EXPECT_EQ(Finish(service->ChangeAsync("neo1")), NicknameChangeResult::Changed);
        EXPECT_EQ(service->ChangesLeft(), 0);
    }
    EXPECT_THAT(told, ElementsAre("Neo", "NEO1"));
}

}  // namespace
