/*
 * Runs rule changes against a live test party and checks what they do to heroes, monsters, effect
 * values and the drawn scene. Most tests build a change from JSON with Start, which also applies
 * it, then fire campaign events by hand or let battle time pass with Run, and finally call
 * RemoveEffects to see what is undone. Some rules keep their progress in the party's adventure
 * data, reached through Saved, and that record outlives RemoveEffects. Several tests use this by
 * ending a change and applying it again, as a newly loaded party would.
 */
#include "base/log.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/darken_by_area.h"
#include "game/rules/active/limit_hero_area_use.h"
#include "game/rules/active/monster_kills_damage_heroes.h"
#include "game/rules/active/monster_power_up.h"
#include "game/rules/active/perma_death.h"
#include "game/rules/active/perma_unavailable.h"
#include "game/rules/active/persistent_balanced_global_effects.h"
#include "game/rules/active/slot_dot.h"
#include "game/rules/byarea/effect_strength_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Three heroes, and monsters that only come.
class ActiveGameChanges : public BattleParty
{
protected:
    // Effect keys are defined before the party begins, and the adventure data is emptied after it,
    // so a rule started next finds no losses or counts from earlier.
    void BeginAt(std::int32_t area = 1)
    {
        Logs = false;
        Define(R"({"effect_key_defines": [
            {"effect_key_id": 2, "key": "global_dps_multiplier_mult", "owner": "global", "properties": {"percent_bonus": true}},
            {"effect_key_id": 3, "key": "monster_speed_increase", "owner": "monster"},
            {"effect_key_id": 4, "key": "torch", "param_names": "amount", "owner": "auto"}]})");
        BattleParty::Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}, .area = area});
        Saved() = {};
    }
    // The change is already active when it is returned. The caller keeps the reference and has to
    // end it with RemoveEffects.
    template <class T>
    Ref<T> Start(std::string_view details)
    {
        const auto change = New<T>(*Json::Parse(details));
        change->ApplyEffects(*Party().Controller());
        return change;
    }
    // This is a reference to the party's own data, not a copy. Writing to it changes what a rule
    // will read when it is next applied.
    Json& Saved() const { return Party().ObjectiveHandler().AdventureSpecificData(); }
    ActiveCampaignData& Campaign() const { return Party().GetActiveCampaignData(); }
    // Only reports the area as completed; no battle is fought for it. A test that also needs the
    // party to stand in another area calls SetActiveArea itself.
    void CompleteArea(std::int32_t level)
    {
        Campaign().EventDispatcher().FireAreaCompleted(
            *Campaign().GetAdventureDef()->GetAreaByLevel(Campaign(), level));
    }
    std::vector<std::int32_t> InFormation() const { return Party().Controller()->GetFormation().GetHeroIDs(); }
    void TearDown() override { Saved() = {}; }
};

}

TEST_F(ActiveGameChanges, DeadHeroesReturnWithTheArea)
{
    BeginAt();
    const auto change = Start<PermaDeath>(R"({"revive_at_area": 5})");
    Hero& hero = GetHero(1001);
    // The slot has to be read while the hero still stands in it, because death benches the hero.
    const std::int32_t place = hero.SlotID();
    hero.KillHero(true);
    EXPECT_TRUE(hero.Benched() && hero.IsBlocked(&Party()));
    EXPECT_EQ(change->GetRemovedHeroIDs(), (std::vector{1001}));

    // The loss outlives the rules, which end and begin again when the party is loaded anew.
    change->RemoveEffects();
    // Ending the rule lifts the block although the hero is still recorded as lost. Applying it
    // again blocks the hero from that record alone, without a second death.
    EXPECT_FALSE(hero.IsBlocked(&Party()));
    change->ApplyEffects(*Party().Controller());
    EXPECT_TRUE(hero.IsBlocked(&Party()));

    // This hero dies after the rule was applied again, so its slot is still remembered at the
    // revival. Hero 1001 died before the restart, and its slot did not survive that. Hence one
    // returns to slot 1 and the other stays on the bench.
    GetHero(1002).KillHero(true);
    const std::int32_t secondPlace = 1;
    CompleteArea(4);
    Party().Controller()->SetActiveArea(*Campaign().GetAdventureDef()->GetAreaByLevel(Campaign(), 5), true, true);
    // Entering area 5 is not enough: both heroes stay lost until area 5 itself is completed.
    EXPECT_EQ(change->GetRemovedHeroIDs().size(), 2u);
    CompleteArea(5);
    EXPECT_TRUE(change->GetRemovedHeroIDs().empty());
    EXPECT_FALSE(hero.IsBlocked(&Party()) || GetHero(1002).IsBlocked(&Party()));
    EXPECT_TRUE(hero.Benched()) << "its place was forgotten when the rules ended";
    EXPECT_EQ(place, 0);
    EXPECT_EQ(GetHero(1002).SlotID(), secondPlace);
    EXPECT_EQ(GetHero(1002).Health(), GetHero(1002).MaxHealth());
    change->RemoveEffects();
}

