// Handle to an asynchronous load, with its progress and result. A failure is a result, never an exception. Copies share
// the load; once it is released, every copy is invalid.
#pragma once

#include "engine/tasks/Task.h"

#include <boost/describe/enum.hpp>

#include <exception>
#include <functional>
#include <memory>

namespace engine {

enum class AssetStatus { None, Succeeded, Failed };
BOOST_DESCRIBE_ENUM(AssetStatus, None, Succeeded, Failed)

namespace detail {

struct AssetLoad {
    std::string name;  ///< the key or label that is loaded
    int users = 1;
    AssetStatus status = AssetStatus::None;
    float progress = 0;
    std::shared_ptr<void> result;
    std::exception_ptr error;
    CompletionSource<> ended;  ///< by success, failure or the last release

    void Finish(std::shared_ptr<void> loaded);
    void Fail(std::exception_ptr reason);
    void Release();
};

}  // namespace detail

template <class T>
class AssetHandle {
public:
    AssetHandle() = default;  ///< no load at all: invalid
    explicit AssetHandle(std::shared_ptr<detail::AssetLoad> load) : _load(std::move(load)) {}

    /// True for a pending or finished load that has not been released.
    bool IsValid() const { return _load && _load->users > 0; }
    bool IsDone() const { return !IsValid() || _load->status != AssetStatus::None; }
    AssetStatus Status() const { return IsValid() ? _load->status : AssetStatus::None; }
    bool Succeeded() const { return Status() == AssetStatus::Succeeded; }
    /// From 0 to 1.
    float Progress() const { return IsValid() ? _load->progress : 0; }
    /// Null unless the load has succeeded. Holding the pointer keeps the asset alive.
    std::shared_ptr<T> Result() const { return Succeeded() ? std::static_pointer_cast<T>(_load->result) : nullptr; }
    /// Null unless the load has failed.
    std::exception_ptr Error() const { return IsValid() ? _load->error : nullptr; }

    /// Resumes when the load ends, whatever the outcome.
    auto operator co_await() const { return (_load ? _load->ended.Task() : Task<>()).operator co_await(); }
    /// Runs once when the load ends; at once when it has ended already.
    void OnEnded(std::function<void()> action) const { RunAfter(*this, std::move(action)).Forget(); }

    /// Drops one reference. The last one frees the asset; releasing again is harmless.
    void Release() const {
        if (IsValid()) _load->Release();
    }

    friend bool operator==(const AssetHandle&, const AssetHandle&) = default;
    size_t Hash() const { return std::hash<const void*>{}(_load.get()); }

private:
    static Task<> RunAfter(AssetHandle load, std::function<void()> action) {
        co_await load;
        action();
    }

    std::shared_ptr<detail::AssetLoad> _load;
};

}  // namespace engine

template <class T>
struct std::hash<engine::AssetHandle<T>> {
    size_t operator()(const engine::AssetHandle<T>& handle) const { return handle.Hash(); }
};
