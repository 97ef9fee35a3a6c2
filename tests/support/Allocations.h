// Counts allocations by replacing operator new, so only one file of a program may include it.
#pragma once

#include <cstdlib>
#include <new>

namespace engine::test {

/// Of this thread. Stays 0 under the thread sanitizer, which needs its own operator new.
inline thread_local size_t allocations = 0;

}  // namespace engine::test

#if !__has_feature(thread_sanitizer)
void* operator new(size_t size, const std::nothrow_t&) noexcept {
    ++engine::test::allocations;
    return std::malloc(size);
}
void* operator new(size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, size_t) noexcept { std::free(memory); }
#endif
