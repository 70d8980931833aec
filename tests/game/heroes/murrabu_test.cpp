/*
 * Tests a hero who goes on fighting as a spirit after his death, collects souls and revives when a
 * boss is beaten. Kills, attacks, area changes and offline progress reach him as direct calls or
 * fired events, and the party's statistics keep what must outlast an effect. Several tests remove
 * and grant effects again, or set a saved value first, to check that this state is restored. The
 * rest covers an amount derived from his health and an attack that reaches every monster present.
 */
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/murrabu/murrabu_soul_gatherer_handler.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Murrabu : HeroArena {
    Murrabu() : HeroArena("murrabu", {.heroes = {{1001, 5}, {1002}}, .watched = true, .blind = true}) { }

    ActiveCampaignEventDispatcher& Events() const { return Party().Events(); }
    bool IsSpirit() { return MurrabuSpiritCarriesOnHandler::IsInSpiritForm(&hero); }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }
    // Reviving isn't finished when the event returns, so the time is part of the helper.
    void BeatBoss()
    {
        Events().FireBossAreaSkipped(5);
        Run(8);
    }
    UserInstanceStatHandler& stats = Party().StatHandler();
};

}

TEST_F(Murrabu, LivesAgainAndAgain)
{
    std::vector<Ref<Effect>> effects;
    // The order matters below: front() is 90151, which is removed and granted again, and back() is
    // 90156, whose stacks are read.
    for (const std::int32_t id : {90151, 90153, 90155, 90156})
        effects.push_back(Grant(id));
    BeatBoss();
    EXPECT_EQ(stats.MurrabuBossLevelsCompleteWhileAlive, 1);
    const double health = hero.MaxHealth();
    hero.KillHero(true);
    // Killing him must leave him alive as a spirit with both bonuses, not dead in the slot.
    EXPECT_TRUE(IsSpirit() && hero.Alive() && Has("damage_reduction"_sym) && Has("buff_upgrade"_sym));
    EXPECT_GE(hero.MaxHealth(), health + 100);
    EXPECT_EQ(effects.back()->GetEffectKeyAtIndex(1)->Stacks()->StackCount(), 1);

    // The effect goes while he is a spirit. Granted again, it must find the spirit form in the
    // party's state, since no second death happens.
    effects.front()->UnApplyDestroy();
    EXPECT_FALSE(hero.ShouldAppearDead());
    effects.front() = Grant(90151);
    EXPECT_TRUE(IsSpirit()) << "the party remembers it";

    BeatBoss();
    EXPECT_FALSE(IsSpirit() || Has("damage_reduction"_sym) || Has("buff_upgrade"_sym));
    // The health gained as a spirit must go completely, hence the exact comparison.
    EXPECT_EQ(hero.MaxHealth(), health);
    EXPECT_TRUE(hero.Def().Name().ends_with(" II")) << hero.Def().Name();
    // The count rises from 1 to 5. That fits one boss at each of 5, 10, 15 and 20, and leaves
    // nothing for the boss beaten while he was a spirit.
    Events().FireOfflineAreasCompleted(1, 24, 23);
    EXPECT_EQ(stats.MurrabuBossLevelsCompleteWhileAlive, 5);
    for (const Ref<Effect>& effect : effects)
        effect->UnApplyDestroy();
}