TEST_F(ActiveGameChanges, DeadHeroesAlsoReturnWhileThePartyIsAway)
{
    BattleParty::Begin({.heroes = {{.id = 1001, .level = 500}, {.id = 1002}, {.id = 1003}}});
    const auto change = Start<PermaDeath>(R"({"revive_at_area": 4})"); // the party plays each fifth area at most
    BeginCatchUp(3600);
    GetHero(1002).KillHero(true);
    // The loop also stops when the party is no longer headless, so an absence that ends early
    // cannot keep it running. The next check tells the two endings apart.
    while (Campaign().CurrentAreaID() <= 5 && Party().IsHeadless())
        Run(0.2, 0.2);
    EXPECT_GT(Campaign().CurrentAreaID(), 5);
    EXPECT_TRUE(change->GetRemovedHeroIDs().empty());
    change->RemoveEffects();
}

// A removal set for area 10 happens when area 9 is completed, so completing 10 leaves all three
// heroes. Amounts and shares beyond the party size take everyone. Half of three heroes is 1.5, of
// which two are taken and one is left. A repeat_at_area of 0 takes nobody.
TEST_F(ActiveGameChanges, HeroesBecomeUnavailableByNumberOrShare)
{
    struct Case {
        std::string_view details;
        std::int32_t area;
        std::size_t left;
    };
    BeginAt();
    for (const Case& one : {Case{R"({"at_areas": [10], "remove_amount": 2})", 9, 1},
             Case{R"({"at_areas": [10], "remove_amount": 2})", 10, 3},
             Case{R"({"at_areas": [10], "remove_amount": 9})", 9, 0},
             Case{R"({"repeat": true, "remove_percent": 50})", 7, 1},
             Case{R"({"repeat": true, "remove_percent": 500})", 7, 0},
             Case{R"({"repeat": true, "repeat_at_area": 0, "remove_amount": 1})", 7, 3}}) {
        const auto change = Start<PermaUnavailable>(one.details);
        CompleteArea(one.area);
        EXPECT_EQ(InFormation().size(), one.left) << one.details << " after " << one.area;
        change->RemoveEffects();
        // The cases share one party, so each has to hand it back whole: the block is lifted first,
        // then the record is emptied, then benched heroes return to the slot given by their id,
        // 1001 to slot 0 and 1003 to slot 2.
        Saved() = {};
        for (const std::int32_t id : {1001, 1002, 1003})
            if (GetHero(id).Benched())
                Party().Controller()->GetFormation().PlaceInSlotByIndex(GetHero(id), id - 1001);
    }
}

// An absence counts its areas first, and then tells of the last one as if it had been played.
TEST_F(ActiveGameChanges, AbsencesTakeHeroesOncePerArea)
{
    BeginAt();
    // These changes are handed to the party's current rules instead of being applied by the test,
    // and both are in place before the absence begins.
    for (const std::string_view rule :
        {R"({"at_areas": [4], "remove_amount": 1})", R"({"at_areas": [5], "remove_amount": 1})"})
        Party().Controller()->CurrentRules()->AddActiveGameChange(New<PermaUnavailable>(*Json::Parse(rule)));
    BeginCatchUp(3600);
    while (Campaign().CurrentAreaID() < 5 || Campaign().HighestAvailableAreaLevel() < 5)
        Run(1, 0.2);
    // Three heroes, less one for area 4 and one for area 5. If an area reported twice also took
    // twice, nobody would be left.
    EXPECT_EQ(InFormation().size(), 1u);
}

TEST_F(ActiveGameChanges, HeroesAreUsedUp)
{
    Define(R"({"effect_defines": [{"id": 524, "effect_keys": [{"effect_string": "global_dps_multiplier_mult,0"}]}]})");
    BeginAt();
    // Use is counted per completed or skipped area, and a hero who reaches 3 is taken out of the
    // formation and blocked.
    const auto change = Start<LimitHeroAreaUse>(R"({"max_areas": 3})");
    CompleteArea(1);
    // A hero who leaves before the end has taken part, too.
    Party().Controller()->GetFormation().Slots()[0]->Init(nullptr);
    CompleteArea(2);
    // Skipped areas count as well. They bring 1002 and 1003 from 2 to 3, which empties the
    // formation, since 1001 has already left it.
    Campaign().EventDispatcher().FireAreasSkipped(3, 4, 1);
    EXPECT_EQ(InFormation(), std::vector<std::int32_t>());
    EXPECT_FALSE(GetHero(1001).IsBlocked(&Party()));
    EXPECT_TRUE(GetHero(1002).IsBlocked(&Party()));
    // Hero 1001 was there for area 1 and for part of area 2, so it stays at 2 and remains usable.
    // The other two have reached the limit.
    EXPECT_EQ(Saved()["heroes_areas_used"_sym].Write(), R"({"1001":2,"1002":3,"1003":3})");
    change->RemoveEffects();
    EXPECT_FALSE(GetHero(1002).IsBlocked(&Party()));
    // No area is completed in between, so the renewed block can only come from the saved counts.
    change->ApplyEffects(*Party().Controller());
    EXPECT_TRUE(GetHero(1002).IsBlocked(&Party()));
    change->RemoveEffects();
}

