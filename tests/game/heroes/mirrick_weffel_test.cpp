/*
 * Tests two characters who share one hero object and one slot and change places when the area
 * changes. Some tests grant the switching ability and fire area or claim events, then run time
 * before they look at who is active. Others check the resting stacks that pass from one to the
 * other, and the attack that belongs to each. Stacks are also read from the account's statistics,
 * since they must outlive the effect.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/generic/long_rest_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct MirrickWeffel : HeroArena {
    // Sets the ultimate explicitly, so that each test starts with 92121, the attack used in
    // WeffelStrikesAroundTheTarget.
    MirrickWeffel() : HeroArena("mirrick_weffel") { hero.SetNewUltimateAttack(92121, false); }

    double Taken(const Monster& monster, Quad damage) const
    {
        // Lost health as a multiple of the given damage; it assumes that the monster started with
        // 1e9.
        return static_cast<double>((1e9 - monster.Health()) / damage);
    }
};

}

TEST_F(MirrickWeffel, OneRestsWhileTheOtherFights)
{
    const UserStatHandler& stats = UserData::Instance().StatHandler();
    const Ref<Effect> ability = Grant(92120);
    EffectStacks& active = *ability->BaseEffectKey().Stacks();
    // The three active stacks run out within Run(35), and the count then stays at 0 through
    // another Run(10). Meanwhile the resting side has gathered 4.
    active.SetStackCount(3);
    Run(35);
    EXPECT_EQ(active.StackCount(), 0);
    Run(10);
    EXPECT_EQ(active.StackCount(), 0);
    EXPECT_EQ(ActiveEffectKeyHandler::GetHandler<LongRestHandler>(&hero)->GetEffectDescription(false),
        "Mirrick resting stacks: 4");
    // The event names the hero who switches. One for hero 1002 must leave these stacks alone; the
    // one for this hero turns 4 resting stacks into 4 active ones and empties the resting count.
    Party().Events().FireOneHeroIsManyHeroesPreSwitch(GetHero(1002), 0, 1);
    EXPECT_EQ(active.StackCount(), 0);
    Party().Events().FireOneHeroIsManyHeroesPreSwitch(hero, 0, 1);
    EXPECT_EQ(active.StackCount(), 4);
    EXPECT_EQ(stats.MirrickWeffelLongRestActiveStacks, 4);
    EXPECT_EQ(stats.MirrickWeffelLongRestRestingStacks, 0);
    EXPECT_EQ(stats.MirrickWeffelGetSomeRest, 4);
    ability->UnApplyDestroy();
    const Ref<Effect> again = Grant(92120);
    EXPECT_EQ(again->BaseEffectKey().Stacks()->StackCount(), 4) << "the account remembers them";
    again->UnApplyDestroy();
}

TEST_F(MirrickWeffel, TakeTurns)
{
    const auto has = [this](Symbol key) { return hero.CheckHasEffect(key, false); };
    const Ref<Effect> ability = Grant(92123);
    Run(1);
    EXPECT_EQ(hero.Def().Name(), "Mirrick");
    EXPECT_TRUE(has("strength"_sym) && !has("weakness"_sym));
    // The cooldown must go on through both switches: 50 less two times Run(1) is 48.
    hero.UltimateAttack()->Activate(50);
    // He starts as Mirrick, so the first change brings Weffel and the second brings Mirrick back.
    // The event carries the same level as old and new area, which is enough to switch them.
    for (const std::string_view name : {"Weffel", "Mirrick"}) {
        Party().Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true);
        Run(1);
        EXPECT_EQ(hero.Def().Name(), name);
        EXPECT_EQ(hero.ParseTagExpression("small"), name == "Weffel");
        EXPECT_EQ(hero.Affiliations().size(), name == "Weffel" ? 1u : 0u);
        EXPECT_EQ(has("weakness"_sym), name == "Weffel");
        EXPECT_EQ(has("strength"_sym), name == "Mirrick");
        // Switching changes the definition but not the slot.
        EXPECT_EQ(hero.Slot(), &Place());
    }
    EXPECT_NEAR(hero.UltimateAttack()->CooldownTimer(), 48, 0.2);
    ability->UnApplyDestroy();
}

// A player who claims the hero gets Mirrick. In the same pass an upgrade may come that is Weffel's.
TEST_F(MirrickWeffel, KeepOnlyTheirOwnUpgradesWhenNobodySwitches)
{
    const Ref<Effect> ability = Grant(92123);
    Run(1);
    // Applied by hand while Mirrick is active, so that there is an upgrade of Weffel's for the
    // claim to clean up.
    hero.GetEffectsForUpgradeId(92132, true).front()->CheckRequirementsAndApply();
    EXPECT_TRUE(hero.CheckHasEffect("weakness"_sym, false));
    UserData::Instance().EventDispatcher().FireHeroClaimed(hero);
    Run(1);
    EXPECT_EQ(hero.Def().Name(), "Mirrick");
    EXPECT_FALSE(hero.CheckHasEffect("weakness"_sym, false));
    ability->UnApplyDestroy();
}

// An effect of an upgrade may set off the trigger when it begins.
TEST_F(MirrickWeffel, SwitchWhenAnUpgradeTriggersIt)
{
    // Its pointers have no initial values, so both must be set before the handler is added and can
    // fire.
    struct Trigger : base::Object {
        ActiveCampaignEventDispatcher* events;
        AreaLevel* area;
        void SetOff() const { events->FireAreaChanged(*area, *area, true); }
    };
    const Ref<Effect> ability = Grant(92123);
    Run(1);
    const auto trigger = New<Trigger>();
    trigger->events = &Party().Events();
    trigger->area = GetArea().GetAreaLevel();
    // Taken off first, so that the claim has an upgrade to apply again. Its new key then calls
    // SetOff, and the area change arrives in the middle of updating the upgrades.
    hero.GetEffectsForUpgradeId(92130, true).front()->UnApply();
    hero.EffectKeys().EffectKeyAdded.Add(Bind<&Trigger::SetOff>(trigger.Get()));
    UserData::Instance().EventDispatcher().FireHeroClaimed(hero); // updates the upgrades
    Run(1);
    EXPECT_EQ(hero.Def().Name(), "Weffel");
    ability->UnApplyDestroy();
}

TEST_F(MirrickWeffel, WeffelStrikesAroundTheTarget)
{
    // The monster 100 away from the target takes one full hit as well, while the one 400 away
    // keeps its 1e9.
    Monster &first = Come({1000, 500}), &near = Come({1100, 500}), &far = Come({1400, 500});
    Strike(92121, 15);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_NEAR(Taken(first, Damage(92121)), 1, 1e-9);
    EXPECT_NEAR(Taken(near, Damage(92121)), 1, 1e-9);
    EXPECT_EQ(1e9, far.Health());
}

TEST_F(MirrickWeffel, MirrickStrikesAllTargets)
{
    // The two stand 400 apart, too far for the other attack, yet both take one hit and the
    // weakness.
    Monster &first = Come({1000, 500}), &second = Come({1400, 500});
    Strike(92122, 15);
    EXPECT_FALSE(hero.Attacking());
    EXPECT_TRUE(Place().HeroGraphic().Visible());
    for (Monster* const monster : {&first, &second}) {
        EXPECT_NEAR(Taken(*monster, Damage(92122)), 1, 1e-9);
        EXPECT_TRUE(monster->EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    }
}
