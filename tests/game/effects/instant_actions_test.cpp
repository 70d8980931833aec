// What the keys do that act once and leave nothing behind.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spawner.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/actions/mark_for_death.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

struct InstantActions : BattleParty {
    // Members are set up before the constructor's body runs, so waves are already off when Begin
    // starts the battle, and the monsters counted later are those a test calls.
    const base::Scoped<bool> noWaves{MonsterSpawner::AdminAllowSpawns, false};

    InstantActions()
    {
        // The parameter names say how the values after a key are read: "in_mud,4,20" gives an
        // amount of 4 and a depth of 20. The definitions must be in place before Begin.
        Define(R"({"monster_defines": [{"id": 2301, "name": "Frog", "graphic_id": 20002, "attack_id": 3101}],
            "effect_key_defines": [{"effect_key_id": 3, "key": "heal_targets_by_amount", "param_names": "amount"},
                {"effect_key_id": 4, "key": "heal_targets_by_percent_of_health", "param_names": "amount"},
                {"effect_key_id": 5, "key": "heal_most_damaged", "param_names": "amount"},
                {"effect_key_id": 6, "key": "damage_all_heroes_percent", "param_names": "amount"},
                {"effect_key_id": 9, "key": "damage_monster_target_by_percent", "param_names": "amount"},
                {"effect_key_id": 10, "key": "damage_hit_based_target_by_percent", "param_names": "amount"},
                {"effect_key_id": 11, "key": "ground_effect_area", "param_names": "amount"},
                {"effect_key_id": 12, "key": "in_mud", "param_names": "amount,int depth"}],
            "adventure_defines": [{"id": 9001, "game_changes": [{"type": "slot_escort", "slot_id": 4}]}]})");
        Logs = false;
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002, .level = 5}, {.id = 1003, .level = 5}}});
        // With this much cooldown left no hero attacks by himself while a test runs the game, so
        // changes in health come from the key being tested.
        for (const std::int32_t id : {1001, 1002, 1003})
            GetHero(id).BaseAttack()->SetCooldownTimer(1e6);
    }

    // With the default health of 100, a percentage and an amount of health are the same number.
    Monster& Come(std::int32_t id, double health = 100, Vector2 at = {1800, 500}) const
    {
        return CallMonster(Party(), {.Health = health, .At = at, .Stands = true, .ID = id});
    }
    // Applies the effect and destroys it at once. What a test sees afterwards, such as a mark, a
    // projectile or a called monster, therefore has to outlast the effect that made it.
    void Act(const std::string& text, IEffectSource& source, IEffectOwner& target, Hero* owner = nullptr)
    {
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(*Json::Parse(text));
        const auto effect = New<Effect>(Party().Controller(), &source, def, &target);
        effect->SetOwner(owner);
        effect->CheckRequirementsAndApply();
        effect->UnApplyDestroy();
    }
};

}

// A part of a monster's health heals it at most up to its middle, or from there on to the end.
TEST_F(InstantActions, HealAndDamageMonsters)
{
    Monster& crab = Come(2001);
    Monster& frog = Come(2301);
    // The crab is the source and the frog the target, so "me" is the crab and "target" the frog,
    // while "0" heals both. A plain amount may fill a monster up: 40 + 250 stops at 100. A part of
    // its health stops at the middle: 40 + 30 gives 50, and so does half of the missing 60, which
    // would otherwise make 70. A negative percentage does no damage, and a frog at 90 doesn't
    // count as full.
    const struct {
        const char* text;
        double crab, frog; // health before, of 100
        const char* after;
    } cases[] = {
        {R"({"effect_string": "add_monster_health,25,2001"})", 40, 40, "65 40"},
        {R"({"effect_string": "add_monster_health,25,self"})", 40, 40, "65 40"},
        {R"({"effect_string": "add_monster_health,250,2301"})", 40, 40, "40 100"},
        {R"({"effect_string": "add_monster_health_percent,30,0"})", 40, 20, "50 50"},
        {R"({"effect_string": "add_monster_health_percent,30,2301"})", 40, 20, "40 50"},
        {R"({"effect_string": "add_monster_health_percent,30,target"})", 40, 20, "40 50"},
        {R"({"effect_string": "add_monster_health_percent,30,me"})", 40, 20, "50 20"},
        {R"({"effect_string": "add_monster_health_missing_percent,50"})", 40, 20, "50 20"},
        {R"({"effect_string": "damage_monster_target_by_percent,25"})", 40, 90, "40 65"},
        {R"({"effect_string": "damage_monster_target_by_percent,25", "hit_full_hp_targets_only": true})", 40, 90,
            "40 90"},
        {R"({"effect_string": "damage_monster_target_by_percent,-25"})", 40, 90, "40 90"},
    };
    for (const auto& c : cases) {
        // Both are filled up again before each case, so one pair serves them all: a start of 40 is
        // 100 less 60 damage.
        for (Monster* const monster : {&crab, &frog})
            monster->HealMonster(1000, false, true);
        crab.DamageMonster(100 - c.crab, MonsterDamageCategory::Other, nullptr);
        frog.DamageMonster(100 - c.frog, MonsterDamageCategory::Other, nullptr);
        Act(c.text, crab, frog);
        EXPECT_EQ(base::Concat(double(crab.Health()), " ", double(frog.Health())), c.after) << c.text;
    }
}

