#include "game/profile/identity/NicknameService.h"

#include "engine/assets/Assets.h"
#include "tests/game/profile/identity/FakeSession.h"
#include "tests/support/Frames.h"

using namespace testing;
using enum NicknameIssue;

namespace {

TEST(NicknameRules, FindTheFirstThingWrongWithAName) {
    engine::Assets::Register<std::string>("ChatFilter/English", {},
                                          [] { return std::make_shared<std::string>("pest"); });
    struct Case {
        const char* name;
        NicknameCheck expected;
    };
    for (auto [name, expected] :
         {Case{"", {Empty}}, Case{"ab", {TooShort}}, Case{"abc", {}}, Case{"12345", {}}, Case{"abcdefghijklm", {}},
          Case{"ab c", {InvalidCharacter, u' '}}, Case{"ab_c", {InvalidCharacter, u'_'}},
          Case{"café", {InvalidCharacter, u'é'}}, Case{"я", {InvalidCharacter, u'я'}},
          Case{"Player2504", {SameAsCurrent}}, Case{"PLAYER2504", {SameAsCurrent}}, Case{"Pest", {BadWord}}}) {
        EXPECT_EQ(NicknameRules::Check(name, "Player2504"), expected) << name;
    }
}

struct NicknameServiceTest : Test {
    template <class T>
    T Await(engine::Task<T> task) {
        frames.RunUntil([&] { return task.IsDone(); });
        return task.Result();
    }

    engine::test::Frames frames;
    std::shared_ptr<FakeSession> session = std::make_shared<FakeSession>();
    PlayerProgress progress;
    std::shared_ptr<NicknameService> service =
        std::make_shared<NicknameService>(session, AuthorizationManager::Instance(), progress);
};

TEST_F(NicknameServiceTest, OffersFreeVariantsThatFit) {
    auto names = Await(service->FindFreeAlternativesAsync("abcdefghijklmn", 3, {}));
    EXPECT_THAT(session->asked, ElementsAre(MatchesRegex("abcdefghij[0-9]{2}"), MatchesRegex("abcdefghi[0-9]{3}"),
                                            "abcdefghiPro", MatchesRegex("abcdefgh[0-9]{4}"), "abcdefghijGG"));
    EXPECT_EQ(names, std::vector(session->asked.begin(), session->asked.begin() + 3));

    session->taken = {"abcPro", "abcGG"};
    session->asked.clear();
    EXPECT_THAT(Await(service->FindFreeAlternativesAsync("abc", 9, {})),
                AllOf(SizeIs(3), Not(Contains("abcPro")), Not(Contains("abcGG"))));
    EXPECT_EQ(Await(service->CheckAvailabilityAsync("abcGG", {})), NicknameAvailability::Taken);
}

TEST_F(NicknameServiceTest, SpendsAChangeOnlyWhenTheNameChanged) {
    std::vector<std::string> told;
    auto subscription = AuthorizationManager::Instance().OnNameChanged.Subscribe(
        [&](const std::string& name) { told.push_back(name); });
    session->identity = Api::PlayerIdentity{.playerId = 7, .name = "Player2504"};
    EXPECT_EQ(service->CurrentName(), "Player2504");

    using enum Api::NameChangeOutcome;
    for (auto [outcome, result] : {std::pair{Invalid, NicknameChangeResult::Rejected},
                                   {Taken, NicknameChangeResult::Taken},
                                   {NoResponse, NicknameChangeResult::NetworkError},
                                   {RateLimited, NicknameChangeResult::ServerError},
                                   {Failed, NicknameChangeResult::ServerError}}) {
        session->change.outcome = outcome;
        EXPECT_EQ(Await(service->ChangeAsync("Neo")), result);
    }
    EXPECT_EQ(service->ChangesLeft(), 1);

    session->change.outcome = Changed;
    EXPECT_EQ(Await(service->ChangeAsync("Neo")), NicknameChangeResult::Changed);
    EXPECT_EQ(service->ChangesLeft(), 0);
    session->storedName = "NEO1";
    EXPECT_EQ(Await(service->ChangeAsync("neo1")), NicknameChangeResult::Changed);
    EXPECT_EQ(service->ChangesLeft(), 0);
    EXPECT_THAT(told, ElementsAre("Neo", "NEO1"));
}

}  // namespace
