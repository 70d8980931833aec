/*
 * Plays adventures whose game changes act on a running battle and checks the effects, drops,
 * slots, texts and waves that come of them. BeginWith defines the adventure and a few effect keys,
 * begins a party of two heroes and starts the active changes. The tests then cause events such as
 * deaths, spawns or a change of area and read the outcome from the party, from its saved data or
 * through AmountOn. Several also end the rules and check that nothing of them stays behind.
 */
#include "base/log.h"
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/byarea/escort_info.h"
#include "game/rules/byarea/goober_steal.h"
#include "game/rules/byarea/hero_rules.h"
#include "game/rules/byarea/random_monster_wave_info.h"
#include "game/rules/game_rules.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/drops/goober_payload.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// A party in an adventure with the rule of a test.
class RulesInPlay : public BattleParty
{
protected:
    void BeginWith(const std::string& rule)
    {
        Logs = false;
        // The rule is pasted between the brackets of a list, so a test can pass several objects
        // separated by commas. The definitions must come before Begin, which builds the party from
        // them.
        Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [)" + rule + R"(]}], "effect_key_defines": [
            {"effect_key_id": 3, "key": "health_mult", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 4, "key": "reduce_health", "param_names": "amount", "owner": "auto", "properties": {"negative": true}},
            {"effect_key_id": 5, "key": "strength", "param_names": "amount", "owner": "auto"}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
        Rules().InitActive(*Party().Controller());
    }
    // Rules write into this saved data, such as counts of deaths and chosen heroes; it is emptied
    // so that a later test does not start from them.
    void TearDown() override { Saved() = Json(); }
    GameRules& Rules() const { return *Party().Controller()->CurrentRules(); }
    Json& Saved() const { return Party().ObjectiveHandler().AdventureSpecificData(); }
    // Adds up what the keys of this name amount to on the owner itself. Keys of its parents are
    // left out, so an effect on the whole campaign does not pass for one on a hero or monster.
    static Quad AmountOn(IEffectOwner& owner, Symbol key)
    {
        Quad sum;
        for (const EffectKey* one : owner.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents))
            sum += one->GetDefaultComputedAmount();
        return sum;
    }
};

}

TEST_F(RulesInPlay, WeakenHeroesWithEachDeath)
{
    BeginWith(R"({"type": "valdrun_death_stacks_effect", "effect": "reduce_health,1", "growth_amount": 10})");
    Hero& hero = GetHero(1001);
    EXPECT_EQ(AmountOn(hero, "reduce_health"_sym), 0);
    ActiveCampaignEventDispatcher& events = Party().GetActiveCampaignData().EventDispatcher();
    events.FireHeroKilled(hero);
    EXPECT_NEAR(double(AmountOn(hero, "reduce_health"_sym)), 10, 1e-9);
    events.FireHeroKilled(hero);
    // The key is marked negative, and its stacks multiply instead of adding: two deaths at 10
    // percent leave 0.9 * 0.9 = 0.81 of the health, a reduction of 19 and not 20.
    EXPECT_NEAR(double(AmountOn(hero, "reduce_health"_sym)), 19, 1e-9);
    // Deaths are saved per hero, under the hero's ID.
    EXPECT_EQ(Saved()["valdrun_deaths"_sym].Write(), R"({"1001":2})");

    Rules().Clear();
    EXPECT_EQ(AmountOn(hero, "reduce_health"_sym), 0);
}

