/*
 * Checks how a cache of tables, kept as JSON text, is read from disk and completes an answer that
 * lists tables it may reuse. The tests write their text to a file and load it through Stored.
 * AddConfirmedTables then changes the answer in place, and its result tells whether the outcome
 * differs from what was stored.
 */
#include "base/log.h"
#include "engine/data/definitions_cache.h"
#include "platform/files/files.h"
#include "tests/support/temporary_folder.h"

#include <gmock/gmock.h>

using namespace engine;

namespace
{

DefinitionsCache Stored(std::string_view text)
{
    const TemporaryFolder folder;
    EXPECT_TRUE(platform::WriteFile(folder.Path() + "/cache", text));
    return DefinitionsCache::Read(folder.Path() + "/cache");
}

TEST(DefinitionsCache, TellsItsChecksums)
{
    // Two of the six names count: letters joined by underscores, with a number allowed as the last
    // part. The checksum in quotes is still read as -7.
    const auto tables = Stored(R"({"table_checksums": {"hero_defines": 5, "effect_defines_12": "-7", "a1": 1, "a_1b": 1,
        "a&b=": 1, "_1": 1}})");
    EXPECT_EQ(tables.Checksum(), std::nullopt);
    const auto checksums = tables.TableChecksums();
    EXPECT_EQ(checksums->Count(), 2u);
    EXPECT_EQ(checksums->Get("effect_defines_12"), -7);
    // This value doesn't fit into 32 bits.
    EXPECT_EQ(Stored(R"({"checksum": 12345678901})").Checksum(), 12345678901);
    for (const char* broken : {"", "{\"checksum\": 1", "[1]"}) {
        EXPECT_EQ(Stored(broken).Checksum(), std::nullopt) << broken;
        EXPECT_EQ(Stored(broken).TableChecksums(), std::nullopt) << broken;
    }
    EXPECT_EQ(DefinitionsCache::Read("/nowhere/at/all").Checksum(), std::nullopt);
}

TEST(DefinitionsCache, CompletesAnAnswer)
{
    const std::string_view stored = R"({"table_checksums": {"a": 1, "b": 2}, "a": [1], "b": [2]})";
    Json same = Json::Parse(R"({"passed_table_checksums": ["a", "b"]})").value();
    EXPECT_FALSE(Stored(stored).AddConfirmedTables(same));
    EXPECT_EQ(same["b"].Write(), "[2]");

    // Table a comes from the cache, while b was sent anew, so [3] must win over the stored [2].
    Json newer
        = Json::Parse(R"({"passed_table_checksums": ["a"], "b": [3], "table_checksums": {"a": 1, "b": 3}})").value();
    EXPECT_TRUE(Stored(stored).AddConfirmedTables(newer));
    EXPECT_EQ(newer["a"].Write(), "[1]");
    EXPECT_EQ(newer["b"].Write(), "[3]");
    EXPECT_EQ(newer["table_checksums"].Write(), R"({"a":1,"b":3})");
}

// A table that isn't there any more is asked for at the next start.
TEST(DefinitionsCache, ForgetsTheChecksumOfALostTable)
{
    Json answer = Json::Parse(R"({"passed_table_checksums": ["a", "b"]})").value();
    EXPECT_TRUE(Stored(R"({"table_checksums": {"a": 1, "b": 2}, "a": [1]})").AddConfirmedTables(answer));
    EXPECT_EQ(answer["table_checksums"].Write(), R"({"a":1})");
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

}
