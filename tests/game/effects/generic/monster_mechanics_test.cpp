// Effects through which monsters and areas act on the fight.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/standard_monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/monsters/zhavarr_head.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

// Plays monster and area effects out in a running battle. Tests begin a campaign, attach an effect
// described in JSON to a monster or a hero, then let battle time pass or fire an event by hand,
// and read the result from health, effect keys or the monsters still in the area. The constructor
// adds definitions before a test calls Begin, so that the campaign starts with them. Come calls a
// monster, Put attaches an effect to it and Hit damages it. Monsters that may be destroyed during
// a test are held through Weak, which turns null when they go.
class MonsterMechanics : public BattleParty
{
protected:
    MonsterMechanics()
    {
        // The rules here feed single tests: the rain is what the weather test compares with,
        // attack 357 is the one its skivverns strike with, and effect 761 holds the key that the
        // same test looks for on the hero.
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000, "weather": "rain"}}],
            "monster_defines": [{"id": 2301, "graphic_id": 20002, "attack_id": 3101}],
            "effect_key_defines": [{"effect_key_id": 3, "key": "reduce_monster_damage", "param_names": "amount",
                "properties": {"negative": true}},
                {"effect_key_id": 4, "key": "change_base_attack", "param_names": "int attack_id"}],
            "graphic_defines": [{"id": 2478, "graphic": "lightning", "type": 1, "v": 1}],
            "attack_defines": [{"id": 357, "target": "front", "cooldown": 2,
                "animations": [{"type": "melee_attack", "damage_frame": 5, "end_frame": 9}]}],
            "effect_defines": [{"id": 761, "effect_keys": [{"effect_string": "disable_hero_properties,1,1,0,1,1"}]}]})");
    }

    Area& GetArea() const { return Party().Controller()->GetArea(); }
    ActiveCampaignEventDispatcher& Events() const { return Party().Events(); }

    Monster& Come(std::int32_t id = 2001) const { return CallMonster(Party(), {.Stands = true, .ID = id}); }

    // The monster is passed both as the second and as the last argument, so the effect sits on it
    // and comes from it. The text must be valid JSON, as the parsed value is dereferenced at once.
    // The returned Ref lets a test end the effect early with UnApplyDestroy.
    Ref<Effect> Put(Monster& on, std::string_view text)
    {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(text));
        const auto effect = New<Effect>(Party().Controller(), &on, def, &on);
        effect->CheckRequirementsAndApply();
        return effect;
    }
    static DamageResult Hit(Monster& monster, Quad damage)
    {
        return monster.DamageMonster(damage, MonsterDamageCategory::DPS, nullptr);
    }
};

}

TEST_F(MonsterMechanics, InvulnerableUntilItIsPushedBack)
{
    Begin({});
    Monster& monster = Come();
    Put(monster, R"({"effect_string": "monster_invulnerable_until_condition_met", "conditions": ["pushed_back"]})");
    Hit(monster, 50);
    EXPECT_EQ(monster.Health(), Quad(100));
    monster.Stun(1, {}, true, nullptr, true);
    Hit(monster, 50);
    EXPECT_EQ(monster.Health(), Quad(100)) << "stuns don't end it here";
    Events().FireMonsterPushedBack(monster);
    Hit(monster, 50);
    // Had either earlier hit counted, less than 50 would be left: 100 - 50 = 50 needs exactly this
    // one to get through.
    EXPECT_EQ(monster.Health(), Quad(50));
}

