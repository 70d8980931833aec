/*
 * Covers an ultimate that changes the base attack and the weather for a while, a count of killed
 * bosses kept for each campaign, and a poison that reports itself through a user event. The
 * ultimate's scenario lives in the fixture, so that the watched and unwatched parties run the very
 * same steps. The other two tests run only watched.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/battle/area_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/dulver/dulver_tokens_of_the_departed_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Dulver : HeroArena {
    explicit Dulver(bool watched = true)
        : HeroArena("dulver", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
    }

    void SendSpirits()
    {
        const Ref<Effect> spirits = Grant(93202);
        Monster &near = Come({900, 450}), &far = Come({1200, 550});
        const std::int32_t usual = hero.BaseAttack()->ID;
        // A hit on the near monster must leave the far one alone while the ultimate hasn't been
        // used.
        Hit(near);
        Run(3);
        EXPECT_EQ(far.Health(), 1e9) << "before his ultimate";
        const Quad damage = Damage(93203);
        Strike(93203, 6);
        EXPECT_FALSE(hero.Attacking());
        // The ultimate has ended, but what it leaves behind lasts: attack 565 and fog are there
        // now, and 15 seconds later the usual attack is back.
        EXPECT_EQ(hero.BaseAttack()->ID, 565);
        EXPECT_EQ(Party().Controller()->GetWeatherType(), WeatherType::Fog);
        LetAttack(1001);
        Run(7);
        // The far monster loses exactly one ultimate's worth of damage, and only after the
        // ultimate itself.
        EXPECT_EQ(1e9 - far.Health(), damage);
        Run(8);
        EXPECT_EQ(hero.BaseAttack()->ID, usual);
        spirits->UnApplyDestroy();
    }
};

struct UnseenDulver : Dulver {
    UnseenDulver() : Dulver(false) { }
};

}

TEST_F(Dulver, SendsSpirits)
{
    SendSpirits();
}

TEST_F(UnseenDulver, SendsSpirits)
{
    SendSpirits();
}

TEST_F(Dulver, CountsBosses)
{
    auto& levels = UserData::Instance().StatHandler().DulverSoulTrinketLevelByCampaignId;
    // Set before the effect is granted, so the stacks start at 20. The description lists this id
    // under events and time gates.
    levels[999999] = 20;
    const Ref<Effect> tokens = Grant(93201);
    const auto stacks = [&] { return double(tokens->GetEffectKeyAtIndex(0)->GetStackCount()); };
    EXPECT_EQ(stacks(), 20);
    // An ordinary monster adds nothing. The next one is a boss, by the last argument, and makes it
    // 20 + 1 = 21.
    Come({1200, 500}, 1).KillMonster({.ForceKillNow = true});
    EXPECT_EQ(stacks(), 20);
    Come({1200, 500}, 1, true).KillMonster({.ForceKillNow = true});
    Run(1);
    EXPECT_EQ(stacks(), 21);
    EXPECT_EQ(DulverTokensOfTheDepartedHandler::GetDescription(&hero), "Coast: 1\nEvents / Time Gates: 20\n");
    tokens->UnApplyDestroy();
}

TEST_F(Dulver, Poisons)
{
    struct Counter : base::Object {
        std::int32_t poisoned = 0;
        void Told() { ++poisoned; }
    };
    const auto counter = New<Counter>();
    // The listener must be in place before the effect is granted, so that no report is missed.
    UserData::Instance().EventDispatcher().AddSimpleEventListener(
        "DulverPotentPoisonApplied"_sym, Bind<&Counter::Told>(counter.Get()));
    const Ref<Effect> poison = Grant(93200);
    Monster& monster = Come({900, 450});
    LetAttack(1001);
    Run(20);
    EXPECT_TRUE(monster.EffectKeys().HasEffect("weakness"_sym, ParentMode::DontIncludeParents));
    // Twenty seconds of play leave the monster weak but bring only one report.
    EXPECT_EQ(counter->poisoned, 1);
    poison->UnApplyDestroy();
}
