/*
 * Checks when a definition's JSON yields stack information at all, and how its triggers, limits
 * and references to other stacks are read. A null result means that the effect has no stacks.
 */
#include "game/defs/effects/effect_def.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_stack_info.h"

#include <gtest/gtest.h>

namespace game
{

class EffectStackInfoTest : public testing::Test
{
protected:
    // Reads against one empty definition, so the result depends on the text alone.
    Ref<EffectStackInfo> Read(std::string_view text) { return EffectStackInfo::ReadFrom(*Json::Parse(text), *def); }
    const Ref<EffectDef> def = New<EffectDef>();
};

TEST_F(EffectStackInfoTest, IsThereOnlyWhenStacksAreAskedFor)
{
    // Limits and multipliers alone don't ask for stacks, nor does a trigger object that names no
    // trigger. Required stacks that serve as a trigger don't either.
    for (const char* const nothing : {
             R"({"max_stacks": 5})",
             R"({"stacks_multiply": true})",
             R"({"stacks_on_trigger": {"note": 1}, "max_stacks": 3})",
             R"({"stack_from_stacks": {"required_stacks": []}, "stack_as_trigger": true})",
         })
        EXPECT_FALSE(Read(nothing)) << nothing;
    // Here it is enough that the entry is present, even with a zero or an empty list.
    for (const char* const stacks : {
             R"({"manual_stacking": true})",
             R"({"stacks_from_amount_func": 0})",
             R"({"more_triggers": []})",
             R"({"stack_from_stacks": {"required_stacks": []}})",
             R"({"use_fa_stacks": {"upgrade_id": 7}})",
         })
        EXPECT_TRUE(Read(stacks)) << stacks;
}

TEST_F(EffectStackInfoTest, ReadsTheTriggerInBothForms)
{
    const Ref<EffectStackInfo> text = Read(R"({"stacks_on_trigger": "monster_killed,5", "max_stacks": 10})");
    EXPECT_EQ(text->StackTrigger.Trigger, "monster_killed,5");
    EXPECT_TRUE(text->StackTrigger.Data.IsNothing());
    EXPECT_EQ(text->MaxStacks, 10);
    // The base limit starts out equal to the limit, and the amount per trigger is 1 when none is
    // given.
    EXPECT_EQ(text->BaseMaxStacks, 10);
    EXPECT_EQ(text->BaseStackAmount, 1);

    const Ref<EffectStackInfo> object = Read(R"({"stacks_on_trigger": {"trigger": "on_timer,5", "real_time": true}})");
    EXPECT_EQ(object->StackTrigger.Trigger, "on_timer,5");
    // In the object form the name is taken out and only the remaining entries become data.
    EXPECT_EQ(object->StackTrigger.Data, *Json::Parse(R"({"real_time": true})"));
}

// Copies count as the others do, so their own limits say nothing.
TEST_F(EffectStackInfoTest, CopiesHaveNoLimits)
{
    const Ref<EffectStackInfo> info = Read(R"({"use_index_stacks": 2, "max_stacks": 3})");
    ASSERT_TRUE(info->UseUpgradeStacks);
    // An index without an upgrade gives the upgrade id 0.
    EXPECT_EQ(info->UseUpgradeStacks->UpgradeID, 0);
    EXPECT_EQ(info->UseUpgradeStacks->EffectIndex, 2);
    EXPECT_FALSE(info->MaxStacks);
}

TEST_F(EffectStackInfoTest, AnotherTriggerKnowsItsWholeEntry)
{
    const Ref<EffectStackInfo> info
        = Read(R"({"more_triggers": [{"trigger": "any_death", "action": {"type": "reduce", "stacks": 2}}]})");
    ASSERT_EQ(info->AdditionalTriggers.size(), 1u);
    EXPECT_EQ(info->AdditionalTriggers[0].Event.Trigger, "any_death");
    // The action is kept in the event's data as well as in its own field, unlike the trigger's
    // name in the object form above.
    EXPECT_TRUE(info->AdditionalTriggers[0].Event.Data.Has("action"_sym));
    EXPECT_EQ(info->AdditionalTriggers[0].Action["stacks"_sym].As<int>(), 2);
}

}