// A piece of armor only breaks under a blow of more than its health, which a part of the whole just misses.
TEST_F(InstantActions, BreakAndMendArmor)
{
    // Four pieces share the knight's health, so each is worth 25, and his health moves in steps of
    // that size.
    const auto comeInArmor = [this]() -> Monster& {
        const auto inFour = [](MonsterDef& def) {
            def.HealthRanges.front().HealthType = MonsterHealthType::ArmorBased;
            def.HealthRanges.front().ArmorChunks = 4;
        };
        return CallMonster(Party(), {.Stands = true, .Change = inFour});
    };
    // The healths listed are those after each blow he survives. Half of four pieces is two, which
    // leaves 50, while a blow of 1 percent still breaks a whole piece.
    const std::pair<const char*, std::vector<int>> cases[] = {
        {R"({"effect_string": "damage_hit_based_target_by_percent,50"})", {50}},
        {R"({"effect_string": "damage_hit_based_target_by_percent,1"})", {75, 50, 25}},
        {R"({"effect_string": "damage_monster_target_by_percent,25"})", {75, 50, 25}},
    };
    for (const auto& [blow, left] : cases) {
        // Each kind of blow gets a fresh knight, since the last one dies: after the healths
        // listed, one more blow must kill.
        Monster& knight = comeInArmor();
        for (const int health : left) {
            Act(blow, GetHero(1001), knight);
            EXPECT_EQ(knight.Health(), Quad(health)) << blow;
        }
        Act(blow, GetHero(1001), knight);
        EXPECT_FALSE(knight.IsAlive()) << blow;
    }
    // Damage of 75 percent leaves one piece of 25. Healing by 30 percent must end on a whole
    // piece, at 75, and not at 55.
    Monster& knight = comeInArmor();
    Act(R"({"effect_string": "damage_monster_target_by_percent,75"})", GetHero(1001), knight);
    Act(R"({"effect_string": "add_monster_health_percent,30,target"})", knight, knight);
    EXPECT_EQ(knight.Health(), Quad(75));
}