TEST_F(RulesInPlay, LetMonstersStrengthenOthers)
{
    BeginWith(R"({"type": "monster_group_provides_effect_for_monster_group", "from_monster_ids": [2002],
        "to_monster_tag": "beast", "not_to_monster_ids": [2002], "effects": ["health_mult,50"]})");
    Area& area = Party().Controller()->GetArea();
    // Fires the spawn event by hand, so that the rule hears of the monster at once without the
    // battle having to run. The returned reference keeps the monster alive after it is
    // deactivated.
    const auto spawn = [&](std::int32_t id) {
        area.SpawnMonster(area.GetAreaLevel()->CreateMonsterDef(id));
        Monster& monster = *area.ActiveMonsters().back();
        Party().GetActiveCampaignData().EventDispatcher().FireMonsterSpawned(monster);
        return Ref<Monster>(&monster);
    };
    const Ref<Monster> receiver = spawn(2001);
    EXPECT_EQ(AmountOn(*receiver, "health_mult"_sym), 0);
    const Ref<Monster> provider = spawn(2002), second = spawn(2002);
    // Two providers give the effect once, 50 and not 100. The providers themselves get nothing,
    // since not_to_monster_ids names them.
    EXPECT_EQ(AmountOn(*receiver, "health_mult"_sym), 50);
    EXPECT_EQ(AmountOn(*provider, "health_mult"_sym), 0);
    // One provider is left, so the effect must stay; it ends with the last of them.
    area.DeactivateMonster(*provider);
    EXPECT_EQ(AmountOn(*receiver, "health_mult"_sym), 50);
    area.DeactivateMonster(*second);
    EXPECT_EQ(AmountOn(*receiver, "health_mult"_sym), 0);
}

TEST_F(RulesInPlay, LetStaticMonstersStrengthenOthers)
{
    BeginWith(R"({"type": "monster_group_provides_effect_for_monster_group", "from_monster_ids": [2002],
        "not_to_monster_ids": [2002], "effects": ["health_mult,50"]}, {"type": "static_monsters_by_area", "by_area": [
        {"min_area": 2, "monster_data": {"totem": {"monster_id": 2002, "x": 900, "y": 400}}}]})");
    OstvarsGameController& controller = *Party().Controller();
    ActiveCampaignData& campaign = Party().GetActiveCampaignData();
    // The static monster belongs to areas from 2 on, so the party has to go there. It comes with
    // the area, and the test spawns just the receiver.
    controller.SetActiveArea(*campaign.GetAdventureDef()->GetAreaByLevel(campaign, 2), false, true);
    Area& area = controller.GetArea();
    area.SpawnMonster(area.GetAreaLevel()->CreateMonsterDef(2001));
    Monster& receiver = *area.ActiveMonsters().back();
    campaign.EventDispatcher().FireMonsterSpawned(receiver);
    EXPECT_EQ(AmountOn(receiver, "health_mult"_sym), 50);
}

TEST_F(RulesInPlay, LetEscortsTakeDrops)
{
    struct Case {
        std::string_view details;
        std::vector<Quad> left; // of 10, 20 and 30 gold
        std::size_t warnings;
    };
    struct Drops : base::Object {
        std::vector<Quad> seen;
        void Activated(Goober& drop) { seen.push_back(drop.Data().Payload->Amount); }
    };
    // Puts an escort into slot 4, so that the first case has someone to take the gold. No monster
    // is active for the second.
    BeginWith(R"({"type": "slot_escort", "slot_id": 4})");
    GooberManager& manager = Party().Controller()->GetGooberManager();
    // For escorts the first 10 is taken whole, the second drop holds 30, which is its own 20 and
    // the 10 taken before, and the third is taken again. A target that nobody matches leaves the
    // drops as they are and warns; without a target there is neither theft nor warning.
    for (const Case& one : {Case{R"({"gold": true, "target": "escorts"})", {0, 30, 0}, 0},
             Case{R"({"gold": true, "target": "monsters"})", {10, 20, 30}, 1},
             Case{R"({"gold": true})", {10, 20, 30}, 0}}) {
        const auto change = New<GooberSteal>();
        change->AddChange(New<GooberStealAreaInfo>(*Json::Parse(one.details)));
        // The change stands outside the rules of the party, so the test must choose its entry
        // before it applies it.
        change->SetNewAreaAndCheckForChange(1);
        change->ApplyEffects(*Party().Controller());
        const auto drops = New<Drops>();
        manager.OnGooberActivated.Add(Bind<&Drops::Activated>(drops));
        for (const int gold : {10, 20, 30})
            manager.AddGoldGoobers(gold, {900, 400}, 1);
        EXPECT_EQ(drops->seen, one.left) << one.details;
        EXPECT_EQ(base::Log::TakeWarnings().size(), one.warnings) << one.details;
        // Ends the stealing before the next case, whose drops would otherwise be changed by both.
        change->RemoveEffects();
    }
}

