/*
 * Checks how this hero gathers stacks by turning monsters away, how hatred of fiends strengthens
 * those stacks and another of his abilities, and how an ultimate strengthens the party. Turning
 * away is only reported by an event, while hits are dealt to the monsters. The effects are read
 * through upgrade values, descriptions and the number of overlays on the hero, the last always
 * against a count taken beforehand. The ultimate's test runs for a watched and an unwatched party,
 * the others for a watched one.
 */
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/orders_demand_handler.h"
#include "game/effects/heroes/sabrael/sabrael_unflinching_hatred_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Sabrael : HeroArena {
    Sabrael(bool watched = true)
        : HeroArena("sabrael", {.heroes = {{1001, 5, {91910}}, {1002}, {1003}}, .watched = watched})
    {
    }

    // Only reports that the heroes in the set turned the monster away; the monster isn't moved by
    // this call.
    void TurnAway(Monster& monster, const Set<std::int32_t>& by = {1001})
    {
        Party().Events().FireMonsterReverseTaunted(monster, by);
    }
    // The tag is added to this one monster, so a crab that comes beside it stays an ordinary
    // target.
    Monster& ComeFiend()
    {
        Monster& fiend = Come({1200, 500});
        fiend.AddDynamicTag("fiend"_sym, *this->Party().Controller());
        return fiend;
    }
    std::size_t Overlays() const { return hero.OverlayGraphics().size(); }
};

struct SabraelSeenOrNot : Sabrael, testing::WithParamInterface<bool> {
    SabraelSeenOrNot() : Sabrael(GetParam()) { }
};

}

TEST_F(Sabrael, OrdersDemandCountsThoseWhomHeTurnsAway)
{
    const Ref<Effect> orders = Grant(91900), hatred = Grant(91901);
    const EffectStacks& stacks = *orders->BaseEffectKey().Stacks();
    const OrdersDemandHandler& handler
        = *orders->AllOwnedEffectKeys().front()->GetActiveEffectKeyHandler<OrdersDemandHandler>();
    // The value that upgrade 91910 gives to hero 1002, which is 100 while nothing strengthens it.
    const auto law
        = [this] { return double(hero.GetUpgradeEffectKeyHandler(91910)->GetOutputValueForTarget(GetHero(1002))); };
    Monster &crab = Come({1300, 500}), &fiend = ComeFiend();
    const std::size_t without = Overlays();
    EXPECT_EQ(handler.GetCooldownDesc() + handler.GetUnflinchingHatredDesc(), "");
    EXPECT_DOUBLE_EQ(law(), 100);

    TurnAway(crab, {1002});
    EXPECT_EQ(stacks.StackCount(), 0) << "by another hero";
    TurnAway(crab);
    EXPECT_EQ(stacks.StackCount(), 1);
    EXPECT_EQ(Overlays(), without + 2);
    EXPECT_EQ(handler.GetUnflinchingHatredDesc(), "");
    // One stack adds 10%.
    EXPECT_DOUBLE_EQ(law(), 110);
    Run(2.5);
    // This fits stacks of ten seconds: 7.5 are left and are shown as 7. The second stack, gained
    // here at 2.5 seconds, then outlives the first.
    EXPECT_EQ(handler.GetCooldownDesc(), "\nNext cooldown: 7 seconds");
    TurnAway(fiend);
    EXPECT_EQ(stacks.StackCount(), 2);
    // Turning a fiend away raises each stack from 10% to 60%, so two stacks give 220.
    EXPECT_DOUBLE_EQ(law(), 100 * (1 + 2 * 0.6));
    Hit(crab);
    EXPECT_DOUBLE_EQ(law(), 100 * (1 + 2 * 0.6));
    Hit(fiend);
    // Hitting a fiend is the other half of the hatred: it raises the base from 100 to 150, which
    // makes 330 with the same two stacks. The hit on the crab before it changed nothing.
    EXPECT_DOUBLE_EQ(law(), 150 * (1 + 2 * 0.6));
    Run(1.5);
    EXPECT_EQ(handler.GetUnflinchingHatredDesc(),
        "\nBuffing Embodiment of the Law for 3 seconds\nBuffing Order's Demand for 3 seconds");
    Run(4);
    // Both buffs have run out but the two stacks remain, at 10% each again.
    EXPECT_DOUBLE_EQ(law(), 120);
    Run(5);
    EXPECT_EQ(stacks.StackCount(), 0);
    EXPECT_DOUBLE_EQ(law(), 100);
    EXPECT_EQ(Overlays(), without);

    TurnAway(fiend);
    Hit(fiend);
    // Removed while a stack and both buffs are running. Overlays and value must return to normal
    // although the hatred is still granted.
    orders->UnApplyDestroy();
    EXPECT_EQ(Overlays(), without);
    EXPECT_DOUBLE_EQ(law(), 100);
    hatred->UnApplyDestroy();
}

