// Flights from launch to landing, without the damage that their attacks would deal.
#include "base/singleton.h"
#include "base/text.h"
#include "engine/core/spline_path.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/sprite_sequence_def.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/drawable_path.h"
#include "game/visuals/effects/segmented_line.h"
#include "game/visuals/projectiles/lines/beam_spline_lines.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/visuals/projectiles/projectile_table.h"
#include "tests/support/battle/battle_runner.h"
#include "tests/support/battle/call_monster.h"
#include "tests/support/stored_text.h"

#include <gtest/gtest.h>

using namespace game;

namespace
{

// A party, and a monster that stays where it is.
class Flights : public BattleRunner
{
public:
    explicit Flights(bool blind = false)
    {
        // The ids from 90020 on are attacks and effects for single tests below. Their numbers,
        // such as the limit of 3 jumps or the -0.25 for each link of a chain, are what those tests
        // calculate with.
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "effect_defines": [{"id": 608, "effect_keys": [{"effect_string": "increase_monster_damage_tekvar,100"}]},
                {"id": 1205, "effect_keys": [{"effect_string": "global_dps_multiplier_mult,100"}]},
                {"id": 713, "effect_keys": [{"effect_string": "monster_speed_reduce,50"}]},
                {"id": 90026, "effect_keys": [{"effect_string": "volsarin_stacking_damage_buff,100"}]},
                {"id": 90027, "effect_keys": [{"effect_string": "buff_volsarin_chance_same_orb,200"}]},
                {"id": 90025, "effect_keys": [{"effect_string": "dakkel_daggers", "ricochet_chance": 100, "limit": 3},
                    {"effect_string": "hero_dps_multiplier_mult,0", "manual_stacking": true, "stacks_on_trigger": "never"}]}],
            "attack_defines": [
            {"id": 90020, "num_targets": 1, "cooldown": 100, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "wall", "shoot_frame": 5, "projectile_details": {"area_targets": ["area_center"],
                    "area_rect": {"width": 50, "height": 100}, "wall_time": 5, "damage_on_enter": true,
                    "stun_time_on_enter": 1, "graphic_loop_start": 2, "graphic_loop_end": 5}}]},
            {"id": 90023, "num_targets": 1, "cooldown": 100, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "dakkel_dagger", "shoot_frame": 5}]},
            {"id": 90024, "num_targets": 1, "cooldown": 100, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "vassilora_dagger", "shoot_frame": 5}]},
            {"id": 90028, "num_targets": 1, "cooldown": 1, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "random_chromatic_orb", "shoot_frame": 5}]},
            {"id": 90022, "num_targets": 1, "cooldown": 100, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "chain_lightning", "shoot_frame": 5, "projectile_details": {"chain_targets": 5,
                    "chain_dmg_mod": -0.25, "max_chain_distance": 300}}]},
            {"id": 90021, "num_targets": 1, "cooldown": 100, "tags": ["ultimate"], "animations": [{"type": "ranged_attack",
                "projectile": "wall_of_stone_skeletons", "shoot_frame": 5}]}]})");
        UseLongFigures();
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}, .watched = true, .blind = blind});
        // The heroes' own attacks would hurt the monster in between and spoil the figures, so only
        // what a test fires counts.
        GetHero(1001).PauseAttacks(AttacksPausedFlags::Base);
        GetHero(1002).PauseAttacks(AttacksPausedFlags::Base);
        // Shots from Fire start at x = 300 on the same height, so they have 700 to go.
        monster = Call({1000, 500}, 100, true);
    }

    Ref<Monster> Call(Vector2 place, double health, bool stays = false)
    {
        return &CallMonster(Party(), {.Health = health, .At = place, .Stands = stays});
    }

    // Always hero 1001. Two seconds have already passed when this returns, so the times that tests
    // run afterwards come on top of them.
    void UseUltimate(std::int32_t attack)
    {
        Hero& hero = GetHero(1001);
        hero.SetNewUltimateAttack(attack, false);
        hero.SetUltimateAttackReady();
        Run(2);
    }

    // Runs until it has landed. Each hit is a share, with "?" if it is only counted and "!" if it uses up the token.
    std::string Fire(
        Symbol name, IEffectSource& source, Target& target, std::string_view details = "{}", double step = 0.05)
    {
        std::string hits;
        bool landed = false;
        // Only the sum is cleared for each flight. The hit callback stays set until a test
        // replaces it.
        dealt = 0;
        ProjectileManager::Instance().FireProjectile(*Party().Controller(), name, {300, 500},
            Party().Controller()->GameScreen().CharacterLayer(), target,
            {.Source = &source,
                .Details = *Json::Parse(details),
                .DamageCallback = Bind(monster,
                    [&](Target&, float share, Projectile&, bool dequeue, ProjectileDamageType type) {
                        // Four even hits of which the last uses up the token read "0.25 0.25 0.25
                        // 0.25!".
                        hits += base::Concat(hits.empty() ? "" : " ", share,
                            type == ProjectileDamageType::Real ? "" : "?", dequeue ? "!" : "");
                        dealt += type == ProjectileDamageType::Real ? share : 0;
                        // Called after the hit is noted, so a test can kill or move the target in
                        // the middle of a flight and the text still holds this hit.
                        hit();
                    }),
                .AOETargetCallback = Bind(monster,
                    [](Target& struck, Projectile&) {
                        // Area damage is narrowed to the struck target itself, and to nobody if
                        // that isn't a monster.
                        MonsterTarget* const one = dynamic_cast<MonsterTarget*>(&struck);
                        return one ? std::vector{one} : std::vector<MonsterTarget*>();
                    }),
                .OnComplete = Bind(monster, [&] { landed = true; })});
        // At the usual step of 0.05 this allows 10 seconds of game time. At 1/60 it is only about
        // 3.3.
        for (int passes = 0; !landed && passes < 200; ++passes)
            Run(step, step);
        EXPECT_TRUE(landed) << name.Text();
        return hits;
    }

    Ref<Monster> monster;
    // Runs at each hit of a flight, whether the damage is real or only counted.
    Callback<void()> hit;
    float dealt = 0; // share of the damage in the last flight
};

