/*
 * Keeps the answers in a map by hash and their order of age in a queue; the two are always changed
 * together.
 */
#include "backend/api/Answers.h"

#include "engine/crypto/Hash.h"
#include "engine/frame/Time.h"

namespace Project::Backend {

std::string Answers::Once(const std::string& request, const std::function<std::string()>& work) {
    constexpr double keptFor = 10 * 60;
    constexpr size_t mostKept = 100'000;
    const double now = engine::Time::Real();
    // Makes room before the look-up, so at most 100,000 answers are held after an insertion.
    while (!_given.empty() && (_given.front().at < now - keptFor || _given.size() >= mostKept)) {
        _answers.erase(_given.front().key);
        _given.pop_front();
    }
    const std::string key = engine::Sha256(request);  // a save is long
    if (auto known = _answers.find(key); known != _answers.end()) return known->second;
    // If the work throws, nothing is stored, and a retry runs it again.
    std::string text = work();
    _answers[key] = text;
    _given.push_back({key, now});
    return text;
}

}  // namespace Project::Backend
