// Monsters of all kinds meet whatever may happen to them, in an order that chance gives.
#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "tests/game/battle/battle_party.h"

using namespace game;
using engine::Utils::GetRandom;

namespace
{

// Monsters 2101 to 2104 have one of the special attacks each, and 2105 brings another 2105 along.
// The five with lower ids are missing from kinds, so Come doesn't pick them.
constexpr const char* foes = R"({
"graphic_defines": [{"id": 1509, "graphic": "stars", "type": 1, "v": 1},
    {"id": 14449, "graphic": "madness", "type": 1, "v": 1}, {"id": 1322, "graphic": "puff", "type": 1, "v": 1},
    {"id": 3025, "graphic": "rock", "type": 1, "v": 1}],
"attack_defines": [
    {"id": 3201, "target": "front", "cooldown": 1,
        "animations": [{"type": "ranged_attack", "override_attack_handler": {"type": "backstab"}}]},
    {"id": 3202, "target": "front", "cooldown": 1, "animations": [{"type": "melee_attack",
        "special_attack_handler": {"type": "melee_summon", "spawn_ids": [2002], "spawn_limit": 3}}]},
    {"id": 3203, "target": "random", "cooldown": 1, "animations": [{"type": "ranged_attack", "projectile": "generic",
        "override_data": {"min_spawn": 2, "max_spawn": 3},
        "special_attack_handler": {"type": "projectile_monster_spawn", "monster_ids": [2002]}}]},
    {"id": 3204, "target": "front", "cooldown": 2, "animations": [{"type": "melee_attack",
        "special_attack_handler": {"type": "swallow", "swallow_time": 2}}]}],
"monster_defines": [{"id": 1137, "graphic_id": 20002, "attack_id": 3101},
    {"id": 512, "graphic_id": 20002, "attack_id": 3101}, {"id": 513, "graphic_id": 20002, "attack_id": 3101},
    {"id": 514, "graphic_id": 20002, "attack_id": 3101}, {"id": 718, "graphic_id": 20002, "attack_id": 3101},
    {"id": 2101, "graphic_id": 20002, "attack_id": 3201}, {"id": 2102, "graphic_id": 20002, "attack_id": 3202},
    {"id": 2103, "graphic_id": 20002, "attack_id": 3203}, {"id": 2104, "graphic_id": 20002, "attack_id": 3204},
    {"id": 2105, "graphic_id": 20002, "attack_id": 3101, "properties": {"spawn_attached_monsters": [{"monster_id": 2105}]}}]})";

constexpr std::array kinds = {2001, 2101, 2102, 2103, 2104, 2105};
// Come puts one or two of these together. Where both set the same key the later one wins: "run"
// and then "teleport" leaves a monster that dies by teleport. A new entry must be a valid JSON
// object, because the parsed result is used without a check.
constexpr std::array traits = {
    R"({"respawn_count": 1})",
    R"({"undead_respawn_time": 0.6})",
    R"({"death_animation": "run"})",
    R"({"death_animation": {"type": "run", "gold_first": true}})",
    R"({"death_animation": "teleport"})",
    R"({"death_animation": "roof_collapse"})",
    R"({"death_animation": "simple_animation", "undead_respawn_time": 1})",
    R"({"death_animation": "polymorph"})",
    R"({"death_animation": {"type": "other_monster_kill", "other_monster_id": 2002}})",
    R"({"death_animation": "wait_for_other_bosses_killed"})",
    R"({"death_animation": "skrevorm_eats_monster"})",
    R"({"death_animation": {"type": "morivex_kills_monster", "morivex_move_speed": 900, "time_until_remove": 1}})",
    R"({"death_animation": {"type": "ulgrathmor_tentacle", "drag_time": 1, "special_death_animation_sequence": 1}})",
    R"({"special_ability": {"type": "charge"}})",
    R"({"special_ability": {"type": "kraken"}})",
    R"({"special_ability": {"type": "vaskhorran"}})",
    R"({"special_ability": {"type": "sea_hag"}})",
    R"({"special_ability": {"type": "mimic_valdrun"}})",
    R"({"special_ability": {"type": "displacer", "miss_chance_increment": 5}})",
    R"({"special_ability": {"type": "quirrik"}})",
    R"({"special_spawn": {"type": "dirrask"}})",
    R"({"special_spawn": {"type": "at_formation"}})",
    R"({"spawn_attached_monsters": [{"monster_id": 2002, "x_offset": 30}]})",
    R"({"become_static_at": {"from_right_edge": 300, "walk_to_wipe": true}})",
    R"({"start_invisible": true, "remove_invisible_timer": 1})",
    R"({"start_translucent": true, "starting_alpha": 0.4})",
    R"({"start_indestructible": true, "start_indestructible_graphic_id": 1322, "remove_indestructible_timer": 1})",
    R"({"insta_kill": "col", "die_after_damage_hero": true})",
    R"({"dies_at_formation": true})",
    R"({"heal_monsters_percent": 5})",
    R"({"power_boosts": true})",
    R"({"protects_other_monsters": {"amount": 50}})",
    R"({"spawns_monster_on_death": {"monster_id": 2001, "count": 2, "delay": true, "max_on_screen": 6}})",
    R"({"effects_on_other_monsters": [{"effect_string": "monster_speed_increase,10"}]})",
    R"({"visual_effects": [{"type": "blur"}, {"type": "alpha", "alpha_amount": 0.5}]})",
};