TEST_F(Murrabu, GathersSouls)
{
    const Ref<Effect> spirit = Grant(90151), grave = Grant(90154);
    const Ref<Effect> effect = Grant(90157);
    EffectStacks& souls = *effect->BaseEffectKey().Stacks();
    const auto changeArea
        = [this] { Events().FireAreaChanged(*GetArea().GetAreaLevel(), *GetArea().GetAreaLevel(), true); };
    Come({1000, 500}, 1).KillMonster({.ForceKillNow = true});
    EXPECT_EQ(souls.StackCount(), 1);
    // A monster that came with the last argument true brings 15 souls instead of 1.
    Come({1000, 500}, 1, true).KillMonster({.ForceKillNow = true});
    EXPECT_EQ(souls.StackCount(), 16);
    // An area change costs a fifth, rounded down: 16 / 5 is 3.2, so 3 go and 13 stay.
    changeArea();
    EXPECT_EQ(souls.StackCount(), 13);

    hero.KillHero(true);
    const Ref<AttackDef> bite = New<AttackDef>();
    souls.SetStackCount(25);
    // A bite adds a tenth of what he has, rounded down: 25 becomes 27.
    Events().FireHeroAttacked(hero, Come({1000, 500}), *bite, CritInstance());
    EXPECT_EQ(souls.StackCount(), 27) << "2.5 are 2";
    Events().FireHeroAttacked(hero, Come({1000, 500}, 1e9, true), *bite, CritInstance());
    EXPECT_EQ(souls.StackCount(), 30);
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);

    // Reviving takes the fifth at once: 30 - 6 = 24. The next area change is therefore free, and
    // the one after it takes 4 of 24, leaving 20.
    ActiveEffectKeyHandler::GetHandler<MurrabuSpiritCarriesOnHandler>(&hero)->Revive();
    Run(8);
    EXPECT_EQ(souls.StackCount(), 24);
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    changeArea();
    EXPECT_EQ(souls.StackCount(), 24) << "he has paid already";
    changeArea();
    EXPECT_EQ(souls.StackCount(), 20);
    EXPECT_EQ(stats.MurrabuSoulStacks, 20);
    // Twenty idle seconds add 8 souls to the 20.
    ActiveEffectKeyHandler::GetHandler<MurrabuSoulGathererHandler>(&hero)->CatchUp(
        {.Campaign = Party().Controller()->ActiveCampaign(), .IdleSeconds = 20});
    EXPECT_EQ(souls.StackCount(), 28);
    for (const Ref<Effect>& one : {effect, grave, spirit})
        one->UnApplyDestroy();
}

TEST_F(Murrabu, SpiritKeepsAllSoulsWhenHisPartyComesBack)
{
    // Must be set before the grant, because the effect takes its count from here. The 45 must
    // still be there once the limit has been raised to 50.
    stats.MurrabuSoulStacks = 45;
    const Ref<Effect> effect = Grant(90157);
    EffectStacks& souls = *effect->BaseEffectKey().Stacks();
    souls.SetBaseMaxStacks(50);
    EXPECT_EQ(souls.StackCount(), 45);
    // From the first soul gained in play the limit cuts for good: down to 30, and raising it to 50
    // gives nothing back.
    Come({1000, 500}, 1).KillMonster({.ForceKillNow = true});
    souls.SetBaseMaxStacks(30);
    souls.SetBaseMaxStacks(50);
    EXPECT_EQ(souls.StackCount(), 30) << "what he loses in play stays lost";
    effect->UnApplyDestroy();
}

TEST_F(Murrabu, SpiritHealthMakesHimStrong)
{
    const Ref<Effect> effect = Grant(90152);
    const auto amount = [&] { return double(effect->BaseEffectKey().Amount()); };
    const double health = hero.MaxHealth();
    Run(1);
    // The amount is a tenth of his maximum health, so 100 more health adds 10. Time must run
    // before each reading for the amount to catch up.
    EXPECT_EQ(amount(), health / 10);
    const Ref<Effect> more = Apply(hero, *Json::Parse(R"({"effect_string": "health_add,100"})"));
    Run(1);
    EXPECT_EQ(amount(), health / 10 + 10);
    for (const Ref<Effect>& one : {more, effect})
        one->UnApplyDestroy();
}

TEST_F(Murrabu, SpiritsCarryTheMonsters)
{
    std::vector<Monster*> monsters;
    // Spread from 700 to 1900, so equal damage to all three shows that distance doesn't matter.
    for (const float x : {700, 1000, 1900})
        monsters.push_back(&Come({x, 500}));
    const Quad damage = hero.AttackDamage(*hero.OwnAttack(90151));
    Strike(90151, 10);
    for (const Monster* const monster : monsters)
        EXPECT_EQ(monster->MaxHealth() - monster->Health(), damage);
}