TEST_F(InstantActions, HealAndDamageHeroes)
{
    Hero* const heroes[] = {&GetHero(1001), &GetHero(1002), &GetHero(1003)};
    // The tenth is taken from the second hero, but the third is healed by it too. Their maximum
    // health has to be close enough for it to round to 10 percent for both.
    const std::string tenth = base::Concat(heroes[1]->MaxHealth() / 10);
    // The first hero is source and owner, the second the target, so "other" leaves out the first.
    // Percentages are of the maximum and not of what is left: 90 less 30 is 60, not 63. Healing to
    // 50 percent raises only those below it. The most damaged is a single hero: with 10, 40 and 40
    // among "other", the first doesn't count and the second wins the tie. A fallen hero is passed
    // over, although his health is the lowest.
    const struct {
        std::string text;
        double before[3]; // parts of their health
        const char* after; // percent
    } cases[] = {
        {R"("damage_hero_percent,30")", {1, 0.9, 1}, "100 60 100"},
        {R"("damage_all_heroes_percent,20", "targets": ["all"])", {1, 0.9, 0.8}, "80 70 60"},
        {R"("damage_all_heroes_percent,20", "targets": ["other"])", {1, 0.9, 0.8}, "100 70 60"},
        {R"("damage_target_percent", "target": "all_slots", "percent": 10)", {1, 0.9, 0.8}, "90 80 70"},
        {R"("heal_all_to_percent,50")", {0.6, 0.2, 0.5}, "60 50 50"},
        {R"("heal_targets_by_percent_of_health,10", "targets": ["all"])", {0.5, 0.2, 0.95}, "60 30 100"},
        {R"("heal_targets_by_amount,)" + tenth + R"(", "targets": ["other"])", {0.5, 0.2, 0.5}, "50 30 60"},
        {R"("heal_most_damaged,)" + tenth + R"(", "targets": ["all"])", {0.5, 0.4, 0.3}, "50 40 40"},
        {R"("heal_most_damaged,)" + tenth + R"(", "targets": ["other"])", {0.1, 0.4, 0.4}, "10 50 40"},
        {R"("heal_most_damaged,5", "targets": ["all"])", {1, 1, 1}, "100 100 100"},
        {R"("heal_most_damaged,)" + tenth + R"(", "targets": ["all"])", {0.5, 0.4, 0},
            "50 50 0"}, // the third has fallen
    };
    for (const auto& c : cases) {
        for (int i = 0; i < 3; ++i)
            heroes[i]->SetHealth(heroes[i]->MaxHealth() * c.before[i]);
        // Each case supplies the rest of the object after "effect_string", which lets it add
        // targets of its own.
        Act(R"({"effect_string": )" + c.text + "}", *heroes[0], *heroes[1], heroes[0]);
        const auto percent = [&](int i) { return std::lround(heroes[i]->HealthPercent() * 100); };
        EXPECT_EQ(base::Concat(percent(0), " ", percent(1), " ", percent(2)), c.after) << c.text;
    }
}

TEST_F(InstantActions, ShortenCooldowns)
{
    Hero& hero = GetHero(1001);
    // The effect that gives the ultimate attack is held for the whole test, since the attack
    // fetched next belongs to it.
    const Ref<Effect> unlocked
        = Apply(hero, *Json::Parse(R"({"effect_string": "set_ultimate_attack", "attack_id": 3002})"));
    AttackDef& ultimate = *hero.UltimateAttack();
    // The first key may go below zero: 3 - 5 is -2. The second stops at 0, as 30 - 50 shows. With
    // both values given, 30 is halved to 15 and then loses 5, which makes 10; the other order
    // would give 12.5.
    const struct {
        const char* text;
        float before, after;
    } cases[] = {
        {R"({"effect_string": "cooldown_ultimate_by,5"})", 3, -2},
        {R"({"effect_string": "reduce_ultimate_attack_cooldown_by", "seconds": 5, "percent": 50})", 30, 10},
        {R"({"effect_string": "reduce_ultimate_attack_cooldown_by", "seconds": 50})", 30, 0},
    };
    for (const auto& c : cases) {
        ultimate.SetCooldownTimer(c.before);
        Act(c.text, hero, hero, &hero);
        EXPECT_EQ(ultimate.CooldownTimer(), c.after) << c.text;
    }
    // The fixture left this timer at a huge value, so it needs a small one here: 4 less 25 percent
    // is 3.
    hero.BaseAttack()->SetCooldownTimer(4);
    Act(R"({"effect_string": "reduce_base_attack_cooldown_by_percent_action", "amount": 25})", hero, hero, &hero);
    EXPECT_EQ(hero.BaseAttack()->CooldownTimer(), 3);
}

TEST_F(InstantActions, StealGoldAndBench)
{
    ActiveCampaignData& campaign = Party().Controller()->ActiveCampaign();
    campaign.SetGold(1000);
    // The thief may be a monster or a hero. A quarter of 1000 leaves 750, and 150 percent takes
    // what is there without leaving a debt.
    Act(R"({"effect_string": "steal_gold_percent,25"})", Come(2001), GetHero(1001));
    EXPECT_EQ(campaign.Gold(), Quad(750));
    Act(R"({"effect_string": "steal_gold_percent,150"})", GetHero(1001), GetHero(1001));
    EXPECT_EQ(campaign.Gold(), Quad());
    Act(R"({"effect_string": "bench_target"})", GetHero(1001), GetHero(1002));
    EXPECT_TRUE(GetHero(1002).Benched());
}