// Plain function pointers, so an entry can't capture anything and has to live on its three
// arguments. An event may kill the monster or take it out of the area, and the next one may hit a
// monster that is already dying.
void (*const events[])(Monster&, Area&, Hero&) = {
    [](Monster& monster, Area&, Hero&) { monster.Stun(float(GetRandom(0, 4)), {}, true, nullptr, true); },
    [](Monster& monster, Area&, Hero&) { monster.PushBack(float(GetRandom(-100, 300))); },
    [](Monster& monster, Area&, Hero& hero) {
        // Damage from 0 to 199 may kill, and the hit effect then follows on a dead monster.
        monster.DamageMonster(GetRandom(0, 200), MonsterDamageCategory::DPS, &hero);
        monster.DoMonsterHitEffect(0, true);
    },
    [](Monster& monster, Area&, Hero&) {
        // Here no hero stands behind the damage, so the code that rewards or reacts to him has to
        // do without.
        monster.DamageMonster(1e9, MonsterDamageCategory::Click, nullptr, {.PopDamage = true});
    },
    [](Monster& monster, Area&, Hero&) {
        // Two separate coins, so all four combinations of the flags occur.
        monster.KillMonster(
            {.PopDamage = true, .AllHealthRanges = GetRandom(0, 2) == 1, .ForceKillNow = GetRandom(0, 2) == 1});
    },
    [](Monster& monster, Area&, Hero& hero) { monster.Taunt(hero.Def().ID); },
    [](Monster& monster, Area&, Hero&) { monster.ForceMove({900, 500}, "walk"_sym); },
    [](Monster& monster, Area&, Hero&) { monster.HealMonsterPercent(50, true, true); },
    [](Monster& monster, Area&, Hero&) { monster.IncreasePower(); },
    [](Monster& monster, Area& area, Hero&) {
        // Going without dying is kept rare: one of 13 events, and then one time in four, makes one
        // pick in 52. Otherwise few monsters would live long enough to meet several events.
        if (GetRandom(0, 4) == 0)
            area.DeactivateMonster(monster);
    },
    [](Monster& monster, Area&, Hero&) { monster.ReduceMaxHealth(0.7); },
    [](Monster& monster, Area&, Hero&) { monster.DoMonsterHitEffect(5, true); },
    [](Monster& monster, Area&, Hero&) { monster.JumpForward(-100, 0.4f, {}); },
};

// Sets up two heroes of level 5 and the monsters above; the test then calls Come whenever there is
// room for another monster.
class AnyMonster : public BattleParty
{
protected:
    AnyMonster()
    {
        Logs = false;
        // The definitions have to be there before the party begins.
        Define(foes);
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}}});
    }

    Area& GetArea() const { return Party().Controller()->GetArea(); }

    // Builds a monster from a random kind and random traits, and sends it to a random place.
    // GetRandom leaves out its upper bound, as the indices need, so GetRandom(0, 2) == 1 is an
    // even chance and GetRandom(0, 5) == 0 is one in five.
    void Come()
    {
        Json properties = *Json::Parse(traits[GetRandom(0, traits.size())]);
        const Json second = *Json::Parse(traits[GetRandom(0, traits.size())]);
        if (GetRandom(0, 2) == 1)
            for (const auto& [key, value] : *second.AsDictionary())
                properties.Set(key.AsSymbol(), value);
        const Ref<MonsterDef> def = GetArea().GetAreaLevel()->CreateMonsterDef(
            kinds[GetRandom(0, kinds.size())], properties, GetRandom(0, 5) == 0);
        // One in three gets a further stretch of health. The cast yields the values 0 to 3, so
        // MonsterHealthType must have a meaning for each of them.
        if (GetRandom(0, 3) == 0) {
            HealthRange more;
            more.HealthType = MonsterHealthType(GetRandom(0, 4));
            more.MaxHealth = 30;
            more.ArmorChunks = 5;
            def->HealthRanges.push_back(more);
        }
        Monster* const monster
            = GetArea().ActivateMonster(def, nullptr, {float(GetRandom(700, 1500)), float(GetRandom(400, 700))}, false);
        // The area may refuse and return null. Half of the others are done with their arrival at
        // once; the rest may be hit by events while they are still coming.
        if (monster && GetRandom(0, 2) == 1)
            monster->DoneTransitioning();
    }
};

