/*
 * Checks that an address is a web address, then hands it to the replacement opener if there is
 * one, or else to xdg-open in a process of its own.
 */
#include "engine/device/Browser.h"

#include "engine/http/Url.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <thread>

namespace engine {

namespace {

std::function<void(const std::string&)>& Opener() {
    static auto& opener = *new std::function<void(const std::string&)>;
    return opener;
}

}  // namespace

void Browser::Open(const std::string& address) {
    // Other schemes could start any program.
    auto url = Url::Parse(address);
    if (!url || (url->scheme != "http" && url->scheme != "https")) {
        throw std::invalid_argument("Not a web address: " + address);
    }
    if (Opener()) return Opener()(address);
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) {
        throw std::runtime_error("There is no display to show a page on");
    }

    // No shell is involved, so the address arrives as one argument whatever characters it has.
    // Both are copies because the argument array needs writable characters.
    std::string program = "xdg-open", argument = address;
    char* arguments[] = {program.data(), argument.data(), nullptr};
    pid_t process = 0;
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) {
        throw std::runtime_error("There is no browser");
    }
    // Somebody has to wait for the child, or it would remain as a zombie; the detached thread does
    // so without blocking the caller.
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();
}

void Browser::UseOpener(std::function<void(const std::string&)> opener) { Opener() = std::move(opener); }

}  // namespace engine
