/*
 * Checks an ability that gathers armor stacks over time and spends them on a short shield when a
 * monster attacks the hero's slot. The fixture gives the hero his ultimate, and each test grants
 * the ability, lets time run and adds attackers by hand. Results are read from the handler's
 * description text, the hero's graphic and his base attack. Time matters throughout, since stacks,
 * shield and cooldown all move with Run.
 */
#include "game/battle/formation/formation_slot.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/heroes/fezzork/fezzork_power_armor_handler.h"
#include "tests/game/heroes/hero_arena.h"

using namespace game;

namespace
{

struct Fezzork : HeroArena {
    explicit Fezzork(bool watched = true)
        : HeroArena("fezzork", {.heroes = {{1001, 5}, {1002}, {1003}}, .watched = watched})
    {
        hero.SetNewUltimateAttack(324, false);
    }

    std::string Armor() const
    {
        return ActiveEffectKeyHandler::GetHandler<FezzorkPowerArmorHandler>(&hero)->GetEffectDescription(false);
    }
    bool IsShielded() const { return hero.CheckHasEffect("strength"_sym, false); }

    // One stack comes per second and each adds 10 health, so 12.05 seconds give 12 stacks and 120
    // health. The first attacker costs 10 and leaves 2.
    void UseArmor()
    {
        const Ref<Effect> ability = Grant(93280);
        const std::int32_t usual = hero.HeroGraphic(), usualAttack = hero.BaseAttack()->ID;
        const double health = hero.MaxHealth();
        Run(12.05);
        EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 12");
        EXPECT_EQ(hero.MaxHealth(), health + 120);
        Monster& attacker = Come({900, 450});
        Place().AddAttacker(attacker);
        EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 2");
        EXPECT_TRUE(IsShielded());
        EXPECT_EQ(hero.HeroGraphic(), 8612);
        EXPECT_EQ(hero.BaseAttack()->ID, usualAttack) << "too few stacks";
        Run(5);
        EXPECT_FALSE(IsShielded());
        EXPECT_EQ(hero.HeroGraphic(), usual);
        EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 2") << "none while he is attacked";
        Place().RemoveAttacker(attacker);

        // The ultimate fills the armor to its maximum of 50 and makes the next shield free. That
        // shield also swaps the base attack for 326 until he has struck with it.
        Strike(324, 0.5);
        EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 50\nRecharge time left: 29s");
        EXPECT_EQ(hero.UltimateAttack()->ID, 325);
        Run(4);
        Place().AddAttacker(attacker);
        EXPECT_TRUE(IsShielded());
        EXPECT_EQ(hero.BaseAttack()->ID, 326);
        EXPECT_TRUE(Armor().starts_with("\n\nCurrent Power Armor Stacks: 50")) << "nothing costs any";
        LetAttack(1001);
        Run(4);
        EXPECT_EQ(hero.BaseAttack()->ID, usualAttack);
        // Two shields were raised, but the second was free, so the total holds just the 10 of the
        // first.
        EXPECT_EQ(StacksDataBinderHandler::GetAccountStat(Party(), "FezzorkTotalPowerArmorConsumed"_sym), 10);
        ability->UnApplyDestroy();
        EXPECT_EQ(hero.HeroGraphic(), usual);
    }
};

// Shows his shield's cooldown as an open description does.
struct Reader : base::Object {
    explicit Reader(Hero& hero) : hero(hero) { }
    void Read()
    {
        text = ActiveEffectKeyHandler::GetHandler<FezzorkPowerArmorHandler>(&hero)->GetTinyBulwarkCooldown(false);
    }
    Hero& hero;
    std::string text;
};

struct UnseenFezzork : Fezzork {
    UnseenFezzork() : Fezzork(false) { }
};

}

TEST_F(Fezzork, UsesHisArmor)
{
    UseArmor();
}

TEST_F(UnseenFezzork, UsesHisArmor)
{
    UseArmor();
}

TEST_F(Fezzork, KeepsHisArmorWhenHeFalls)
{
    // The usual maximum of 50 raised by 100 percent gives the 100 stacks expected below, before
    // and after his death.
    const Ref<Effect> ability = Grant(93280), more = Apply(hero, Json("power_armor_max_stacks_inc,100"));
    Come({900, 450});
    Strike(324, 0.5);
    EXPECT_TRUE(Armor().starts_with("\n\nCurrent Power Armor Stacks: 100")) << Armor();
    hero.KillHero(false);
    Run(2);
    EXPECT_TRUE(Armor().starts_with("\n\nCurrent Power Armor Stacks: 100")) << Armor();
    for (const Ref<Effect>& effect : {ability, more})
        effect->UnApplyDestroy();
}

TEST_F(Fezzork, LaunchesAgainBeforeHeHasStruck)
{
    const std::int32_t usualAttack = hero.BaseAttack()->ID;
    const Ref<Effect> ability = Grant(93280);
    Strike(324, 0.5); // nothing costs any
    Place().AddAttacker(Come({900, 450}));
    // The attacker stays on the slot, so a second launch comes while 326 is still waiting to be
    // used. If that launch took 326 for the attack to return to, the last check would fail.
    Run(9); // the cooldown takes 8
    EXPECT_EQ(hero.BaseAttack()->ID, 326);
    LetAttack(1001);
    Run(4);
    EXPECT_EQ(hero.BaseAttack()->ID, usualAttack);
}

TEST_F(Fezzork, TellsWhenHisShieldIsReady)
{
    const Ref<Effect> ability = Grant(93280);
    Run(12.05);
    Reader reader(hero);
    ability->OnDescriptionUpdated.Add(Bind<&Reader::Read>(&reader));
    Place().AddAttacker(Come({900, 450}));
    Run(1.5);
    // The text starts empty and changes only through the event, so this also proves that the event
    // was fired.
    EXPECT_NE(reader.text, "");
    // Now 9.5 seconds have passed since the launch, more than the cooldown of 8. Of 12 stacks 2
    // are left, fewer than the 10 a shield costs.
    Run(8);
    EXPECT_EQ(reader.text, "") << "although he can't pay for the next one";
    ability->UnApplyDestroy();
}

TEST_F(Fezzork, WithoutACooldownEachAttackerIsAnsweredOnce)
{
    const Ref<Effect> ability = Apply(hero, *Json::Parse(R"({"effect_keys": [
        {"effect_string": "fezzork_power_armor,10", "max_stacks": 50},
        {"effect_string": "tiny_bulwark", "seconds": 4, "cost": 3}]})"));
    Run(12.05);
    Monster &first = Come({900, 450}), &second = Come({900, 500});
    Place().AddAttacker(first);
    Run(0.5);
    EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 9");
    FormationSlot& other = *GetHero(1002).Slot();
    other.AddAttacker(second);
    other.RemoveAttacker(second);
    EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 9") << "attacks on others don't count";
    // The first shield lasts 4 seconds and still stands, yet a new attacker costs another 3: 12
    // becomes 9, then 6.
    Place().AddAttacker(second);
    Place().RemoveAttacker(second);
    EXPECT_EQ(Armor(), "\n\nCurrent Power Armor Stacks: 6");
    ability->UnApplyDestroy();
}
