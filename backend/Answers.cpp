/*
 * Stores each answer under its request's hash for ten minutes and returns it to a repeated request
 * without running the work.
 */
#include "backend/Answers.h"

#include "engine/crypto/Hash.h"
#include "engine/frame/Time.h"

namespace Project::Backend {

std::string Answers::Once(const std::string& request, const std::function<std::string()>& work) {
    constexpr double keptFor = 10 * 60;
    const double now = engine::Time::Real();
    std::erase_if(_answers, [&](auto& entry) { return entry.second.givenAt < now - keptFor; });
    const std::string key = engine::Sha256(request);  // a save is long
    if (auto known = _answers.find(key); known != _answers.end()) return known->second.text;
    // If the work throws, nothing is stored, and the same request runs it again.
    std::string text = work();
    _answers[key] = {text, now};
    return text;
}

}  // namespace Project::Backend
