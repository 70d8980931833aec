/*
 * Strikes monsters directly with a hero's attack and checks what his effects add to it: marks left
 * on targets, a change to another attack, and more or less damage. The fixture defines the effect
 * keys, starts a game and waits for three monsters with enough health to survive every blow. A
 * test then applies an effect, makes an attack, reads the outcome from the monsters and ends the
 * effect again, so that the next case isn't influenced by it.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class HeroAttackEffects : public BattleParty
{
protected:
    decltype(auto) Monsters() const { return Party().Controller()->GetArea().ActiveMonsters(); }
    // Hides the Begin of the base class. The definitions come first, since the game that it starts
    // uses them.
    void Begin()
    {
        Define(R"({"monster_defines": [{"id": 2001, "health_modifier": 1e6}], "effect_key_defines": [
            {"effect_key_id": 901, "key": "add_monster_hit_effects", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 902, "key": "attack_crit_chance", "param_names": "amount,chance", "owner": "auto"},
            {"effect_key_id": 903, "key": "mark", "param_names": "amount", "owner": "auto"},
            {"effect_key_id": 904, "key": "chance_to_change_base_attack", "param_names": "amount,new_attack_id",
                "owner": "auto"}]})");
        BattleParty::Begin({.heroes = {{.id = 1001, .level = 5}}});
        hero = &GetHero(1001);
        // Stops after 60 seconds, so that too few monsters make a failure and not an endless loop.
        while (Monsters().size() < 3 && Now() < 60)
            Run(1);
        ASSERT_GE(Monsters().size(), 3u);
        for (const Ref<Monster>& monster : Monsters())
            monster->DoneTransitioning();
    }
    HeroAttackInstance& Attack()
    {
        return HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero->Slot()->HeroGraphic(), *hero, *hero->BaseAttack(), true);
    }
    // The marks on three monsters after an attack that hits the first one twice, and the second one from afar.
    std::string MarksBy(std::string_view key)
    {
        // The key is a piece of JSON that starts with a comma, or is empty, and is put inside the
        // effect's braces. The 7 replaces $amount, so each mark is worth 7 and shows up as one
        // digit.
        const Ref<Effect> ability = Apply(*hero,
            *Json::Parse(base::Concat(R"({"effect_string": "add_monster_hit_effects,7",
                "monster_effect": {"effect_string": "mark,$amount"})",
                key, "}")));
        HeroAttackInstance& attack = Attack();
        for (const auto& [target, type] : {std::pair(0, HitType::Direct), {0, HitType::Direct}, {1, HitType::AOE}})
            attack.DamageMonsterTarget(&Monsters()[std::size_t(target)]->TargetReference(), 10, 1, {.Hit = type});
        // The attack is finished while the ability still holds; the marks stay on the monsters
        // after the ability has ended.
        attack.FinishedUse();
        ability->UnApplyDestroy();
        std::string marks;
        for (std::size_t i = 0; i < 3; ++i) {
            marks += i > 0 ? "|" : "";
            // ToList comes first because the loop ends the effects it visits, which changes the
            // collection. Removing the marks lets the next call start without them.
            for (EffectKey* mark :
                Monsters()[i]->EffectKeys().GetEffectsByKey("mark"_sym, ParentMode::DontIncludeParents).ToList()) {
                marks += base::Concat(static_cast<std::int32_t>(mark->GetDefaultComputedAmount()));
                mark->ParentEffect().UnApplyDestroy();
            }
        }
        return marks;
    }

    // Not owned; null until Begin has run.
    Hero* hero = nullptr;
};

}

TEST_F(HeroAttackEffects, ReachWhomTheirConditionsAllow)
{
    Begin();
    // By default a target gets one mark from an attack, so two hits on the first monster leave a
    // single 7. The third is reached only with a range, and "direct_hit" leaves out the second,
    // which was hit from afar.
    EXPECT_EQ(MarksBy(""), "7|7|");
    EXPECT_EQ(MarksBy(R"(, "one_per_attack_per_target": false)"), "77|7|");
    EXPECT_EQ(MarksBy(R"(, "one_per_attack_per_target": false, "only_max_per_target": true)"), "7|7|");
    EXPECT_EQ(MarksBy(R"(, "range": 5000)"), "7|7|7");
    EXPECT_EQ(MarksBy(R"(, "chance": 0)"), "||");
    EXPECT_EQ(MarksBy(R"(, "optional_attack_ids": [5])"), "||");
    EXPECT_EQ(MarksBy(R"(, "reqs": ["direct_hit", "no_boss"])"), "7||");
    // Asks for a mark that is already there, and none is, so no first mark can ever be set.
    EXPECT_EQ(MarksBy(R"(, "reqs": ["num_effects,mark,1"])"), "||");
    EXPECT_EQ(MarksBy(R"(, "reqs": ["crit"], "after_damage": true)"), "||");
    const Ref<Effect> crits = Apply(*hero, "attack_crit_chance,100,100");
    EXPECT_EQ(MarksBy(R"(, "reqs": ["crit"], "after_damage": true)"), "7|7|");
    EXPECT_EQ(MarksBy(R"(, "reqs": ["crit"])"), "||") << "before the damage nobody knows";
    crits->UnApplyDestroy();
}

TEST_F(HeroAttackEffects, SometimesMakeItAnotherAttack)
{
    Begin();
    const Ref<Effect> whim = Apply(*hero, "chance_to_change_base_attack,30,3003");
    int changed = 0;
    for (int i = 0; i < 300; ++i) {
        HeroAttackInstance& attack = Attack();
        ASSERT_TRUE(attack.Start({}));
        changed += attack.GetAttackDef()->ID == 3003;
    }
    // 30% of 300 is 90. The standard deviation is about 8, so a margin of 30 makes a chance
    // failure very rare.
    EXPECT_NEAR(changed, 90, 30);
    whim->UnApplyDestroy();
}

TEST_F(HeroAttackEffects, StrikeHarderWhereTheirConditionsHold)
{
    // The damage of a hit of 100 on an untouched crab, and on one that is hurt and stunned.
    struct Case {
        std::string_view key;
        std::string_view details;
        int untouched;
        int stunned;
    };
    // A bonus of 50% turns 100 into 150, while a condition that fails leaves 100. For
    // bonus_damage_range the minimum equals the maximum of 50, which takes chance out of it. A
    // base attack is no ultimate, so the last case still does its full damage.
    constexpr Case cases[] = {
        {"increase_damage_from_attacks", "", 150, 150},
        {"increase_damage_from_attacks", R"(, "chance": 0)", 100, 100},
        {"increase_damage_when_monster_stunned", "", 100, 150},
        {"increase_damage_when_monster_stunned_or_slowed", "", 100, 150},
        {"single_target_damage_buff", "", 150, 150},
        {"increase_damage_against_monster_tag", R"(, "tag": "beast")", 150, 150},
        {"increase_damage_against_monster_tag", R"(, "tag": "undead")", 100, 100},
        {"increase_damage_against_monster", "", 150, 150},
        {"increase_damage_against_monster", R"(, "monster_has_ids": [2001])", 150, 150},
        {"increase_damage_against_monster", R"(, "monster_has_ids": [2002])", 100, 100},
        {"increase_damage_against_monster", R"(, "monster_has_tag": "undead")", 100, 100},
        {"increase_damage_against_monster", R"(, "monster_has_effect_key": "mark")", 100, 100},
        {"bonus_damage_range", R"(, "min_amount": 50)", 150, 150},
        {"bonus_damage_every", "", 150, 150},
        {"bonus_damage_when_monster_damaged", "", 100, 150},
        {"bonus_damage_when_monster_stunned", "", 100, 150},
        {"bonus_damage_when_monster_has_tag", R"(, "tag_expression": "undead")", 100, 100},
        {"chance_normal_attack_miss", "", 0, 0},
        {"chance_ultimate_attack_miss", "", 100, 100},
    };
    // The first entry is a filler, so that each one after it can begin with a comma. A key with
    // several cases is defined again under each new id.
    std::string names = R"({"effect_key_id": 910, "key": "none"})";
    for (std::int32_t id = 911; const Case& one : cases)
        names
            += base::Concat(R"(, {"effect_key_id": )", id++, R"(, "param_names": "amount", "key": ")", one.key, "\"}");
    Define(base::Concat(R"({"effect_key_defines": [)", names, "]}"));
    Begin();
    Monster& monster = *Monsters().front();
    // Damage is measured as health lost and rounded, so tiny errors in the large numbers don't
    // matter.
    const auto strike = [&] {
        const Quad before = monster.Health();
        HeroAttackInstance& attack = Attack();
        attack.DamageMonsterTarget(&monster.TargetReference(), 100, 1);
        attack.FinishedUse();
        return std::lround(static_cast<double>(before - monster.Health()));
    };
    // The untouched round must come first: there the monster is healed before each blow, while in
    // the second the wounds stay, which bonus_damage_when_monster_damaged needs.
    for (const bool stunned : {false, true}) {
        if (stunned)
            monster.Stun(100, {}, true, nullptr, true);
        for (const Case& one : cases) {
            SCOPED_TRACE(base::Concat(one.key, one.details, stunned ? ", stunned" : ""));
            // The keys that begin with "chance_" get 100, so that a miss is certain, and the
            // others 50.
            const Ref<Effect> ability = Apply(*hero,
                *Json::Parse(base::Concat(R"({"separate_popup": false, "effect_string": ")", one.key,
                    one.key.starts_with("chance_") ? ",100\"" : ",50\"", one.details, "}")));
            if (!stunned)
                monster.HealMonsterPercent(100, true, true);
            EXPECT_EQ(strike(), stunned ? one.stunned : one.untouched);
            ability->UnApplyDestroy();
        }
    }
}
