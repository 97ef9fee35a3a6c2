/*
 * Checks that loading a key file fills in the keys it lacks, keeps those it has, and saves the
 * result for the next load.
 */
#include "game/net/contracts/ServerKeys.h"

#include "tests/support/Frames.h"
#include "tests/support/TemporaryData.h"

using Project::Contracts::ServerKeys;

TEST(ServerKeys, AreMadeOnceWhereTheyAreMissing) {
    engine::test::TemporaryData data;
    const auto file = data.path / "keys.json";
    engine::WriteFile(file, R"({"service":"mine"})");
    const ServerKeys keys = ServerKeys::Load(file);
    EXPECT_EQ(keys.service, "mine");
    EXPECT_EQ(keys.tickets.size(), 64u);
    EXPECT_NE(keys.tickets, keys.accessTokens);
    EXPECT_EQ(ServerKeys::Load(file).tickets, keys.tickets);

    using std::filesystem::perms;
    // Only the owner may have access, so every group and other bit must be clear.
    const perms others = perms::group_all | perms::others_all;
    EXPECT_EQ(std::filesystem::status(file).permissions() & others, perms::none);

    // A damaged file is an error and must not be answered with new keys.
    engine::WriteFile(file, "{");
    EXPECT_ANY_THROW(ServerKeys::Load(file));
}