// Each in a world of its own: a long run would wait for a server that isn't there.
std::string AllFlights(bool blind)
{
    std::vector<std::string> names;
    for (const auto& [name, make] : ProjectileTable::All())
        names.emplace_back(name.Text());
    // The stored text needs a fixed order, whatever order the table has.
    std::ranges::sort(names);
    std::string log;
    // The inner braces end the world before the singletons are dropped below. The other way round,
    // its destructor would run without them.
    for (const std::string& name : names) {
        {
            Flights world(blind);
            const auto fly
                = [&] { return world.Fire(Symbol(name), world.GetHero(1001), world.monster->TargetReference()); };
            const std::string hits = fly();
            // Taken after the first flight, so the time in the log is that of the second, which
            // must hit just like the first.
            const double start = world.Now();
            EXPECT_EQ(fly(), hits) << name << " is used again";
            // Hits are separated by one space, so "1 1!" has one space and counts as 2. An empty
            // text would give 1 and is therefore handled first.
            const auto count = hits.empty() ? 0 : std::ranges::count(hits, ' ') + 1;
            log += base::Concat(
                name, ": ", std::round((world.Now() - start) * 100) / 100, " s, ", count, " hits, ", world.dealt, "\n");
        }
        // The next projectile must not find anything that this one has left in shared objects.
        base::AnySingleton::DropAll();
        base::Object::Sweep();
    }
    return log;
}

}

TEST(Flight, FlyAlikeWhoeverSeesThem)
{
    // The run that is seen serves as the measure for the blind one first, and then is compared
    // with the stored text itself.
    const std::string seen = AllFlights(false);
    EXPECT_EQ(AllFlights(true), seen);
    ExpectStored(seen, "flights");
}

TEST(Flight, StreamsSpendTheHealthOfTheirTargetEvenly)
{
    Flights world;
    // Four loops make four hits, with shares that add up to 1.
    constexpr std::string_view ray = R"({"damage_loops": 4, "beam_time": 0.4})";
    MonsterTarget& target = world.monster->TargetReference();
    const auto fire = [&](Quad damage) {
        // The damage has to be queued before the shot, as the stream divides it by what the token
        // and the target's health say. It is released after landing, so the next call begins with
        // nothing queued.
        const Ref<QueuedDamageToken> token = target.QueueDamage(damage, 1, nullptr, std::nullopt, nullptr);
        const std::string hits = world.Fire("generic_ray"_sym, world.GetHero(1001), target, ray);
        target.UnqueueDamage(token);
        return hits;
    };
    // 50 damage doesn't exceed the health of 100, so each hit gets a plain quarter.
    EXPECT_EQ(fire(50), "0.25 0.25 0.25 0.25!");
    // Half of 200 already kills. That half is spread over the four hits, 0.125 each, and the last
    // adds the spare half: 0.125 + 0.5 = 0.625.
    EXPECT_EQ(fire(200), "0.125 0.125 0.125 0.625!");
    // Fired by a monster and without queued damage there is nothing to divide, so the quarters
    // stay even.
    EXPECT_EQ(world.Fire("generic_ray"_sym, *world.monster, target, ray), "0.25 0.25 0.25 0.25!");
    // The monster dies at the second hit. By then 0.25 is dealt, and the remaining 0.75 comes as
    // one hit that is only counted.
    int left = 2;
    world.hit = Bind(world.monster, [&] {
        if (--left == 0)
            world.monster->Killed({});
    });
    EXPECT_EQ(fire(200), "0.125 0.125 0.75?") << "the rest only counts";
}

