// Effects, timers and graphics of abilities and attacks end with them.
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/aftermath.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// The base is built before the member hero, so Prepare can define, begin the battle and hand out a
// reference that is valid in each test body.
struct Abilities : BattleParty {
    Hero& Prepare()
    {
        Define(
            R"({"effect_defines": [{"id": 5001, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,10"}]}]})");
        // Skin 7 has a plain graphic, 20002, and one for the form bear, 20003, so the number shown
        // tells which of the two was chosen.
        Define(R"({"hero_skin_defines": [{"id": 7, "hero_id": 1001, "name": "Winter",
            "details": {"base_graphic_id": 20002, "bear": 20003}}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}, {.id = 1002}}, .watched = true});
        return GetHero(1001);
    }
    Hero& hero{Prepare()};
};

// Takes one of each thing that the base handler can hand out and has no RemoveEffect, so whatever
// is gone after the end was cleared by the base.
struct Rage : BaseActiveEffectKeyHandler {
    int attacks = 0;
    int ticks = 0;
    int delayed = 0;
    engine::SimpleTimer timer, never;
    Ref<Effect> courage;
    Weak<OverlayGraphic> flame;

    void AddEffect() override
    {
        listen(campaignEvents->HeroAttackStarted, Bind<&Rage::AttackStarted>(this));
        StartTimer(timer, 1, Bind(this, [this] { ++ticks; }), engine::Repeat::Loop);
        // Shares its counter with the one-second timer, so a tick from this zero-length loop would
        // show in the total.
        StartTimer(never, 0, Bind(this, [this] { ++ticks; }), engine::Repeat::Loop);
        StartTimer(2.5f, Bind(this, [this] { ++delayed; }));
        // Still waiting when the effect ends. The test runs about 41 seconds in all, so it would
        // raise delayed to 2 if it outlived the handler.
        StartTimer(30, Bind(this, [this] { ++delayed; }));
        // The Amount of 50 takes the place of the 10 in the text, which the test reads back from
        // courage.
        courage = BaseActiveEffectKeyHandler::Begin(
            EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,10"), *hero, {.Amount = 50});
        // Without a definition nothing begins and the result is empty.
        EXPECT_FALSE(BaseActiveEffectKeyHandler::Begin(nullptr, *hero));
        PauseAttacks(AttacksPausedFlags::Ultimate);
        // With 0 as its own graphic the form changes nothing at first: the hero shows 20001, and
        // 20003 once skin 7 is on.
        TakeForm("bear"_sym, 0); // only the skin has one
        flame = &ShowOverlay(*hero, 20003);
    }
    void AttackStarted() { ++attacks; }
    Quad Amount() const { return effectKey->GetDefaultComputedAmount(); }
    using BaseActiveEffectKeyHandler::Begin;
    using BaseActiveEffectKeyHandler::End;
};

// Goes on although it has ended: in its own AddEffect, or in an event that had begun before.
struct Obstinate : BaseActiveEffectKeyHandler {
    int attacks = 0, ticks = 0;

    void AddEffect() override
    {
        // The handler ends while its Add is still running; the subscription and all of GoOn then
        // come too late and must have no effect.
        Remove();
        listen(campaignEvents->HeroAttackStarted, Bind<&Obstinate::AttackStarted>(this));
        GoOn();
    }
    void AttackStarted() { ++attacks; }
    void GoOn()
    {
        StartTimer(1, Bind(this, [this] { ++ticks; }));
        BaseActiveEffectKeyHandler::Begin(EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,10"), *hero);
        PauseAttacks(AttacksPausedFlags::Ultimate);
        TakeForm("bear"_sym, 20001);
        ShowOverlay(*hero, 20003);
    }
};

// Counts the time it is updated and how often it ends, and leaves both a drawable and an effect
// for its base to clear away.
struct Pool : Aftermath {
    using Aftermath::Aftermath;
    float passed = 0;
    int ended = 0;
    // Held by the pool itself, so a test can still ask for its parent after the pool has ended.
    const Ref<engine::Drawable> puddle = New<engine::Drawable>();