TEST_F(ActiveGameChanges, BalancedEffectsCompete)
{
    BeginAt();
    // The first effect counts only monsters tagged as boss, the second any monster, up to 15.
    // Neither names a step, and a kill then adds 10.
    const auto change = Start<PersistentBalancedGlobalEffects>(R"({"effects": [
        {"effect": "global_dps_multiplier_mult,0", "event": {"type": "monster_killed", "by_tags": "boss"}},
        {"effect": "global_dps_multiplier_mult,0", "event": {"type": "monster_killed"}, "max": 15}]})");
    // A little battle time has to pass first so that the area has an active monster; front() on an
    // empty list would be undefined.
    Run(0.1);
    Monster& monster = *Party().Controller()->GetArea().ActiveMonsters().front();
    // The event is fired without killing the monster, so the same one can be counted repeatedly.
    const auto kill = [&] { Campaign().EventDispatcher().FireMonsterKilled(monster); };
    kill();
    EXPECT_EQ(Saved()["balanced_effect_amounts"_sym].Write(), "[0.0,10.0]");
    // 10 + 10 would be 20, but the maximum holds it at 15. The first amount stays at 0 because
    // this monster is no boss.
    kill();
    EXPECT_EQ(Saved()["balanced_effect_amounts"_sym].Write(), "[0.0,15.0]");
    const auto factor = [&] {
        return static_cast<double>(Campaign().EffectKeys().GetEffectKeyValue("global_dps_multiplier_mult"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, Party().Controller()->ControllerQueryParams()));
    };
    EXPECT_NEAR(factor(), 1.15, 1e-9);
    change->RemoveEffects();
    EXPECT_EQ(factor(), 1);
    // The saved amounts are replaced while the rule is ended, because it picks them up when
    // applied. The stored 100 is still held to the maximum of 15, while 5 passes unchanged: 1.05 *
    // 1.15 = 1.2075.
    Saved().Set("balanced_effect_amounts"_sym, *Json::Parse("[5, 100]"));
    change->ApplyEffects(*Party().Controller());
    EXPECT_NEAR(factor(), 1.05 * 1.15, 1e-9);
    change->RemoveEffects();
}

// Additive growth gives nothing before start_area, then base plus growth for each full step: area
// 12 is one step past 2, so 10 + 5 = 15. Areas beyond cap_area count as the cap: (25 - 2) / 10 is
// two full steps, so 20. Without growth_type the growth compounds: 1.1 * 1.1 = 1.21 gives 21
// percent in area 11. Without every_areas it never grows.
TEST_F(ActiveGameChanges, EffectsGrowWithTheArea)
{
    struct Case {
        std::string_view details;
        std::vector<std::pair<std::int32_t, double>> percents;
    };
    BeginAt();
    for (const Case& one :
        {Case{R"({"growth_type": "add", "base": 10, "growth": 5, "start_area": 2, "every_areas": 10, "cap_area": 25})",
             {{1, 0}, {2, 10}, {11, 10}, {12, 15}, {25, 20}, {90, 20}}},
            Case{R"({"growth": 10, "every_areas": 10})", {{10, 10}, {11, 21}, {21, 33.1}}},
            Case{R"({"growth": 10})", {{1, 10}, {90, 10}}}}) {
        Json details = *Json::Parse(one.details);
        // The word in the amount's place gives way to the percentage worked out for the area.
        details.Set("effect"_sym, "global_dps_multiplier_mult,replace");
        const auto change = New<EffectStrengthByArea>(details);
        change->ApplyEffects(*Party().Controller());
        for (const auto& [level, percent] : one.percents) {
            // The area number is passed straight to the change, so the party need not travel to
            // area 90.
            change->HandleAreaChanged(level);
            EXPECT_NEAR(
                static_cast<double>(Campaign().EffectKeys().GetEffectKeyValue("global_dps_multiplier_mult"_sym, {}, 1,
                    EffectKeyCombineMode::Multiplicative, Party().Controller()->ControllerQueryParams())),
                1 + percent / 100, 1e-9)
                << one.details << " in area " << level;
        }
        change->RemoveEffects();
    }
    const auto change = Start<EffectStrengthByArea>(R"({"effect": "999999"})"); // the server has no such effect
    change->HandleAreaChanged(2);
    change->RemoveEffects();
    // An unknown effect costs a single warning when the rule starts. The later area change and
    // removal must work without an effect and add no more.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
}