TEST_F(InstantActions, CallMonsters)
{
    Monster& crab = Come(2001, 100, {1400, 500});
    const auto count = [this](std::int32_t id) {
        return std::ranges::count_if(Party().Controller()->GetArea().ActiveMonsters(),
            [id](const Ref<Monster>& monster) { return monster->Def().ID == id; });
    };
    // The counts add up from case to case, and the crab called above is the first of them. Five
    // monsters from two kinds take turns, beginning with the first kind: three frogs and two
    // crabs. The limit of 6 looks at the frogs alone, so of four only two come, and the next time
    // none. The last case takes the kind from its target, the crab.
    const struct {
        const char* text;
        int crabs, frogs; // on the field afterwards
    } cases[] = {
        {R"("monster_id": 2301)", 1, 1},
        {R"("monster_ids": [2301, 2001], "count": 5)", 3, 4},
        {R"("monster_ids": [2301], "count": 4, "max_on_screen": 6)", 3, 6},
        {R"("monster_ids": [2301], "count": 4, "max_on_screen": 6)", 3, 6},
        {R"("use_effect_target_monster_id": true, "min_count": 2, "max_count": 2)", 5, 6},
    };
    for (const auto& c : cases) {
        Act(base::Concat(R"({"effect_string": "spawn_monster", "spawn_at_source_position": true, )", c.text, "}"), crab,
            crab);
        EXPECT_EQ(count(2001), c.crabs) << c.text;
        EXPECT_EQ(count(2301), c.frogs) << c.text;
    }
}

// The hero himself goes on as before.
TEST_F(InstantActions, LetACopyOfTheHeroAttack)
{
    Hero& hero = GetHero(1001);
    // The crab has health enough to outlive all three attacks.
    Monster& crab = Come(2001, 1e9, {1400, 500});
    for (const char* const how : {"", R"(, "is_real_attack": true)", R"(, "attack_starts_on_target": true)"}) {
        const Quad before = crab.Health();
        // The hero is only the owner here; source and target are the crab. His own attack is still
        // on cooldown, so the damage must come from the copy.
        Act(base::Concat(R"({"effect_string": "instant_attack", "attack_id": 3003)", how, "}"), crab, crab, &hero);
        Run(5);
        EXPECT_LT(crab.Health(), before) << how;
        EXPECT_FALSE(hero.Attacking()) << how;
    }
}

// Whole numbers stay whole: others would read as 0.
TEST_F(InstantActions, StrengthenWhatAGroundAreaDoes)
{
    Hero& hero = GetHero(1001);
    Monster& crab = Come(2001);
    // The argument goes on from "area_effects", so "[1].depth" means the depth in the second entry
    // of the list.
    const auto more = [&](const char* property) {
        return Apply(hero,
            *Json::Parse(base::Concat(R"({"effect_string": "buff_ground_effect_property", "amount": 15,
                "property_name": "area_effects)",
                property, "\"}")));
    };
    // The buffs must be held while the area is made, because they change the values it hands on.
    const Ref<Effect> buffs[] = {more(".depth"), more("[1].depth"), more("[1].amount")};
    // Both entries take 4 for "$amount". The first keeps it and gets a depth of 20 * 1.15 = 23. In
    // the second the amount grows to 4.6, while the depth of 3 stays a whole 3.
    Act(R"({"effect_string": "ground_effect_area,4", "area_effects": ["in_mud,$amount,20", "in_mud,$amount,3"]})", hero,
        crab, &hero);
    std::string mud;
    // Narrowing to float drops the last digits of the multiplication, which could otherwise show
    // up in the text.
    for (const EffectKey* const key : crab.EffectKeys().GetEffectsByKey("in_mud"_sym, ParentMode::DontIncludeParents))
        mud += base::Concat(
            static_cast<float>(key->Data()["amount"_sym].To(0.0)), " ", key->Data()["depth"_sym].To(0), "; ");
    EXPECT_EQ(mud, "4 23; 4.6 3; ");
}