TEST(Flight, MonstersDrainLifeUnlessTheHeroResists)
{
    Flights world;
    const Ref<Target> hero = New<CharacterTarget>(world.GetHero(1001).Slot()->HeroGraphic());
    // Healing can only show on a wounded monster: 50 of 100 are left, and 10 percent of the full
    // 100 makes 60.
    world.monster->DamageMonster(50, MonsterDamageCategory::Other, nullptr);
    EXPECT_EQ(world.Fire("monster_life_drain"_sym, *world.monster, *hero, R"({"heal_percent": 10})"), "1!");
    EXPECT_EQ(world.monster->Health(), 60);
    EXPECT_EQ(world.Fire("monster_life_drain"_sym, *world.monster, *hero, R"({"heal_amount": 5})"), "1!");
    EXPECT_EQ(world.monster->Health(), 65);
    EXPECT_EQ(world.Fire("monster_life_drain"_sym, *world.monster, *hero), "1!");
    EXPECT_EQ(world.monster->Health(), 65) << "it keeps nothing of its last flight";
    // With a chance of 100 the hero surely resists. Then there is neither a hit nor any healing.
    constexpr std::string_view resisted = R"({"heal_percent": 10, "save_throw": {"base_chance": 100}})";
    EXPECT_EQ(world.Fire("monster_life_drain"_sym, *world.monster, *hero, resisted), "");
    EXPECT_EQ(world.monster->Health(), 65);
}

TEST(Flight, LightningMarksConstructsOnce)
{
    Flights world;
    const auto marks = [&] {
        world.Fire("tekvar_lightning_bolt"_sym, world.GetHero(1001), world.monster->TargetReference());
        return world.monster->EffectKeys()
            .GetEffectsByKey("increase_monster_damage_tekvar"_sym, ParentMode::DontIncludeParents)
            .Count();
    };
    // Without the tag the bolt leaves no mark. With it the first bolt adds one, and the second
    // must not add another.
    EXPECT_EQ(marks(), 0u);
    world.monster->Def().AddDynamicTag("construct"_sym, *world.monster);
    EXPECT_EQ(marks(), 1u);
    EXPECT_EQ(marks(), 1u);
}

TEST(Flight, GraspsStunBeforeTheyHurt)
{
    Flights world;
    bool stunned = false;
    // The stun is read at the moment of the hit, not after the flight, since the order of the two
    // is what matters.
    world.hit = Bind(world.monster, [&] { stunned = world.monster->Stunned(); });
    const auto grasp = [&](std::string_view details) {
        world.Fire("shocking_grasp"_sym, world.GetHero(1001), world.monster->TargetReference(), details);
        return stunned;
    };
    EXPECT_TRUE(grasp(R"({"shock_length": 1.5})"));
    // The first stun has to wear off, or it could pass for that of the second grasp.
    world.Run(2);
    // A stun of 0.5 is already over when the damage comes.
    EXPECT_FALSE(grasp(R"({"shock_length": 0.5})"));
}

TEST(Flight, BlightWithersPlants)
{
    Flights world;
    MonsterDef& def = world.monster->Def();
    const auto blight = [&] { return world.Fire("blight"_sym, world.GetHero(1001), world.monster->TargetReference()); };
    EXPECT_EQ(blight(), "1!");
    def.AddDynamicTag("plant"_sym, *world.monster);
    // The share itself grows fourfold, it is still a single hit.
    EXPECT_EQ(blight(), "4!");
    // The monster is now both plant and undead, and undead wins: the hit comes but carries no
    // damage.
    def.AddDynamicTag("undead"_sym, *world.monster);
    EXPECT_EQ(blight(), "0!");
}

