/*
 * Checks how a request for a seat is matched with what the node sends. A request is first answered
 * by a reply, which may name a seat, and ends later through seat.assigned, seat.cancelled or the
 * snapshot of a new link. The tests look at three things: the task itself through Text, the
 * signals collected in heard, and the number of seat.play messages through Asked. Party state and
 * region measurement come from their own services and can redirect or delay a request.
 */
#include "game/net/services/MatchmakingService.h"

#include "tests/game/net/services/ServiceFixture.h"

namespace Project::Net::Services {
namespace {

using Contracts::GameMode;
using Contracts::LobbySeatSource;
using Contracts::PlaySource;
using GameServer::SeatRequest;
using testing::ElementsAre;

Json Seat(std::string_view id, std::string_view match = "m", std::string_view kind = "match") {
    return {{"seatId", id}, {"kind", kind}, {"matchId", match}, {"expiresInMs", 5000}};
}

struct MatchmakingServiceTest : ServiceFixture {
    MatchmakingServiceTest() {
        // The default reply to seat.play names no seat, so whichever seat is assigned next can
        // satisfy the request.
        node->answers["seat.play"] = node->answers["seat.failed"] = {Reply()};
        assigned = seats->SeatAssigned.Subscribe([this](auto& seat) { heard.push_back(seat.SeatId()); });
        cancelled = seats->SeatCancelled.Subscribe(
            [this](auto& event, auto& seat) { heard.push_back((seat ? "lost " : "not ") + event.seatId); });
        // Goes online after subscribing, so that signals raised by the first snapshot would be
        // heard too.
        GoOnline();
    }
    auto Play() {
        return seats->RequestSeatAsync(SeatRequest::Play(GameMode::Deathmatch, PlaySource::ModeButton),
                                       lifetime.Token());
    }
    static std::string Text(const MatchmakingService::SeatTask& task) {
        if (!task.IsDone()) return "waiting";
        return task.Result().IsOk() ? task.Result().seat->SeatId() : task.Result().code;
    }
    size_t Asked() const { return node->Count("seat.play"); }

