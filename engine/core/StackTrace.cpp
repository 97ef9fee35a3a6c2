/*
 * Turns the current call stack into the names of the program's own functions. backtrace supplies
 * return addresses, and NameAt looks them up in a table sorted by address, which ReadFunctions
 * builds from the executable's symbol table on first use.
 */
#include "engine/core/StackTrace.h"

#include <boost/algorithm/string/replace.hpp>
#include <boost/core/demangle.hpp>

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <span>
#include <typeinfo>
#include <vector>

#include <execinfo.h>
#include <fcntl.h>
#include <link.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

namespace engine {

namespace {

// The range excludes `end`. The symbol points into the mapped file, so the mapping has to stay for
// as long as the table is used.
struct Function {
    uintptr_t begin, end;
    const char* symbol;
};

/// By address. They come from the program's file, since the dynamic linker doesn't know the resumed part of a
/// coroutine, nor what is local to a source file.
std::vector<Function> ReadFunctions() {
    std::vector<Function> functions;
    const int file = open("/proc/self/exe", O_RDONLY | O_CLOEXEC);
    struct stat status{};
    fstat(file, &status);
    void* const image = mmap(nullptr, size_t(status.st_size), PROT_READ, MAP_PRIVATE, file, 0);
    close(file);
    // A failed open ends here too: the size stays 0, which mmap refuses. Every name is then empty.
    if (image == MAP_FAILED) return functions;

    const char* const start = static_cast<const char*>(image);
    const auto* const header = static_cast<const ElfW(Ehdr)*>(image);
    const auto* const sections = reinterpret_cast<const ElfW(Shdr)*>(start + header->e_shoff);
    for (const auto& table : std::span(sections, header->e_shnum)) {
        if (table.sh_type != SHT_SYMTAB) continue;
        const auto* const symbols = reinterpret_cast<const ElfW(Sym)*>(start + table.sh_offset);
        const char* const names = start + sections[table.sh_link].sh_offset;
        for (const auto& symbol : std::span(symbols, table.sh_size / sizeof *symbols)) {
            if (ELF64_ST_TYPE(symbol.st_info) != STT_FUNC) continue;
            // Symbol values are relative to where the program was loaded; the first entry of the
            // linker's map is the program itself.
            const uintptr_t begin = _r_debug.r_map->l_addr + symbol.st_value;
            functions.push_back({begin, begin + symbol.st_size, names + symbol.st_name});
        }
    }
    std::ranges::sort(functions, {}, &Function::begin);
    return functions;
}

/// Empty for a function of a library.
std::string NameAt(uintptr_t address) {
    static const auto& functions = *new std::vector<Function>(ReadFunctions());
    auto next = std::ranges::upper_bound(functions, address, {}, &Function::begin);
    // The candidate is the last function that begins at or before the address. With functions at
    // 100 to 150 and 200 to 260, address 160 steps back to the first one and is rejected by its
    // end.
    if (next == functions.begin() || address >= (--next)->end) return "";
    const std::string symbol(next->symbol, std::strcspn(next->symbol, "."));  // without ".resume" of a coroutine
    static const auto& text = *new std::string(boost::core::demangle(typeid(std::string).name()));
    return boost::replace_all_copy(boost::core::demangle(symbol.c_str()), text, "std::string");
}

}  // namespace

std::string StackTrace() {
    void* calls[64];
    const int count = backtrace(calls, std::size(calls));
    std::string names;
    for (int i = 1; i < count; ++i) {
        // When a call is the last instruction of a function, the return address already belongs to
        // the next one; one byte less stays inside the caller.
        const std::string name = NameAt(reinterpret_cast<uintptr_t>(calls[i]) - 1);  // it is where the call returns to
        const bool isMachinery = name.find("engine::Log::") != name.npos || name.find("engine::detail::") != name.npos;
        if (!name.empty() && !isMachinery) names += name + "\n";
    }
    return names;
}

}  // namespace engine
