// The options of a program: asked for one by one, which also writes the help text.
//
//     Options options("halvex", "The game.", argc, argv);
//     const bool headless = options.Flag("headless", "runs without a window");
//     const std::string data = options.Text("data", "DIR", "data", "where the files are kept");
//     if (auto exitCode = options.Finish()) return *exitCode;
#pragma once

#include <cstdint>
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
    int Number(std::string_view name, std::string_view value, int standard, std::string_view help);
    /// One of these words; empty where it is not given.
    std::string Choice(std::string_view name, const std::vector<std::string>& words, std::string_view help);
    /// To listen on; 0, which takes a free one, where it is not given.
    uint16_t Port(std::string_view name, std::string_view help);

    /// Adds to the end of the help.
    void Note(std::string_view text) { _help += text; }

    /// Once all are asked for: prints the help that was wanted, or what is wrong, and gives the code to end with.
    std::optional<int> Finish();

private:
    std::optional<std::string> Take(std::string_view name, bool hasValue);
    void Describe(const std::string& usage, std::string_view help);

    std::string _help;
    std::vector<std::string> _arguments;  ///< those that nobody has asked for yet
    std::string _problem;                 ///< the first one
};

}  // namespace engine
