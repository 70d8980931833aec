// Abilities that must follow their hero and their targets, and what they leave when they end.
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"

using namespace base;

namespace game
{
namespace
{

// Marta (1001) has the ability 3, described by each test, and 2, which strengthens her neighbours' speed.
struct AbilityMoves : BattleParty {
    // The text of ability is pasted in behind the id of effect 3, so it has to be bare JSON
    // members such as "effect_keys": [...], without braces of its own.
    void BeginWith(std::string_view ability)
    {
        Logs = false;
        // At level 5 Marta reaches upgrades 2 and 3, while 4 asks for level 50 and stays out.
        // Effects 2 and 4 share the tracking name x, and 4 belongs to hero 1003, so x does not
        // hang on Marta's own effect alone.
        Define(Concat(R"x({"effect_key_defines": [
            {"effect_key_id": 3, "key": "strength", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 4, "key": "speed", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 5, "key": "add_health_mult_to_formation_ability", "param_names": "amount,int id", "owner": "upgrade"},
            {"effect_key_id": 7, "key": "health_mult", "param_names": "amount", "owner": "auto"}],
          "hero_defines": [{"id": 1002, "tags": ["tall"]}],
          "effect_defines": [
            {"id": 2, "effect_keys": [{"effect_string": "speed,30", "targets": ["adj"]}], "properties": {"tracking_name": "x"}},
            {"id": 4, "effect_keys": [{"effect_string": "speed,5", "targets": ["self_slot"]}], "properties": {"tracking_name": "x"}},
            {"id": 3, )x",
            ability, R"x(}],
          "upgrade_defines": [
            {"id": 2, "hero_id": 1001, "default_enabled": 1, "required_level": 2, "effect": "effect_def,2"},
            {"id": 3, "hero_id": 1001, "default_enabled": 1, "required_level": 3, "effect": "effect_def,3"},
            {"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 50, "effect": "strength,1"},
            {"id": 6, "hero_id": 1003, "default_enabled": 1, "required_level": 1, "effect": "effect_def,4"}]})x"));
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}, {.id = 1003, .level = 5}}, .watched = true});
    }
    // Adds up the hero's keys from a base of 0, so a hero without such a key comes to 0 and one
    // with a single key of 30 to 30.
    double ValueOf(std::int32_t id, Symbol key)
    {
        Hero& hero = GetHero(id);
        return static_cast<double>(hero.EffectKeys().GetEffectKeyValue(
            key, {}, 0, EffectKeyCombineMode::Additive, *hero.ControllerQueryParams()));
    }
    // The numbers are the amount 10 and the id 3, which stands for the ability under test. The
    // returned reference lets a test end the feat by itself.
    Ref<Effect> AddHealth()
    {
        return Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "add_health_mult_to_formation_ability,10,3"})"));
    }
};

}

// While she moves, her other ability ends and begins, so that this one asks its requirement again.
TEST_F(AbilityMoves, ToTheNewNeighbours)
{
    BeginWith(R"("effect_keys": [{"effect_string": "strength,30", "targets": ["adj"]}],
        "requirements": [{"requirement": "num_in_formation", "greater_than": 0, "with_tracked_effect": "x"}])");
    const auto& slots = Party().Controller()->GetFormation().Slots();
    // After each move the whole formation is looked at, so an old neighbour that keeps the
    // strength fails as surely as a new one that lacks it.
    for (const std::size_t to : {4u, 3u, 0u, 2u}) {
        slots[to]->SwapIn(*GetHero(1001).Slot());
        // Parents are left out, so that a key held above the slot cannot pass for one that the
        // ability put there.
        for (FormationSlot* const slot : slots)
            EXPECT_EQ(slot->EffectKeys().HasEffect("strength"_sym, ParentMode::DontIncludeParents),
                engine::Utils::Contains(GetHero(1001).AdjSlots(), slot))
                << slot->SlotID() << " with her at " << to;
    }
}

// An idle ability watches the places around its hero, and he may leave them as they are.
TEST_F(AbilityMoves, AndBeginsWhereItsRequirementHolds)
{
    // The strength goes to her own slot alone, so finding it there tells that the ability is on.
    BeginWith(R"("effect_keys": [{"effect_string": "strength,30", "targets": ["self_slot"]}],
        "requirements": [{"requirement": "no_front"}])");
    const Formation& formation = Party().Controller()->GetFormation();
    // The second round starts with her on the last slot and enters each place again, now that the
    // ability has had its chances to begin and end.
    for (int round = 0; round < 2; ++round)
        for (FormationSlot* const slot : formation.Slots()) {
            slot->SwapIn(*GetHero(1001).Slot());
            // The expected answer comes from the formation: the requirement holds just where the
            // next column, seen from this slot, yields no targets.
            EXPECT_EQ(slot->EffectKeys().HasEffect("strength"_sym, ParentMode::DontIncludeParents),
                formation.ProcessTargetsFromKey(nullptr, "next_col"_sym, slot, {}, false, true).empty())
                << "at " << slot->SlotID();
        }
}

