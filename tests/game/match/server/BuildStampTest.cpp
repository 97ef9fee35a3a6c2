/*
 * Runs BuildStamp::ReadSha over a missing file and a table of texts. Surrounding white space is
 * dropped; 7 and 40 lowercase hex characters pass, while 6, 41 and capitals give nothing.
 */
#include "game/match/server/BuildStamp.h"

#include "engine/storage/Files.h"
#include "tests/support/TemporaryData.h"

TEST(BuildStamp, IsACommitOrNothing) {
    using Project::GameServerHosting::BuildStamp;
    const engine::test::TemporaryData data;
    EXPECT_EQ(BuildStamp::ReadSha(engine::DataFolder()), std::nullopt);
    const std::string whole(40, 'a');
    for (const auto& [text, sha] : {std::pair<std::string, std::string>{" " + whole + "\n", whole},
                                    {"0123abc", "0123abc"},
                                    {"0123ab", ""},
                                    {whole + "a", ""},
                                    {"0123ABC", ""},
                                    {"", ""}}) {
        engine::WriteFile(engine::DataFolder() / "build_sha.txt", text);
        // An empty string stands for nullopt here, so refused texts fit in the same table.
        EXPECT_EQ(BuildStamp::ReadSha(engine::DataFolder()).value_or(""), sha) << text;
    }
}