TEST_F(MonsterMechanics, StunsOfSkivvernsGrowInAnArea)
{
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    Monster& first = Come();
    Monster& second = Come();
    const char* const text = R"({"effect_string": "skivvern_stun,1"})";
    const Ref<Effect> effects[] = {Put(first, text), Put(second, text)};
    const Ref<AttackDef> attack = OstvarsGameDataSet::Instance().GetAttackDefByID(357);
    const auto stunned = [&hero] { return hero.CheckHasEffect("disable_hero_properties"_sym, false); };
    // Only the second monster is reported, so what the first one's effect adds to the stun comes
    // from its being there.
    const auto strike = [&] { Events().FireHeroAttacked(hero, second, *attack, CritInstance()); };
    strike();
    EXPECT_TRUE(stunned());
    Run(1.3);
    EXPECT_FALSE(stunned());
    // The first stun was over within 1.3 seconds. The next one must outlast 1.3 but end before
    // 2.3, so the growth survives the end of one of the two effects.
    effects[0]->UnApplyDestroy(); // the others go on
    strike();
    Run(1.3);
    EXPECT_TRUE(stunned());
    Run(1);
    EXPECT_FALSE(stunned());
    strike();
    // No time passes between the strike and the check, so it is the end of the last effect that
    // frees the hero, not the stun running out.
    effects[1]->UnApplyDestroy();
    EXPECT_FALSE(stunned());

    // Ends the held effect as soon as the hero gains an effect key. As the stun itself is such a
    // key, the skivvern effect is destroyed in the middle of bringing its own stun, and the stun
    // must not stay behind without an owner.
    struct Revenge : base::Object {
        void End() const { skivvern->UnApplyDestroy(); }
        Ref<Effect> skivvern;
    } revenge;
    revenge.skivvern = Put(Come(), text);
    hero.EffectKeys().EffectKeyAdded.Add(Bind<&Revenge::End>(&revenge));
    strike();
    EXPECT_FALSE(stunned()) << "its arrival has ended the last skivvern";
}

TEST_F(MonsterMechanics, BelurzogDropsAHero)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Hero& hero = GetHero(1001);
    const Ref<Effect> lift = Apply(hero, *Json::Parse(R"({"effect_string": "belurzog_drop", "damage_percent": 25})"));
    const float ground = hero.Slot()->SlotBasePosition().y;
    const FormationCharacter& figure = hero.Slot()->HeroGraphic();
    Run(1);
    // Smaller y is higher, so the hero hangs more than 60 above his slot by now. He is locked
    // there and still unhurt, as the damage belongs to the landing.
    EXPECT_LT(figure.Y(), ground - 60);
    EXPECT_TRUE(hero.Slot()->Locked());
    EXPECT_EQ(hero.Health(), hero.MaxHealth());
    // Ending the effect is what lets him fall. The slot is free at once, while the landing takes
    // part of the next half second and costs 25 percent: 1 - 0.25 = 0.75.
    lift->UnApplyDestroy();
    EXPECT_FALSE(hero.Slot()->Locked());
    Run(0.5);
    EXPECT_NEAR(figure.Y(), ground, 1);
    EXPECT_NEAR(hero.HealthPercent(), 0.75, 0.01);
}

TEST_F(MonsterMechanics, BelurzogDropsAnEscortThatLeaves)
{
    // The escort comes with the adventure's game changes, so this has to be defined before Begin.
    Define(R"({"adventure_defines": [{"id": 9001,
        "game_changes": [{"type": "slot_escort", "slot_id": 4, "graphic": 20001, "hp": 50}]}]})");
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    FormationSlot& slot = *Party().Controller()->GetFormation().Slots()[4];
    const Weak<Hero> escort = slot.GetHero();
    ASSERT_TRUE(escort && escort->IsEscort());
    Ref<Effect> lift = Apply(*escort, *Json::Parse(R"({"effect_string": "belurzog_drop", "damage_percent": 25})"));
    Run(1);
    // The exchange leaves the test without a reference to the effect, so the fall that starts here
    // cannot lean on the test to keep anything alive.
    std::exchange(lift, nullptr)->UnApplyDestroy();
    // The escort leaves in mid-fall: first the slot is emptied, then the hero is removed. The weak
    // pointer must turn null, which shows that the pending fall doesn't hold on to him, and the
    // last Run passes the moment of landing with nobody there.
    slot.Init(nullptr);
    escort->Remove(true);
    Run(0.1);
    EXPECT_FALSE(escort);
    Run(0.5); // it would land now
}

TEST_F(MonsterMechanics, RainHurtsOnlyWhereItRains)
{
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    // Returns the share of health lost in 2.5 seconds under an effect bound to the given weather.
    // Health is restored first and the effect ended afterwards, so one call leaves nothing for the
    // next.
    const auto lostIn = [&](const char* weather) {
        hero.RestoreHealth(false);
        const auto def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(
            base::Concat(R"({"effect_string": "weather_percent_damage_per_second,10", "weather": ")", weather, "\"}")));
        const auto effect = New<Effect>(Party().Controller(), &hero, def, hero.Slot());
        effect->CheckRequirementsAndApply();
        Run(2.5);
        effect->UnApplyDestroy();
        return 1 - hero.HealthPercent();
    };
    // Ten percent per second over 2.5 seconds gives 0.2 and not 0.25, because only the two full
    // seconds count.
    EXPECT_NEAR(lostIn("rain"), 0.2, 0.01);
    EXPECT_EQ(lostIn("snow"), 0);
}

