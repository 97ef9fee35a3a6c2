/*
 * Queues work from any thread under a lock, for RunPosted to run in batches.
 */
#include "engine/core/MainThread.h"

#include "engine/core/Log.h"

#include <mutex>
#include <thread>
#include <vector>

namespace engine {

namespace {

// Set during static initialisation, so it names the thread that starts the program.
const std::thread::id mainThread = std::this_thread::get_id();

struct PostedWork {
    std::mutex lock;
    std::vector<std::function<void()>> list;
};

PostedWork& Posted() {
    static auto& posted = *new PostedWork;
    return posted;
}

}  // namespace

bool MainThread::IsCurrent() { return std::this_thread::get_id() == mainThread; }

void MainThread::Post(std::function<void()> work) {
    std::lock_guard guard(Posted().lock);
    Posted().list.push_back(std::move(work));
}

void MainThread::RunPosted() {
    std::vector<std::function<void()>> list;
    {
        std::lock_guard guard(Posted().lock);
        // Taking the list out frees the lock before any work runs. Work may therefore post more,
        // which waits for the next call.
        list.swap(Posted().list);
    }
    for (auto& work : list) {
        try {
            work();
        } catch (const std::exception& error) {
            Log::Exception(error);
        }
    }
}

}  // namespace engine
