/*
 * Keeps preferences in memory as JSON values and writes them to one file, always as a whole. The
 * static calls forward to a single Store, which is made and loaded on first use, so the data
 * folder must be set before that. Changes only touch the map and raise a flag; a save, a pause or
 * a normal exit then writes the file and lowers the flag. On a full disk a background task keeps
 * retrying until nothing is left unsaved.
 */
#include "engine/storage/Preferences.h"

#include "engine/core/Log.h"
#include "engine/frame/AppEvents.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Task.h"
#include "engine/tasks/Waits.h"
#include "engine/text/Numbers.h"

#include <cstdlib>
#include <map>

namespace engine {

namespace {

constexpr double FullDiskRetrySeconds = 5;

class Store {
public:
    Store() : _path(DataFolder() / "preferences.json") {
        Load();
        // Failures are logged here rather than thrown, so none travels into whoever raises the
        // pause event.
        _onPause = AppEvents::Paused().Subscribe([this](bool paused) {
            if (paused) SaveOrLog();
        });
    }

    // The pointer leads into the map, so use it before the next change: deleting the key or
    // rolling back invalidates it.
    const Json* Find(std::string_view key) const {
        auto found = _values.find(key);
        return found == _values.end() ? nullptr : &found->second;
    }

    void Set(std::string_view key, Json value) {
        _values.insert_or_assign(std::string(key), std::move(value));
        _isChanged = true;
    }

    void Delete(std::string_view key) {
        auto found = _values.find(key);
        // An unknown key leaves the flag alone, so deleting it causes no write.
        if (found == _values.end()) return;
        _values.erase(found);
        _isChanged = true;
    }

    void DeleteAll() {
        _values.clear();
        _isChanged = true;
    }

    void DeleteIf(const std::function<bool(std::string_view)>& condition) {
        // The |= keeps an earlier unsaved change pending even when nothing matches here.
        _isChanged |= std::erase_if(_values, [&](auto& entry) { return condition(entry.first); }) > 0;
    }

    // Works on a copy of the whole map: if key a goes from 1 to 2 and the write fails, a is 1
    // again. Unlike Save(), a full disk throws here too. The rollback keeps changes made before
    // this call, and _isChanged stays set so that they are still written later.
    void SaveTogether(const std::function<void()>& changes) {
        auto before = _values;
        try {
            changes();
            Write();
        } catch (...) {
            _values = std::move(before);
            throw;
        }
    }

    void Save() {
        try {
            Write();
        } catch (const std::system_error& error) {
            if (error.code() != std::errc::no_space_on_device) throw;
            // The flag allows one retry loop at a time. Tasks start eagerly, so WaitForRoom has
            // set it before this call returns, and further saves on a full disk stay quiet.
            if (!_isDiskFull) WaitForRoom(error.code().message()).Forget();
        }
    }

    void SaveOrLog() {
        try {
            Save();
        } catch (const std::exception& error) {
            Log::Exception(error, "The preferences were not saved");
        }
    }

private:
    void Write() {
        if (!_isChanged) return;
        WriteFile(_path, ToText(Json(_values)));
        // Lowered only after the write succeeded; if WriteFile throws, the values still count as
        // unsaved.
        _isChanged = false;
    }

    // Takes the text by value, because the coroutine outlives the caught error it came from.
    Task<> WaitForRoom(std::string problem) {
        _isDiskFull = true;
        Log::Error("{}: {}. What changes is kept in memory until there is room", _path.string(), problem);
        // Tries after 5 s, 10 s and so on. A save made elsewhere in the meantime also lowers
        // _isChanged, and the loop then ends after its next wait.
        while (_isChanged) {
            co_await DelayReal(FullDiskRetrySeconds);
            SaveOrLog();
        }
        _isDiskFull = false;
        Log::Info("{} is saved again", _path.string());
    }

    void Load() {
        std::error_code error;
        // A missing file means an empty store. A check that fails does not throw and counts as
        // missing too.
        if (!std::filesystem::exists(_path, error)) return;
        try {
            const std::optional<std::string> text = ReadFile(_path);
            // After a start as root, the file is root's.
            if (!text) throw std::runtime_error(_path.string() + " can't be opened");
            Json stored = ParseJson(*text);
            for (auto& [key, value] : stored.get_ref<Json::object_t&>()) _values.emplace(key, std::move(value));
        } catch (const std::exception& error) {
            // Its values may still be wanted.
            Log::Exception(error, "The preferences are unreadable and are set aside");
            // Moved out of the way so that the next write does not replace it. If the rename
            // fails, its exception leaves the constructor and no store is made.
            std::filesystem::rename(_path, _path.string() + ".damaged");
        }
    }

    std::filesystem::path _path;
    std::map<std::string, Json, std::less<>> _values;
    bool _isChanged = false;
    bool _isDiskFull = false;
    Subscription _onPause;
};

Store& Values() {
    // Allocated and never deleted, so the reference stays valid for static destructors and for the
    // exit handler.
    static auto& store = *[] {
        auto* loaded = new Store;
        // Runs after any game code that still changes preferences during teardown.
        std::atexit([] { Values().SaveOrLog(); });
        return loaded;
    }();
    return store;
}

}  // namespace

int32_t Preferences::GetInt(std::string_view key, int32_t otherwise) {
    const Json* value = Values().Find(key);
    return value && value->is_number_integer() ? value->get<int32_t>() : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) {
    const Json* value = Values().Find(key);
    // Types are matched strictly: a 3 stored by SetInt gives the default here.
    return value && value->is_number_float() ? value->get<float>() : otherwise;
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
    const Json* value = Values().Find(key);
    return value && value->is_string() ? value->get<std::string>() : std::string(otherwise);
}

void Preferences::SetInt(std::string_view key, int32_t value) { Values().Set(key, value); }
void Preferences::SetFloat(std::string_view key, float value) { Values().Set(key, ShortNumber(value)); }
void Preferences::SetText(std::string_view key, std::string_view value) { Values().Set(key, std::string(value)); }

bool Preferences::Has(std::string_view key) { return Values().Find(key) != nullptr; }
void Preferences::Delete(std::string_view key) { Values().Delete(key); }
void Preferences::DeleteAll() { Values().DeleteAll(); }
void Preferences::DeleteIf(const std::function<bool(std::string_view)>& condition) { Values().DeleteIf(condition); }
void Preferences::SaveTogether(const std::function<void()>& changes) { Values().SaveTogether(changes); }
void Preferences::Save() { Values().Save(); }

}  // namespace engine
