/*
 * Checks a hero who changes between two base attacks and who can own a single gold piece that
 * strengthens him. Attacks and kills are reported by events, and a piece that drops must be picked
 * up before he has it, so the tests let time pass after a kill. Whether he has the piece is asked
 * of the handler and also seen in effects that depend on it. Several tests end or interrupt the
 * ability between the drop and the pickup.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/heroes/skelv/skelv_one_gold_piece_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Skelv : HeroArena {
    explicit Skelv(bool watched = true)
        : HeroArena("skelv", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }
    // Reports only the end of an attack, which is what moves the sequence on and can cost him the
    // piece.
    void EndAttack(std::int32_t id)
    {
        HeroAttackInstance& attack = BeginAttack(id);
        Party().Events().FireHeroAttackEnded(hero, attack);
        attack.FinishedUse();
    }
};

struct SkelvSeenOrNot : Skelv, testing::WithParamInterface<bool> {
    SkelvSeenOrNot() : Skelv(GetParam()) { }
};

}

TEST_F(Skelv, StrikesThreeTimesWithHisSwordAfterEachShot)
{
    const Ref<Effect> ability = Grant(92001);
    std::vector<std::int32_t> attacks;
    for (std::int32_t i = 0; i < 6; ++i) {
        // Read before the attack ends, as its end may already choose the next one.
        attacks.push_back(hero.BaseAttack()->ID);
        EXPECT_EQ(hero.HeroGraphic() == 12748, attacks.back() == 486);
        EndAttack(attacks.back());
        EndAttack(92003); // doesn't count
    }
    // One shot and three strokes make a round of four. The loop stops within the second round, so
    // the ability ends while the sword is still drawn and has to restore attack and picture.
    EXPECT_THAT(attacks, testing::ElementsAre(3001, 486, 486, 486, 3001, 486));
    ability->UnApplyDestroy();
    EXPECT_EQ(hero.BaseAttack()->ID, 3001);
    EXPECT_NE(hero.HeroGraphic(), 12748);
}

TEST_F(Skelv, HasOneGoldPieceAtMost)
{
    const Ref<Effect> poverty = Apply(hero, *base::Json::Parse(R"({"effect_string": "strength,1",
        "requirements": [{"requirement": "skelv_gold_piece_changed", "if_has_gold_piece": false}]})"));
    // Without the ability the requirement isn't met, even though he has no piece.
    EXPECT_FALSE(poverty->EffectActive());
    Ref<Effect> ability = Grant(92002);
    EXPECT_TRUE(poverty->EffectActive());
    const auto has = [&] { return SkelvOneGoldPieceHandler::GetHasOneGoldPiece(&hero); };
    const auto find = [&] {
        // The kill makes the piece drop, and twenty seconds are enough for it to be picked up.
        Party().Events().FireMonsterKilled(Come({600, 500}));
        Run(20);
    };
    EXPECT_FALSE(has());
    find();
    EXPECT_TRUE(has());
    EXPECT_FALSE(poverty->EffectActive());
    poverty->UnApplyDestroy();
    // This key is the bonus itself, applied only while he has the piece.
    EXPECT_TRUE(ability->GetEffectKeyAtIndex(1)->IsApplied());
    const Ref<Effect> wealth = Apply(hero, *base::Json::Parse(R"({"effect_string": "strength,1",
        "requirements": [{"requirement": "skelv_gold_piece_changed", "if_has_gold_piece": true}]})"));
    EXPECT_TRUE(wealth->MeetsRequirements());
    ability->UnApplyDestroy();
    // Without the ability he counts as having no piece, but granting it again brings the piece
    // back.
    EXPECT_FALSE(has() || wealth->MeetsRequirements());
    wealth->UnApplyDestroy();
    ability = Grant(92002);
    EXPECT_TRUE(has()) << "remembered";
    // The end of a sword attack costs him the piece, and the bonus goes with it.
    EndAttack(486);
    EXPECT_FALSE(has() || ability->GetEffectKeyAtIndex(1)->IsApplied());
    Party().Events().FireMonsterKilled(Come({600, 500}));
    Run(4);
    EXPECT_EQ(UserData::Instance().StatHandler().SkelvMyGoldPiece, 1) << "another one came at once";
    ability->UnApplyDestroy();
}

TEST_F(Skelv, FindsThePieceAlsoWhenItIsPickedUpLater)
{
    const auto has = [this] { return SkelvOneGoldPieceHandler::GetHasOneGoldPiece(&hero); };
    Ref<Effect> ability = Grant(92002);
    Party().Events().FireMonsterKilled(Come({900, 500}));
    // Ended and granted again while the piece lies on the ground: the pickup must reach the new
    // effect, not the one that was removed.
    ability->UnApplyDestroy();
    ability = Grant(92002);
    EXPECT_FALSE(has()) << "it still lies there";
    Run(20);
    EXPECT_TRUE(has());
    ability->UnApplyDestroy();
}

TEST_F(Skelv, GetsThePieceThatIsPickedUpWhileHeIsAway)
{
    const Ref<Effect> ability = Grant(92002);
    const Ref<Effect> wealth = Apply(hero, *base::Json::Parse(R"({"effect_string": "strength,1",
        "requirements": [{"requirement": "skelv_gold_piece_changed", "if_has_gold_piece": true}]})"));
    Party().Events().FireMonsterKilled(Come({900, 500}));
    // His place is empty when the piece is picked up, so the bonus and the dependent effect have
    // to catch up when he returns.
    Place().Init(nullptr);
    Run(20);
    Place().Init(&hero);
    EXPECT_TRUE(ability->GetEffectKeyAtIndex(1)->IsApplied());
    EXPECT_TRUE(wealth->EffectActive());
    wealth->UnApplyDestroy();
    ability->UnApplyDestroy();
}

TEST_F(Skelv, BeginsWithoutTheBonusOfAPieceThatHeLacks)
{
    // Granted without 92002, the ability through which the other tests give him a piece.
    const Ref<Effect> ability = Grant(92004);
    EXPECT_FALSE(ability->BaseEffectKey().IsApplied());
    ability->UnApplyDestroy();
}

TEST_P(SkelvSeenOrNot, IsShotAmongTheMonsters)
{
    const Ref<Effect> ability = Grant(92002);
    hero.SetNewUltimateAttack(92003, false);
    // The loss is certain, so the check after the ultimate doesn't depend on chance. He must own
    // the piece first for that check to mean anything.
    EXPECT_DOUBLE_EQ(SkelvOneGoldPieceHandler::GetUltLossChance(&hero), 1);
    Party().Events().FireMonsterKilled(Come({600, 500}));
    Run(20);
    EXPECT_TRUE(SkelvOneGoldPieceHandler::GetHasOneGoldPiece(&hero));
    Monster &near = Come({700, 500}), &far = Come({1500, 500});
    Strike(92003, 5);
    // Nobody is hurt in the first five seconds; five seconds later each monster has taken exactly
    // one hit, however far away it stands.
    EXPECT_EQ(near.Health(), 1e9);
    Run(5);
    for (const Monster* const monster : {&near, &far})
        EXPECT_EQ(1e9 - monster->Health(), Damage(92003));
    EXPECT_FALSE(SkelvOneGoldPieceHandler::GetHasOneGoldPiece(&hero));
    EXPECT_FALSE(hero.Attacking());
    EXPECT_EQ(Place().HeroGraphic().Position(), Place().HeroGraphic().DefaultPosition);
    ability->UnApplyDestroy();
}

INSTANTIATE_TEST_SUITE_P(Party, SkelvSeenOrNot, testing::Bool());