TEST_F(ActiveGameChanges, LitHeroesLeaveNoHolesInTheNextDarkness)
{
    BeginAt();
    OstvarsGameController& controller = *Party().Controller();
    // A lambda cannot call itself by name, so it receives itself as its first argument. The count
    // includes the starting node and everything below it.
    const auto countNodes = [](const auto& self, const engine::Drawable& node) -> std::size_t {
        std::size_t count = 1;
        for (const engine::Drawable* const child : node.GetAllChildren())
            count += self(self, *child);
        return count;
    };
    const auto nodes = [&] { return countNodes(countNodes, controller.GameScreen().CharacterLayer()); };
    const Ref<Effect> torch = Apply(GetHero(1001), "torch,1");
    const auto plain = New<DarkenByArea>(*Json::Parse(R"({"type": "darken"})"));
    plain->ApplyEffects(controller);
    // The baseline is taken with the plain darkness already up, so that whatever the second rule
    // adds or leaves behind shows as a difference.
    const std::size_t dark = nodes();
    const auto lit = New<DarkenByArea>(*Json::Parse(R"({"type": "darken", "except_with_effects": ["torch"]})"));
    lit->ApplyEffects(controller);
    EXPECT_GT(nodes(), dark);
    lit->RemoveEffects();
    // The plain darkness is still active here. An equal count means the second rule took away all
    // its own nodes and none of the other's.
    EXPECT_EQ(nodes(), dark);
    plain->RemoveEffects();
}

TEST_F(ActiveGameChanges, HeroesLoseHealth)
{
    BeginAt();
    Run(0.1);
    Hero& hero = GetHero(1001);
    const double full = hero.MaxHealth();
    const auto kills = Start<MonsterKillsDamageHeroes>(R"({"percent": 10})");
    Campaign().EventDispatcher().FireMonsterKilled(*Party().Controller()->GetArea().ActiveMonsters().front());
    // The loss is rounded up to whole health: a tenth of 55 would cost 6.
    EXPECT_EQ(hero.Health(), full - std::ceil(full / 10));
    kills->RemoveEffects();

    hero.SetHealth(full);
    // Five seconds at 40 percent add up to twice the full health, yet the hero is left with 1:
    // this damage does not kill.
    const auto time = Start<SlotDOT>(R"({"percent_damage_per_second": 40, "slot_ids": [0, 77]})");
    Run(5);
    EXPECT_EQ(hero.Health(), 1);
    // Only hero 1001 was healed in between, so this one still carries the loss from the monster
    // kill and nothing more.
    EXPECT_EQ(GetHero(1002).Health(), full - std::ceil(full / 10)) << "only the first slot hurts";
    time->RemoveEffects();
    hero.SetHealth(full);
    Run(2);
    EXPECT_EQ(hero.Health(), full);
}

TEST_F(ActiveGameChanges, MonstersGrowStepByStep)
{
    BeginAt();
    Run(0.1);
    const auto change = Start<MonsterPowerUp>(R"({"effects": [
        {"effect_string": "monster_speed_increase,0", "amount": 5, "seconds": 2, "max": 12, "monster_ids": [2001]}]})");
    Monster& monster = *Party().Controller()->GetArea().ActiveMonsters().front();
    // The monster has to live through eight seconds of battle, because the same reference is read
    // after every step.
    monster.SetIndestructable("test"_sym, true);
    // It entered the area before the rule began, so its arrival is announced again for the rule to
    // take it up.
    Campaign().EventDispatcher().FireMonsterSpawned(monster);
    std::vector<double> amounts;
    const auto look = [&] {
        amounts.push_back(static_cast<double>(monster.EffectKeys().GetEffectKeyValue("monster_speed_increase"_sym, {},
            0, EffectKeyCombineMode::Additive, Party().Controller()->ControllerQueryParams())));
    };
    look();
    for (int i = 0; i < 4; ++i) {
        Run(2);
        look();
    }
    // The bonus starts at 0 and gains 5 every two seconds. The third step would give 15 but stops
    // at the maximum of 12, and the fourth changes nothing.
    EXPECT_EQ(amounts, (std::vector<double>{0, 5, 10, 12, 12}));
    // The monster is still alive, so the bonus has to be taken off it and not just stop growing.
    change->RemoveEffects();
    look();
    EXPECT_EQ(amounts.back(), 0);
}
