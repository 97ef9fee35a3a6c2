/*
 * Runs command lines through Options and compares the values read and the exit code. Parse
 * declares a fixed set of options, and the tests differ only in their arguments.
 */
#include "engine/core/Options.h"

#include <gtest/gtest.h>

using engine::Options;

namespace {

struct Parsed {
    bool headless = false;
    std::string data;
    int clients = 0;
    uint16_t port = 0;
    std::optional<int> exitCode;
};

Parsed Parse(std::vector<const char*> arguments) {
    // The first argument is the program's own name, as in main, and isn't read as an option.
    arguments.insert(arguments.begin(), "program");
    Options options("program", "For tests.", static_cast<int>(arguments.size()), arguments.data());
    Parsed parsed;
    parsed.headless = options.Flag("headless", "runs without a window");
    parsed.data = options.Text("data", "DIR", "here", "where files are kept");
    parsed.clients = options.Number("clients", "N", 1, "how many");
    parsed.port = options.Port("port", "where to listen");
    // Finish comes last, since an argument can only be called unknown once the options have been
    // asked for. No value means that the program should go on.
    parsed.exitCode = options.Finish();
    return parsed;
}

TEST(Options, TakesValuesInBothFormsAndTheLastOne) {
    // After "=" even a value that starts with dashes is taken as it stands, and it replaces the
    // earlier "a".
    const Parsed parsed = Parse({"--data", "a", "--headless", "--clients=3", "--data=--b", "--port=65535"});
    EXPECT_TRUE(parsed.headless);
    EXPECT_EQ(parsed.data, "--b");
    EXPECT_EQ(parsed.clients, 3);
    EXPECT_EQ(parsed.port, 65535);
    EXPECT_FALSE(parsed.exitCode);

    const Parsed standard = Parse({});
    EXPECT_FALSE(standard.headless);
    EXPECT_EQ(standard.data, "here");
    EXPECT_EQ(standard.clients, 1);
}

TEST(Options, EndsTheProgramOnHelpAndOnWhatItDoesNotKnow) {
    EXPECT_EQ(Parse({"--help"}).exitCode, 0);
    // Wrong are an unknown option, a stray word, a missing value, text for a number, a rest after
    // the digits, a port one above the 16-bit range, and a value for a flag.
    for (const std::vector<const char*>& wrong : std::vector<std::vector<const char*>>{{"--unknown"},
                                                                                       {"stray"},
                                                                                       {"--data"},
                                                                                       {"--clients", "many"},
                                                                                       {"--clients=2x"},
                                                                                       {"--port=65536"},
                                                                                       {"--headless=1"}})
        EXPECT_EQ(Parse(wrong).exitCode, 2) << wrong.front();
}

}  // namespace
