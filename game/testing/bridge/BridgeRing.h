// A thread-safe ring buffer whose entries are numbered from 1, so an agent can resume reading where it stopped.
#pragma once

#include "game/testing/bridge/BridgeArgs.h"
#include "game/testing/bridge/BridgeHost.h"

#include <algorithm>
#include <mutex>
#include <vector>

template <class Entry, int64_t Capacity>
class BridgeRing {
public:
    /// `subject` names the buffer in error messages.
    explicit BridgeRing(std::string subject) : _subject(std::move(subject)) {}

    void Add(Entry entry) {
        std::lock_guard guard(_lock);
        entry.seq = _nextSeq++;
        if (_entries.size() < size_t(Capacity)) {
            _entries.push_back(std::move(entry));
        } else {
            _entries[IndexOf(entry.seq)] = std::move(entry);
        }
    }

    /// The number that the next entry will get.
    int64_t NextSeq() const {
        std::lock_guard guard(_lock);
        return _nextSeq;
    }

    int64_t CheckCursor(int64_t since) const {
        const int64_t next = NextSeq();
        if (since <= next) return since;
        throw BridgeException(fmt::format("since={} больше конца {} ({}): курсор из прошлого запуска, сейчас запуск {}",
                                          since, _subject, next, BridgeHost::RunId()),
                              409);
    }

    /// The first matching entry from this number on that is still buffered.
    template <class Matches>
    std::optional<Entry> Find(int64_t since, Matches matches) const {
        std::lock_guard guard(_lock);
        for (int64_t seq = std::max(since, Oldest()); seq < _nextSeq; ++seq) {
            if (const Entry& entry = _entries[IndexOf(seq)]; matches(entry)) return entry;
        }
        return std::nullopt;
    }

    /// Answers a command: with the argument "since" what came from there on, without it the latest.
    template <class Matches, class ToJson>
    engine::Json Page(const BridgeArgs& args, int defaultCount, int maxCount, const char* name, Matches matches,
                      ToJson toJson) const {
        args.CheckRun();
        const int64_t since = CheckCursor(args.Long("since"));
        const size_t count = size_t(std::clamp(args.Int("count", defaultCount), 1, maxCount));
        const bool hasCursor = since >= 1;

        std::vector<Entry> page;
        int64_t next, oldest;
        {
            std::lock_guard guard(_lock);
            next = _nextSeq;
            oldest = Oldest();
            const auto take = [&](int64_t seq) {
                if (const Entry& entry = _entries[IndexOf(seq)]; matches(entry)) page.push_back(entry);
            };
            if (hasCursor) {
                for (int64_t seq = std::max(since, oldest); seq < next && page.size() < count; ++seq) take(seq);
            } else {
                for (int64_t seq = next - 1; seq >= oldest && page.size() < count; --seq) take(seq);
                std::reverse(page.begin(), page.end());
            }
        }

        engine::Json entries = engine::Json::array();
        for (const Entry& entry : page) entries.push_back(toJson(entry));
        // A full page may have stopped before the end.
        engine::Json answer = {{"next", hasCursor && page.size() == count ? page.back().seq + 1 : next},
                               {name, std::move(entries)}};
        if (hasCursor && since < oldest) answer["lost"] = oldest - since;
        return answer;
    }

private:
    size_t IndexOf(int64_t seq) const { return size_t((seq - 1) % Capacity); }
    int64_t Oldest() const { return std::max<int64_t>(1, _nextSeq - Capacity); }

    const std::string _subject;
    mutable std::mutex _lock;
    std::vector<Entry> _entries;
    int64_t _nextSeq = 1;
};