TEST(Flight, BreathsPoisonByDexterity)
{
    Flights world;
    // The scores lie on either side of the limit of 12 used below, so 11 falls under a chance of 0
    // and 12 under one of 100. Nothing is left to luck.
    world.Define(R"({"hero_defines": [
        {"id": 1001, "character_sheet_details": {"ability_scores": {"dex": 11}}},
        {"id": 1002, "character_sheet_details": {"ability_scores": {"dex": 12}}}]})");
    // The world has already begun, so the new definitions are loaded anew for the heroes that are
    // there.
    world.LoadDefinitions();
    const Hero& first = world.GetHero(1001);
    const Hero& second = world.GetHero(1002);
    const Quad usual = first.BaseAttackDPS();
    const auto breathe = [&](std::string_view poison) {
        world.Fire("skrevorm_poison_breath"_sym, *world.monster, world.monster->TargetReference(),
            base::Concat(R"({"dexterities": [0, 12], "chances": [0, 100], "apply_effect": {"effect_string": ")", poison,
                "\"}}"));
    };
    breathe("hero_dps_multiplier_mult,100");
    EXPECT_EQ(first.BaseAttackDPS(), usual);
    // A multiplier of 100 percent comes on top of the usual damage, hence twice as much.
    EXPECT_EQ(second.BaseAttackDPS(), 2 * usual);
    // The first poison still runs and is part of this count, so the comparison sees only what the
    // second leaves.
    const std::int32_t running = Effect::NumActiveEffects();
    breathe("damage_target_percent,10");
    EXPECT_EQ(Effect::NumActiveEffects(), running) << "what acts once leaves nothing behind";
}

TEST(Flight, OnlyWhatFliesShowsTheSkinsGraphic)
{
    Flights world;
    constexpr std::int32_t ofSkin = 225;
    world.Define(base::Concat(
        R"({"hero_skin_defines": [{"id": 1, "hero_id": 1001, "details": {"simple_projectile_graphic_id": )", ofSkin,
        "}}]}"));
    // The skin can only be worn once its definition is loaded.
    world.LoadDefinitions();
    world.GetHero(1001).SetSkinID(1);
    const auto shows = [&](Symbol name, std::int32_t hero) {
        const Ref<Projectile> shot = &ProjectileManager::Instance().FireProjectile(*world.Party().Controller(), name,
            {300, 500}, world.Party().Controller()->GameScreen().CharacterLayer(), world.monster->TargetReference(),
            {.Source = &world.GetHero(hero)});
        // Looked up right after the launch, while the shot still has its children.
        const bool shown = std::ranges::any_of(
            shot->GetAllChildren(), [&](const engine::Drawable* node) { return node->GraphicID() == ofSkin; });
        // Lets the shot end before the next one is fired.
        world.Run(6, 0.05);
        return shown;
    };
    EXPECT_TRUE(shows("song_of_pain"_sym, 1001));
    EXPECT_FALSE(shows("song_of_pain"_sym, 1002)) << "who wears no skin";
    for (const Symbol name : {"ice_storm"_sym, "fire_breath_simple"_sym, "charm"_sym, "scarf_whip"_sym})
        EXPECT_FALSE(shows(name, 1001)) << name.Text();
}

TEST(Flight, LightningForksToOtherHeroes)
{
    Flights world;
    const Ref<Target> hero = New<CharacterTarget>(world.GetHero(1001).Slot()->HeroGraphic());
    EXPECT_EQ(world.Fire("chain_lightning"_sym, *world.monster, *hero), "1!");
    // Five targets are allowed, but there are only two heroes and each is struck once.
    EXPECT_EQ(world.Fire("chain_lightning"_sym, *world.monster, *hero, R"({"chain_targets": 5})"), "1! 1!");
    EXPECT_EQ(world.Fire("chain_lightning"_sym, *world.monster, *hero, R"({"damage_all_valdruns": true})"), "1! 1!");
}

TEST(Flight, LightningJumpsUntilNobodyIsLeft)
{
    Flights world;
    // The fixture's monster stands where the first of the new ones will, and would take a link of
    // the chain.
    world.monster->KillMonster({.ForceKillNow = true});
    std::vector<Ref<Monster>> monsters;
    // The first three are 100 apart. The last is 400 from its nearest neighbor, beyond the
    // greatest distance of 300.
    for (const Vector2 place : {Vector2{1000, 500}, {1100, 500}, {1200, 500}, {1200, 900}})
        monsters.push_back(world.Call(place, 1e9, true));
    // With a health of 1e9 nobody dies, so the whole damage can be read from the health.
    world.UseUltimate(90022);
    world.Run(3);
    const auto lost = [&](std::size_t i) { return double(monsters[i]->MaxHealth() - monsters[i]->Health()); };
    EXPECT_GT(lost(0), 0);
    EXPECT_NEAR(lost(1) / lost(0), 0.75, 0.01);
    // The loss is taken from the first damage at each jump: 1, 0.75, 0.5. Multiplying would give
    // 0.5625, which the tolerance of 0.01 rules out.
    EXPECT_NEAR(lost(2) / lost(0), 0.5, 0.01);
    EXPECT_EQ(lost(3), 0) << "too far away";
}

