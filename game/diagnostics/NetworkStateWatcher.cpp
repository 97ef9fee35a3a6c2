/*
 * Polls the connection type and local address as one text, and reacts when that text differs from
 * the last one. Tick spaces the polls and Refresh does the work, whether Tick or another caller
 * asks for it. The last text and the next poll time are plain file variables without a lock, so
 * calls from two threads would race.
 */
#include "game/diagnostics/NetworkStateWatcher.h"

#include "engine/core/Log.h"
#include "engine/frame/Time.h"
#include "game/analytics/collector/AnalyticsContext.h"

#include <arpa/inet.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstring>
#include <optional>

namespace {

constexpr double PollIntervalSeconds = 2;
constexpr const char* RouteProbe = "1.1.1.1";  ///< anything that is reached over the internet
constexpr uint16_t RouteProbePort = 53;
constexpr const char* NoAddress = "нет адреса";

// None until the first poll, which therefore logs the state but raises no event.
std::optional<std::string> last;
double nextPollTime = 0;

/// Connecting a datagram socket sends nothing: the system only picks the route, and with it the sender's address.
bool ConnectAndAsk(int socket, sockaddr_in& address) {
    auto* plain = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    address.sin_family = AF_INET;
    address.sin_port = htons(RouteProbePort);
    inet_pton(AF_INET, RouteProbe, &address.sin_addr);
    return socket >= 0 && connect(socket, plain, size) == 0 && getsockname(socket, plain, &size) == 0;
}

}  // namespace

void NetworkStateWatcher::Tick() {
    if (engine::Time::UnscaledNow() >= nextPollTime) Refresh();
}

std::string NetworkStateWatcher::Refresh() {
    // A direct call also pushes back the poll that Tick would make next.
    nextPollTime = engine::Time::UnscaledNow() + PollIntervalSeconds;
    const std::string address = LocalAddress();
    const std::string state = AnalyticsContext::Reachability() + " " + address;
    const auto before = std::exchange(last, state);
    if (!before) {
        engine::Log::Info("[Network] сеть: {}", state);
    } else if (*before != state) {
        engine::Log::Info("[Network] сеть сменилась: {} -> {}", *before, state);
        // Losing the address raises nothing; getting one back does, and so does a new connection
        // type with the same address.
        if (!address.starts_with(NoAddress)) AddressChanged().Raise();
    }
    return state;
}

std::string NetworkStateWatcher::LocalAddress() {
    const int socket = ::socket(AF_INET, SOCK_DGRAM | SOCK_CLOEXEC, 0);
    sockaddr_in address{};
    const bool hasAddress = ConnectAndAsk(socket, address);
    // Taken before close, which may overwrite errno.
    const int error = errno;
    if (socket >= 0) close(socket);
    if (!hasAddress) return fmt::format("{} ({})", NoAddress, strerrorname_np(error));
    char text[INET_ADDRSTRLEN];
    return inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
}

engine::Event<>& NetworkStateWatcher::AddressChanged() {
    static auto& event = *new engine::Event<>;
    return event;
}
