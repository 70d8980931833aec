/*
 * Checks an ability that turns the other heroes' ability scores into stacks, and an ultimate in
 * which he flies through the monsters and back. The constructor sets the scores before any ability
 * is granted, so the expected stacks follow from them.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Ruvvo : HeroArena {
    Ruvvo() : HeroArena("ruvvo")
    {
        SetScores(1001, 20, 20);
        SetScores(1002, 14, 9);
        SetScores(1003, 12, 13);
    }
    void SetScores(std::int32_t id, std::int32_t intelligence, std::int32_t charisma)
    {
        // Entries left empty carry no override, so only the two scores given here are replaced.
        std::array<std::optional<std::int32_t>, 6> scores;
        scores[3] = intelligence;
        scores[5] = charisma;
        GetHero(id).OverrideAbilityScores(scores);
    }
};

}

TEST_F(Ruvvo, CountsTheScoresOfOthers)
{
    const Ref<Effect> effect = Grant(90941);
    const auto stacks = [&] { return static_cast<int>(effect->GetEffectKeyAtIndex(1)->GetStackCount()); };
    // Points above 10 count: 14 and 9 give 4 + 0, 12 and 13 give 2 + 3. The 9 takes nothing away,
    // and his own two 20s are left out.
    EXPECT_EQ(stacks(), 4 + 5);
    EXPECT_EQ(UserData::Instance().StatHandler().RuvvoPackItUp, 0.9);
    GetHero(1002).Slot()->Init(nullptr);
    EXPECT_EQ(stacks(), 5);
    // Off the field he has no stacks, though the others still stand there.
    Place().Init(nullptr);
    EXPECT_EQ(stacks(), 0);
    Place().Init(&hero);
    effect->UnApplyDestroy();
}

TEST_F(Ruvvo, StrikesEachMonsterOnceInHisFlight)
{
    Monster& first = Come({700, 500});
    Monster& second = Come({1400, 700});
    Strike(90942, 0.1);
    while (hero.Attacking())
        Run(0.1);
    EXPECT_EQ(1e9 - first.Health(), Damage(90942));
    EXPECT_EQ(1e9 - second.Health(), Damage(90942));
    // The flight moves his graphic, which must be back at its place when the attack ends.
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
}