    void Fill(IEffectOwner& on)
    {
        Show(*puddle, Party().GameScreen().CharacterLayer());
        Apply(EffectDef::GetEffectDefFromString("hero_dps_multiplier_mult,10"), on);
    }
    void Update(float elapsed) override { passed += elapsed; }
    void Ended() override { ++ended; }
};

}

// Collects everything through Rage, checks that it is there, ends the effect and checks that it is
// gone, then runs on to catch timers and listeners that survived.
TEST_F(Abilities, LeaveNothingBehind)
{
    // The key's name means nothing here; the effect only serves to carry the handler that the test
    // puts on it.
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything"})"));
    const auto has = [this] { return hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false); };
    const std::int32_t usual = hero.HeroGraphic();
    auto& rage = effect->BaseEffectKey().EnsureActiveEffectKeyHandler<Rage>();
    // The handler needs its key before Add, since AddEffect already uses the hero and the
    // campaign's events.
    rage.Init(*effect->BaseEffectKey().AllEffectKeys().front());
    rage.Add();
    EXPECT_EQ(hero.HeroGraphic(), 20001);
    hero.SetSkinID(7);
    EXPECT_EQ(hero.HeroGraphic(), 20003);
    // The 0.05 lets the eleventh second finish; by then the 2.5 second timer has fired and the 30
    // second one has not.
    Run(11.05);
    const int attacks = rage.attacks;
    EXPECT_GT(attacks, 0);
    EXPECT_EQ(rage.ticks, 10 + 1);
    EXPECT_EQ(rage.delayed, 1);
    EXPECT_EQ(rage.courage->GetSampleEffectAmount(), 50);
    EXPECT_TRUE(has() && hero.UltAttacksPaused());
    EXPECT_EQ(hero.OverlayGraphics().size(), 1u);

    // Keeps the handler alive beyond its effect, so its counters can still be read and a late
    // callback would show.
    const Ref<ActiveEffectKeyHandler> kept = &rage;
    effect->UnApplyDestroy();
    EXPECT_FALSE(has() || hero.UltAttacksPaused());
    EXPECT_TRUE(hero.OverlayGraphics().empty());
    hero.SetSkinID(-1);
    EXPECT_EQ(hero.HeroGraphic(), usual);
    Run(30);
    EXPECT_EQ(rage.attacks, attacks);
    EXPECT_EQ(rage.ticks, 11);
    EXPECT_EQ(rage.delayed, 1);
}

// The first pass looks at what AddEffect tried after its own Remove, the second at a call from
// outside. The last GoOn is followed by five seconds, in which its timer must not tick either.
TEST_F(Abilities, BeginNothingAfterTheirEnd)
{
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything"})"));
    const std::int32_t usual = hero.HeroGraphic();
    auto& ability = effect->BaseEffectKey().EnsureActiveEffectKeyHandler<Obstinate>();
    ability.Init(*effect->BaseEffectKey().AllEffectKeys().front());
    ability.Add();
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false) || hero.UltAttacksPaused());
        EXPECT_TRUE(hero.OverlayGraphics().empty());
        EXPECT_EQ(hero.HeroGraphic(), usual);
        ability.GoOn();
    }
    Run(5);
    EXPECT_EQ(ability.ticks + ability.attacks, 0);
}

TEST_F(Abilities, PlayOnAfterAFailure)
{
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything"})"));
    auto& rage = effect->BaseEffectKey().EnsureActiveEffectKeyHandler<Rage>();
    rage.Init(*effect->BaseEffectKey().AllEffectKeys().front());
    rage.Add();
    // The hero's own attacks are stopped and given five seconds to run out, so that they don't
    // interfere with the animations below.
    hero.PauseAttacks(AttacksPausedFlags::Base);
    Run(5);
    int played = 0;
    const Callback<bool()> yes = Bind(&rage, [] { return true; });
    const Callback<bool()> fails = Bind(&rage, []() -> bool { throw std::runtime_error("nobody there"); });
    const Callback<void()> count = Bind(&rage, [&played] { ++played; });
    // The exception reaches the caller, and the failed animation must neither count as played nor
    // stand in the way of the next one.
    EXPECT_THROW(rage.PlayAnimation(1, fails, count), std::runtime_error);
    rage.PlayAnimation(1, yes, count);
    Run(5);
    EXPECT_EQ(played, 1);
}

