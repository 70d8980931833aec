/*
 * Checks that special attacks and abilities of monsters leave heroes, slots, definitions and
 * pooled monsters as they found them, however they end. The fixture starts a battle with two
 * heroes and one held monster and switches off waves. Many tests borrow a handler by name from its
 * registry, give it the controller, the monster and mostly a hero through Setup, activate it, and
 * let time pass before they look at the state. Others go through the area, where monsters that
 * leave are lent out again, so leftovers of one life show up in the next.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/projectiles/projectile.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

// Its one monster stands at (1200, 500), belongs to the area and is held weakly, since some tests
// remove it.
class MonsterSpecials : public BattleParty
{
protected:
    MonsterSpecials()
    {
        // The values of 10000 for cooldowns and spawn time keep ordinary attacks and waves out of
        // the short runs. Monster 2101 gets the opposite, a backstab with a cooldown of 0.1
        // seconds, so that a test can meet it in the middle of an attack.
        Define(R"({"graphic_defines": [{"id": 14449, "graphic": "madness", "type": 1, "v": 1}],
            "adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 10000, "max_spawns": 1}}],
            "attack_defines": [{"id": 3001, "cooldown": 10000}, {"id": 3003, "cooldown": 10000},
                {"id": 3201, "target": "front", "cooldown": 0.1, "animations": [
                    {"type": "ranged_attack", "override_attack_handler": {"type": "backstab"}}]}],
            "monster_defines": [{"id": 1137, "graphic_id": 20002, "attack_id": 3101},
                {"id": 2101, "graphic_id": 20002, "attack_id": 3201}]})");
        Logs = false;
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
        const base::Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(2001);
        monster = GetArea().ActivateMonster(def, nullptr, {1200, 500}, true);
        monster->DoneTransitioning();
        // Marks the monster as moved by somebody else, under a key of the test, so that it doesn't
        // walk away from its place.
        monster->SetManuallyMovingMonster("test"_sym, true);
        monster->ReevaluateAttacks();
    }
    Area& GetArea() const { return Party().Controller()->GetArea(); }

    // Member initializers run before the constructor's body, so no wave can start in Begin.
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};
    base::Weak<Monster> monster;
};

// Whatever a special attack does with a hero, he is as before once it is cancelled.
TEST_F(MonsterSpecials, LetTheirHeroGo)
{
    const base::Json details = *base::Json::Parse(R"({"swallow_time": 5, "use_other_attacks": false,
        "spawn_ids": [2002], "monster_ids": [2002], "tongue_data": [{"id": 2002}], "line_up_move_speed": 1000,
        "lift_move_speed": 1000, "bring_to_mouth_move_x": 100, "bring_to_mouth_move_speed": 10, "bring_to_mouth_time_scale": 1, "lift_time": 0.5, "pull_time": 0.5, "fall_time": 0.5,
        "polymorph_graphic_id": 20001, "polymorph_duration": 5, "lift_pos_y": -100})");
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();
    const auto projectile = base::New<Projectile>();
    // The loop covers whatever is registered, so a new type is tested without being listed here,
    // but what it needs must be in the details above. Zero seconds cancels it right after the
    // start, 0.3 inside a first phase of half a second, 1.2 after two of them.
    for (const auto& [type, known] : MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().All())
        for (const bool ranged : {false, true})
            for (const double seconds : {0.0, 0.3, 1.2}) {
                SCOPED_TRACE(std::string(type.Text()) + (ranged ? ", ranged, " : ", ") + std::to_string(seconds));
                hero.RestoreHealth(false);
                const std::size_t monsters = GetArea().ActiveMonsters().size();
                const auto handler = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().GetNewHandler(type);
                handler->Setup(*Party().Controller(), *monster, &hero);
                if (ranged)
                    handler->ActivateRanged(details, *projectile);
                else
                    handler->ActivateMelee(details);
                Run(seconds);
                handler->Cancel();
                monster->SetPosition({1200, 500}); // beside the hero it would attack him as usual
                // A further pass lets whatever the cancellation has put off take place before the
                // checks.
                Run(0.1);
                EXPECT_EQ(hero.Slot(), &slot);
                EXPECT_EQ(slot.GetHero(), &hero);
                EXPECT_TRUE(hero.Alive());
                EXPECT_TRUE(slot.Targetable);
                EXPECT_FALSE(slot.Locked());
                EXPECT_FALSE(slot.HeroAlphaLocked());
                EXPECT_EQ(slot.NumAttackers(), 0);
                EXPECT_FALSE(hero.IsBlocked(&Party()));
                EXPECT_FALSE(hero.CheckHasEffect("disable_hero_properties"_sym, true));
                EXPECT_EQ(slot.HeroGraphic().Position(), slot.HeroGraphic().DefaultPosition);
                EXPECT_FALSE(monster->PauseAttacks());
                // The loop relies on called monsters standing at the end of the list: going back
                // to the former count spares the fixture's own. No replacements may spawn
                // meanwhile.
                while (GetArea().ActiveMonsters().size() > monsters) // those it has called
                    GetArea().DeactivateMonster(*GetArea().ActiveMonsters().back(), {.CheckNewSpawns = false});
                // The handler goes back to its pool and must not carry a callback to the next
                // user.
                handler->OnDone = nullptr;
                MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().ReturnHandler(type, handler);
            }
}

// Whenever a monster leaves in the middle of an attack, nothing of the attack goes on, and the next monster walks.
TEST_F(MonsterSpecials, EndWithTheirMonster)
{
    const auto add = [&](std::int32_t id) -> Monster& {
        Monster& added
            = *GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(id), nullptr, {1000, 500}, true);
        added.DoneTransitioning();
        return added;
    };
    // Seven lengths from 0.1 to 0.7 seconds, each with a kill and a plain removal, catch the stab
    // at different points.
    for (int passes = 1; passes < 8; ++passes)
        for (const bool killed : {false, true}) {
            SCOPED_TRACE(std::to_string(passes) + (killed ? " passes, killed" : " passes, removed"));
            Monster& stabber = add(2101);
            const float scale = stabber.MonsterGraphic().ScaleX();
            Run(passes * 0.1);
            if (killed)
                stabber.KillMonster({.ForceKillNow = true});
            else
                GetArea().DeactivateMonster(stabber, {.CheckNewSpawns = false});
            // Compared right after the monster leaves, with no pass between, so the scale must be
            // restored by the leaving itself.
            EXPECT_EQ(stabber.MonsterGraphic().ScaleX(), scale);
            // Two seconds give leftovers of the attack time to act; the next monster, which may be
            // the same object, must then walk left from 1000.
            Run(2);
            Monster& next = add(2001);
            Run(0.5);
            EXPECT_LT(next.X(), 1000);
            GetArea().DeactivateMonster(next, {.CheckNewSpawns = false});
        }
}

// A monster that dies in the middle of an attack attacks again once it has risen.
TEST_F(MonsterSpecials, LetTheUndeadAttackAgain)
{
    const base::Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(2101);
    def->UndeadRespawnTime = 0.5;
    Monster& stabber = *GetArea().ActivateMonster(def, nullptr, {600, 500}, true);
    stabber.DoneTransitioning();
    // Waits at most 5 seconds for a stab to be under way; without one the kill wouldn't test
    // anything, hence the assertion.
    for (int passes = 0; passes < 50 && !stabber.CurrentAttack()->Active; ++passes)
        Run(0.1);
    ASSERT_TRUE(stabber.CurrentAttack()->Active);
    stabber.KillMonster({.ForceKillNow = true});
    Run(3);
    EXPECT_TRUE(stabber.IsAlive());
    EXPECT_GT(stabber.CurrentAttackID(), 0);
}

// What a monster grants the others ends with it, and those that die in the same pass don't take it into their next
// life.
TEST_F(MonsterSpecials, GrantNothingForEver)
{
    const auto add = [&](std::string_view properties) {
        const base::Json added = *base::Json::Parse(properties);
        GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001, added), nullptr, {1000, 500}, true);
    };
    // Two generations are packed into one definition: the first monster leaves a protector when it
    // dies, and the protector leaves a plain 2002, which is the one that remains after the second
    // sweep.
    add(R"({"spawns_monster_on_death": {"monster_id": 2002, "properties": {
        "protects_other_monsters": {"amount": 50}, "spawns_monster_on_death": {"monster_id": 2002}}}})");
    GetArea().KillAllMonsters(); // now the protector comes
    GetArea().KillAllMonsters(); // and leaves one behind
    EXPECT_EQ(GetArea().ActiveMonsters().size(), 1u);
    // Four new monsters can get the objects of those killed before; a damage factor other than 1
    // would be protection carried over.
    for (int i = 0; i < 4; ++i)
        add("{}"); // the pool lends the dead again
    for (const Monster* monster : GetArea().ActiveMonsters())
        EXPECT_EQ(monster->GetTakeDamageMod(), Quad(1));
}

TEST_F(MonsterSpecials, ProtectTheMonstersThatAreNamed)
{
    // The fixture's monster is a 2001. Without the list the protection holds for it; with the list
    // its id has to be there, so an empty list leaves it out, which differs from a missing one.
    for (const auto& [named, isProtected] : {std::pair("", true), {R"(, "affects_monsters_by_id": [2001])", true},
             {R"(, "affects_monsters_by_id": [2002])", false}, {R"(, "affects_monsters_by_id": [])", false}}) {
        const base::Json added
            = *base::Json::Parse(base::Concat(R"({"protects_other_monsters": {"amount": 50)", named, "}}"));
        Monster* const protector = GetArea().ActivateMonster(
            GetArea().GetAreaLevel()->CreateMonsterDef(2002, added), nullptr, {1000, 500}, true);
        EXPECT_EQ(
            monster->EffectKeys().HasEffect("reduce_monster_damage"_sym, ParentMode::DontIncludeParents), isProtected)
            << named;
        GetArea().DeactivateMonster(*protector, {.CheckNewSpawns = false});
    }
}

// After a new look, the next monster that is made of this one still comes out of its poses.
TEST_F(MonsterSpecials, LeaveNoTransformationBehind)
{
    const base::Ref<Effect> effect = base::New<Effect>(Party().Controller(), monster.Get(),
        EffectDef::GetEffectDefFromString("transform_monster_sequence,0,20002"), monster.Get());
    effect->CheckRequirementsAndApply();
    // Long enough for the change to finish; AllowStun is off while it runs.
    Run(3);
    EXPECT_TRUE(monster->Def().AllowStun);
    effect->UnApplyDestroy();

    const Monster* const before = monster.Get();
    GetArea().DeactivateMonster(*monster, {.CheckNewSpawns = false});
    Monster* const next
        = GetArea().ActivateMonster(GetArea().GetAreaLevel()->CreateMonsterDef(2001), nullptr, {1200, 500}, true);
    // The pool has to hand out the same object, or the rest would prove nothing about what the
    // former monster left behind.
    ASSERT_EQ(next, before);
    next->DoneTransitioning();
    next->SetAnimation("attack"_sym);
    struct Counter : base::Object {
        int poses = 0;
        void Count() { ++poses; }
    } counter;
    next->OnSequenceChanged.Add(base::Bind<&Counter::Count>(&counter));
    // Reported by hand as the end of the attack pose; the monster has to answer with one change of
    // sequence.
    next->MonsterGraphic().AnimationCompleted(next->MonsterGraphic());
    EXPECT_EQ(counter.poses, 1);
}

// The others of its kind have the same definition.
TEST_F(MonsterSpecials, LeaveNobodyUnstunnableWhenTheyLeaveWhileTheyTransform)
{
    const base::Ref<MonsterDef> def = &monster->Def();
    const base::Ref<Effect> effect = base::New<Effect>(Party().Controller(), monster.Get(),
        EffectDef::GetEffectDefFromString("transform_monster_sequence,0,20002"), monster.Get());
    effect->CheckRequirementsAndApply();
    // No time passes between applying and ending, so the transformation is still going and the
    // definition, shared by others, still forbids stuns. The departure has to restore it.
    effect->UnApplyDestroy();
    EXPECT_FALSE(def->AllowStun);
    GetArea().DeactivateMonster(*monster, {.CheckNewSpawns = false});
    Run(0.1);
    EXPECT_TRUE(def->AllowStun && def->HitStuns);
}

TEST_F(MonsterSpecials, FreeTheSlotOfAHeroWhoWasMoved)
{
    const auto handler
        = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().GetNewHandler("crown_of_madness"_sym);
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();
    handler->Setup(*Party().Controller(), *monster, &hero);
    handler->ActivateRanged({}, *base::New<Projectile>());
    Run(1);
    EXPECT_FALSE(slot.Targetable);
    // Empties the slot while the attack still holds it; the handler has to free a slot whose hero
    // is gone.
    slot.Init(nullptr);
    Run(5);
    EXPECT_TRUE(slot.Targetable);
    EXPECT_EQ(slot.HeroGraphic().Position(), slot.HeroGraphic().DefaultPosition);
}

TEST_F(MonsterSpecials, TurnAHeroBackWithTheLastPolymorph)
{
    Hero& hero = GetHero(1001);
    const std::int32_t usual = hero.HeroGraphic();
    auto& types = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance();
    const auto first = types.GetNewHandler("polymorph_hero"_sym), second = types.GetNewHandler("polymorph_hero"_sym);
    const auto start = [&](MonsterSpecialAttackHandler& attack, const char* details) {
        attack.Setup(*Party().Controller(), *monster, &hero);
        attack.ActivateRanged(*base::Json::Parse(details), *base::New<Projectile>());
    };
    start(*first, R"({"polymorph_graphic_id": 20002, "polymorph_duration": 2})");
    start(*second, R"({"polymorph_graphic_id": 20003, "polymorph_duration": 3})");
    // At 2.5 seconds the first has ended and the second, with 3, runs on: its look must stay, and
    // the usual one return after it.
    Run(2.5);
    EXPECT_EQ(hero.HeroGraphic(), 20003);
    Run(1);
    EXPECT_EQ(hero.HeroGraphic(), usual);
}

TEST_F(MonsterSpecials, LiftNobodyWhoIsInTheAir)
{
    FormationSlot& slot = *GetHero(1001).Slot();
    auto& types = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance();
    const auto first = types.GetNewHandler("lift_valdrun"_sym), second = types.GetNewHandler("lift_valdrun"_sym);
    const auto start = [&](MonsterSpecialAttackHandler& attack, const char* details) {
        attack.Setup(*Party().Controller(), *monster, &GetHero(1001));
        attack.ActivateMelee(*base::Json::Parse(details));
    };
    start(*first, R"({"lift_time": 0.1, "bob_time": 0.5, "drop_time": 0.1})");
    start(*second, R"({"bob_time": 5})");
    // The first lift lasts 0.1 + 0.5 + 0.1 = 0.7 seconds. Had the second one begun, there would be
    // two attackers now, and its bob of 5 seconds would still hold the slot after one.
    EXPECT_EQ(slot.NumAttackers(), 1);
    Run(1);
    EXPECT_EQ(slot.NumAttackers(), 0);
    EXPECT_FALSE(slot.HeroAlphaLocked());
}

TEST_F(MonsterSpecials, SwallowForATime)
{
    const auto handler = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().GetNewHandler("swallow"_sym);
    Hero& hero = GetHero(1001);
    FormationSlot& slot = *hero.Slot();
    handler->Setup(*Party().Controller(), *monster, &hero);
    EXPECT_TRUE(handler->ActivateMelee(*base::Json::Parse(R"({"swallow_time": 4.7})")));
    EXPECT_TRUE(slot.Open());
    Run(4.5);
    // Paused time doesn't count. With it 5.5 seconds would have passed and the hero would be back
    // already; as it is, 4.5 + 0.5 go just beyond 4.7.
    Party().Controller()->Pause();
    Run(1);
    Party().Controller()->Resume();
    EXPECT_TRUE(slot.Open());
    Run(0.5);
    EXPECT_EQ(slot.GetHero(), &hero);
}

// The first swallow ends first, so the second one must not bring back the pose that it has found.
TEST_F(MonsterSpecials, LookAsBeforeAfterTwoSwallows)
{
    const std::int32_t idle = monster->AnimationFrames().Idle();
    std::vector<base::Ref<MonsterSpecialAttackHandler>> handlers;
    // Both swallows put pose 9 over the idle one. After 2 seconds the first, with 1, is over and 9
    // must stay for the second; after 4 both are over.
    for (const auto& [hero, seconds] : {std::pair(1001, 1), std::pair(1002, 3)}) {
        handlers.push_back(MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().GetNewHandler("swallow"_sym));
        handlers.back()->Setup(*Party().Controller(), *monster, &GetHero(hero));
        handlers.back()->ActivateMelee(*base::Json::Parse(base::Concat(
            R"({"multiple_swallows": true, "swallow_time": )", seconds, R"(, "sequence_overwrites": {"idle": 9}})")));
    }
    Run(2);
    EXPECT_EQ(monster->AnimationFrames().Idle(), 9);
    Run(2);
    EXPECT_EQ(monster->AnimationFrames().Idle(), idle);
}

TEST_F(MonsterSpecials, ASeaHagStunsThenKillsButNeverStunsTheDead)
{
    Define(R"({"effect_defines": [{"id": 359, "effect_keys": [{"effect_string": "disable_hero_properties"}]}]})");
    // The battle has begun in the fixture's constructor, so a definition added now has to be
    // loaded explicitly.
    LoadDefinitions({"effect_defines"_sym});
    const auto hag = MonsterSpecialTypes<MonsterSpecialAbilityHandler>::Instance().GetNewHandler("sea_hag"_sym);
    hag->Setup(*Party().Controller(), *monster);
    hag->Activate({});
    Hero &first = GetHero(1001), &second = GetHero(1002);
    const auto hit = [this](Hero& hero) {
        AttackDef& attack = *OstvarsGameDataSet::Instance().GetAttackDefByID(3001);
        Party().GetActiveCampaignData().EventDispatcher().FireHeroAttacked(hero, *monster, attack, {});
    };
    const auto stunned = [](Hero& hero) { return hero.CheckHasEffect("disable_hero_properties"_sym, true); };

    hit(first);
    EXPECT_TRUE(stunned(first));
    hit(second);
    EXPECT_TRUE(stunned(second) && !stunned(first)) << "only one at a time";
    hit(second);
    EXPECT_FALSE(second.Alive() || stunned(second));

    // A dead hero who is hit again must not be stunned, or the stun would show once he is
    // restored.
    first.KillHero(false);
    hit(first); // the hit that has killed
    first.RestoreHealth(false);
    EXPECT_TRUE(first.Alive() && !stunned(first));
    hag->Deactivate();
}
