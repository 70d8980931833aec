/*
 * Checks the geometry of a formation and the timing of damage dealt over time. The formation tests
 * read one layout of ten slots and compare rows, edges, distances and paths with values that can
 * be followed by hand along the adjacency lists. The damage tests feed a running effect a list of
 * time steps and compare what each step pays out, for effects that end and for those that do not.
 */
#include "game/defs/battle/formation_def.h"

#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/heroes/damage_over_time.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;
using testing::Pair;

namespace
{

// The usual layout: its front is slot 0.
Ref<FormationDef> Usual()
{
    // Slots have no ids in the record; their place in the list serves, from 0 to 9. Each neighbour
    // pair is listed from both sides, so a distance is the same in either direction. The row of 9
    // on slot 0 is there to be overruled.
    const auto formation = New<FormationDef>();
    formation->ReadData(Json::Parse(R"({"formation": [
        {"x": 60, "y": 30, "col": 0, "adj": [1, 2], "row": 9}, {"x": 40, "y": 20, "col": 1, "adj": [0, 2, 3, 4]},
        {"x": 40, "y": 40, "col": 1, "adj": [0, 1, 4, 5]}, {"x": 20, "y": 10, "col": 2, "adj": [1, 4, 6, 7]},
        {"x": 20, "y": 30, "col": 2, "adj": [1, 2, 3, 5, 7, 8]}, {"x": 20, "y": 50, "col": 2, "adj": [2, 4, 8, 9]},
        {"x": 0, "y": 0, "col": 3, "adj": [3, 7]}, {"x": 0, "y": 20, "col": 3, "adj": [3, 4, 6, 8]},
        {"x": 0, "y": 40, "col": 3, "adj": [4, 5, 7, 9]}, {"x": 0, "y": 60, "col": 3, "adj": [5, 8]}]})")
            .value());
    return formation;
}

// Lays the distances out by slot so they can be compared as a list. A slot that has no distance
// would show as -1.
std::vector<std::int32_t> InOrder(const FormationDef& formation, const FormationDef::Distances& distances)
{
    std::vector<std::int32_t> values;
    for (const Ref<FormationSlotDef>& slot : formation.Slots)
        values.push_back(distances.Get(slot, -1));
    return values;
}

TEST(FormationDef, MeasuresItsLayout)
{
    const auto formation = Usual();
    // Rows follow from the height, not from the record's row: 30 gives row 3, and the greatest
    // height, 60, gives the top row 6.
    EXPECT_EQ(formation->SlotByID(0)->Row, 3);
    EXPECT_EQ(formation->TopRow, 6);
    EXPECT_EQ(formation->HighestColumn, 3);
    EXPECT_EQ(formation->FormationBounds, (Rect{145, 395, 375, 375}));
    // The pair holds the slots at the two ends of the column: slot 3 at height 10 and slot 5 at
    // height 50.
    EXPECT_THAT(formation->ColumnYEdges.Get(2), Pair(3, 5));
    EXPECT_EQ(formation->SlotByID(-1), nullptr);
    EXPECT_EQ(formation->SlotByID(10), nullptr);
    for (const std::int32_t slot : {0, 4}) {
        const std::vector<std::int32_t> steps = slot == 0 ? std::vector<std::int32_t>{0, 1, 1, 2, 2, 2, 3, 3, 3, 3}
                                                          : std::vector<std::int32_t>{2, 1, 1, 1, 0, 1, 2, 1, 1, 2};
        EXPECT_EQ(InOrder(*formation, formation->GetSlotDistances(*formation->SlotByID(slot))), steps);
        // Steps along neighbours and direct distances agree on this layout, so one list serves for
        // both.
        EXPECT_EQ(InOrder(*formation, formation->GetSlotDirectDistances(*formation->SlotByID(slot))), steps);
    }
    std::vector<std::int32_t> between;
    for (std::int32_t slot = 0; slot < 10; ++slot)
        if (formation->IsSlotOnPath(0, 8, slot))
            between.push_back(slot);
    EXPECT_THAT(between, ElementsAre(0, 1, 2, 4, 5, 8));
    // A path from a slot to itself contains nothing, not even that slot.
    EXPECT_FALSE(formation->IsSlotOnPath(4, 4, 4));
}

TEST(FormationDef, KnowsWhichTargetsNeedASlot)
{
    EXPECT_TRUE(FormationDef::IsFormationTarget("adj"_sym) && FormationDef::IsFormationTarget("cascade"_sym));
    EXPECT_FALSE(FormationDef::IsFormationTarget("front"_sym) || FormationDef::IsFormationTarget("all"_sym));
    // Needing a base slot is a separate question from being a formation target: "front" needs one
    // without being such a target.
    EXPECT_TRUE(FormationDef::NeedsBaseSlot("adj"_sym) && FormationDef::NeedsBaseSlot("front"_sym));
    EXPECT_FALSE(FormationDef::NeedsBaseSlot("all"_sym) || FormationDef::NeedsBaseSlot("edge"_sym));
}

// Runs an effect worth 100 through the given time steps and returns what each step pays, rounded
// to hundredths so thirds can be compared. A negative time means the effect never ends.
std::vector<double> Ticks(float time, float tick, double falloff, std::initializer_list<float> updates)
{
    DamageOverTimeData data(0.1f, time, tick, {}, false, false);
    data.Falloff = falloff;
    std::vector<double> due;
    const auto held = New<DamageOverTimeData>(data);
    DamageOverTime<int> running(*held, nullptr, 100);
    for (const float seconds : updates)
        due.push_back(std::round(static_cast<double>(running.Update(seconds)) * 100) / 100);
    // The steps passed in must use up the whole time, or a limited effect would not be complete
    // here.
    EXPECT_EQ(running.Complete(), time >= 0);
    return due;
}

TEST(DamageOverTime, DealsAllOfItInTicks)
{
    EXPECT_THAT(Ticks(3, 1, 0, {1, 1, 1, 1}), ElementsAre(33.33, 33.33, 33.33, 0));
    // Each tick loses a further tenth of the first one: 33.33, then 0.9 and 0.8 of it. The total
    // is therefore less than 100.
    EXPECT_THAT(Ticks(3, 1, 0.1, {1, 1, 1}), ElementsAre(33.33, 30, 26.67));
    // Half a second is saved up until a tick is full, and a step that is too long pays only the
    // two ticks still owed.
    EXPECT_THAT(Ticks(3, 1, 0, {0.5f, 0.5f, 9}), ElementsAre(0, 33.33, 66.67));
    // An endless effect has no total to share out, so each tick pays 0.1 of 100 and a step of 3
    // seconds pays three of them.
    EXPECT_THAT(Ticks(-1, 1, 0, {1, 3}), ElementsAre(10, 30));
    EXPECT_THAT(Ticks(2, 0, 0, {1}), ElementsAre(100));
}

TEST(DamageOverTime, EndlessBeginsAnewAndGoesOn)
{
    const auto data = New<DamageOverTimeData>(0.1f, -1.f, 1.f, Json(), true, false);
    DamageOverTime<int> running(*data, nullptr, 100);
    // Setting the negative time again must not be taken for time that has run out.
    running.SetTimeRemaining(data->Time);
    EXPECT_FALSE(running.Complete());
}

}
