/*
 * Each test builds one or two battle rules from a JSON description, applies them to the controller
 * of a running three-hero party, then fires battle events by hand or lets time pass with Run. What
 * the rule did is read back from the formation, from hero health or from effect keys. Rules that
 * take heroes away are given a PermaDeath rule, which is applied before them where it is applied,
 * and which keeps the list of removed heroes. Many tests loop over a table of descriptions in one
 * battle, so each round has to undo what the last one did to heroes, monsters and saved data.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/damage_hero_on_monster_spawn.h"
#include "game/rules/active/moving_damage_over_time.h"
#include "game/rules/active/moving_effects.h"
#include "game/rules/active/perma_death.h"
#include "game/rules/active/random_ostvar_damage.h"
#include "game/rules/active/remove_hero_at_area.h"
#include "game/rules/active/remove_hero_on_monster_attack.h"
#include "game/rules/active/remove_hero_on_timer.h"
#include "game/rules/active/slot_effects.h"
#include "game/rules/active/stacking_active_effect.h"
#include "game/rules/active/time_out_game_rule.h"
#include "game/rules/active/timed_visual_effects_cause_effects.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class StrikesAndRemovals : public BattleParty
{
protected:
    // The flag is handed on to Begin, so a derived fixture can run the same setup as a watched
    // battle.
    explicit StrikesAndRemovals(bool watched = false) : watched(watched) { }
    void SetUp() override
    {
        Logs = false;
        // The two multiplier keys have to be defined before Begin, because nearly every effect
        // test reads its result through them.
        Define(R"({"graphic_defines": [{"id": 2759, "graphic": "hugger", "type": 1, "v": 1},
                {"id": 20004, "graphic": "Effect_Smoke_Bomb", "type": 1, "v": 1}],
            "effect_key_defines": [
            {"effect_key_id": 2, "key": "global_dps_multiplier_mult", "owner": "global",
                "properties": {"percent_bonus": true}},
            {"effect_key_id": 3, "key": "hero_dps_multiplier_mult", "owner": "auto",
                "properties": {"percent_bonus": true}}]})");
        Begin({.heroes = {{.id = 1001}, {.id = 1002}, {.id = 1003}}, .watched = watched});
        // Some rules keep their progress in this saved data, such as last_play_time, so it is
        // emptied before and after every test. Otherwise a clock could start with seconds left by
        // another test.
        Party().ObjectiveHandler().AdventureSpecificData() = {};
        Run(0.1);
    }
    void TearDown() override { Party().ObjectiveHandler().AdventureSpecificData() = {}; }
    OstvarsGameController& Controller() const { return *Party().Controller(); }
    ActiveCampaignEventDispatcher& Events() const { return Party().GetActiveCampaignData().EventDispatcher(); }
    Monster& FirstMonster() const { return *Controller().GetArea().ActiveMonsters().front(); }
    std::size_t HeroesLeft() const { return Controller().GetFormation().GetHeroes().size(); }
    // Turns a combined multiplier into a percentage with two decimals, so that tests can compare
    // doubles exactly. A factor of 1.1 gives 0.1 * 10000 = 1000, rounded, then 10. A key that
    // nothing changes gives 0, since its factor is 1.
    double PercentOn(IEffectOwner& owner, Symbol key) const
    {
        return std::round(
                   static_cast<double>((owner.EffectKeys().GetEffectKeyValue(key, {}, 1,
                                            EffectKeyCombineMode::Multiplicative, Controller().ControllerQueryParams())
                                           - 1)
                       * 10000))
            / 100;
    }

private:
    const bool watched;
};

struct WatchedRemovals : StrikesAndRemovals {
    WatchedRemovals() : StrikesAndRemovals(true) { }
};

}

// An attack costs the monster its life and the party one hero. The ignore lists leave hero 1001 as
// the only candidate in each case: the second one rules out 1002 by its slot, as slots count from
// 0, and 1003 by its ID.
TEST_F(StrikesAndRemovals, MonstersTakeHeroesWithThem)
{
    struct Case {
        std::string_view details;
        double time; // until the hero is gone
    };
    for (const Case& one :
        {Case{R"({"ignore_heroes": [1002, 1003]})", 0},
            Case{R"({"ignore_slots": [1], "ignore_heroes": [1003], "removal_animation": {"type": "face_hug"}})", 0.3},
            Case{
                R"({"removal_animation": {"type": "teleport", "fade_duration": 1}, "ignore_heroes": [1002, 1003]})", 1},
            Case{R"({"removal_animation": {"type": "explosion", "duration": 1}, "ignore_heroes": [1002, 1003]})", 1}}) {
        const Json details = *Json::Parse(one.details);
        const auto death = New<PermaDeath>(*Json::Parse(R"({"condition": "none"})"));
        const auto change = New<RemoveHeroOnMonsterAttack>(details, death);
        death->ApplyEffects(Controller());
        change->ApplyEffects(Controller());
        // The event may destroy the attacker, so it is held weakly. Either a vanished monster or
        // one without health passes the check below.
        const Weak<Monster> attacker = &FirstMonster();
        const auto attack = New<AttackDef>();
        Events().FirePreMonsterAttack(*attacker, *attack);
        EXPECT_TRUE(!attacker || !attacker->HasHealth());
        // With an animation the hero stays in the formation until it has played, so all three are
        // still there right after the attack. The extra 0.3 seconds keep the check clear of the
        // exact end. Without an animation the hero must be gone at once.
        if (one.time > 0) {
            EXPECT_EQ(HeroesLeft(), 3u) << one.details;
            Run(one.time + 0.3);
        }
        EXPECT_EQ(death->GetRemovedHeroIDs(), (std::vector{1001})) << one.details;
        EXPECT_EQ(HeroesLeft(), 2u) << one.details;
        change->RemoveEffects();
        death->RemoveEffects();
        // The next round needs the full party again: the saved data is emptied, 1001 goes back to
        // slot 0 with its health restored, and enough time passes for FirstMonster to have
        // something to return.
        Party().ObjectiveHandler().AdventureSpecificData() = {};
        Controller().GetFormation().PlaceInSlotByIndex(GetHero(1001), 0);
        GetHero(1001).RestoreHealth(false);
        Run(6); // another monster
    }
}

// One hero is lost for every tenth area. The target is chosen by a stat, and a removal that
// happens during play takes one second to finish.
TEST_F(StrikesAndRemovals, BestHeroesAreKidnapped)
{
    const Json details
        = *Json::Parse(R"({"area": 10, "remove_target": "by_stat", "stat": "str", "kidnap_hero": true, "duration": 1,
            "overlay_id": 20003, "condition": "none"})");
    const auto death = New<PermaDeath>(details);
    const auto change = New<RemoveHeroAtArea>(details, death);
    death->ApplyEffects(Controller());
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    // This has to be set before the rule is applied. With 16 as the highest area, area 10 already
    // counts, and its hero is taken immediately, without any time passing.
    campaign.SetHighestAvailableAreaLevel(16);
    change->ApplyEffects(Controller());
    EXPECT_EQ(HeroesLeft(), 2u) << "area 10 was reached before";
    // Only reports the area as completed; the party doesn't travel there. That lets the test jump
    // from 19 to 20 and 30.
    const auto complete = [&](std::int32_t level) {
        Events().FireAreaCompleted(*campaign.GetAdventureDef()->GetAreaByLevel(campaign, level));
    };
    // 19 is no multiple of 10, so nothing may happen even after the time a kidnapping needs.
    complete(19);
    Run(1.5);
    EXPECT_EQ(HeroesLeft(), 2u);
    // The hero is still counted right after the event and is gone 1.5 seconds later, once the
    // one-second kidnapping is over.
    complete(20);
    EXPECT_EQ(HeroesLeft(), 2u);
    Run(1.5);
    EXPECT_EQ(HeroesLeft(), 1u);
    complete(30);
    change->RemoveEffects(); // in the middle of it: nobody is lost
    death->RemoveEffects();
    Run(1.5);
    EXPECT_EQ(HeroesLeft(), 1u);
}

// Follows one 20-second timer through play, area resets and offline progress. Both times are set
// to the same value first, so the clock starts with no time away to catch up on.
TEST_F(StrikesAndRemovals, TheClockTakesHeroes)
{
    const auto death = New<PermaDeath>(*Json::Parse(R"({"condition": "none"})"));
    const auto change = New<RemoveHeroOnTimer>(*Json::Parse(R"({"timer_duration": 20, "real_time": false,
        "overlay_slot_id": 1, "overlay_graphic_id": 20003, "reset_timer_on_area": true, "reset_area": 5})"),
        death);
    Controller().GetUserData().SetServerReferenceTime(1'000'000);
    Party().StatHandler().LastChooseObjectiveTime = 1'000'000;
    death->ApplyEffects(Controller());
    change->ApplyEffects(Controller());
    Run(15);
    // The skipped range leaves out its end, so going from 4 to 5 doesn't reset the timer. It
    // stands at 18 seconds after the next Run, still short of 20.
    Events().FireAreasSkipped(4, 5, 1); // area 5 isn't among them
    Run(3);
    EXPECT_EQ(HeroesLeft(), 3u);
    // This range contains area 5 and starts the timer again. Without that reset the following 15
    // seconds would bring it to 33 and cost a hero; with it, the hero goes only after 15 + 6 = 21
    // seconds.
    Events().FireAreasSkipped(5, 6, 1);
    Run(15);
    EXPECT_EQ(HeroesLeft(), 3u);
    Run(6);
    EXPECT_EQ(HeroesLeft(), 2u);

    // Offline time adds to the saved seconds. From 15, three steps of 4 give 19, 23 and 27, and
    // only the second one crosses 20, so exactly one hero is lost over the three calls.
    Party().ObjectiveHandler().SetAdventureSpecificIntData("last_play_time"_sym, 15);
    change->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 4);
    EXPECT_EQ(HeroesLeft(), 2u);
    change->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 4);
    EXPECT_EQ(HeroesLeft(), 1u);
    change->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 4);
    EXPECT_EQ(HeroesLeft(), 1u);
    change->RemoveEffects();
    death->RemoveEffects();
}

// Time away can be seen twice, once through the server time when the rule is applied and again
// through CatchUpOfflineProgress. It must cost heroes only once.
TEST_F(StrikesAndRemovals, TheClockCountsTheTimeAwayOnce)
{
    const auto death = New<PermaDeath>(*Json::Parse(R"({"condition": "none"})"));
    const auto clock = New<RemoveHeroOnTimer>(*Json::Parse(R"({"timer_duration": 20})"), death);
    // The party was away for 45 seconds and had 5 on the clock. That makes 50, which is two full
    // turns of 20 with 10 left over, so two of three heroes are gone as soon as the rule is
    // applied.
    Controller().GetUserData().SetServerReferenceTime(1'000'045);
    Party().StatHandler().LastChooseObjectiveTime = 1'000'000;
    Party().ObjectiveHandler().SetAdventureSpecificIntData("last_play_time"_sym, 5);
    death->ApplyEffects(Controller());
    clock->ApplyEffects(Controller());
    EXPECT_EQ(HeroesLeft(), 1u);
    // These 30 + 10 = 40 seconds lie within the 45 already counted, so they change nothing.
    clock->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 30);
    clock->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 10);
    EXPECT_EQ(HeroesLeft(), 1u);
    // Now 60 seconds have been reported, 15 more than were counted. With the 10 left over that
    // makes 25, enough for one more turn and the last hero.
    clock->CatchUpOfflineProgress(Party().GetActiveCampaignData(), 20);
    EXPECT_EQ(HeroesLeft(), 0u);
    clock->RemoveEffects();
    death->RemoveEffects();
}

// The same 50 seconds as above, but in a watched battle with an animation. Both missed turns must
// still take their hero, and Run(4) gives the two removals time to finish.
TEST_F(WatchedRemovals, TheClockTakesAHeroForEachTimeThatWasMissed)
{
    const auto death = New<PermaDeath>(*Json::Parse(R"({"condition": "none"})"));
    const auto clock = New<RemoveHeroOnTimer>(
        *Json::Parse(R"({"timer_duration": 20, "removal_animation": {"type": "teleport"}})"), death);
    Controller().GetUserData().SetServerReferenceTime(1'000'045);
    Party().StatHandler().LastChooseObjectiveTime = 1'000'000;
    Party().ObjectiveHandler().SetAdventureSpecificIntData("last_play_time"_sym, 5);
    death->ApplyEffects(Controller());
    clock->ApplyEffects(Controller());
    Run(4);
    EXPECT_EQ(HeroesLeft(), 1u);
    clock->RemoveEffects();
    death->RemoveEffects();
}

// In the last seconds of the timer heroes can't be taken out of the formation. A rule that ends
// during that time must lift the ban, or the heroes would stay held with no clock left to free
// them.
TEST_F(StrikesAndRemovals, TheClockHoldsNobodyWhenItHasEnded)
{
    const auto clock = New<RemoveHeroOnTimer>(*Json::Parse(R"({"timer_duration": 20, "real_time": false,
        "block_removal": true, "block_removal_cutoff": 5,
        "blocking_rule": {"type": "no_formation_removal_allowed", "block": true}})"),
        New<PermaDeath>(Json()));
    Controller().GetUserData().SetServerReferenceTime(1'000'000);
    Party().StatHandler().LastChooseObjectiveTime = 1'000'000;
    clock->ApplyEffects(Controller());
    UserInstanceHeroHandler& heroes = Party().HeroHandler();
    EXPECT_TRUE(heroes.HeroCanRemoveFromFormation(&GetHero(1001)));
    // After 17 of 20 seconds 3 remain, which is below the cutoff of 5. The timer doesn't run out,
    // so no hero is taken, and the PermaDeath rule needn't be applied here.
    Run(17);
    EXPECT_FALSE(heroes.HeroCanRemoveFromFormation(&GetHero(1001)));
    clock->RemoveEffects();
    EXPECT_TRUE(heroes.HeroCanRemoveFromFormation(&GetHero(1001)));
}

// Each hit takes 1 percent of a hero's health, so the percentages lost by all three heroes add up
// to the number of hits.
TEST_F(StrikesAndRemovals, HeroesAreStruckInTurn)
{
    struct Case {
        std::string_view details;
        std::int32_t hits; // in 10.5 seconds
    };
    // Strikes come at 5 and 10 seconds, so "all" gives 2 * 3 = 6 hits and two targets give 4. Slot
    // 9 adds nothing to the two hits on slot 2. Dropped objects need time to fall, so those of the
    // second strike haven't landed after 10.5 seconds and only 3 hits count.
    for (const Case& one : {Case{R"({"every": 5, "percent": 1, "targets": "all"})", 6},
             Case{R"({"every": 5, "percent": 1, "targets_count": 2})", 4},
             Case{R"({"every": 5, "percent": 1, "targets": "slots", "target_slots": [2, 9]})", 2},
             Case{R"({"every": 5, "percent": 1, "targets": "none"})", 0},
             Case{R"({"every": 5, "percent": 1, "targets": "all", "effect": "drop", "graphic_id": 20003})", 3},
             Case{R"({"every": 5, "percent": 1, "targets": "all", "for_area_tags": ["desert"]})", 0},
             Case{R"({"every": 5, "percent": 1, "targets": "all",
                 "dodge_chance": {"type": "by_stat", "stat": "str", "ranges": {"4+": 0, "<4": 100}}})",
                 0}}) {
        const Json details = *Json::Parse(one.details);
        const auto change = New<RandomOstvarDamage>();
        change->AddChange(New<RandomOstvarDamageInfo>(details));
        change->SetNewAreaAndCheckForChange(1);
        for (const std::int32_t id : {1001, 1002, 1003})
            GetHero(id).RestoreHealth(false);
        // Monsters would hurt the heroes too and spoil the count. They are removed without a check
        // for new spawns, which could otherwise refill the list while this loop empties it.
        while (!Controller().GetArea().ActiveMonsters().empty())
            Controller().GetArea().DeactivateMonster(FirstMonster(), {.CheckNewSpawns = false});
        change->ApplyEffects(Controller());
        double hits = 0;
        // 105 steps of 0.1 seconds make 10.5 seconds. The steps are short so that a newly spawned
        // monster is removed before it can do much.
        for (int i = 0; i < 105; ++i) {
            while (!Controller().GetArea().ActiveMonsters().empty()) // nobody else hurts them
                Controller().GetArea().DeactivateMonster(FirstMonster(), {.CheckNewSpawns = false});
            Run(0.1);
        }
        for (const std::int32_t id : {1001, 1002, 1003})
            hits += (1 - GetHero(id).Health() / GetHero(id).MaxHealth()) * 100;
        // The sum comes from divisions of doubles, so it is rounded before it is compared with a
        // whole number.
        EXPECT_EQ(std::round(hits), one.hits) << one.details;
        change->RemoveEffects();
        // Whatever is still falling from the drop case lands now, before the next round restores
        // the heroes' health.
        Run(5);
    }
}

// The rules of an area end with it.
TEST_F(StrikesAndRemovals, WhatFallsStillHitsWhenItsRuleHasEnded)
{
    // Held in a Ref that can be cleared, because the test has to drop its own hold on the rule
    // while something is in the air.
    Ref<RandomOstvarDamage> change = New<RandomOstvarDamage>();
    change->AddChange(New<RandomOstvarDamageInfo>(
        *Json::Parse(R"({"every": 1, "percent": 10, "targets": "all", "effect": "drop", "graphic_id": 20003})")));
    change->SetNewAreaAndCheckForChange(1);
    change->ApplyEffects(Controller());
    Run(1.5);
    // The strike at 1 second has started but not landed. Only this one was begun before the rule
    // ends, so exactly 10 percent is missing later.
    EXPECT_EQ(GetHero(1003).Health(), GetHero(1003).MaxHealth());
    change->RemoveEffects();
    change = nullptr;
    Run(2);
    EXPECT_EQ(GetHero(1003).Health(), GetHero(1003).MaxHealth() * 0.9);
    Run(4); // it fades
}

// The killer's bonus grows with each kill up to a maximum. Stacks normally add up, while
// multiplicative ones compound: 1.1 * 1.1 = 1.21, shown as 21. With "when_full" the plain amount
// appears at the third stack, 50 and not 150. Kills of a monster other than monster_id don't
// count.
TEST_F(StrikesAndRemovals, StacksStrengthenAnEffect)
{
    struct Case {
        std::string_view details;
        std::vector<double> percents; // after each death
    };
    for (const Case& one : {Case{R"({"amount": 10, "max": 3, "target": "killer"})", {10, 20, 30, 30}},
             Case{R"({"amount": 10, "max": 2, "target": "killer", "stack_type": "multiplicative"})", {10, 21, 21}},
             Case{R"({"amount": 50, "max": 3, "target": "killer", "mode": "when_full"})", {0, 0, 50, 50}},
             Case{R"({"amount": 10, "max": 9, "target": "killer", "monster_id": 7})", {0, 0}}}) {
        Json details = *Json::Parse(one.details);
        // All cases share this effect. Its 0 is replaced by the amount that the stacks come to.
        details.Set("effect"_sym, "hero_dps_multiplier_mult,0");
        const auto change = New<StackingActiveEffect>(details);
        change->ApplyEffects(Controller());
        Hero& hero = GetHero(1001);
        std::vector<double> percents;
        for (std::size_t i = 0; i < one.percents.size(); ++i) {
            Events().FireMonsterKilledPreDeactivate(FirstMonster(), {.Hero = &hero}, 0);
            percents.push_back(PercentOn(hero, "hero_dps_multiplier_mult"_sym));
        }
        EXPECT_EQ(percents, one.percents) << one.details;
        // Without a timeout, a change of area clears the stacks even though the rule is still
        // applied.
        change->HandleAreaChanged(2);
        EXPECT_EQ(PercentOn(hero, "hero_dps_multiplier_mult"_sym), 0);
        change->RemoveEffects();
    }
}

// The numbers in overlay_stack_sequences are the stack counts from which each picture sequence is
// shown: sequence 1 from one stack, sequence 2 from three. Two stacks therefore still show the
// first.
TEST_F(StrikesAndRemovals, PicturesFollowTheStacks)
{
    const auto change = New<StackingActiveEffect>(*Json::Parse(R"({"amount": 10, "max": 5, "target": "killer",
        "effect": "hero_dps_multiplier_mult,0", "overlay_graphic_id": 20001, "overlay_stack_sequences": [1, 3]})"));
    change->ApplyEffects(Controller());
    // Serves only as a search key; the overlay is looked up by its graphic ID.
    OverlayDef picture;
    picture.GraphicID = 20001;
    std::vector<std::int32_t> sequences;
    for (int i = 0; i < 3; ++i) {
        Events().FireMonsterKilledPreDeactivate(FirstMonster(), {.Hero = &GetHero(1001)}, 0);
        // A missing overlay adds no entry, so the list comes out too short and the comparison
        // below fails instead of a null pointer being read.
        if (const Overlay* const shown = GetHero(1001).Slot()->GetOverlay(picture))
            sequences.push_back(shown->Graphic().GetSequence());
    }
    EXPECT_EQ(sequences, (std::vector{1, 1, 2}));
    change->RemoveEffects();
    EXPECT_FALSE(GetHero(1001).Slot()->GetOverlay(picture));
}

// The first stack changes the hero, and that causes the second one.
TEST_F(StrikesAndRemovals, StacksMayCauseOthers)
{
    struct Listener : base::Object {
        std::function<void()> once;
        // The callback is taken out of the field before it is called. The kill it causes changes
        // the same key and leads back here, and without the exchange that would go on without end.
        void Changed()
        {
            if (const auto now = std::exchange(once, {}))
                now();
        }
    };
    const auto change = New<StackingActiveEffect>(
        *Json::Parse(R"({"amount": 10, "max": 5, "target": "killer", "effect": "hero_dps_multiplier_mult,0"})"));
    change->ApplyEffects(Controller());
    Hero& hero = GetHero(1001);
    const auto kill = [&] { Events().FireMonsterKilledPreDeactivate(FirstMonster(), {.Hero = &hero}, 0); };
    const auto listener = New<Listener>();
    listener->once = kill;
    hero.EffectKeys().AddCallback("hero_dps_multiplier_mult"_sym, Bind<&Listener::Changed>(listener));
    // One kill by hand and one from the listener, fired while the first is still being handled.
    // Both must count, and removing the rule must take both away.
    kill();
    EXPECT_EQ(PercentOn(hero, "hero_dps_multiplier_mult"_sym), 20);
    change->RemoveEffects();
    EXPECT_EQ(PercentOn(hero, "hero_dps_multiplier_mult"_sym), 0);
}

TEST_F(StrikesAndRemovals, StacksEndWithTheirTime)
{
    const auto change = New<StackingActiveEffect>(*Json::Parse(R"({"amount": 10, "max": 5, "target": "killer",
        "timeout": 2, "effect": "hero_dps_multiplier_mult,0"})"));
    change->ApplyEffects(Controller());
    Hero& hero = GetHero(1001);
    std::vector<double> percents;
    for (int i = 0; i < 4; ++i) { // at 0, 1.2, 2.4 and 3.6 seconds
        Events().FireMonsterKilledPreDeactivate(FirstMonster(), {.Hero = &hero}, 0);
        percents.push_back(PercentOn(hero, "hero_dps_multiplier_mult"_sym));
        // Unlike stacks without a timeout, these survive a change of area, as the 20 in the next
        // round shows.
        change->HandleAreaChanged(2);
        Run(1.2);
    }
    EXPECT_EQ(percents, (std::vector<double>{10, 20, 10, 20}));
    change->RemoveEffects();
}

// From min_area on, one slot is locked when the party has arrived, and it is freed when the next
// transition starts. Arriving in area 6 with a lock still in place must not leave two slots
// locked.
TEST_F(StrikesAndRemovals, OneHeroHasToPause)
{
    const auto change = New<TimeOutGameRule>(*Json::Parse(R"({"min_area": 5})"));
    change->ApplyEffects(Controller());
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    const auto locked
        = [&] { return std::ranges::count_if(Controller().GetFormation().Slots(), &FormationSlot::Locked); };
    for (const auto& [level, expected] : {std::pair(4, 0), std::pair(5, 1), std::pair(6, 1)}) {
        campaign.SetCurrentAreaID(level);
        Events().FireAreaChangedTransitionComplete(*campaign.CurrentArea());
        EXPECT_EQ(locked(), expected) << level;
        Run(3);
    }
    Events().FireAreaChangedTransitionStart(*campaign.CurrentArea());
    EXPECT_EQ(locked(), 0);
    change->RemoveEffects();
}

// Slot 1 holds hero 1002. The unknown slot 99, the effect index 5 beyond the list of three and the
// entry without an index must add nothing, so the hero stays at 10. The 3 among the random sets is
// no list and is passed over as well.
TEST_F(StrikesAndRemovals, EffectsLieOnSlotsAndOnTheParty)
{
    const auto change = New<SlotEffects>(*Json::Parse(R"({"effects": [
            {"string": "hero_dps_multiplier_mult,10"}, {"string": "global_dps_multiplier_mult,0", "amount": 5},
            {"string": "global_dps_multiplier_mult,7"}],
        "slot_effects": [{"effect_index": 0, "slots": [1, 99]}, {"effect_index": 5, "slots": [1]}, {"slots": [1]}],
        "random_global_effect_sets": [[1], [2], 3], "reapply_timer": "1,2"})"));
    change->SetNewAreaAndCheckForChange(1);
    change->ApplyEffects(Controller());
    Set<std::int32_t> percents;
    // One set is active at a time and is picked again and again. Sixty samples give both sets
    // ample chance to appear, and a 0 or a sum of both would show up as a third value.
    for (int i = 0; i < 60; ++i) {
        EXPECT_EQ(PercentOn(GetHero(1002), "hero_dps_multiplier_mult"_sym), 10);
        percents.Add(
            static_cast<std::int32_t>(PercentOn(Party().GetActiveCampaignData(), "global_dps_multiplier_mult"_sym)));
        Run(1);
    }
    EXPECT_TRUE(percents.Count() == 2 && percents.Contains(5) && percents.Contains(7));
    change->RemoveEffects();
    EXPECT_EQ(PercentOn(GetHero(1002), "hero_dps_multiplier_mult"_sym), 0);
    // Time passes after the removal to show that the reapply timer doesn't bring a global effect
    // back.
    Run(3);
    EXPECT_EQ(PercentOn(Party().GetActiveCampaignData(), "global_dps_multiplier_mult"_sym), 0);
}

// A marker rests on a hero for 2 seconds and then travels for 1, and its effect works only while
// it rests. The entry with the number 5 isn't an effect string and has no influence on the result.
TEST_F(StrikesAndRemovals, MarkersWanderOverTheHeroes)
{
    const auto change = New<MovingEffects>(
        *Json::Parse(R"({"graphic_id": 20003, "time": 2, "transition_time": 1, "ignore_empty_slots": true,
        "target_slots": "random", "initial_slots": [1], "transition_type": "leap",
        "moving_effects": [{"effect": 5}, {"effect": "hero_dps_multiplier_mult,10"}]})"));
    change->ApplyEffects(Controller());
    // Counts heroes with exactly 10 percent, so a marker that left its effect behind on an earlier
    // hero would give 2.
    const auto marked = [&] {
        std::int32_t count = 0;
        for (const std::int32_t id : {1001, 1002, 1003})
            count += PercentOn(GetHero(id), "hero_dps_multiplier_mult"_sym) == 10;
        return count;
    };
    EXPECT_EQ(PercentOn(GetHero(1002), "hero_dps_multiplier_mult"_sym), 10);
    std::vector<std::int32_t> counts;
    for (int i = 0; i < 5; ++i) {
        Run(1.5);
        counts.push_back(marked());
    }
    EXPECT_EQ(counts, (std::vector{1, 0, 1, 0, 1})); // at 1.5, 3, 4.5 …; it moves from 2 to 3 and from 5 to 6
    change->RemoveEffects();
    EXPECT_EQ(marked(), 0);
}

// The effects arrive only when both shakes are over, after at least 10 seconds. They are applied
// once, not per shake, so the value is 10 and not 20.
TEST_F(StrikesAndRemovals, ShakesBringEffects)
{
    const auto change = New<TimedVisualEffectsCauseEffects>(*Json::Parse(R"({"min_time": 10,
        "visuals": [{"type": "screen_shake"}, {"type": "screen_shake"}], "global_effects": ["global_dps_multiplier_mult,10"],
        "slot_effects": ["hero_dps_multiplier_mult,10"]})"));
    change->ApplyEffects(Controller());
    Run(9);
    EXPECT_EQ(PercentOn(GetHero(1001), "hero_dps_multiplier_mult"_sym), 0);
    Run(2);
    EXPECT_EQ(PercentOn(GetHero(1001), "hero_dps_multiplier_mult"_sym), 10) << "once, after both";
    EXPECT_EQ(PercentOn(Party().GetActiveCampaignData(), "global_dps_multiplier_mult"_sym), 10);
    change->RemoveEffects();
    EXPECT_EQ(PercentOn(GetHero(1001), "hero_dps_multiplier_mult"_sym), 0);
}

// Their makers forget them, so they must end by themselves.
TEST_F(StrikesAndRemovals, EffectsOfAMomentLeaveNothing)
{
    Define(R"({"effect_key_defines": [{"effect_key_id": 5, "key": "heal_all_to_percent"}]})");
    // The battle has already begun with the earlier definitions, so the new key has to be loaded
    // explicitly.
    LoadDefinitions({"effect_key_defines"_sym});
    const auto spawns = New<DamageHeroOnMonsterSpawn>(*Json::Parse(R"({"effect":
        {"effect_string": "hero_dps_multiplier_mult,10", "for_time": 1, "targets": {"type": "all"}}})"));
    const auto shakes = New<TimedVisualEffectsCauseEffects>(*Json::Parse(
        R"({"min_time": 1, "slot_effects": ["heal_all_to_percent,1"], "global_effects": ["heal_all_to_percent,1"]})"));
    Run(1);
    // The number of living Effect objects is the measure here. It is taken after a short run and
    // before either rule is applied, and it must be reached again at the end.
    const std::size_t before = base::Object::Count<Effect>();
    spawns->ApplyEffects(Controller());
    shakes->ApplyEffects(Controller());
    Events().FireMonsterSpawned(FirstMonster());
    EXPECT_GT(base::Object::Count<Effect>(), before);
    Run(5);
    spawns->RemoveEffects();
    Run(2);
    // The shaking rule is still applied at this point, so its effects must have gone by
    // themselves. Removing it first would hide any that stayed.
    EXPECT_EQ(base::Object::Count<Effect>(), before);
    shakes->RemoveEffects();
}
