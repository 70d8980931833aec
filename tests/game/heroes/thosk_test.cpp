/*
 * Checks how a hero gathers hype from his neighbours, the monsters, a boss, attacks of others and
 * kills, and how it is lost again. The hype effect is granted with the fixture, and further
 * abilities come on top of it. The handler reports the part of each source, while Hype gives the
 * total.
 */
#include "game/effects/heroes/thosk/thosk_hype_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Thosk : HeroArena {
    Thosk() : HeroArena("thosk", {.heroes = {{1001, 1}, {1002, 5}, {1003, 50}}, .watched = true}, 1002) { }

    std::int64_t Hype() const { return hype->GetEffectKeyAtIndex(1)->Stacks()->StackCount(); }

    // The arena is built before this member, so hero and party are ready when it is granted.
    const Ref<Effect> hype = Grant(90161);
};

}

TEST_F(Thosk, GathersHype)
{
    using H = ThoskHypeHandler;
    Run(1);
    EXPECT_EQ(Hype(), 0);
    Come({1000, 500}, 1).KillMonster({.ForceKillNow = true});
    const Ref<Effect> abilities = Grant(90162);
    Run(1);
    EXPECT_EQ(H::GetRallyChordStacks(&hero), 0) << "it was before he had that ability";
    EXPECT_EQ(H::GetInspiredBardStacks(&hero), 3) << "one neighbour is stronger";
    EXPECT_EQ(H::GetCreamOfTheCropStacks(&hero), 2);
    EXPECT_EQ(H::GetBackupSingerStacks(&hero), hero.SlotColumn() > GetHero(1001).SlotColumn() ? 2 : 0);
    // Taken with an empty field, so what the six monsters add can be told apart.
    const std::int64_t fellows = Hype();
    for (int i = 0; i < 6; ++i)
        Come({900 + 50 * float(i), 500});
    EXPECT_EQ(Hype(), fellows + 2);
    Come({1000, 500}, 1e9, true);
    EXPECT_EQ(H::GetCriticalMomentStacks(&hero), 12);
    Hero& other = GetHero(1001);
    for (int i = 0; i < 2; ++i) {
        other.Slot()->HeroGraphic().Attack(other, *other.BaseAttack(), true);
        Run(3);
        EXPECT_EQ(H::GetRallyChordStacks(&hero), 1) << "the same one doesn't count twice";
    }
    // Unapplying hides the stacks but keeps what was gathered; the same effect finds it again when
    // it is applied anew.
    abilities->UnApply();
    EXPECT_EQ(H::GetRallyChordStacks(&hero), 0);
    abilities->CheckRequirementsAndApply();
    EXPECT_EQ(H::GetRallyChordStacks(&hero), 1);
    Come({1000, 500}, 1).KillMonster({.ForceKillNow = true});
    // The kill raises the 1 to 5; without further ones all is gone after 12 seconds.
    Run(3);
    EXPECT_EQ(H::GetRallyChordStacks(&hero), 5);
    EXPECT_EQ(H::GetRallyChordSecondsSinceLastKill(&hero), 2);
    Run(9);
    EXPECT_EQ(H::GetRallyChordStacks(&hero), 0);
    abilities->UnApplyDestroy();
    EXPECT_EQ(Hype(), 0);
    // The record stays in the user stats though his hype is gone.
    EXPECT_GT(UserData::Instance().StatHandler().ThoskAllTimeMaxHypeStacks, 12);
}

TEST_F(Thosk, PlaysForEverybody)
{
    std::vector<Monster*> monsters;
    for (const float x : {700, 1000, 1500})
        monsters.push_back(&Come({x, 500}));
    // Measured before the next effect is granted, so the doubling below is that effect's.
    const Quad damage = Damage(90161);
    const Ref<Effect> strongerInTheMiddle = Grant(90163);
    Strike(90161, 8);
    for (const Monster* const monster : monsters)
        EXPECT_EQ(monster->MaxHealth() - monster->Health(), damage * 2) << "each stands in the middle";
    strongerInTheMiddle->UnApplyDestroy();
    EXPECT_EQ(Hype(), 11);
    EXPECT_EQ(hero.OverlayGraphics().front()->Properties.Sequence, 1);
    Run(30);
    EXPECT_EQ(Hype(), 0);
    ThoskHypeHandler::PlaySolo(&hero);
    // Unlike the abilities in the other test, the hype effect itself forgets its stacks when it is
    // unapplied.
    hype->UnApply();
    hype->CheckRequirementsAndApply();
    EXPECT_EQ(Hype(), 0) << "he begins anew";
}
