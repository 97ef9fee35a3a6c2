// Command-line options: queried one by one, which also builds the help text.
//
//     Options options("halvex", "The game.", argc, argv);
//     const bool headless = options.Flag("headless", "runs without a window");
//     const std::string data = options.Text("data", "DIR", "data", "where the files are kept");
//     if (auto exitCode = options.Finish()) return *exitCode;
#pragma once

#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Options {
public:
    Options(std::string program, std::string purpose, int argc, const char* const* argv);

    /// --name
    bool Flag(std::string_view name, std::string_view help);
    /// --name VALUE or --name=VALUE
    std::string Text(std::string_view name, std::string_view value, std::string_view standard, std::string_view help);
    /// Without the slash that browsers add to the end of an address.
    std::string Url(std::string_view name, std::string_view standard, std::string_view help);
    int Number(std::string_view name, std::string_view value, int standard, std::string_view help,
               int least = std::numeric_limits<int>::min());
    /// One of these words; empty if the option is absent.
    std::string Choice(std::string_view name, const std::vector<std::string>& words, std::string_view help);
    /// A port to listen on; 0 (any free port) if the option is absent.
    uint16_t Port(std::string_view name, std::string_view help);

    /// Adds to the end of the help.
    void Note(std::string_view text) { _help += text; }

    /// Call after querying all options. Prints the help if requested, or the error, and returns the exit code then.
    std::optional<int> Finish();

private:
    std::optional<std::string> Take(std::string_view name, bool hasValue);
    void Describe(const std::string& usage, std::string_view help);

    std::string _help;
    std::vector<std::string> _arguments;  ///< not yet consumed
    std::string _problem;                 ///< the first one
};

}  // namespace engine