// Checks that each monster that dies leaves or rises again, sooner or later.
class Witness : public base::Object
{
public:
    explicit Witness(QuellaneGameInstance& party) : area(party.Controller()->GetArea())
    {
        party.Events().MonsterKilledPreDeactivate.Add(Bind<&Witness::Dies>(this));
    }

    // To be called once a turn. It moves the clock of a monster forward as long as it lives, and
    // reports one whose clock has stood for more than 12 seconds.
    void Look(double now)
    {
        // Dies is called without a time and uses this one.
        time = now;
        const auto isFightingBoss = [](const Monster* monster) { return monster->Def().Boss && monster->IsAlive(); };
        // Some of the dead lie there rightly until the other bosses have fallen. While a boss
        // still fights their clock runs along with the living.
        const bool isWaitedFor = std::ranges::any_of(area.ActiveMonsters(), isFightingBoss);
        for (const Ref<Monster>& monster : area.ActiveMonsters()) {
            const Symbol death = monster->Def().DeathAnimation;
            // A monster that isn't known yet gets a 0 here, which the next condition takes for
            // "first seen now", even if it is dead already.
            double& seen = lastSeen[monster.Get()];
            if (monster->IsAlive() || seen == 0 || (isWaitedFor && death == "wait_for_other_bosses_killed"_sym))
                seen = now;
            // Last seen alive at 20.0 and still lying there at 32.1, a monster is 0.1 seconds too
            // late and gets reported.
            if (now - seen <= 12)
                continue;
            ADD_FAILURE() << "at " << now << " " << monster->Def().ID << " lies there: " << death.Text() << ", "
                          << monster->CurrentAnimationName().Text();
            // The difference is hugely negative from now on. Should the monster rise after all,
            // its clock is set again and a later death is watched anew.
            seen = std::numeric_limits<double>::max(); // told once
        }
    }

private:
    // Without this, a monster that rises and dies between two looks would keep the clock of its
    // first death and be reported too early.
    void Dies(ActiveCampaignData&, Monster& monster) { lastSeen[&monster] = time; } // some do so as soon as they rise

    Area& area;
    double time = 0;
    // A Weak key stands for one life of a monster, so one that the pool hands out again starts
    // with a new entry.
    Dictionary<Weak<Monster>, double> lastSeen; // alive
};

}

// Plays 5000 turns of a tenth of a second. In a turn a monster may come, one of those present
// meets an event, the witness looks, and time passes.
TEST_F(AnyMonster, LeavesWhateverHappens)
{
    const auto witness = New<Witness>(Party());
    const std::array heroes = {&GetHero(1001), &GetHero(1002)};
    for (int turn = 0; turn < 5000; ++turn) {
        // Switches between headless and shown play at turns 0, 997, 1994 and so on, in the middle
        // of whatever the monsters are doing.
        if (turn % 997 == 0 && Party().IsHeadless())
            Party().ClearHeadlessGameMode(true);
        else if (turn % 997 == 0)
            Party().SetHeadlessGameMode(false);
        // Limits what Come adds. Summoned and attached monsters may still push the number past 12.
        if (GetArea().Active() && GetArea().ActiveMonsters().size() < 12)
            Come();
        if (!GetArea().ActiveMonsters().empty()) {
            // The Ref keeps the monster while the event runs, as the event may take it off the
            // list it was picked from.
            const Ref<Monster> monster = engine::Utils::GetRandomElement(GetArea().ActiveMonsters());
            events[GetRandom(0, std::size(events))](*monster, GetArea(), *heroes[GetRandom(0, 2)]);
        }
        witness->Look(Now());
        // One turn in three is cut into five steps of 0.02 seconds, so that both fine and coarse
        // steps are tried.
        Run(0.1, GetRandom(0, 3) == 0 ? 0.02 : 0.1);
        // Fallen heroes who still have a place get up again, or the party would lose and the fight
        // would end early.
        for (Hero* const hero : heroes)
            if (!hero->Alive() && hero->Slot())
                hero->RestoreHealth(true);
    }
    // Pictures may be missing here, but any other warning fails the test.
    for (const std::string& warning : base::Log::TakeWarnings())
        EXPECT_TRUE(warning.starts_with("Graphic Failed to Load")) << warning;
}
