/*
 * Runs a program as a child in a process group of its own, appends its output to a log and follows
 * it by polling. While the object lives, TakeExitCode alone reaps the child: IsRunning, WaitForLog
 * and WaitForEnd learn of the end through it, and Signal and the destructor go by the code that it
 * keeps.
 */
#include "tests/system/support/Process.h"

#include "engine/storage/Files.h"
#include "game/diagnostics/ProcFiles.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <regex>
#include <stdexcept>
#include <thread>

namespace engine::test {

namespace {

/// As the C strings that exec takes.
std::vector<char*> Pointers(std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    // The pointers lead into the texts, which must stay unchanged until execve has used them.
    for (std::string& text : texts) pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

}  // namespace

bool PollUntil(const std::function<bool()>& condition, double seconds, double interval) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
    while (!condition()) {
        // The time is checked only after the condition has failed, so even 0 seconds give one
        // test, and another follows the last sleep.
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::duration<double>(interval));
    }
    return true;
}

// The log may hold the output of an earlier program. Its size at this moment is where this
// program's part begins, so WaitForLog can't match an old line.
Process::Process(std::vector<std::string> command, std::filesystem::path log, std::vector<std::string> environment)
    : log(std::move(log)), _logStart(ReadFile(this->log).value_or("").size()) {
    const int output = open(this->log.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    // The given variables stand first. Where a name occurs twice, glibc's getenv takes the first,
    // so they win over the test's own.
    for (char** variable = environ; *variable; ++variable) environment.emplace_back(*variable);
    // Done before the fork: if another thread holds the allocator's lock at that moment, it stays
    // locked in the child.
    const std::vector<char*> arguments = Pointers(command), variables = Pointers(environment);
    const pid_t test = getpid();

    _id = fork();
    if (_id < 0) throw std::runtime_error("No process for " + command.front());
    if (_id > 0) {
        close(output);
        return;
    }
    // The group gets the child's own id, which is how the destructor's negative id reaches it.
    setpgid(0, 0);
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (getppid() != test) _exit(1);  // the test died in between
    dup2(output, STDOUT_FILENO);
    dup2(output, STDERR_FILENO);
    execve(arguments[0], arguments.data(), variables.data());
    perror(arguments[0]);
    _exit(127);
}

Process::~Process() {
    kill(-_id, SIGKILL);  // with its children
    if (!_exitCode) waitpid(_id, nullptr, 0);
}

std::string Process::WaitForLog(const std::string& pattern, double seconds) {
    const std::regex expression(pattern);
    // The match holds iterators into the text, so both live outside the lambda.
    std::smatch match;
    std::string text;
    const auto hasLoggedOrEnded = [&] {
        const bool isRunning = IsRunning();  // checked first, so that its last lines are still read
        text = ReadFile(log).value_or("").substr(_logStart);
        return std::regex_search(text, match, expression) || !isRunning;
    };
    const bool timedOut = !PollUntil(hasLoggedOrEnded, seconds);
    if (match.empty()) {
        throw std::runtime_error(log.stem().string() + (timedOut ? " never logged " : " ended without logging ") +
                                 pattern);
    }
    return match.size() > 1 ? match[1] : match[0];
}

double Process::MemoryMiB(const std::string& name) const {
    const ProcFigures status(fmt::format("/proc/{}/status", _id).c_str());
    return double(status.Kilobytes(name + ":").value()) / 1024;
}

void Process::Signal(int signal) const {
    // Once the child is reaped, its id may belong to another process.
    if (!_exitCode) kill(_id, signal);
}

int Process::WaitForEnd(double seconds) {
    if (!PollUntil([&] { return !IsRunning(); }, seconds)) throw std::runtime_error(log.stem().string() + " goes on");
    return *_exitCode;
}

std::optional<int> Process::TakeExitCode() {
    int status = 0;
    if (!_exitCode && waitpid(_id, &status, WNOHANG) == _id) {
        // Kept, since a child can be reaped only once. An end by SIGKILL, which is 9, gives 137.
        _exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    }
    return _exitCode;
}

}  // namespace engine::test