TEST_F(RulesInPlay, ChooseAKeyHeroForTheRun)
{
    BeginWith(R"({"type": "key_valdrun", "by_ids": [1002], "slot_id": 3, "force_slot": true})");
    EXPECT_EQ(Rules().ForceUseHeroesInfo->GetHeroIDs(&Party()), (std::vector{1002}));
    // The hero is bound to the slot of the rule, not just forced into the party.
    EXPECT_EQ(Rules().ForceUseHeroesInfo->GetChangeAtArea(1)->Forced.Get(1002), 3);
    // A key hero is a real member of the party and adds no escort.
    EXPECT_TRUE(Rules().Escorts->GetAll().empty());
    EXPECT_EQ(Saved()["dict_str_int"_sym].Write(), R"({"override_forced_valdruns":1002})");
    EXPECT_EQ(Rules().KeyValdrun->GetRestrictionText(Rules(), Party()), "(Key Valdrun: Ivo)");

    // One that was chosen earlier takes all places.
    Saved().Set("dict_str_int"_sym, *Json::Parse(R"({"override_forced_valdruns": 1001})"));
    // The saved choice is read on each request, so a change made after the start already counts.
    // It also overrides by_ids: 1001 is not in that list and still gets slot 3.
    EXPECT_EQ(Rules().ForceUseHeroesInfo->GetHeroIDs(&Party()), (std::vector{1001}));
    EXPECT_EQ(Rules().ForceUseHeroesInfo->GetChangeAtArea(1)->Forced.Get(1001), 3);
}

TEST_F(RulesInPlay, PutEscortsIntoSlots)
{
    // The number of slots sets the number of escorts, and the other lists are matched by place and
    // may be shorter. An entry of 1 in hero_ids means that the graphic at the same place is the ID
    // of a hero, so 1002 becomes HeroID and leaves no graphic. The third escort has nothing but
    // its slot and shows the defaults.
    const EscortInfo several(*Json::Parse(R"({"slot_ids": [2, 5, 7], "graphics": [55, 1002], "hero_ids": [0, 1],
        "names": ["Cow"], "seeds": [4], "sorting_positions": ["top", "Top"]})"));
    ASSERT_EQ(several.Escorts.size(), 3u);
    EXPECT_EQ(several.Escorts[0].Graphic, 55);
    EXPECT_EQ(several.Escorts[0].Sort, FormationSlotSorting::Top);
    EXPECT_EQ(several.Escorts[1].HeroID, 1002);
    EXPECT_FALSE(several.Escorts[1].Graphic);
    // Names of sortings must match in case: "top" is known, "Top" falls back to the default.
    EXPECT_EQ(several.Escorts[1].Sort, FormationSlotSorting::Default);
    EXPECT_EQ(several.Escorts[2].Graphic, -1);
    EXPECT_EQ(several.Escorts[2].Name, "an Escort");
    EXPECT_EQ(several.Escorts[2].Seed, -1);
    EXPECT_FALSE(several.Escorts[2].AttackID);

    BeginWith(R"({"type": "slot_escort", "slot_id": 1, "hero_id": 1002})");
    EscortInfo& one = *Rules().Escorts->GetAll().front();
    // An escort made from a hero takes its name from the hero's definition when none is given.
    EXPECT_EQ(one.Escorts.front().Name, "Ivo");
    Saved().Set("dict_str_int"_sym, *Json::Parse(R"({"Ivo": 6, "Cow": 7})"));
    // Saved slots are kept by the name of the escort, so Ivo moves from 1 to 6; the entry for Cow
    // matches nobody here.
    one.UpdateEscortSlots(Party().GetActiveCampaignData());
    EXPECT_EQ(one.Escorts.front().SlotID, 6);
}