TEST(Flight, DaggersJumpAsOftenAsTheirHeroCan)
{
    Flights world;
    Hero& hero = world.GetHero(1001);
    const Ref<Effect> ability
        = New<Effect>(world.Party().Controller(), &hero, OstvarsGameDataSet::Instance().GetEffectDefByID(90025), &hero);
    // The ability must be in force before the dagger is thrown, as the jumps come from it.
    ability->CheckRequirementsAndApply();
    world.monster->KillMonster({.ForceKillNow = true});
    const Ref<Monster> monster = world.Call({1000, 500}, 1e9, true);
    world.UseUltimate(90023);
    const Quad damage = hero.AttackDamage(*hero.OwnAttack(90023));
    world.Run(2);
    // A chance of 100 uses the limit of 3 fully: the throw and three jumps make 4 hits, all on the
    // only monster there is.
    EXPECT_EQ(monster->MaxHealth() - monster->Health(), 4 * damage);
    ability->UnApplyDestroy();
}

TEST(Flight, DaggersStayInTheirMonster)
{
    Flights world;
    world.monster->KillMonster({.ForceKillNow = true});
    const Ref<Monster> monster = world.Call({1000, 500}, 1e9, true);
    // Definition 713 supplies this key, so it tells whether the dagger still acts on the monster.
    const auto isWeak
        = [&] { return monster->EffectKeys().HasEffect("monster_speed_reduce"_sym, ParentMode::DontIncludeParents); };
    world.UseUltimate(90024);
    world.Run(2);
    EXPECT_LT(monster->Health(), 1e9);
    EXPECT_TRUE(isWeak());
    // Long enough for the slowing to run out by itself.
    world.Run(10);
    EXPECT_FALSE(isWeak());
}

TEST(Flight, AnArrowCompletesWithItsSecond)
{
    Flights world;
    const auto fire = [&](std::string_view details) {
        return world.Fire("shirvain_arrow"_sym, world.GetHero(1001), world.monster->TargetReference(), details);
    };
    EXPECT_EQ(fire("{}"), "1!");
    // Fire stops at OnComplete, so the second hit is in the text only if the arrow waits for it
    // before it completes.
    EXPECT_EQ(fire(R"({"delay_frames": 10})"), "1! 1!");
}

TEST(Flight, LoopsHitEachMonsterOnce)
{
    Flights world;
    // One stands close to the target and one 400 below it. Two hits are expected, so the far one
    // is spared.
    const Ref<Monster> near = world.Call({900, 450}, 100, true), distant = world.Call({900, 900}, 100, true);
    // A step of 0.2 moves the projectile four times as far at once. It may neither skip a monster
    // nor strike one twice.
    for (const double step : {0.05, 0.2}) // the latter in a catch-up
        EXPECT_EQ(
            world.Fire("vessik_ult"_sym, world.GetHero(1001), world.monster->TargetReference(), "{}", step), "1! 1!");
}

TEST(Flight, FiveBeamsHurtAllHeroesAndTheirMonster)
{
    Flights world;
    Hero& first = world.GetHero(1001);
    Hero& second = world.GetHero(1002);
    const Ref<Target> hero = New<CharacterTarget>(first.Slot()->HeroGraphic());
    // The shot is aimed at the first hero only, yet both must lose about half of their health, and
    // the monster that casts it dies.
    world.Fire("zhavarr_special"_sym, *world.monster, *hero, R"({"percent_of_max_hp_damage": 50})");
    EXPECT_LT(first.Health(), first.MaxHealth() * 0.6);
    EXPECT_LT(second.Health(), second.MaxHealth() * 0.6);
    EXPECT_TRUE(first.Alive() && second.Alive());
    EXPECT_FALSE(world.monster->IsAlive());
}

TEST(Flight, ADashHitsOnce)
{
    Flights world;
    // A plain target without hero or monster, so the test alone decides where it is.
    const Ref<Target> aim = New<Target>(Vector2{1000, 500});
    world.hit = Bind(aim, [&] { aim->SetPosition({1200, 500}); }); // the blow pushes it in front again
    EXPECT_EQ(world.Fire("dobrek_unchained"_sym, world.GetHero(1001), *aim), "1!");
    // So far away that the dash ends before it. The blow still has to come, or the damage would be
    // lost.
    aim->SetPosition({1800, 500});
    EXPECT_EQ(world.Fire("dobrek_unchained"_sym, world.GetHero(1001), *aim), "1!") << "also what it doesn't reach";
}

