/*
 * Tests the hero "skovval", whose column in the formation decides which of three kobolds is in
 * charge. A test grants effects by id, moves him with MoveTo and then reads the result: the name
 * from SkovvalTeamworkHandler, the ID of his ultimate attack, or the amount of an effect key on
 * the party, a slot or a monster. The handler belongs to effect 91020, so each test grants that
 * one first. The fixture keeps what was granted and undoes it when the test ends.
 */
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Skovval : HeroArena {
    Skovval() : HeroArena("skovval") { hero.SetNewUltimateAttack(3002, false); }
    // The body runs before the HeroArena part is destroyed, so the effects are undone while hero
    // and party still exist.
    ~Skovval() override
    {
        for (const Ref<Effect>& effect : effects)
            effect->UnApplyDestroy();
    }

    // Hides the inherited Grant and stores the Ref, so a test may drop the result. The returned
    // reference names the Effect itself and stays valid when the vector grows.
    Effect& Grant(std::int32_t id) { return *effects.emplace_back(HeroArena::Grant(id)); }
    const Formation& Places() const { return Party().Controller()->GetFormation(); }
    // Swaps him with whatever is in the first slot of the column, so he must be in a slot already.
    // The short run gives the move time to take effect before a test checks it.
    void MoveTo(std::int32_t column)
    {
        Places().GetSlotsForColumn(column).front()->SwapIn(*hero.Slot());
        Run(0.3);
    }
    // The base amount of the first such key, 0 without one.
    static double Amount(IEffectOwner& on, Symbol key)
    {
        const EffectKey* const found
            = on.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents).FirstOrDefault();
        return found ? double(found->GetBaseAmount()) : 0;
    }

    std::vector<Ref<Effect>> effects;
};

}

TEST_F(Skovval, HisColumnDecidesWhoIsInCharge)
{
    Grant(91020);
    const auto& crew = *ActiveEffectKeyHandler::GetHandler<SkovvalTeamworkHandler>(&hero);
    const std::int32_t columns = Places().ColumnCount();
    Monster& boss = Come({1200, 500}, 1e9, true);
    MoveTo(0);
    EXPECT_EQ(crew.GetStyledTopKoboldName(), "{Vlorp}#955d81");
    EXPECT_EQ(hero.HeroGraphic(), 9742);
    EXPECT_EQ(hero.UltimateAttack()->ID, 359);
    EXPECT_EQ(Amount(Party().GetActiveCampaignData(), "gold_multiplier_mult"_sym), 1);
    MoveTo(1);
    EXPECT_EQ(crew.GetStyledTopKoboldName(), "{Tribb}#992920");
    EXPECT_EQ(hero.UltimateAttack()->ID, 361);
    EXPECT_EQ(Amount(Party().GetActiveCampaignData(), "gold_multiplier_mult"_sym), 0);
    EXPECT_EQ(Amount(boss, "increase_monster_damage"_sym), 30);
    // A boss that arrives after the move gets the same 30 as the one that was there before.
    EXPECT_EQ(Amount(Come({1300, 500}, 1e9, true), "increase_monster_damage"_sym), 30);
    EXPECT_EQ(Amount(Come({1400, 500}), "increase_monster_damage"_sym), 0) << "no boss";
    MoveTo(columns - 1);
    EXPECT_EQ(crew.GetStyledTopKoboldName(), "{Ozzel}#d39322");
    EXPECT_EQ(hero.UltimateAttack()->ID, 362);
    EXPECT_EQ(Amount(boss, "increase_monster_damage"_sym), 0);
    // With four columns, slots in columns 1 and 2 would have 40, and those in 0 and 3 nothing.
    for (FormationSlot* const slot : Places().Slots())
        EXPECT_EQ(
            Amount(*slot, "hero_dps_multiplier_mult"_sym), slot->Column() > 0 && slot->Column() < columns - 1 ? 40 : 0);
    hero.Slot()->Init(nullptr);
    EXPECT_EQ(crew.GetStyledTopKoboldName(), "{Benched}#999999");
}