    std::shared_ptr<PartyService> party = std::make_shared<PartyService>(requests);
    std::shared_ptr<RegionPingService> regions = std::make_shared<RegionPingService>(requests);
    std::shared_ptr<MatchmakingService> seats = std::make_shared<MatchmakingService>(requests, party, regions);
    std::vector<std::string> heard;
    engine::Subscription assigned, cancelled;
};

TEST_F(MatchmakingServiceTest, WaitsForTheSeatThatTheNodeNamed) {
    node->answers["seat.lobby"] = {Reply({{"seatId", "s2"}})};
    auto lobby = seats->RequestSeatAsync(SeatRequest::Lobby(LobbySeatSource::Startup), lifetime.Token());
    auto play = Play();
    Run(0.2);
    EXPECT_EQ(node->Last("seat.lobby")["body"].dump(), R"({"source":"startup"})");
    EXPECT_EQ(node->Last("seat.play")["body"].dump(), R"({"mode":"deathmatch","source":"mode_button"})");
    Hear("seat.assigned", Seat("s1"));
    // The lobby reply promised s2, so s1 goes to the play request and the lobby request keeps
    // waiting.
    EXPECT_EQ(Text(play), "s1");
    EXPECT_EQ(Text(lobby), "waiting");
    Hear("seat.assigned", Seat("s2"));
    Hear("seat.assigned", Seat("s2"));
    EXPECT_EQ(Text(lobby), "s2");
    // s2 was assigned twice but announced once.
    EXPECT_THAT(heard, ElementsAre("s1", "s2"));
    // The node sends a remaining time, not a date: 5000 ms become 5 s on the local clock.
    EXPECT_EQ(seats->Seat()->ExpiresAt(), clock->now + 5);
}

TEST_F(MatchmakingServiceTest, TakesASeatThatIsFasterThanTheReply) {
    node->answers["seat.play"] = {nullptr};
    auto play = Play();
    Hear("seat.assigned", Seat("s1"));
    // The seat is here but the reply is not, and the reply could still name a different seat, so
    // the request must not finish yet.
    EXPECT_EQ(Text(play), "waiting");
    // The hello took id 1 on this link, so the play request has id 2.
    node->Push(R"({"type":"seat.play","replyTo":2,"body":{}})");
    Run(0.1);
    EXPECT_EQ(Text(play), "s1");
}

TEST_F(MatchmakingServiceTest, AsksAgainForASeatThatDoesNotCome) {
    auto play = Play();
    // Without a seat the request is sent again after about 15 s, which makes two.
    Run(15.3);
    EXPECT_EQ(Asked(), 2u);
    // The snapshot of the new link carries no seat, which is reason enough to ask at once instead
    // of waiting out the time.
    Reconnect();
    Run(0.1);
    EXPECT_EQ(Asked(), 3u);
    EXPECT_TRUE(log.Contains("[MatchmakingService] seat.play: no seat.assigned (snapshot without seat), asking again"));
    // An expired seat leads to another attempt, unlike the reason "no_servers" in the next test,
    // which ends the request.
    Hear("seat.cancelled", {{"seatId", "s1"}, {"reason", "expired"}});
    EXPECT_EQ(Asked(), 4u);
    Run(0.1);
    // A seat inside the snapshot counts like an assigned one.
    Reconnect({{"seat", Seat("s2")}});
    EXPECT_EQ(Text(play), "s2");
}

TEST_F(MatchmakingServiceTest, ARefusalIsAResult) {
    auto waiting = Play();
    Run(0.1);
    Hear("seat.cancelled", {{"seatId", "s1"}, {"reason", "no_servers"}});
    EXPECT_EQ(Text(waiting), "no_servers");

    // A refusal passes its code on. One without a code becomes "unavailable", and a reply whose
    // body is a number becomes "internal".
    const std::pair<Json, std::string_view> cases[] = {{Refusal("mode_unavailable"), "mode_unavailable"},
                                                       {{{"error", Json::object()}}, "unavailable"},
                                                       {Reply(7), "internal"}};
    for (auto& [answer, code] : cases) {
        node->answers["seat.play"] = {answer};
        auto refused = Play();
        // Leaves room for the unreadable reply to be asked for a second time after 1 s before the
        // request gives up.
        Run(2);
        EXPECT_EQ(Text(refused), code);
    }
    auto replaced = Play();
    // The end of the session finishes an open request at once, with no Run needed.
    auth->ReportEnded(Api::SessionEndReason::Replaced);
    EXPECT_EQ(Text(replaced), "session_replaced");
}

TEST_F(MatchmakingServiceTest, NeverOffersAUsedSeatAgain) {
    Hear("seat.assigned", Seat("s1"));
    seats->MarkEntered(*seats->Seat());
    EXPECT_EQ(seats->CurrentMatchId(), "m");
    Hear("seat.assigned", Seat("s1"));
    Reconnect({{"seat", Seat("s1")}});
    // An entered seat is remembered, so neither a repeated event nor a snapshot can offer it
    // again.
    EXPECT_FALSE(seats->Seat());
    // Sixteen newer used seats push s1 out of that memory, so below it is taken as new. Each
    // abandoned seat is also reported to the node with seat.failed.
    for (int i = 0; i < 16; ++i) {
        Hear("seat.assigned", Seat(fmt::format("t{}", i)));
        seats->Abandon(*seats->Seat());
    }
    Run(0.1);
    EXPECT_EQ(node->Count("seat.failed"), 16u);
    EXPECT_EQ(node->Last("seat.failed")["body"].dump(), R"({"seatId":"t15","reason":"cancelled","attempts":0})");
    Hear("seat.assigned", Seat("s1"));
    EXPECT_TRUE(seats->Seat());
    heard.clear();
    Hear("seat.cancelled", {{"seatId", "s1"}, {"reason", "room_gone"}});
    Hear("seat.cancelled", {{"seatId", "s1"}, {"reason", "room_gone"}});
    // The first cancellation takes away the seat held; the second finds none and comes without a
    // seat.
    EXPECT_THAT(heard, ElementsAre("lost s1", "not s1"));
}

TEST_F(MatchmakingServiceTest, AsksForTheWholeParty) {
    auto play = [this] { return seats->RequestPlay(GameMode::Duel, PlaySource::ModeButton, lifetime.Token()); };
    auto state = [](int rev, int64_t leader) {
        return Json{{"party", {{"partyId", "p"}, {"rev", rev}, {"leaderId", leader}}}};
    };
    Reconnect({{"you", {{"playerId", 5}}}});
    Hear("party.updated", state(1, 6));
    // Player 5 is in a party led by 6, so the request ends locally and nothing is sent.
    EXPECT_EQ(Text(play()), "in_party");
    EXPECT_EQ(Asked(), 0u);

    // Now player 5 leads, and play sends party.start instead of seat.play. The party dissolves
    // while that request is open.
    Hear("party.updated", state(2, 5));
    node->answers["party.start"] = {nullptr};
    auto dissolved = play();
    Hear("party.updated", Json::object());
    node->Push(fmt::format(R"({{"type":"party.start","replyTo":{},"error":{{"code":"not_in_party"}}}})",
                           node->Last("party.start")["id"].get<int>()));
    Run(0.1);
    // The answer "not_in_party" is not passed on; the player is simply queued alone.
    EXPECT_EQ(Asked(), 1u);
    Hear("seat.assigned", Seat("s1"));
    EXPECT_EQ(Text(dissolved), "s1");
}

TEST_F(MatchmakingServiceTest, LetsTheRegionsBeMeasuredFirst) {
    // The first report stays unanswered, so play is held back until that request has timed out. A
    // failed measurement delays the seat but does not prevent it.
    node->answers["region.report"] = {nullptr, Reply()};
    Reconnect({{"regionPing", {{"targets", {{{"region", "a"}}}}}}});
    auto play = Play();
    Run(9);
    EXPECT_EQ(Asked(), 0u);
    Run(3);  // the plan allows 2 s, and a request 10 s
    EXPECT_EQ(Asked(), 1u);
}

TEST_F(MatchmakingServiceTest, KnowsWhatComesAfterASnapshot) {
    auto next = [this](bool isInRoom = false) { return seats->NextAfterSnapshot(isInRoom).ToString(); };
    EXPECT_EQ(next(), "Lobby");
    EXPECT_EQ(next(true), "StayInRoom");
    Reconnect({{"location", {{"kind", "match"}, {"matchId", "m1"}}}});
    EXPECT_EQ(next(), "Rejoin m1");
    Hear("seat.assigned", Seat("s1", "m2"));
    // A seat in hand comes before both staying in the room and rejoining m1.
    EXPECT_EQ(next(true), "EnterSeat");
    seats->MarkEntered(*seats->Seat());
    // The match just entered wins over the location from the snapshot.
    EXPECT_EQ(next(), "Rejoin m2");
    // Names a match other than the current one, so m2 stays.
    seats->ForgetMatch("m1");
    EXPECT_EQ(next(), "Rejoin m2");
    seats->ForgetMatch();
    // With m2 forgotten, the location from the last snapshot counts again.
    EXPECT_EQ(next(), "Rejoin m1");
    Reconnect({{"seat", Seat("s2", "m3", "lobby")}});
    seats->MarkEntered(*seats->Seat());
    // The new snapshot has no location, and a lobby seat leaves nothing to rejoin even though it
    // carries a match id.
    EXPECT_EQ(next(), "Lobby");
}

}  // namespace
}  // namespace Project::Net::Services