TEST(Flight, MonstersTakeNoClipsToTheirNextLife)
{
    Flights world;
    // Counted before the flight, as the measure for the monster when it returns.
    const std::int32_t nodes = world.monster->NumChildren();
    // Dying at the hit is the hard case, because the clips of the attack still hang on the monster
    // then.
    world.hit = Bind(world.monster, [&] { world.monster->KillMonster({.ForceKillNow = true}); });
    world.Fire("circle_of_death"_sym, world.GetHero(1001), world.monster->TargetReference());
    const Ref<Monster> next = world.Call({1000, 500}, 100, true);
    // The dead monster's object is used again for the next one, so whatever stayed on it would
    // show there.
    EXPECT_EQ(next, world.monster);
    EXPECT_EQ(next->NumChildren(), nodes);
}

TEST(Flight, BurstsOfASingleFrameLeave)
{
    Flights world;
    engine::GraphicDef& burst = *engine::GraphicFactory::Instance().GetGraphicDefByName("Effect_FlameStrike_Impact");
    // The usual pictures are replaced by a sequence of one frame, so there is no change of frames
    // from which the end could be told.
    burst.Sequences = {New<engine::SpriteSequenceDef>()};
    burst.Sequences.front()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
    const engine::Drawable& layer = world.Party().Controller()->GameScreen().CharacterLayer();
    // The layer must have as many children after the flight as before it.
    const std::int32_t nodes = layer.NumChildren();
    ProjectileManager::Instance().FireProjectile(*world.Party().Controller(), "flame_strike"_sym, {300, 500},
        world.Party().Controller()->GameScreen().CharacterLayer(), world.monster->TargetReference(),
        {.Source = &world.GetHero(1001)});
    world.Run(8, 1 / 60.); // at a lower rate it would end
    EXPECT_EQ(layer.NumChildren(), nodes);
}

TEST(Flight, ImpactsOfASingleFrameComeAndGo)
{
    Flights world;
    constexpr std::int32_t impact = 755; // of the knife
    const auto graphic = New<engine::GraphicDef>();
    graphic->ID = impact;
    graphic->SetName("Impact");
    graphic->Sequences = {New<engine::SpriteSequenceDef>()};
    graphic->Sequences.front()->AddFrame(-1, {}, {0, 1, 1, 1}, {0, 0, 1, 1}, 1);
    graphic->SetLoaded();
    // Puts the graphic of a single frame in place before the knife asks for its id.
    engine::GraphicFactory::Instance().AddGraphicDef(graphic);
    const auto shown = [&] {
        return std::ranges::count(world.Party().Controller()->GameScreen().CharacterLayer().GetAllChildren(), impact,
            &engine::Drawable::GraphicID);
    };
    // Fire returns in the pass in which the knife lands, which is just when the impact shows. The
    // small step keeps it from being over already.
    world.Fire("knife"_sym, world.GetHero(1001), world.monster->TargetReference(), "{}", 1 / 60.);
    EXPECT_EQ(shown(), 1);
    world.Run(0.1, 1 / 60.);
    EXPECT_EQ(shown(), 0);
}

TEST(Flight, StreaksAndBeamsLeadToTheTarget)
{
    // The target stands at x = 1000, so each shot is tried from its left and from its right.
    for (const Symbol name : {"bullet"_sym, "light_beam"_sym})
        for (const float from : {300.f, 1500.f}) {
            {
                Flights world;
                engine::Drawable& layer = world.Party().Controller()->GameScreen().CharacterLayer();
                const Projectile& shot = ProjectileManager::Instance().FireProjectile(*world.Party().Controller(), name,
                    {from, 500}, layer, world.monster->TargetReference(), {.Source = &world.GetHero(1001)});
                // Short enough that the lines still show when they are examined.
                world.Run(0.15, 0.05);
                EXPECT_GT(shot.Z(), world.monster->Z()) << name.Text() << ": figures don't hide it";
                // ScreenBounds is in global coordinates, so the start has to be brought there too.
                const Vector2 start = layer.LocalToGlobal({from, 500});
                int lines = 0;
                for (const engine::Drawable* node : layer.GetAllChildren())
                    if (dynamic_cast<const BlurLine*>(node)) {
                        ++lines;
                        const Rect place = node->ScreenBounds();
                        // From 300 the line must lie to the right of its start, from 1500 to the
                        // left.
                        EXPECT_EQ(place.Center().x > start.x, from < 1000) << name.Text() << from;
                        EXPECT_LT(place.Bottom(), start.y + 20) << name.Text() << from << ": the target is higher";
                    }
                // Without this the test would pass when no line is found at all.
                EXPECT_GT(lines, 0);
            }
            base::AnySingleton::DropAll();
            base::Object::Sweep();
        }
}