// Taking one of them away ends his attack, and then nobody may move into his slot.
TEST_F(InstantActions, SwapHeroesOnceTheyDontAttack)
{
    Hero &first = GetHero(1001), &second = GetHero(1002);
    FormationSlot& left = *first.Slot();
    FormationSlot& right = *second.Slot();
    Come(2001, 1e9, {1400, 500});
    // Waits for up to 100 steps of 0.05 until the attack can be seen, and asks for the swap in the
    // middle of it. The cooldown goes up again first, or a following attack could hold the swap
    // back further.
    const auto swapInAttack = [&](Hero& attacker) {
        attacker.BaseAttack()->SetCooldownTimer(0);
        for (int i = 0; i < 100 && !attacker.Slot()->HeroGraphic().IsAttacking(); ++i)
            Run(0.05);
        ASSERT_TRUE(attacker.Slot()->HeroGraphic().IsAttacking());
        attacker.BaseAttack()->SetCooldownTimer(1e6);
        Act(R"({"effect_string": "swap_slot_ostvars,0,1"})", first, first);
    };
    swapInAttack(first);
    // The swap is put off, not dropped: nothing moves at first, and once the attack is over the
    // two have changed places.
    EXPECT_EQ(first.Slot(), &left);
    Run(5);
    EXPECT_EQ(first.Slot(), &right);
    swapInAttack(first);
    // The first hero now stands on the right, and emptying that slot ends the attack the swap was
    // waiting for. The second must not move in while the slot is still being emptied, so he is on
    // the left right after it and on the right a moment later.
    right.Init(nullptr);
    EXPECT_EQ(left.GetHero(), &second);
    Run(1);
    EXPECT_EQ(right.GetHero(), &second);
}

TEST_F(InstantActions, HitNoHeroOnceTheirMonsterHasGone)
{
    Monster& crab = Come(2001);
    // The damage travels with a projectile, which leaves time to remove the monster before it
    // arrives.
    Act(R"({"effect_string": "damage_hero_by_monster_damage_percent,50,true", "projectile": "generic",
            "projectile_details": {"projectile_graphic_id": 20003, "projectile_speed": 1000}})",
        crab, GetHero(1001));
    Party().Controller()->GetArea().DeactivateMonster(crab, {.CheckNewSpawns = false});
    Run(5);
    // Full health shows that the projectile did nothing once its monster was gone.
    EXPECT_EQ(GetHero(1001).Health(), GetHero(1001).MaxHealth());
}

// Hits by anybody count, but only the attack that gave the mark makes it last longer.
TEST_F(InstantActions, MarkForDeath)
{
    Hero& hero = GetHero(1001);
    Monster& crab = Come(2001, 1e9);
    const auto hit = [&](Hero& by, std::int32_t attack) {
        const Ref<AttackSource> source = New<AttackSource>(&by, by.OwnAttack(attack));
        crab.DamageMonster(100, MonsterDamageCategory::Other, source);
    };
    // The source is the hero's attack 3002, and the mark remembers it to tell which hits prolong
    // it.
    const auto mark = [&] {
        const Ref<AttackSource> source = New<AttackSource>(&hero, hero.OwnAttack(3002));
        Act(R"({"effect_string": "davrienne_mark_for_death,50", "hits": 3, "seconds": 10, "stun_time": 2,
                "graphic": 20003, "stun_graphic": 20003})",
            *source, crab, &hero);
    };
    const auto marks
        = [&] { return game::MarkForDeath::GetNumMarkedForDeathMonsters(Party().Controller()->ActiveCampaign()); };
    mark();
    // Marking the same monster twice must still count as one marked monster.
    mark();
    EXPECT_EQ(marks(), 1);
    Run(6);
    // Six of the mark's ten seconds are over. This hit is by the marking attack and gives it time
    // again; the next, by another hero, only counts. That makes two of three hits, so there is no
    // stun yet.
    hit(hero, 3002);
    hit(GetHero(1002), 3001);
    EXPECT_FALSE(crab.Stunned());
    Run(6);
    // Twelve seconds have passed since the marking, more than its ten, so the mark is here only
    // because of the hit at six.
    EXPECT_EQ(marks(), 1);
    // The third hit stuns, whoever deals it. It doesn't come from the marking attack, so it can't
    // carry the mark on, and six seconds later none is left.
    hit(GetHero(1002), 3001);
    EXPECT_TRUE(crab.Stunned());
    Run(6);
    EXPECT_EQ(marks(), 0);
}
