/*
 * Holds one set of settings for the whole process, created on first use.
 */
#include "engine/render/Environment.h"

namespace engine {

Environment& Environment::Current() {
    static auto& current = *new Environment;
    return current;
}

}  // namespace engine
