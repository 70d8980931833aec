/*
 * Tests the hero "solvessa": her bonus and Gruvik's health while both are in the formation, and an
 * ultimate attack that changes after each use. Gruvik starts outside the formation; a test puts
 * him into a free slot or empties it and runs a second so that the amounts follow.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Solvessa : HeroArena {
    Solvessa() : HeroArena("solvessa")
    {
        gruvik.SetGameInstance(Party(), false);
        gruvik.SetLevel(1); // before that he has no health
    }
    // Needs at least one open slot, since the result of the search is used without comparing it
    // with the end.
    FormationSlot& FreeSlot() const
    {
        return **std::ranges::find_if(Party().Controller()->GetFormation().Slots(), &FormationSlot::Open);
    }

    Hero& gruvik = GetHero(7);
};

}

TEST_F(Solvessa, IsStrongerBesideGruvik)
{
    const Ref<Effect> position = Grant(90821);
    const Ref<Effect> guard = Grant(90822);
    const auto strength = [&] { return static_cast<int>(position->GetEffectKeyAtIndex(1)->Amount()); };
    const double alone = gruvik.MaxHealth();
    EXPECT_EQ(strength(), 20);
    FormationSlot& slot = FreeSlot();
    slot.Init(&gruvik);
    Run(1);
    EXPECT_EQ(strength(), 44);
    EXPECT_EQ(position->Def().GetEffectDescription(Party().Controller(), &hero), "44% more")
        << "also her upgrade's text";
    EXPECT_EQ(gruvik.MaxHealth(), alone * 1.5);
    slot.Init(nullptr);
    Run(1);
    EXPECT_EQ(strength(), 20);
    EXPECT_EQ(gruvik.MaxHealth(), alone);
    // He is put back so that the effects are undone while their bonuses are active. Both values
    // must return to those from before.
    slot.Init(&gruvik);
    position->UnApplyDestroy();
    guard->UnApplyDestroy();
    Run(1);
    EXPECT_EQ(strength(), 20);
    EXPECT_EQ(gruvik.MaxHealth(), alone);
}

TEST_F(Solvessa, UltimatesTakeTurns)
{
    const Ref<Effect> effect = Grant(90823);
    Come({900, 500});
    // The ultimate is fetched anew at each step, because using it puts the other one in its place.
    for (const std::int32_t expected : {90824, 90825, 90824}) {
        EXPECT_EQ(hero.UltimateAttack()->ID, expected);
        hero.SetUltimateAttackReady();
        hero.UltimateAttack()->Queue();
        Run(4);
        // Four seconds after the start about 56 remain, as with a full wait of 60, and that
        // already on the attack that comes next.
        EXPECT_NEAR(hero.UltimateAttack()->CooldownTimer(), 56, 1) << "the next one waits as long";
    }
    effect->UnApplyDestroy();
    EXPECT_FALSE(hero.UltimateAttack());
}