// All these effects share definition 5001, so an amount given to one must not be written into the
// definition, where its siblings would read it.
TEST_F(Abilities, GiveEachEffectItsOwnAmount)
{
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything"})"));
    auto& rage = effect->BaseEffectKey().EnsureActiveEffectKeyHandler<Rage>();
    rage.Init(*effect->BaseEffectKey().AllEffectKeys().front());
    rage.Add();
    EffectDef* const courage = OstvarsGameDataSet::Instance().GetEffectDefByID(5001);
    const Ref<Effect> weaker = rage.Begin(courage, GetHero(1002), {.Amount = 20});
    const Ref<Effect> usual = rage.Begin(courage, GetHero(1002));
    const auto told = [](const Effect& one) { return one.BaseEffectKey().EffectData()["amount"_sym].To<double>(0); };
    EXPECT_EQ(told(*weaker), 20);
    EXPECT_EQ(told(*usual), 10);
    // The amount given equals the definition's own 10, yet the change to 30 must still stay with
    // this effect.
    const Ref<Effect> growing = rage.Begin(courage, GetHero(1002), {.Amount = 10});
    growing->BaseEffectKey().SetEffectAmount(30);
    EXPECT_EQ(told(*growing), 30);
    EXPECT_EQ(told(*usual), 10);
}

// The handler is told of two keys, and one of them goes when hero 1002 leaves. The amount must
// then come from the key that remains: 10 times the new bonus of 3 is 30.
TEST_F(Abilities, GrowAlsoIfTheirLastTargetHasLeft)
{
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything", "amount": 10,
        "targets": [{"type": "by_tags", "tags": "good"}]})"));
    auto& rage = effect->BaseEffectKey().EnsureActiveEffectKeyHandler<Rage>();
    // A copy of the list that holds both keys, so the loop does not depend on the effect's own
    // list, which shrinks later.
    const std::vector<Ref<EffectKey>> keys = effect->BaseEffectKey().AllEffectKeys();
    ASSERT_EQ(keys.size(), 2u);
    for (EffectKey* const key : keys)
        rage.Init(*key);
    rage.Add();
    GetHero(1002).Slot()->Init(nullptr);
    ASSERT_EQ(effect->BaseEffectKey().AllEffectKeys().size(), 1u);
    effect->SetStaticBonusMult(3);
    EXPECT_EQ(rage.Amount(), 30);
}

// The key holds the handler, so a counted reference back from the handler would keep both alive
// for ever.
TEST_F(Abilities, DontKeepTheKeyThatOwnsThem)
{
    const Ref<Effect> effect = Apply(hero, *Json::Parse(R"({"effect_string": "anything"})"));
    EffectKey& key = *effect->BaseEffectKey().AllEffectKeys().front();
    const auto own = New<Rage>();
    key.AddActiveEffectKeyHandler(own, Keeper::Key);
    own->Init(key);
} // the test's end looks for what lives on

