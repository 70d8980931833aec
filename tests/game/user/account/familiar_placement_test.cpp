/*
 * Writes seven tables of slots as compact lists with FamiliarPlacement::Write, compares the
 * numbers, then gives each list to Read and expects the filled slots back. The names of assignment
 * types are looked up at the end.
 */
#include "game/user/account/familiar_placement.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

struct Case {
    AssignmentType type;
    std::vector<std::pair<std::int32_t, std::int32_t>> slots; // and their familiars, −1 for none
    std::vector<std::int32_t> written;
};

}

TEST(FamiliarPlacement, ReadsWhatItWrites)
{
    for (const Case& c : {
             // A run of empty slots is one negative number: slots 0 and 1 give -2, slot 2 gives 7,
             // slot 3 gives -1. With no familiar at all the list is empty.
             Case{AssignmentType::Clicks, {{0, -1}, {1, -1}, {2, 7}, {3, -1}, {4, 9}, {5, -1}, {6, -1}},
                 {-2, 7, -1, 9, -2}},
             Case{AssignmentType::Clicks, {{0, -1}, {1, -1}, {2, -1}}, {}},
             Case{AssignmentType::Ultimates, {{0, 5}, {1, 6}}, {5, 6}},
             Case{AssignmentType::UltimateSpecific, {{3, 5}}, {-2, 5, -9}},
             Case{AssignmentType::Seat, {{1, -1}, {2, 4}, {99, 8}}, {8, -1, 4}},
             Case{AssignmentType::Seat, {{1, 4}}, {-1, 4}},
             Case{AssignmentType::BuffSpecific, {{1797, 4}, {3, -1}, {17, 5}}, {1797, 4, 17, 5}},
         }) {
        std::vector<FamiliarPlacement::Place> slots;
        std::vector<std::pair<std::int32_t, std::int32_t>> taken;
        for (const auto& [slot, familiar] : c.slots) {
            slots.push_back({slot, familiar});
            if (familiar > 0)
                taken.emplace_back(slot, familiar);
        }
        const std::vector<std::int32_t> list = FamiliarPlacement::Write(c.type, slots);
        EXPECT_EQ(list, c.written);
        std::vector<std::pair<std::int32_t, std::int32_t>> read;
        for (const auto& [slot, familiar] : FamiliarPlacement::Read(c.type, list))
            read.emplace_back(slot, familiar);
        // Read leaves empty slots out, and seat 99 is written before seat 1, so the order is not
        // compared.
        EXPECT_THAT(read, testing::UnorderedElementsAreArray(taken));
    }
    // The lookup is case-sensitive, and an unknown name gives None.
    EXPECT_EQ(FamiliarPlacement::TypeOf("Seat"), AssignmentType::Seat);
    EXPECT_EQ(FamiliarPlacement::TypeOf("seat"), AssignmentType::None);
}
