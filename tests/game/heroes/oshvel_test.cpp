/*
 * Checks a hero who holds one card at a time, gathers stacks with it and changes it after every
 * three areas. Kills and finished areas are mostly fired as events rather than played, and the
 * results are read through the static queries of OshvelFA1Handler and the party's stats. The
 * stacks live in those stats, so they outlast the effect. The later tests cover when a change is
 * shown, the catch-up after an absence, the card animation and the ultimate.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_types.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/oshvel/oshvel_fa1_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/formation_character_animation_oshvel_card_animator.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Oshvel : HeroArena {
    Oshvel() : HeroArena("oshvel") { }

    // Only the event is fired, so a single living monster can stand for any number of kills.
    void Kill(int monsters)
    {
        Monster& monster = Come({1200, 500});
        for (; monsters > 0; --monsters)
            Party().Events().FireMonsterKilled(monster);
    }
    // The same area is reported each time, and the arena itself does not move on.
    void PassAreas(int count)
    {
        for (; count > 0; --count)
            Party().Events().FireAreaCompleted(*GetArea().GetAreaLevel());
    }
    std::string Card() const { return OshvelFA1Handler::GetActiveCardOnHero(&hero); }
    int Stacks(OshvelCardType card) const { return OshvelFA1Handler::GetStacksByCardTypeOnHero(&hero, card); }
    int TillNextStack() const { return OshvelFA1Handler::GetObjectivesTillNextCurrentCardStackOnHero(&hero); }
    int TillNextDraw() const { return OshvelFA1Handler::GetAreasTillNextCardDrawForHero(&hero); }
};

}

TEST_F(Oshvel, GathersWithEachCard)
{
    EXPECT_EQ(Card(), "");
    Ref<Effect> effect = Grant(90640);
    EXPECT_EQ(Card(), "Knight") << "the only one that has a chance";
    EXPECT_EQ(hero.HeroGraphic(), 20001);
    EXPECT_EQ(TillNextDraw(), 3);
    Kill(8);
    EXPECT_EQ(Stacks(OshvelCardType::Knight), 1);
    // Eight kills give one stack and two are missing, so the second comes with the tenth kill.
    // After 23 there are four, and nothing is left to count towards.
    EXPECT_EQ(TillNextStack(), 2);
    Kill(15);
    EXPECT_EQ(Stacks(OshvelCardType::Knight), 4);
    EXPECT_EQ(TillNextStack(), 0);
    EXPECT_EQ(effect->GetEffectKeyAtIndex(1)->GetStackCount(), 4);

    effect->UnApplyDestroy();
    effect = Grant(90640);
    EXPECT_EQ(Stacks(OshvelCardType::Knight), 4) << "as after a new start";
    hero.SetSkinID(1);
    Kill(1);
    // 8 + 15 + 1 = 24. A listener left behind by the removed effect or by the change of skin would
    // count the last kill twice.
    EXPECT_EQ(Party().StatHandler().OshvelFA1ActiveStat, 24) << "counted once";

    // Set by hand, as no Moon card has been drawn. An odd number shows that halving rounds up: 7
    // becomes 4, which is then worth 2 at one for two.
    Party().StatHandler().OshvelFA1MStacks = 7;
    PassAreas(2);
    EXPECT_EQ(TillNextDraw(), 1);
    PassAreas(1);
    EXPECT_EQ(Card(), "The Fates");
    EXPECT_EQ(Stacks(OshvelCardType::Knight), 0);
    EXPECT_EQ(effect->GetEffectKeyAtIndex(2)->GetStackCount(), 0);
    PassAreas(3);
    EXPECT_EQ(Card(), "Knight");
    EXPECT_EQ(Stacks(OshvelCardType::Knight), 2) << "half is kept";
    EXPECT_EQ(Stacks(OshvelCardType::Moon), 4) << "half of 7";
    EXPECT_EQ(effect->GetEffectKeyAtIndex(2)->GetStackCount(), 2) << "one for two";
    Party().Events().FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
    EXPECT_TRUE(hero.UltAttacksPaused());
    Run(15);
    EXPECT_FALSE(hero.UltAttacksPaused());
    effect->UnApplyDestroy();
    // Compared with GraphicID() and not with a value kept from the start, because the skin was
    // changed above.
    EXPECT_EQ(hero.HeroGraphic(), hero.GraphicID());
}

// His ultimate can outlast an area.
TEST_F(Oshvel, ShowsADrawOnceAfterALongAttack)
{
    const Ref<Effect> effect = Grant(90640);
    PassAreas(3);
    Come({1500, 700});
    Strike(90641, 1);
    ASSERT_TRUE(hero.Attacking());
    // Both transitions end while he is still attacking, so the draw has to wait, and the second
    // must not make it show twice.
    Party().Events().FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
    Party().Events().FireAreaChangedTransitionComplete(*GetArea().GetAreaLevel());
    // Small steps stop soon after the attack ends, while the cards are still changing. One long
    // run could miss the pause. The limit of 600 steps, 60 seconds, keeps a stuck attack from
    // hanging the test.
    for (int i = 0; i < 600 && hero.Attacking(); ++i)
        Run(0.1);
    ASSERT_FALSE(hero.Attacking());
    EXPECT_TRUE(hero.UltAttacksPaused()) << "while he changes his card";
    Run(15);
    effect->UnApplyDestroy();
}

TEST_F(Oshvel, CountsEachAreaOfAnAbsenceOnce)
{
    const Ref<Effect> effect = Grant(90640);
    BeginCatchUp(60);
    // During the catch-up this event must not count by itself. The areas from 11 to 13 then give
    // 2, where counting both would give 3.
    PassAreas(1); // tells of all at its end
    ActiveEffectKeyHandler::GetHandler<OshvelFA1Handler>(&hero)->CatchUp(
        {Party().GetActiveCampaignData(), 11, 13, 0, 0});
    EXPECT_EQ(Party().StatHandler().OshvelAreasComplete, 2);
}

TEST_F(Oshvel, TellsOfBothCardsHoweverTheChangeEnds)
{
    std::string told;
    // Makes a callback that writes its sign and the card's number, so the string shows which calls
    // came, in what order and for which card: "<1" is the first callback with Knight. The sign is
    // captured by value because the callback outlives this call.
    const auto tell = [&](char what) {
        return Bind(&hero, [&told, what](OshvelCardType card) { told += {what, static_cast<char>('0' + int(card))}; });
    };
    FormationCharacter& figure = Place().HeroGraphic();
    auto* const animation = figure.GetAnimation<FormationCharacterAnimationOshvelCardAnimator>();
    const auto start = [&](OshvelCardType discard, OshvelCardType draw) {
        told.clear();
        animation->Start(discard, draw, tell('<'), tell('>'), tell('['), tell(']'));
    };
    start(OshvelCardType::Knight, OshvelCardType::Moon);
    // The first callback comes from within Start, the next two while the old card gives way to the
    // new, and the last at the end.
    EXPECT_EQ(told, "<1");
    Run(5);
    EXPECT_EQ(told, "<1>1[2");
    Run(5);
    EXPECT_EQ(told, "<1>1[2]2");
    start(OshvelCardType::None, OshvelCardType::None);
    // Without cards there is nothing to show, so all four come before Start returns.
    EXPECT_EQ(told, "<0>0[0]0");
    start(OshvelCardType::Knight, OshvelCardType::Moon);
    // A knockout cuts the animation short. The outstanding callbacks must still come, once and in
    // order, and the knocked-out pose must not be overwritten.
    figure.KOed();
    Run(0.2);
    EXPECT_EQ(told, "<1>1[2]2");
    EXPECT_EQ(figure.HeroGraphic().GetSequence(), figure.AniFrames().KOed());
}

TEST_F(Oshvel, CreaturesTrampleAllOnBothWays)
{
    Monster& near = Come({600, 400});
    Monster& far = Come({1500, 700});
    Strike(90641, 10);
    // After 10 seconds the creatures have passed the near monster once. The way back doubles the
    // damage by the end.
    EXPECT_EQ(1e9 - near.Health(), Damage(90641));
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, false));
    EXPECT_TRUE(hero.CheckHasEffect("weakness"_sym, false));
    Run(15);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(1e9 - near.Health(), 2 * Damage(90641));
    EXPECT_EQ(1e9 - far.Health(), 2 * Damage(90641));
}