// A single shot at the whole party aims at its middle, not at the hero it was made for.
TEST(Flight, TheTargetStaysWhereTheAttackHasPutIt)
{
    Flights world;
    const Ref<Target> hero = New<CharacterTarget>(world.GetHero(1001).Slot()->HeroGraphic());
    // Away from the hero's own place, so a shot that puts the target back to the hero would be
    // noticed.
    hero->SetPosition({150, 650});
    for (const Symbol name : {"arrow"_sym, "charm"_sym}) {
        EXPECT_EQ(world.Fire(name, *world.monster, *hero), "1!");
        EXPECT_EQ(hero->Position(), (Vector2{150, 650})) << name.Text();
    }
}

TEST(Flight, OrbsOfOneColorDoMoreDamageEach)
{
    Flights world;
    Hero& hero = world.GetHero(1001);
    const auto apply = [&](std::int32_t id) {
        const Ref<Effect> effect = New<Effect>(
            world.Party().Controller(), &hero, OstvarsGameDataSet::Instance().GetEffectDefByID(id), &hero);
        effect->SetOwner(&hero);
        effect->CheckRequirementsAndApply();
        return effect;
    };
    // The second effect raises the chance of the same orb by so much that the streak isn't broken
    // by another color.
    const Ref<Effect> streak = apply(90026), luck = apply(90027);
    world.monster->KillMonster({.ForceKillNow = true});
    const Ref<Monster> monster = world.Call({1000, 500}, 1e9, true);
    // Turns the event into a failure: while orbs are added, the hero's overlays may grow but not
    // be announced as changed.
    struct Glow : base::Object {
        void BeginsAnew() { ADD_FAILURE() << "a glow begins anew"; }
    } glow;
    hero.OnEffectOverlayChanged.Add(Bind<&Glow::BeginsAnew>(&glow));
    for (int orbs = 0; orbs < 3; ++orbs) {
        world.UseUltimate(90028);
        world.Run(3);
        // The first orb begins a streak and counts 0, then each of the same color adds one. The
        // overlays count the first as well, so they are one ahead.
        EXPECT_EQ(streak->Count(), orbs);
        EXPECT_EQ(hero.OverlayGraphics().size(), std::size_t(orbs + 1));
    }
    for (const Ref<Effect>& effect : {streak, luck})
        effect->UnApplyDestroy();
}

TEST(Flight, HooksCatchWhoStandsOnTheirLine)
{
    Flights world;
    const Ref<Target> hero = New<CharacterTarget>(world.GetHero(1001).Slot()->HeroGraphic());
    EXPECT_EQ(world.Fire("throw_hook"_sym, *world.monster, *hero, R"({"chain_graphic_ids": [1]})"), "1! 1!")
        << "the second hero stands behind the first";
    // The hook is thrown by a monster that is already dead. It must hit nobody and still complete,
    // as Fire expects a landing.
    world.hit = Bind(world.monster, [&] { ADD_FAILURE() << "a dead monster's hook hits nobody"; });
    world.monster->Killed({});
    EXPECT_EQ(world.Fire("throw_hook"_sym, *world.monster, *hero, R"({"chain_graphic_ids": [1]})"), "");
}

TEST(Flight, WallsStandForTheirTime)
{
    Flights world;
    const ParalaxBackground& scenery = world.Party().Controller()->GetArea().GetParalaxBackground();
    world.UseUltimate(90020);
    // The scenery stands still while the wall does, otherwise the ground would carry it away.
    EXPECT_TRUE(scenery.CheckEffectPause());
    // The attack puts the wall in the middle of the play area, so the monster starts 100 to the
    // right of it and walks into it.
    const float place = world.Party().Controller()->PlayAreaRect().PlayArea().Center().x;
    const Ref<Monster> walker = world.Call({place + 100, 500}, 1e6);
    bool stunned = false;
    // The stun lasts only 1 second, so it is looked for every 0.1 and not just at the end.
    for (int passes = 0; passes < 25; ++passes) {
        world.Run(0.1);
        stunned |= walker->Stunned();
    }
    EXPECT_TRUE(stunned);
    EXPECT_LT(walker->Health(), 1e6);
    // With the 2 seconds of UseUltimate, 7.5 have passed now, more than the wall's 5.
    world.Run(3);
    EXPECT_FALSE(scenery.CheckEffectPause());
}