TEST_F(Sabrael, HatredLastsUntilTheNextArea)
{
    Ref<Effect> hatred = Grant(91903); // whichever comes first
    const Ref<Effect> orders = Grant(91902);
    const EffectStacks& stacks = *orders->GetEffectKeyAtIndex(1)->Stacks();
    UserStatHandler& stats = UserData::Instance().StatHandler();
    Monster &crab = Come({1300, 500}), &fiend = ComeFiend();
    const std::size_t without = Overlays();
    const auto describe = [this] { return SabraelUnflinchingHatredHandler::GetDescription(&hero); };
    constexpr auto text = "Embodiment of the Law buff active: {$1\nOrder's Demand buff active: {$2";
    const auto says = [&](std::string_view embodiment, std::string_view demand) {
        return base::Replace(base::Replace(text, "$1", embodiment), "$2", demand);
    };
    // Each value closes the brace that the text opens before its placeholder, so the result reads
    // "{Yes}#00FF00".
    constexpr std::string_view yes = "Yes}#00FF00", no = "No}#FF0000";

    TurnAway(crab);
    Hit(crab);
    EXPECT_EQ(stacks.StackCount(), 1);
    EXPECT_EQ(describe(), says(no, no));
    // The two buffs are separate: hitting a fiend gives the first, turning one away gives the
    // second.
    Hit(fiend);
    EXPECT_EQ(describe(), says(yes, no));
    TurnAway(fiend);
    EXPECT_EQ(describe(), says(yes, yes));
    EXPECT_EQ(stats.SabraelStacks, 2);
    EXPECT_EQ(Overlays(), without + 2);
    EXPECT_TRUE(hatred->GetEffectKeyAtIndex(3)->IsApplied());
    // The key is applied only while he is in the formation, but the hatred itself outlasts his
    // absence, as no new hit is needed when he returns.
    Place().Init(nullptr);
    EXPECT_FALSE(hatred->GetEffectKeyAtIndex(3)->IsApplied());
    Place().Init(&hero);
    EXPECT_TRUE(hatred->GetEffectKeyAtIndex(3)->IsApplied());

    // The same area serves as old and new, since the event alone is what clears the buffs, the
    // stacks and the overlays.
    Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
    EXPECT_EQ(describe(), says(no, no));
    EXPECT_EQ(stacks.StackCount(), 0);
    EXPECT_EQ(Overlays(), without);
    // There are no stacks now, so the hatred alone is enough to bring the overlays back.
    Hit(fiend);
    EXPECT_EQ(Overlays(), without + 2);
    hatred->UnApplyDestroy();
    EXPECT_EQ(Overlays(), without);
    EXPECT_EQ(describe(), "");
    orders->UnApplyDestroy();
}

TEST_F(Sabrael, MaskMovesWithHim)
{
    const Ref<Effect> orders = Grant(91902);
    const std::size_t without = Overlays();
    TurnAway(Come({1300, 500}));
    EXPECT_EQ(Overlays(), without + 2);
    // Exchanges the two heroes. The stack survives the move, and the overlays are neither lost nor
    // doubled.
    EXPECT_TRUE(GetHero(1002).Slot()->SwapIn(Place()));
    EXPECT_EQ(orders->GetEffectKeyAtIndex(1)->Stacks()->StackCount(), 1);
    EXPECT_EQ(Overlays(), without + 2);
}

TEST_F(Sabrael, RakshasasWalkInDisguise)
{
    const Ref<Effect> march = Grant(91904);
    Monster& crab = Come({1200, 500});
    // The tags are on the monster's definition, not just on the monster, so the ability has to
    // take them off again when it ends.
    EXPECT_TRUE(crab.Def().HasTag("fiend"_sym) && crab.Def().HasTag("rakshasa"_sym));
    const auto countPlays = [] {
        // Finds running plays by the end of their class name among all living objects. Others may
        // exist already, so only the difference matters.
        return base::Object::CountIf([](const base::Object& one) { return one.ClassName().ends_with("RunningPlay"); });
    };
    const std::size_t plays = countPlays();
    Hit(crab);
    EXPECT_GT(countPlays(), plays) << "it shows its true form";
    march->UnApplyDestroy();
    EXPECT_FALSE(crab.Def().HasTag("fiend"_sym) || crab.Def().HasTag("rakshasa"_sym));
    Run(5);
    EXPECT_EQ(countPlays(), plays);
}

TEST_P(SabraelSeenOrNot, LightStrengthensThePartyUntilItIsAttacked)
{
    const Hero& other = GetHero(1002);
    Monster& attacker = Come({1200, 500});
    const double usual = double(other.DPS());
    const auto factor = [&] { return double(other.DPS()) / usual; };
    // Reports the attack on him before any damage, which is enough for the light to react.
    const auto attack = [&] { Party().Events().FireHeroAttackedPreDamage(hero, attacker, *hero.BaseAttack()); };
    Strike(91920, 1.2);
    EXPECT_DOUBLE_EQ(factor(), 1.25);
    Run(4);
    // One level has been gained after 1.2 seconds and one more in each second since, and every
    // level multiplies by 1.25.
    EXPECT_DOUBLE_EQ(factor(), std::pow(1.25, 5));
    attack();
    Run(0.05);
    EXPECT_DOUBLE_EQ(factor(), std::pow(1.25, 3)) << "2.5 is rounded up";
    attack();
    // Two attacks in a row halve twice, rounding up: 3 becomes 2, and 2 becomes 1.
    attack();
    Run(0.05);
    EXPECT_DOUBLE_EQ(factor(), 1.25);
    Run(0.3);
    attack();
    EXPECT_TRUE(hero.Attacking());
    Run(1.5);
    EXPECT_DOUBLE_EQ(factor(), 1);
    EXPECT_FALSE(hero.Attacking());

    Strike(91920, 6);
    // Three levels would give only 1.95, so at least four must have been reached.
    EXPECT_GT(factor(), 2);
    Run(2);
    EXPECT_EQ(factor(), 1) << "its time is over";
    EXPECT_FALSE(hero.Attacking());
}

INSTANTIATE_TEST_SUITE_P(Party, SabraelSeenOrNot, testing::Bool());
