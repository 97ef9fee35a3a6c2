// A runner as an opponent sees them, when both have 100 ms of round trip to the server and lose 2 % of their packets.
#include "engine/math/Random.h"
#include "engine/net/transport/PacketCopies.h"
#include "game/match/players/PlayerMotionData.h"
#include "tests/game/character/Fight.h"

#include <deque>

namespace engine::test {
namespace {

/// One direction of a UDP connection. As with ENet, a lost packet is resent after a timeout that doubles each time.
class LossyLine {
public:
    explicit LossyLine(int seed) : _random(seed) {}

    void Send(const Bytes& packet) {
        // Half of the 100 ms round trip, as this is one direction.
        double due = Time::Now() + 0.05;
        const Bytes copy = _sender.OnSend(packet, true);
        bool isLost = _random.Unit() < 0.02;
        // The copy shares the fate of the first transmission and is never resent, while the
        // original always arrives in the end.
        if (!isLost) _copies.emplace_back(due, copy);
        // Each resend can be lost as well. A packet lost twice arrives after 0.05 + 0.125 + 0.25 =
        // 0.425 s.
        for (double timeout = 0.125; isLost; timeout *= 2) {
            due += timeout;
            isLost = _random.Unit() < 0.02;
        }
        _originals.emplace_back(due, packet);
    }

    std::vector<Bytes> Receive() {
        std::vector<Bytes> packets;
        const auto take = [&](Queue& queue, auto filter) {
            // Stops at the first packet that isn't due, even if later ones are: they wait behind a
            // resent one, which keeps the order. The small tolerance absorbs rounding in the
            // summed frame times.
            for (; !queue.empty() && queue.front().first <= Time::Now() + 1e-4; queue.pop_front()) {
                if (const auto next = (_receiver.*filter)(queue.front().second)) {
                    packets.emplace_back(next->begin(), next->end());
                }
            }
        };
        take(_originals, &PacketCopies::OnOriginal);
        take(_copies, &PacketCopies::OnCopy);
        return packets;
    }

private:
    using Queue = std::deque<std::pair<double, Bytes>>;

    Random _random;
    PacketCopies _sender, _receiver;
    Queue _originals, _copies;
};

TEST(LossyLine, DeliversEveryPacketOnceAndInOrder) {
    Frames frames;
    LossyLine line(1);
    std::vector<Bytes> sent, received;
    // Nothing is sent in the last 30 ticks, a full second that lets late resends arrive. Comparing
    // the whole lists then reveals loss, duplicates and wrong order alike.
    for (int tick = 0; tick < 3030; ++tick, frames.Run(1, 1.0 / 30)) {
        // Some are too long for a copy.
        if (tick < 3000) line.Send(sent.emplace_back(tick % 7 ? 20 : 2000, uint8_t(tick)));
        std::ranges::move(line.Receive(), std::back_inserter(received));
    }
    EXPECT_TRUE(received == sent);
}

TEST(LossyLine, ARunnerNeitherJumpsNorOftenStalls) {
    constexpr int frameRate = 60, seconds = 60;
    constexpr float stride = 4.5f / frameRate;
    Stage stage;
    Fight fight(stage);
    RemoteShooterController& replica = Fight::AddReplica({0, 0, 5});
    LossyLine toServer(1), toWatcher(2);
    PlayerMotionData runner{.position = {0, 0, 5}}, seen = runner;
    float longestStep = 0;
    int stalledFrames = 0;
    // Starts one second early, and those frames are not judged.
    for (int frame = -frameRate; frame < seconds * frameRate; ++frame) {
        runner.position.x += stride;
        // The runner moves in each frame but reports in every other one, 30 times a second.
        if (frame % 2 == 0) {
            Bytes sample;
            NetworkSerializer::Writing(sample).Write(runner);
            toServer.Send(sample);
            // When a stall ends, several samples arrive together, and just the newest is passed
            // on.
            if (const auto samples = toServer.Receive(); !samples.empty()) toWatcher.Send(samples.back());
        }
        const float before = replica.Object().Position().x;
        for (const Bytes& sample : toWatcher.Receive()) {
            const PlayerMotionData previous = seen;
            NetworkSerializer::Reading(sample).Fields(seen);
            replica.SI_ChangePlayerData(previous, seen);
        }
        stage.frames.Run(1, 1.0 / frameRate);
        if (frame < 0) continue;  // it gathers speed
        const float step = replica.Object().Position().x - before;
        longestStep = std::max(longestStep, step);
        // A stride is 4.5 / 60 = 0.075, so a frame with less than 0.0375 counts as stalled. Fewer
        // than 36 of the 3600 frames may be, and no step may reach 0.25, a little over three
        // strides.
        stalledFrames += step < stride / 2;
    }
    EXPECT_LT(longestStep, 0.25f);
    EXPECT_LT(stalledFrames, seconds * frameRate / 100);
}

}  // namespace
}  // namespace engine::test