TEST(Flight, SkeletonsBuildAWallThatHolds)
{
    Flights world;
    const Hero& other = world.GetHero(1002);
    // Taken from the hero who doesn't cast, to show that the wall helps the others.
    const Quad usual = other.BaseAttackDPS();
    world.UseUltimate(90021);
    world.Run(2);
    const Ref<Monster> walker = world.Call({1100, 600}, 1e6);
    // Time enough to reach the wall. Unlike the fixture's monster this one walks.
    world.Run(8);
    const float held = walker->X();
    EXPECT_LT(held, 1100);
    world.Run(1);
    // The exact same place a second later means that it is stopped and not only slowed.
    EXPECT_EQ(walker->X(), held);
    // A reference, so it follows the counter, while the copy below keeps the value from before the
    // kill.
    const std::int32_t& fallen = UserData::Instance().StatHandler().WezzoEnemiesKilledWhileWallActive;
    const std::int32_t before = fallen;
    walker->KillMonster({.ForceKillNow = true});
    EXPECT_EQ(fallen, before + 1);
    world.GetHero(1001).KillHero(true);
    world.Run(1);
    EXPECT_EQ(other.BaseAttackDPS(), 2 * usual) << "also when the hero who raised it has fallen";
    // Now the wall's time is over, and both the bonus and the pause of the scenery must have ended
    // with it.
    world.Run(7);
    EXPECT_EQ(other.BaseAttackDPS(), usual);
    EXPECT_FALSE(world.Party().Controller()->GetArea().GetParalaxBackground().CheckEffectPause());
}

TEST(Flight, LinesConsistOfAsManyCopiesAsTheyNeed)
{
    const Flights world;
    // Lists each copy as its place and its scale, so "60:-0.5" is a mirrored copy at 60 of half
    // the length.
    const auto places = [](const engine::Drawable& line) {
        std::string all;
        for (const engine::Drawable* copy : line.GetAllChildren())
            all += base::Concat(all.empty() ? "" : " ", std::round(copy->X()), ":", copy->ScaleX());
        return all;
    };
    const float width = engine::Drawable::GetPoolDrawableByGraphicID(1)->OriginalWidth();
    // The gap is chosen so that width plus gap is 30, whatever the width of the graphic.
    const auto beam = New<BeamLine>(1, 30 - width, true);
    beam->SetLine({75, 0});
    // 75 takes two whole copies and 15 of the third, which is half of 30.
    EXPECT_EQ(places(*beam), "0:-1 30:-1 60:-0.5");
    beam->SetLine({30, 0});
    // An exact fit must not add a copy of length 0, and the copies of the longer line have to go.
    EXPECT_EQ(places(*beam), "0:-1");
    beam->EndcapGraphicId = 2;
    beam->SetLine({});
    EXPECT_EQ(places(*beam), "0:1 0:-1") << "only the ends";
    beam->Clear();
    EXPECT_EQ(beam->NumChildren(), 0);

    engine::SplinePath path;
    for (const float x : {0.f, 200.f, 400.f})
        path.Add(x, 0);
    const auto spline = New<SplineLine>(1);
    spline->OverrideSegementLength = 50;
    spline->SetPath(path);
    // 400 divided by 50.
    EXPECT_EQ(spline->NumChildren(), 8);
    spline->SetStartOffsetPercent(0.25f);
    spline->SetEndOffsetPercent(0.5f);
    // A quarter of 400 is 100 and half is 200, so just the copies at 100 and 150 remain.
    EXPECT_EQ(places(*spline), "100:1 150:1");

    for (const bool fromRight : {false, true}) { // where the origin of the graphics is
        const auto ray = New<SegmentedLine>();
        ray->SegmentWidth = 50;
        ray->SegmentOriginRightSide = fromRight;
        ray->Init(std::array<std::string, 1>{"any"});
        ray->SetLine({130, 0});
        // Copies of 50 overlap by 5, hence the steps of 45. The last one has 130 - 90 = 40 to
        // cover and is scaled to 40 / 50 = 0.8. With the origin on the right, each place is one
        // copy's length less the overlap further on, so the last is at 90 + 40 - 5 = 125.
        EXPECT_EQ(places(*ray->GetAllChildren().front()), fromRight ? "45:1 90:1 125:0.8" : "0:1 45:1 90:0.8");
    }

    const auto band = New<DrawablePath>("any", true, false, false);
    // Until it has a path there is nothing to draw, so the renderer stays off and SetPath turns it
    // on.
    EXPECT_FALSE(band->Sprite().IsRendererEnabled());
    band->SetPath(std::array<Vector2, 2>{{{0, 0}, {10, 0}}}, 5);
    EXPECT_TRUE(band->Sprite().IsRendererEnabled());
}