// It comes after three kills, and once only.
TEST_F(MonsterMechanics, SpecialMonsterComesAfterKills)
{
    Begin({.heroes = {{.id = 1001}}});
    const Ref<Effect> effect
        = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "spawn_special_monster", "id": 2301,
            "condition": "monsters_killed,2001,3"})"));
    // Asks the wave generator which monster it would send, without calling it into the area; 0
    // means that it offers none.
    const auto next = [this] {
        const Ref<MonsterDef> def = GetArea().StandardMonsterWaves().GetRandomMonster();
        return def ? def->ID : 0;
    };
    // The question comes before each kill, so it is answered after 0, 1 and 2 kills, and the
    // standard monster is still due each time. Only after the third kill does 2301 take its place.
    for (int kills = 0; kills < 3; ++kills) {
        EXPECT_EQ(next(), 2001);
        Hit(Come(), 1000);
    }
    EXPECT_EQ(next(), 2301);
    Monster& special = Come(2301);
    EXPECT_EQ(next(), 2001) << "it is there already";
    Hit(special, 1000);
    EXPECT_EQ(next(), 2001) << "the count begins anew";
    effect->UnApplyDestroy();
}

// Two heads fight, the body stays hidden until all are dead.
TEST_F(MonsterMechanics, ZhavarrDiesWithHisLastHead)
{
    Begin({.heroes = {{.id = 1001}}});
    // Held weakly because the zhavarr effect destroys the body in the end, and its disappearance
    // is what the test waits for.
    const Weak<Monster> body = &Come(2002);
    Put(*body, R"({"effect_string": "zhavarr", "swap_time": 1000, "dead_heal_time": 1000, "heads": [
        {"monster_id": 2301, "x": 1000, "y": 300}, {"monster_id": 2301, "x": 1000, "y": 500},
        {"monster_id": 2301, "x": 1000, "y": 700}]})");
    // Finds the heads that can be fought now. A head that rests is indestructible and is left out,
    // which is why three heads give a list of two.
    const auto fighting = [this] {
        MonsterList found;
        for (Monster* const monster : GetArea().ActiveMonsters())
            if (monster->Def().ID == 2301 && monster->IsAlive() && !monster->Indestructable())
                found.push_back(monster);
        return found;
    };
    EXPECT_FALSE(body->Visible());
    EXPECT_TRUE(body->Indestructable());
    Run(3);
    EXPECT_EQ(fighting().size(), 2u);
    // One round for each head. The body must still exist at the start of every round, so it may go
    // only after the third kill. The check for an empty list has to stop the test, as front()
    // needs an element.
    for (int killed = 0; killed < 3; ++killed) {
        ASSERT_TRUE(body);
        ASSERT_FALSE(fighting().empty());
        fighting().front()->KillMonster({.ForceKillNow = true});
        Run(5); // the body slides away, another monster comes
    }
    EXPECT_FALSE(body);
    for (const Monster* const left : GetArea().ActiveMonsters())
        EXPECT_NE(left->Def().ID, 2301) << "the heads go with him";
}

TEST_F(MonsterMechanics, ZhavarrsHeadsMayVanishWithoutSliding)
{
    Begin({.heroes = {{.id = 1001}}});
    const Weak<Monster> body = &Come(2002);
    Put(*body, R"({"effect_string": "zhavarr", "move_time": 0, "heads": [{"monster_id": 2301}]})");
    // The search runs straight after Put with no time passed, so the head must already be in the
    // area when the effect has been applied.
    const auto head
        = std::ranges::find(GetArea().ActiveMonsters(), 2301, [](const Monster* monster) { return monster->Def().ID; });
    ASSERT_NE(head, GetArea().ActiveMonsters().end());
    (*head)->KillMonster({.ForceKillNow = true});
    // With a move time of 0 there is no slide whose end could trigger the rest, yet the death of
    // the only head must still take the body along.
    Run(5);
    EXPECT_FALSE(body);
}

