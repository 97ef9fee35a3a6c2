#include "tests/support/ChildProcess.h"

#include <fcntl.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <stdexcept>

namespace engine::test {

void LinePipe::Say(const std::string& line) const {
    std::string text = line + "\n";
    if (write(_out, text.data(), text.size()) != ssize_t(text.size())) throw std::runtime_error("Nobody listens");
}

bool LinePipe::Hear(std::string& line) {
    char bytes[4096];
    for (ssize_t count; (count = read(_in, bytes, sizeof bytes)) > 0;) _heard.append(bytes, count);
    size_t end = _heard.find('\n');
    if (end == std::string::npos) return false;
    line = _heard.substr(0, end);
    _heard.erase(0, end + 1);
    return true;
}

struct ChildProcess::Start {
    int toChild[2], toParent[2];

    Start() {
        if (pipe(toChild) || pipe(toParent)) throw std::runtime_error("No pipe");
        fcntl(toChild[0], F_SETFL, O_NONBLOCK);
        fcntl(toParent[0], F_SETFL, O_NONBLOCK);
    }
};

ChildProcess::ChildProcess(const std::function<int(LinePipe& parent)>& run) : ChildProcess(Start(), run) {}

ChildProcess::ChildProcess(Start start, const std::function<int(LinePipe& parent)>& run)
    : LinePipe(start.toParent[0], start.toChild[1]) {
    _process = fork();
    if (_process < 0) throw std::runtime_error("No process");
    if (_process > 0) {
        close(start.toChild[0]);
        close(start.toParent[1]);
        return;
    }
    close(start.toChild[1]);
    close(start.toParent[0]);
    LinePipe parent(start.toChild[0], start.toParent[1]);
    _exit(run(parent));
}

void ChildProcess::Kill() {
    if (_process <= 0) return;
    kill(_process, SIGKILL);
    waitpid(_process, nullptr, 0);
    _process = 0;
}

}  // namespace engine::test