TEST_F(Skovval, TheOthersStandBy)
{
    Grant(91020);
    Effect& standingBy = Grant(91023);
    Monster& boss = Come({1200, 500}, 1e9, true);
    // The answer is a text to put before a description: empty for a part that works, a red mark
    // for one that does not.
    const auto inactive = [this](SkovvalKobold kobold) {
        return SkovvalTeamworkHandler::IsInactive(&hero, Party().Controller(), kobold);
    };
    MoveTo(0);
    EXPECT_EQ(inactive(SkovvalKobold::Vlorp), "");
    EXPECT_EQ(inactive(SkovvalKobold::Tribb), "{[Inactive]}#F00 ");
    // Vlorp is in charge here, so his own stand-by part rests while those of the two others work.
    EXPECT_NE(inactive(SkovvalKobold::PleaseStandByVlorp), "");
    EXPECT_EQ(inactive(SkovvalKobold::PleaseStandByTribb), "");
    EXPECT_EQ(inactive(SkovvalKobold::PleaseStandByOzzel), "");
    EXPECT_EQ(Amount(boss, "weakness"_sym), 0);
    EXPECT_EQ(Amount(Come({1300, 500}), "weakness"_sym), 7) << "whoever comes later";
    EXPECT_EQ(Amount(*hero.Slot()->Neighbors().front(), "reduce_attack_cooldown"_sym), 2);
    MoveTo(1);
    EXPECT_EQ(Amount(boss, "monster_speed_reduce"_sym), 15);
    // This takes the effect back without destroying it; the fixture still holds it and does that
    // at the end.
    standingBy.UnApply();
    Run(0.3);
    EXPECT_EQ(Amount(boss, "monster_speed_reduce"_sym), 0);
}

TEST_F(Skovval, FellowsStrengthenHim)
{
    Grant(91020);
    Effect& fellows = Grant(91021);
    Effect& balance = Grant(91022);
    const auto bonus = [&] { return double(fellows.GetEffectKeyAtIndex(2)->Amount()); };
    EXPECT_EQ(bonus(), 10) << "he counts as one here";
    EXPECT_EQ(SkovvalTeamworkHandler::GetMostPopulousRace(Places()), std::pair("human"_sym, 1));
    // Now an elf is the largest group, also with one member, yet the bonus is gone: until 91024 is
    // granted the race matters, not just the number.
    GetHero(1001).Slot()->Init(nullptr);
    EXPECT_EQ(bonus(), 0);
    EXPECT_EQ(SkovvalTeamworkHandler::GetMostPopulousRace(Places()), std::pair("elf"_sym, 1));
    Grant(91024);
    EXPECT_EQ(bonus(), 10) << "of any race";
    EXPECT_EQ(double(balance.GetEffectKeyAtIndex(1)->Amount()), 0) << "benched";
    Place().Init(&hero);
    const auto& crew = *ActiveEffectKeyHandler::GetHandler<SkovvalTeamworkHandler>(&hero);
    // Without this the next check would also pass as 0 == 5 * 0. Two such neighbors must give 10.
    EXPECT_GT(crew.GetAdjacentValdruns(), 0);
    EXPECT_EQ(double(balance.GetEffectKeyAtIndex(1)->Amount()), 5 * crew.GetAdjacentValdruns());
}

TEST_F(Skovval, EachArrowDealsAllDamage)
{
    Grant(91020);
    Monster& monster = Come({1200, 500});
    // The move must come first, since 359 is his ultimate attack in the first column; in the
    // second it would be 361.
    MoveTo(0);
    const Quad damage = Damage(359);
    hero.SetUltimateAttackReady();
    Run(1);
    EXPECT_TRUE(hero.CheckHasEffect("strength"_sym, true));
    // By now all arrows have landed. Three arrows with the full damage each make three times the
    // amount, not one amount shared among them.
    Run(6);
    EXPECT_EQ(1e9 - monster.Health(), damage * 3);
    EXPECT_FALSE(hero.Attacking());
}

TEST_F(Skovval, CountsAreasOfEachKobold)
{
    Grant(91020);
    // Column 1 puts Tribb in charge before the area changes, so that the areas are counted for
    // him. Going on to area 4 counts 3.
    MoveTo(1);
    Party().Controller()->SetActiveAreaByID(4, true);
    Run(10);
    EXPECT_EQ(Party().StatHandler().SkovvalTribbAreas, 3);
    EXPECT_EQ(UserData::Instance().StatHandler().SkovvalMaxAreas, 3);
}
