/*
 * Keeps the registry of assets and a queue of loads that the frame loop works through a slice at a
 * time. Most loads enter the queue as a step, which RunLoads calls until it reports the end;
 * Finish, Fail or the last Release then wakes the waiters. Scene loads bypass the queue: a
 * coroutine copies the progress and outcome of Scenes into the same kind of load. Find and FindAll
 * make assets on the spot, but share live ones with the queued loads through their Entry.
 */
#include "engine/assets/Assets.h"

#include "engine/frame/FrameLoop.h"

#include <algorithm>
#include <deque>
#include <map>
#include <unordered_map>

namespace engine {

using detail::AssetLoad;

namespace {

/// Loading budget per frame, in seconds.
constexpr double frameShare = 0.004;

struct Entry {
    std::string key;
    std::type_index type;
    std::vector<std::string> labels;
    std::function<std::shared_ptr<void>()> make;
    // Weak, so the registry itself keeps nothing alive: once the last holder lets go, the next
    // Get() makes the asset anew.
    std::weak_ptr<void> asset = {};      ///< while in use
    std::weak_ptr<AssetLoad> load = {};  ///< while in use

    std::shared_ptr<void> Get() {
        auto made = asset.lock();
        // An asset registered by reference has a pointer without an owner, so lock() yields null
        // each time and make() hands out the address again.
        if (!made) asset = made = make();
        if (!made) throw std::runtime_error("The asset " + key + " was not made");
        return made;
    }
};

/// Advances a load; returns true when it has ended.
using Step = std::function<bool(AssetLoad&)>;

struct State {
    // A deque, because push_back leaves its elements in place: byKey and the pending steps point
    // at them.
    std::deque<Entry> entries;
    std::unordered_map<std::string, Entry*> byKey;
    std::map<std::string, AssetTrial> trials;
    std::deque<std::pair<std::shared_ptr<AssetLoad>, Step>> running;
};

State& Get() {
    // Created on first use and never destroyed, so it can be used during static initialization and
    // shutdown.
    static auto& state = *new State;
    return state;
}

std::vector<Entry*> WithLabel(const std::string& label) {
    std::vector<Entry*> found;
    for (Entry& entry : Get().entries) {
        if (std::ranges::count(entry.labels, label)) found.push_back(&entry);
    }
    return found;
}

AssetTrial TrialOf(const AssetLoad& load) {
    // Looks up without inserting; a name without a trial gets the defaults.
    auto place = Get().trials.find(load.name);
    return place == Get().trials.end() ? AssetTrial{} : place->second;
}

/// True when the load has ended.
bool GoOn(AssetLoad& load, const Step& step) {
    // Whatever the step throws, even from an asset's make function, becomes the result of the
    // load.
    try {
        if (TrialOf(load).fails) throw std::runtime_error("Loading " + load.name + " failed on trial");
        return step(load);
    } catch (...) {
        load.Fail(std::current_exception());
        return true;
    }
}

// Awaiting coroutines resume in here and may start another load, which still runs in this frame.
void RunLoads() {
    auto& running = Get().running;
    // The time is checked between steps only, so one slow step can overrun the budget.
    double end = Time::Real() + frameShare;
    decltype(State::running) stalled;
    while (!running.empty() && Time::Real() < end) {
        // Taken out of the queue before it runs, since a resumed coroutine may append to the queue
        // meanwhile.
        auto [load, step] = std::move(running.front());
        running.pop_front();
        // Everyone released it before it ended, so its step is dropped without running.
        if (load->users == 0) continue;
        // Set aside rather than requeued, or this loop would spin on it until the budget is gone.
        if (TrialOf(*load).isStalled) {
            stalled.emplace_back(std::move(load), std::move(step));
            continue;
        }
        // An unfinished load goes back to the front and continues before later ones.
        if (!GoOn(*load, step)) running.emplace_front(std::move(load), std::move(step));
    }
    // Stalled loads return to the front in their old order: of A, B, C with A and C stalled and B
    // ended, A, C remain.
    running.insert(running.begin(), std::make_move_iterator(stalled.begin()), std::make_move_iterator(stalled.end()));
}

std::shared_ptr<AssetLoad> Start(const std::string& name, Step step) {
    // The static makes the first load, and no later one, add RunLoads to the frame loop.
    [[maybe_unused]] static const bool isAdded = FrameLoop::Add("Receive", {"Assets", RunLoads});
    auto load = std::make_shared<AssetLoad>();
    load->name = name;
    Get().running.emplace_back(load, std::move(step));
    return load;
}

}  // namespace

// The fields are set before the waiters are woken, because these can resume inside TrySetResult
// and read them.
void AssetLoad::Finish(std::shared_ptr<void> loaded) {
    result = std::move(loaded);
    progress = 1;
    status = AssetStatus::Succeeded;
    ended.TrySetResult();
}

void AssetLoad::Fail(std::exception_ptr reason) {
    error = std::move(reason);
    status = AssetStatus::Failed;
    ended.TrySetResult();
}

void AssetLoad::Release() {
    // Other users remain, so the asset stays. The last release also wakes those who wait for a
    // pending load; they find their handle invalid.
    if (--users > 0) return;
    result = nullptr;
    ended.TrySetResult();
}

void Assets::Add(std::string key, std::type_index type, std::vector<std::string> labels, Make make) {
    State& state = Get();
    if (state.byKey.contains(key)) throw std::invalid_argument("There already is an asset " + key);
    // The key is copied here and moved only afterwards, as the index needs it too.
    state.entries.push_back({key, type, std::move(labels), std::move(make)});
    state.byKey[std::move(key)] = &state.entries.back();
}

std::shared_ptr<AssetLoad> Assets::Load(const std::string& key, std::type_index type) {
    auto place = Get().byKey.find(key);
    if (place == Get().byKey.end() || place->second->type != type) {
        // An unknown key or wrong type fails through the handle, like any other failure, instead
        // of throwing at the caller.
        return Start(key, [key](AssetLoad&) -> bool { throw std::invalid_argument("There is no asset " + key); });
    }
    Entry& entry = *place->second;
    // Joins a load that is pending or has succeeded. Two calls give users = 2 and so need two
    // releases. A failed or fully released load is started afresh.
    if (auto load = entry.load.lock(); load && load->users > 0 && load->status != AssetStatus::Failed) {
        ++load->users;
        return load;
    }
    auto load = Start(key, [&entry](AssetLoad& load) {
        load.Finish(entry.Get());
        return true;
    });
    entry.load = load;
    return load;
}

AssetHandle<AssetList> Assets::LoadLabel(const std::string& label) {
    auto list = std::make_shared<AssetList>();
    // Makes one asset per step, so that the budget applies between them. The size of the list is
    // the index of the next asset: with four entries, the first step makes entry 0 and sets the
    // progress to 0.25. The entries are gathered at the call, so later registrations are not
    // included.
    return AssetHandle<AssetList>(Start(label, [list, entries = WithLabel(label)](AssetLoad& load) {
        if (entries.empty()) throw std::invalid_argument("There is no asset with the label " + load.name);
        list->push_back(entries[list->size()]->Get());
        load.progress = static_cast<float>(list->size()) / static_cast<float>(entries.size());
        if (list->size() < entries.size()) return false;
        load.Finish(list);
        return true;
    }));
}

AssetHandle<int64_t> Assets::DownloadSize(const std::string& label) {
    return AssetHandle<int64_t>(Start(label, [](AssetLoad& load) {
        // The size comes from the trial alone, and is 0 without one.
        load.Finish(std::make_shared<int64_t>(TrialOf(load).downloadBytes));
        return true;
    }));
}

AssetHandle<AssetList> Assets::Download(const std::string& label) {
    return AssetHandle<AssetList>(Start(label, [](AssetLoad& load) {
        // From now on DownloadSize reports 0 for this label. The result is an empty list.
        Trial(load.name).downloadBytes = 0;
        load.Finish(std::make_shared<AssetList>());
        return true;
    }));
}

namespace {

// Takes the pointer by value, so that the coroutine keeps the load alive while it waits.
Task<> FollowScene(std::shared_ptr<AssetLoad> load) {
    try {
        co_await WaitUntil([load] { return !TrialOf(*load).isStalled; });
        // Repeats the trial checks of RunLoads and GoOn, which this load does not pass through.
        if (TrialOf(*load).fails) throw std::runtime_error("Loading " + load->name + " failed on trial");
        auto scene = Scenes::Load(load->name, SceneMode::Additive);
        co_await WaitUntil([load, scene] {
            load->progress = scene->progress;
            return scene->done.IsDone();
        });
        load->Finish(co_await scene->done.Task());
    } catch (const std::exception&) {
        load->Fail(std::current_exception());
    }
}

}  // namespace

AssetHandle<Scene> Assets::LoadScene(const AssetReference<Scene>& reference) {
    auto load = std::make_shared<AssetLoad>();
    load->name = reference.key;
    FollowScene(load).Forget();
    return AssetHandle<Scene>(load);
}

Task<> Assets::UnloadScene(AssetHandle<Scene> handle) {
    // Fetched before the release, after which the handle may be invalid and give null. It is also
    // null when the scene never loaded, and then there is nothing to unload.
    auto scene = handle.Result();
    handle.Release();
    if (scene) co_await Scenes::Unload(scene);
}

std::shared_ptr<void> Assets::Find(const std::string& path, std::type_index type) {
    auto place = Get().byKey.find(path);
    if (place == Get().byKey.end() || place->second->type != type) return nullptr;
    // Throws if the asset cannot be made; null means only that nothing matches.
    return place->second->Get();
}

AssetList Assets::FindAll(const std::string& folder, std::type_index type) {
    AssetList assets;
    for (Entry& entry : Get().entries) {
        // The slash keeps "Skins" from matching "SkinsOld/Bow". Deeper folders such as
        // "Skins/Bow/Standard" do match.
        if (entry.type == type && entry.key.starts_with(folder + "/")) assets.push_back(entry.Get());
    }
    return assets;
}

// Creates the trial on first use. Nothing erases trials and a map does not move them, so the
// reference stays valid.
AssetTrial& Assets::Trial(const std::string& keyOrLabel) { return Get().trials[keyOrLabel]; }

}  // namespace engine
