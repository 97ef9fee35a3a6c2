/*
 * Re-executes the running binary from an exit handler, so the new image starts only once the frame
 * loop has ended and the process exits normally.
 */
#include "engine/device/Restart.h"

#include "engine/frame/FrameLoop.h"
#include "engine/storage/Files.h"

#include <linux/close_range.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <string>
#include <vector>

namespace engine {

namespace {

void StartAgain() {
    // The new process image must not inherit sockets and files.
    close_range(3, ~0U, CLOSE_RANGE_CLOEXEC);
    std::string line = ReadFile("/proc/self/cmdline").value_or("");
    std::vector<char*> arguments;
    // Arguments are separated by zero bytes: "app\0-x\0" gives places 0 and 4, then 7, its size,
    // which ends the loop. The pointers lead into line, so it must stay unchanged until execv.
    for (size_t place = 0; place < line.size(); place = line.find('\0', place) + 1) {
        arguments.push_back(line.data() + place);
    }
    arguments.push_back(nullptr);
    execv("/proc/self/exe", arguments.data());
    std::perror("The app could not be started again");
}

}  // namespace

void RestartApp() {
    static const bool isPrepared = std::atexit(StartAgain) == 0;
    if (isPrepared) FrameLoop::Quit();
}

}  // namespace engine