// Keeps the last healing progress that a head has announced. The event carries no value, so
// Changed asks the head for it. The head is held by plain reference and has to outlive this
// object; the test ensures that by creating the head first.
struct HealingShown : base::Object {
    explicit HealingShown(ZhavarrHead& head) : head(head)
    {
        head.OnHealPercentChanged.Add(Bind<&HealingShown::Changed>(this));
    }
    void Changed() { part = head.HealPercent(); }

    ZhavarrHead& head;
    float part = 0;
};

TEST_F(MonsterMechanics, AHeadHealsWhileItIsAway)
{
    Begin({.heroes = {{.id = 1001}}});
    // The head is used here without a zhavarr effect around it, so the test itself passes Init the
    // head's own entry and the shared settings, and calls Clear at the end.
    const auto head = New<ZhavarrHead>();
    const auto shown = New<HealingShown>(*head);
    ASSERT_TRUE(head->Init(
        *Party().Controller(), *Json::Parse(R"({"monster_id": 2301})"), *Json::Parse(R"({"alive_heal_time": 10})")));
    const Monster& monster = *head->GetMonster();
    Hit(*head->GetMonster(), monster.MaxHealth() / 2);
    head->SetInactive(true);
    Run(15);
    // Half the health was taken before the head went away, so 15 seconds of rest raise it from 0.5
    // to 0.52.
    EXPECT_NEAR(double(monster.Health() / monster.MaxHealth()), 0.52, 0.001);
    EXPECT_NEAR(shown->part, 0.5, 0.1);
    head->SetActive(true, true, false);
    // The value was about 0.5 a moment ago, so 0 shows that the return both resets the progress
    // and announces it.
    EXPECT_EQ(shown->part, 0);
    head->Clear();
}

TEST_F(MonsterMechanics, EachHitOnAMarkedMonsterHurtsMore)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    // Measures what the hero's own attacks take from a fresh monster in ten seconds, with or
    // without a mark.
    const auto lostInTenSeconds = [this](const char* mark) {
        Monster& monster = Come();
        // The huge maximum keeps the monster alive for the whole time. It must be set before
        // SetAliveInfo, which takes the health from the definition's range.
        monster.Def().HealthRanges.front().MaxHealth = 1e9;
        monster.SetAliveInfo();
        if (mark)
            Put(monster, mark);
        Run(10);
        const Quad lost = monster.MaxHealth() - monster.Health();
        // The monster has to leave, or the hero could spread the next measurement over two
        // targets.
        GetArea().DeactivateMonster(monster);
        return double(lost);
    };
    const double usual = lostInTenSeconds(nullptr);
    // If nothing were lost without the mark, the comparison below would pass with any damage at
    // all.
    EXPECT_GT(usual, 0);
    EXPECT_GT(lostInTenSeconds(R"({"effect_string": "monster_bud_damage,100", "duration": 20})"), usual * 2);
}

TEST_F(MonsterMechanics, HitMonstersGetEffects)
{
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> effects[] = {Apply(hero, *Json::Parse(R"({"effect_string": "vicious_damage,8"})")),
        Apply(hero, *Json::Parse(R"({"effect_string": "immolation,2", "duration": 9})"))};
    Monster& monster = Come();
    monster.Def().HealthRanges.front().MaxHealth = 1e9;
    monster.SetAliveInfo();
    const auto has = [&monster](Symbol key) {
        return monster.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).Any();
    };
    // Seven seconds give the hero time to hit, and the immolation, which lasts nine, is still
    // running. The keys are looked up on the monster alone, since parents are excluded.
    Run(7);
    EXPECT_TRUE(has("vicious_debuff"_sym));
    EXPECT_TRUE(has("bud_dot"_sym));
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_F(MonsterMechanics, HeroHasAnotherAttackWhileMonstersAttack)
{
    Begin({.heroes = {{.id = 1001}}});
    Hero& hero = GetHero(1001);
    const Ref<Effect> effect
        = Apply(hero, *Json::Parse(R"({"effect_string": "transform_while_attacked", "attack_id": 3003})"));
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    Monster& monster = Come();
    monster.Def().HealthRanges.front().MaxHealth = 1e9;
    monster.SetAliveInfo();
    const Ref<MonsterTarget> archer = &monster.TargetReference();
    // The monster is entered as a ranged attacker by hand, so the test doesn't depend on it
    // choosing to attack this hero.
    hero.Slot()->AddRangedAttacker(*archer, 20);
    Run(12);
    EXPECT_EQ(hero.BaseAttack()->ID, 3003);
    GetArea().DeactivateMonster(monster);
    // The old attack returns only some time after the last attacker is gone. The attacks must not
    // be left paused either, or the hero would stand idle with the right attack.
    Run(20);
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_FALSE(hero.BaseAttacksPaused());
    effect->UnApplyDestroy();
}