// The named upgrade makes the ability choose its targets anew, which shows as one ending. The
// requirement is met by upgrade 2 throughout and must not add a second one.
TEST_F(AbilityMoves, WhenAnUpgradeThatItNamesIsBought)
{
    BeginWith(
        R"("effect_keys": [{"effect_string": "strength,30", "targets": ["adj"], "retarget_when_upgrade_purchased_ids": [4]}],
        "requirements": [{"requirement": "has_upgrade", "upgrade_id": 2}], "properties": {"tracking_name": "y"})");
    struct Ends : Object {
        int count = 0;
        void Hear() { ++count; }
    } ends;
    auto& events = Party().GetActiveCampaignData().EventDispatcher();
    // Added only after the party has begun, so nothing from the setup is counted. It hears tracked
    // effects of any name, so an ending of x would spoil the count too.
    events.TrackedEffectDeactivated.Add(Bind<&Ends::Hear>(&ends));
    // The purchase is only announced; Marta's level is still below the 50 that upgrade 4 asks for.
    events.FireUpgradePurchased(*OstvarsGameDataSet::Instance().GetUpgradeDefByID(4));
    EXPECT_EQ(ends.count, 1);
}

// The ability picks hero 1002 by tag, so after the swap both the strength and the feat's health
// must be found on that hero, not on whoever now stands in the old slot.
TEST_F(AbilityMoves, WithTheHealthThatAFeatAdds)
{
    BeginWith(R"("effect_keys": [{"effect_string": "strength,30", "targets": [{"type": "by_tags", "tags": "tall"}]}])");
    const Ref<Effect> feat = AddHealth();
    GetHero(1002).Slot()->SwapIn(*GetHero(1003).Slot());
    EXPECT_EQ(ValueOf(1002, "strength"_sym), 30);
    EXPECT_EQ(ValueOf(1002, "health_mult"_sym), 10);
    EXPECT_EQ(ValueOf(1003, "health_mult"_sym), 0);
    feat->UnApplyDestroy();
}

// The ability is ended from inside the event that the feat's own health key raises, so the feat
// has to notice in the middle of its work that its ability is gone.
TEST_F(AbilityMoves, AndLeavesNoHealthWhenItsArrivalEndsIt)
{
    BeginWith(R"("effect_keys": [{"effect_string": "strength,30", "targets": ["adj"]}])");
    struct Ender : Object {
        Ref<Effect> ability;
        void Hear(EffectKeyCollection&, EffectKey& key)
        {
            // The reference is emptied before the effect ends, so a further health key, or one
            // heard during the ending, finds nothing left to end.
            if (key.Key() == "health_mult"_sym)
                if (const Ref<Effect> ended = std::exchange(ability, nullptr))
                    ended->UnApplyDestroy();
        }
    } ender;
    ender.ability = GetHero(1001).GetEffectsForUpgradeId(3).front();
    for (const std::int32_t id : {1002, 1003})
        GetHero(id).EffectKeys().EffectKeyAdded.Add(Bind<&Ender::Hear>(&ender));
    const Ref<Effect> feat = AddHealth();
    // This shows that the health did arrive; without it the zeros below would also pass if the
    // feat had done nothing.
    EXPECT_FALSE(ender.ability);
    for (const std::int32_t id : {1002, 1003})
        EXPECT_EQ(ValueOf(id, "health_mult"_sym), 0) << id;
}

// The grey belongs to the ability's hold on the slot: it goes when the slot is emptied, returns
// with the hero and goes for good with the effect.
TEST_F(AbilityMoves, AndTakesItsGreyAlong)
{
    BeginWith(
        R"("effect_keys": [{"effect_string": "strength,30", "targets": ["self_slot"], "visual_effect": "greyscale"}])");
    Hero& marta = GetHero(1001);
    FormationSlot& slot = *marta.Slot();
    EXPECT_TRUE(slot.HeroGraphic().Greyscale());
    slot.Init(nullptr);
    EXPECT_FALSE(slot.HeroGraphic().Greyscale());
    slot.Init(&marta);
    EXPECT_TRUE(slot.HeroGraphic().Greyscale());
    GetHero(1001).GetEffectsForUpgradeId(3).front()->UnApplyDestroy();
    EXPECT_FALSE(slot.HeroGraphic().Greyscale());
}

}