TEST_F(RulesInPlay, MoveEachEscortToASlotOfItsOwn)
{
    // Three escorts may move at every area and the fourth not before area 100. With
    // recheck_every_area the rule acts on each new area even though its entry stays the same.
    BeginWith(R"({"type": "slot_escort_by_area", "recheck_every_area": true, "escorts": [{"slot_ids": [3, 4, 5, 6],
        "names": ["Cow", "Pig", "Hen", "Dog"], "change_at": [1, 1, 1, 100], "target": ["any", "any", "any", "any"]}]})");
    OstvarsGameController& party = *Party().Controller();
    // Finds the slot by the hero's name; −1 means that the escort is not in the formation at all.
    const auto slotOf = [&](std::string_view name) {
        for (const Hero* hero : party.GetFormation().GetHeroes())
            if (hero->Def().Name() == name)
                return hero->SlotID();
        return -1;
    };
    for (int area = 1; area < 5; ++area) {
        const std::vector before{slotOf("Cow"), slotOf("Pig"), slotOf("Hen")};
        party.SetNewArea(*party.GetArea().GetAreaLevel()->NextArea(), false);
        const std::vector after{slotOf("Cow"), slotOf("Pig"), slotOf("Hen")};
        // Each of the three must still have a place and must have left its old one. Comparing with
        // the slots just before the step catches an escort that stays where it was.
        for (std::size_t i = 0; i < before.size(); ++i) {
            EXPECT_NE(after[i], -1) << area;
            EXPECT_NE(after[i], before[i]) << area;
        }
        EXPECT_EQ(slotOf("Dog"), 6) << area;
    }
}

TEST_F(RulesInPlay, TakeTheirWordsBackInAnyOrder)
{
    Define(R"({"adventure_area_defines": [{"id": 6001, "cinematics_id": 1}], "cinematics_defines":
        [{"id": 1, "details": [{"type": "start", "sequence": [{"type": "npc", "text": "Ahoy!"}]}]}]})");
    BeginWith(R"({"type": "prepend_cinematic_text", "text_options": ["Arr. "]},
        {"type": "prepend_cinematic_text", "text_options": ["Yo ho. "]})");
    const CinematicDef& cinematic = *Party().Controller()->GetArea().GetAreaLevel()->GetAreaDef().GetCinematicDef();
    // A reference to the text in the definition itself, not a copy, so it shows both what the
    // rules add and what they take back.
    const std::string& text = cinematic.Sequences.front()->SequenceItems.front()->Text;
    // The rule read later puts its words in front of the earlier one's.
    EXPECT_EQ(text, "Yo ho. Arr. Ahoy!");
    // At least one of the rules has to remove its words while those of the other are still there,
    // so each may take out its own part alone.
    Rules().Clear();
    EXPECT_EQ(text, "Ahoy!");
}

TEST_F(RulesInPlay, LetAllDieWithOneSlot)
{
    BeginWith(R"({"type": "hero_death_wipes_by_area", "wipes": [{"min_area": 1, "max_area": 1, "slot_id": 0}]})");
    // This hero does not stand in slot 0, so its death must not spread.
    GetHero(1002).KillHero(false, nullptr);
    EXPECT_TRUE(GetHero(1001).Alive());
    // Both heroes are restored before the second part; otherwise 1002 would already be dead and
    // the last check would prove nothing.
    GetHero(1001).RestoreHealth(false);
    GetHero(1002).RestoreHealth(false);
    GetHero(1001).KillHero(false, nullptr);
    EXPECT_FALSE(GetHero(1002).Alive());
}

TEST_F(RulesInPlay, SendRandomWaves)
{
    // The range of 3 to 3 leaves nothing to luck, so the waves can be compared as exact text.
    BeginWith(R"({"type": "random_monster_waves", "chance": 1, "range": "3,3", "monster_ids": [2001],
        "monster_properties": {"added": 1}, "monster_properties_by_id": {"2002": {"added": 2}},
        "potential_boss": {"monster_id": 2002}, "spawn_more_by_area": {"spawn_num": 1, "area_interval": 2}})");
    RandomMonsterWaveInfo& waves = *Rules().RandomMonsterWaves->GetChangeAtArea(1);
    EXPECT_EQ(waves.Chance, 0.01); // so low that the battle itself has drawn none yet
    const auto wave = [&] {
        std::string monsters;
        for (const Ref<MonsterDef>& def : waves.GetMonstersForWave(*Party().Controller()->GetArea().GetAreaLevel()))
            monsters += base::Concat(def->ID, ":", def->Properties["added"_sym].Write(), " ");
        return monsters;
    };
    // Three come from the range and one more from spawn_more_by_area. They carry the general
    // property of 1, while the boss has the 2 given for its own ID.
    EXPECT_EQ(wave(), "2001:1 2001:1 2001:1 2001:1 2002:2 ");
    EXPECT_EQ(wave(), "2001:1 2001:1 2001:1 2001:1 ") << "a boss comes once";
}