TEST_F(MonsterMechanics, FirstChestDecides)
{
    Begin({.heroes = {{.id = 1001}}});
    const Ref<Effect> riddle = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "gt_6b_chest_riddle_handler",
        "monster_death_actions": [{"monster_id": 2001, "action": "clear", "target_monster_ids": [2002]},
            {"monster_id": 2002, "action": "no_op"}],
        "monster_ids_to_clear_on_action": [2301]})"));
    Monster& chest = Come(2001);
    const Weak<Monster> others[] = {&Come(2002), &Come(2301)};
    const Weak<Monster> second = &Come(2001);
    // The first death settles everything: its action clears 2002, and the general list clears 2301
    // as well. The second 2001 is on neither list and stays.
    Hit(chest, 1000);
    EXPECT_FALSE(others[0]);
    EXPECT_FALSE(others[1]);
    ASSERT_TRUE(second);
    const Weak<Monster> late = &Come(2301);
    // This death has the same action as the first one. If it counted again, the new 2301 would be
    // cleared too.
    Hit(*second, 1000);
    EXPECT_TRUE(late) << "it is decided";
    riddle->UnApplyDestroy();
}

TEST_F(MonsterMechanics, LightningStrikesAndMoreMonstersCome)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    Hero& hero = GetHero(1001);
    const Ref<Effect> effects[]
        = {Apply(hero, *Json::Parse(R"({"effect_string": "freak_weather_conditions_thunderstorm",
            "lightning_strike_time": 2, "lightning_hit_effects": [{"effect_string": "stunned,1", "for_time": 5}]})")),
            Apply(hero, *Json::Parse(R"({"effect_string": "spawn_additional_monsters,100", "monster_ids": [2301],
            "spawn_count": 2, "monster_tag": "guest"})"))};
    // The wave is announced by hand, once, so a chance of 100 and a spawn count of 2 must give
    // exactly two guests.
    Events().FireWaveSpawned(false, 1);
    Run(4);
    // A strike after two seconds stuns for five, so the stun still holds when four have passed.
    EXPECT_TRUE(hero.CheckHasEffect("stunned"_sym, false));
    const auto guests = [this] {
        return std::ranges::count_if(GetArea().ActiveMonsters(),
            [](const Monster* monster) { return monster->Def().ID == 2301 && monster->Def().HasTag("guest"_sym); });
    };
    EXPECT_EQ(guests(), 2);
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
    // The guests belong to the effect that brought them and leave when it ends, without being
    // killed.
    EXPECT_EQ(guests(), 0);
}

TEST_F(MonsterMechanics, CraneCarriesThePartyOn)
{
    Begin({.heroes = {{.id = 1001}}, .watched = true});
    const FormationCharacter& figure = GetHero(1001).Slot()->HeroGraphic();
    const Vector2 place = figure.Position();
    const Ref<Effect> ride
        = Apply(GetHero(1001), *Json::Parse(R"({"effect_string": "giant_crane", "bg_scroll_speed": 300})"));
    for (const std::int32_t next : {2, 3}) {
        GetArea().GetAreaLevel()->ForceCompleteQuest();
        // Both conditions are needed: the new level alone doesn't say that its fight has begun.
        const auto fights = [&] { return GetArea().Active() && GetArea().GetAreaLevel()->Level() == next; };
        // Looks every tenth of a second, for ten seconds at most, so that a brief move of the
        // figure during the change of areas is noticed too. If the limit runs out, the check after
        // the loop fails instead of the test hanging.
        for (int passes = 0; passes < 100 && !fights(); ++passes) {
            Run(0.1);
            EXPECT_EQ(figure.Position(), place) << next;
        }
        EXPECT_TRUE(fights());
    }
    EXPECT_EQ(GetArea().GetParalaxBackground().Speed(), 300);
    // The end of the ride has to give back what it took over: the scroll speed and the formation's
    // ability to walk.
    ride->UnApplyDestroy();
    EXPECT_NE(GetArea().GetParalaxBackground().Speed(), 300);
    EXPECT_TRUE(Party().Controller()->GetFormation().FormationCanWalk);
}
