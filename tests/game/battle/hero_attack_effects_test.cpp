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
        const Ref<Effect> ability = Apply(*hero,
            *Json::Parse(base::Concat(R"({"effect_string": "add_monster_hit_effects,7",
                "monster_effect": {"effect_string": "mark,$amount"})",
                key, "}")));
        HeroAttackInstance& attack = Attack();
        for (const auto& [target, type] : {std::pair(0, HitType::Direct), {0, HitType::Direct}, {1, HitType::AOE}})
            attack.DamageMonsterTarget(&Monsters()[std::size_t(target)]->TargetReference(), 10, 1, {.Hit = type});
        attack.FinishedUse();
        ability->UnApplyDestroy();
        std::string marks;
        for (std::size_t i = 0; i < 3; ++i) {
            marks += i > 0 ? "|" : "";
            for (EffectKey* mark :
                Monsters()[i]->EffectKeys().GetEffectsByKey("mark"_sym, ParentMode::DontIncludeParents).ToList()) {
                marks += base::Concat(static_cast<std::int32_t>(mark->GetDefaultComputedAmount()));
                mark->ParentEffect().UnApplyDestroy();
            }
        }
        return marks;
    }

    Hero* hero = nullptr;
};

}

TEST_F(HeroAttackEffects, ReachWhomTheirConditionsAllow)
{
    Begin();
    EXPECT_EQ(MarksBy(""), "7|7|");
    EXPECT_EQ(MarksBy(R"(, "one_per_attack_per_target": false)"), "77|7|");
    EXPECT_EQ(MarksBy(R"(, "one_per_attack_per_target": false, "only_max_per_target": true)"), "7|7|");
    EXPECT_EQ(MarksBy(R"(, "range": 5000)"), "7|7|7");
    EXPECT_EQ(MarksBy(R"(, "chance": 0)"), "||");
    EXPECT_EQ(MarksBy(R"(, "optional_attack_ids": [5])"), "||");
    EXPECT_EQ(MarksBy(R"(, "reqs": ["direct_hit", "no_boss"])"), "7||");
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
    EXPECT_NEAR(changed, 90, 30);
    whim->UnApplyDestroy();
}