TEST_F(RulesInPlay, GiveMonstersEffects)
{
    Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 100}]})"); // so that it lives
    BeginWith(
        R"({"type": "monster_has_effects", "monster_id": 2001, "all_effects_targets": "all", "effect": "health_mult,50",
        "effects": [{"effect_string": "reduce_health,10"}]})");
    Area& area = Party().Controller()->GetArea();
    area.SpawnMonster(area.GetAreaLevel()->CreateMonsterDef(2001));
    // The effects are checked after the monster has entered, not right after it was spawned.
    Run(3); // until it has walked in
    // The single effect goes to the campaign as a whole, while the list below it stays on the
    // monster. The lower bound leaves room for more monsters of the same kind that the battle may
    // send in these seconds.
    EXPECT_GE(AmountOn(Party().GetActiveCampaignData(), "health_mult"_sym), 50) << "as all of the rule";
    EXPECT_EQ(AmountOn(*area.ActiveMonsters().back(), "reduce_health"_sym), 10) << "on itself";
}

TEST_F(RulesInPlay, LeaveNoEffectWhenThePartyIsCleared)
{
    // Rules that create effects in many ways: through moves, deaths, timers, slots, spawns, hits
    // and new areas. Some are meant to last longer than the run, such as the one that persists for
    // 500 seconds after a death, so clearing the party has to end them early.
    BeginWith(R"(
        {"type": "on_valdrun_move", "effect": "strength,1"},
        {"type": "valdrun_death_stacks_effect", "effect": "strength,1", "growth_amount": 10},
        {"type": "global_effects", "effects": ["strength,1"], "retarget_each_area": true},
        {"type": "effect_strength_by_area", "effect": "strength,replace", "base": 1, "growth": 1, "every_areas": 1},
        {"type": "damage_hero_on_monster_spawn", "effect": {"effect_string": "strength,1", "targets": {"type": "all"}}},
        {"type": "slot_effects", "effects": [{"string": "strength,1"}], "slot_effects": [{"effect_index": 0, "slots": [0, 1]}],
            "global_effects": [0], "reapply_timer": 2},
        {"type": "moving_effects", "time": 1, "graphic_id": 20001, "moving_effects": [{"effect": "strength,1"}]},
        {"type": "stacking_effect", "effect": "strength,1", "amount": 1, "max": 5},
        {"type": "stacking_effect", "effect": "strength,1", "amount": 1, "max": 500, "mode": "when_full", "event": "monster_attacked"},
        {"type": "monster_has_effects", "monster_id": -1, "effects": ["strength,1", {"effect_string": "strength,1", "start_at_death": true, "persist_after_death_seconds": 500}]},
        {"type": "monster_power_up", "effects": [{"effect_string": "strength,1", "amount": 1}]},
        {"type": "monster_group_provides_effect_for_monster_group", "effects": ["strength,1"], "effects_on_hit": ["strength,1"]},
        {"type": "persistent_balanced_global_effects", "effects": [{"effect": "strength,1", "event": {"type": "monster_killed"}}]},
        {"type": "timed_visuals_cause_effects", "min_time": 1, "slot_effects": ["strength,1"], "global_effects": ["strength,1"]},
        {"type": "effects_when_monster_killed", "effects": ["strength,1"]},
        {"type": "limit_hero_area_use", "max_areas": 100})");
    Run(120, 0.2);
    // Makes sure that the rules really did create effects; without this the zero below could come
    // from rules that did nothing.
    EXPECT_GT(base::Object::Count<Effect>(), 20u);
    Party().Clear(true);
    // One more step lets anything that is released with a delay go before the count.
    Run(0.2, 0.2);
    // Counts living objects rather than keys on an owner, so an effect that something still holds
    // is found even when it no longer acts on anyone.
    EXPECT_EQ(base::Object::Count<Effect>(), 0u) << base::Object::DescribeLiving();
    EXPECT_EQ(base::Object::Count<EffectKey>(), 0u);
}