TEST_F(Abilities, AttacksLeaveThingsOnTheField)
{
    const auto attack = [this]() -> HeroAttackInstance& {
        return HeroAttackInstance::GetNewAttack(
            *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.BaseAttack(), false);
    };
    const auto has = [this] { return hero.CheckHasEffect("hero_dps_multiplier_mult"_sym, false); };
    const auto goOn = [this] {
        // The same level is given as old and new: only the event is wanted, and the party stays
        // where it is.
        AreaLevel& level = *Party().Controller()->GetArea().GetAreaLevel();
        Party().Events().FireAreaChanged(level, level, false);
    };
    struct Case {
        float seconds;
        AftermathLimit limit;
        bool changesArea;
        float passed; // of 5 seconds
    };
    // Each pool could run for 5 seconds. The first stops at its own 3; 0 sets no time limit, so
    // the second gets all 5; the third ends with the area after 2; the fourth outlives the area
    // and stops at its 4.
    for (const Case& one : {Case{3, AftermathLimit::Level, false, 3}, Case{0, AftermathLimit::Level, false, 5},
             Case{0, AftermathLimit::Level, true, 2}, Case{4, AftermathLimit::Adventure, true, 4}}) {
        HeroAttackInstance& of = attack();
        const Weak<HeroAttackInstance> life = &of;
        const auto pool = New<Pool>(of);
        pool->Fill(hero);
        pool->Begin(one.seconds, one.limit);
        of.FinishedUse();
        EXPECT_TRUE(life) << "it is still in use";
        Run(2);
        // After 2 seconds all four cases are still running, so effect and drawable must both be
        // there.
        EXPECT_TRUE(has() && pool->puddle->HasParent());
        if (one.changesArea)
            goOn();
        Run(3);
        EXPECT_NEAR(pool->passed, one.passed, 0.15);
        // Some pools have ended by themselves already; a further End must not call Ended twice.
        pool->End();
        EXPECT_EQ(pool->ended, 1);
        pool->Fill(hero); // an event that had begun before
        // The pool object still exists here, so the attack can only be gone because the ending let
        // go of it.
        EXPECT_FALSE(has() || pool->puddle->HasParent() || life);
    }
    HeroAttackInstance& stuck = attack();
    const auto pool = New<Pool>(stuck);
    pool->Begin(1);
    // A second Begin must not make the time count double: after about one second passed is near 1,
    // not 2.
    pool->Begin(2);
    Run(1.05);
    EXPECT_NEAR(pool->passed, 1, 0.15);
    stuck.FinishedUse(true); // by force
    Run(0.5);
    EXPECT_EQ(pool->ended, 1);
}

// Leaving the area neither cuts the wave off nor stops its clock: 1 second before and 1.2 during
// the transition exceed its 2. The cloud, bound to the adventure, stands still meanwhile at about
// 1.
TEST_F(Abilities, AWaveRunsOutWhileThePartyLeaves)
{
    OstvarsGameController& party = *Party().Controller();
    HeroAttackInstance& attack
        = HeroAttackInstance::GetNewAttack(party, hero.Slot()->HeroGraphic(), hero, *hero.BaseAttack(), false);
    const auto wave = New<Pool>(attack), cloud = New<Pool>(attack);
    attack.FinishedUse();
    wave->Begin(2);
    cloud->Begin(2, AftermathLimit::Adventure);
    Run(1);
    ASSERT_TRUE(party.GetArea().GotoNextArea(false));
    party.Pause(false);
    Run(0.5);
    EXPECT_TRUE(wave->Running());
    party.Resume();
    Run(1.2);
    ASSERT_TRUE(party.Transitioning());
    EXPECT_FALSE(wave->Running());
    EXPECT_NEAR(cloud->passed, 1, 0.15) << "it goes along";
    // The cloud has about a second left and would go on holding the attack, so it is ended by
    // hand.
    cloud->End();
}

TEST_F(Abilities, AnAttackIsHeldByCopies)
{
    HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
        *Party().Controller(), hero.Slot()->HeroGraphic(), hero, *hero.BaseAttack(), false);
    const Weak<HeroAttackInstance> life = &attack;
    HeldAttack first(&attack), second = first;
    attack.FinishedUse();
    first.LetGo();
    // Letting go twice must give back one hold only, or the attack would be lost to the second
    // holder.
    first.LetGo();
    EXPECT_FALSE(first.Get());
    EXPECT_EQ(second->GetHero(), &hero);
    {
        const HeldAttack third = second;
        // Now third is the only holder, and the end of its scope releases the attack.
        second = HeldAttack();
        EXPECT_TRUE(life);
    }
    EXPECT_FALSE(life);
}
