#include "base/json.h"
#include "base/memory.h"

#include <gtest/gtest.h>
#include <sys/mman.h>
#include <thread>

// A worker's blocks outlive it, any thread may free them, and then the system has their memory back.
TEST(BulkMemory, GoesBackToTheSystemWithItsLastBlock)
{
    std::vector<std::string> texts(50'000);
    std::thread([&texts] {
        const base::BulkMemory together;
        for (std::size_t i = 0; i < texts.size(); ++i)
            texts[i] = std::string(100, 'a') + std::to_string(i);
    }).join();
    std::string after(100, 'b'); // allocated as usual
    for (std::size_t i = 0; i < texts.size(); ++i)
        ASSERT_EQ(texts[i], std::string(100, 'a') + std::to_string(i));

#ifndef OSTVARS_SANITIZE
    const auto isThere = [page = std::uintptr_t(texts[25'000].data()) / 4096 * 4096] {
        unsigned char resident = 0;
        EXPECT_EQ(mincore(reinterpret_cast<void*>(page), 4096, &resident), 0);
        return (resident & 1) != 0;
    };
    std::string kept = std::move(texts[25'000]);
    texts.clear();
    texts.shrink_to_fit();
    EXPECT_TRUE(isThere());
    EXPECT_EQ(kept, std::string(100, 'a') + "25000");
    std::string().swap(kept);
    EXPECT_FALSE(isThere());
#endif
}

// The threads that take memory ahead write into pages that are already being filled.
TEST(Memory, TakenAheadKeepsWhatIsInIt)
{
    base::TakeMemoryAhead(32'000'000);
    const base::BulkMemory together;
    std::vector<std::string> texts;
    for (int i = 0; i < 100'000; ++i)
        texts.push_back(std::string(100, 'a') + std::to_string(i));
    for (std::size_t i = 0; i < texts.size(); ++i)
        ASSERT_EQ(texts[i], std::string(100, 'a') + std::to_string(i));
}

// Values wander between the main thread and workers: what the one made the other frees, and both make new ones at once.
TEST(Memory, OfValuesThatAnotherThreadFrees)
{
    const auto make = [](int from) {
        base::Json::List values;
        for (int i = from; i < from + 300; ++i)
            values.push_back(base::Json(base::Json::Dictionary{
                {base::JsonKey("number"), i}, {base::JsonKey("text"), std::string(100, 'a') + std::to_string(i)}}));
        return values;
    };
    const auto isWhole = [](const base::Json::List& values, int from) {
        return std::ranges::all_of(values, [&from](const base::Json& value) {
            const bool same = value["text"] == base::Json(std::string(100, 'a') + std::to_string(from));
            return value["number"] == base::Json(from++) && same;
        });
    };
    base::Json::List mine = make(0), theirs;
    for (int round = 1; round < 20; ++round) {
        std::thread worker([&, given = std::move(mine)]() mutable {
            EXPECT_TRUE(isWhole(given, (round - 1) * 1000));
            given.clear();
            theirs = make(round);
        });
        mine = make(round * 1000);
        worker.join();
        EXPECT_TRUE(isWhole(theirs, round));
        theirs.clear();
    }
}
