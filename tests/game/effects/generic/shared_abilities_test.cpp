// Abilities that any definition may use, and those that many heroes have in the same form.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/battle/call_monster.h"

using namespace game;

namespace
{

// Tries abilities on hero 1001 and checks both what they do and that ending them undoes it. The
// definitions and the party are prepared while the member hero is initialised, so a test starts in
// a running campaign. Grant then attaches an ability to that hero, Has looks for a key on him, and
// hero 1002 serves as the one who must stay unaffected.
struct SharedAbilities : BattleParty {
    Hero& Prepare()
    {
        // Upgrade 4 asks for level 3 and the hero has 5, so its effect 771 is active from the
        // start, with an amount of 100 and at most 3 stacks.
        Define(R"({"adventure_area_defines": [{"id": 6001, "properties": {"spawn_time": 5000}}],
            "hero_skin_defines": [{"id": 7, "hero_id": 1001, "name": "Winter",
                "details": {"base_graphic_id": 20002, "graphic_id": 20001}}],
            "effect_defines": [{"id": 771, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100",
                "manual_stacking": true, "stacks_on_trigger": "never", "max_stacks": 3}]}],
            "upgrade_defines": [{"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 3,
                "effect": "effect_def,771"}]})");
        Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {4}}, {.id = 1002}}});
        return GetHero(1001);
    }
    Ref<Effect> Grant(const char* text) { return Apply(hero, *Json::Parse(text)); }
    bool Has(Symbol key) const { return hero.CheckHasEffect(key, false); }

    // Base classes are constructed before members, so Prepare can already use everything in
    // BattleParty.
    Hero& hero{Prepare()};
};

}

TEST_F(SharedAbilities, OneAfterAnother)
{
    // The chain turns the two manual keys on in turn: the first from 0 to 2 seconds, the second
    // from 2 to 5. The checks fall at 0, 2.5 and 5.5, after which the whole effect is inactive.
    const Ref<Effect> chain = Grant(R"({"effect_keys": [
        {"effect_string": "first,1", "apply_manually": true}, {"effect_string": "chained_effects", "apply_effect_times": [2, 3]},
        {"effect_string": "second,1", "apply_manually": true}]})");
    EXPECT_TRUE(Has("first"_sym) && !Has("second"_sym));
    Run(2.5);
    EXPECT_TRUE(!Has("first"_sym) && Has("second"_sym));
    Run(3);
    EXPECT_FALSE(Has("second"_sym) || chain->EffectActive());
}

TEST_F(SharedAbilities, HurtAgainAndAgain)
{
    // Both heroes stop attacking, so the ticker alone accounts for the lost health.
    for (const std::int32_t id : {1001, 1002})
        GetHero(id).PauseAttacks(AttacksPausedFlags::All);
    Monster& monster = CallMonster(Party(), {.Health = 1000, .At = {1800, 500}});
    const auto lost = [&monster] { return double(Quad(1000) - monster.Health()); };
    const auto poison = New<Effect>(Party().Controller(), &hero,
        EffectDef::GetEffectDefFromString("damage_ticker,10", *Json::Parse(R"({"tick_rate_in_ms": 250})")), &monster);
    poison->CheckRequirementsAndApply();
    Run(1.05, 0.05);
    // At 250 ms there are four ticks in 1.05 seconds: 4 * 10 = 40. With the new amount, two more
    // ticks follow: 40 + 2 * 20 = 80. The odd 0.05 keeps the checks away from the moment of a
    // tick.
    EXPECT_EQ(lost(), 40);
    poison->BaseEffectKey().SetEffectAmount(20);
    Run(0.5, 0.05);
    EXPECT_EQ(lost(), 80);
    poison->UnApplyDestroy();
}

TEST_F(SharedAbilities, AttacksHaveTheirPrice)
{
    const Ref<Effect> price
        = Grant(R"({"effect_string": "damage_hero_on_attack", "percent": 0.1, "except_heroes": [1002]})");
    // Each hero starts exactly one attack, announced by hand. The percentage is a fraction of
    // health, so 0.1 leaves 0.9, while the excepted hero keeps all.
    for (const std::int32_t id : {1001, 1002}) {
        Hero& attacker = GetHero(id);
        HeroAttackInstance& attack = HeroAttackInstance::GetNewAttack(
            *Party().Controller(), attacker.Slot()->HeroGraphic(), attacker, *attacker.BaseAttack(), false);
        Party().Events().FireHeroAttackStarted(attacker, attack);
        attack.FinishedUse();
    }
    EXPECT_NEAR(hero.HealthPercent(), 0.9, 1e-6);
    EXPECT_EQ(GetHero(1002).HealthPercent(), 1);
    price->UnApplyDestroy();
}

TEST_F(SharedAbilities, ChangeLooks)
{
    const Ref<Effect> dead = Grant(R"({"effect_string": "appear_dead"})");
    const Ref<Effect> alsoDead = Grant(R"({"effect_string": "appear_dead"})");
    // Two effects ask for the same look, so the end of one must not bring the hero back to life
    // while the other lasts.
    dead->UnApplyDestroy();
    EXPECT_TRUE(hero.ShouldAppearDead());
    alsoDead->UnApplyDestroy();
    EXPECT_FALSE(hero.ShouldAppearDead());

    const Ref<Effect> glow
        = Grant(R"({"effect_string": "animation_synced_overlay", "graphic_id": 20003, "sort_bottom": true})");
    // Gives the graphic of the only overlay, or else the negative number of overlays: 0 for none,
    // -2 for two. One comparison thus also notices an overlay left over from before a change of
    // skin.
    const auto shown = [this] {
        const auto overlays = hero.OverlayGraphics();
        return overlays.size() == 1 ? overlays.front()->Properties.GraphicID
                                    : -static_cast<std::int32_t>(overlays.size());
    };
    EXPECT_EQ(shown(), 20003);
    EXPECT_TRUE(hero.OverlayGraphics().front()->Properties.SyncAnimations);
    hero.SetSkinID(7);
    // The overlay follows the skin: 20003 from the ability gives way to the skin's graphic 20001.
    EXPECT_EQ(shown(), 20001);
    glow->UnApplyDestroy();
    EXPECT_EQ(shown(), 0);
}

TEST_F(SharedAbilities, CountTheStacksOfAnAffiliation)
{
    const Ref<Effect> stacks = Grant(
        R"({"effect_string": "zhessil_thulvarance_stacks,0", "manual_stacking": true, "stacks_on_trigger": "never"})");
    const auto count = [&] { return stacks->BaseEffectKey().Stacks()->StackCount(); };
    Run(0.2);
    EXPECT_EQ(count(), 1);
    // The bonus isn't counted on its own arrival. The count is worked out again when a feat of
    // this very hero is assigned, and the 2.7 brings it to a whole 3.
    const Ref<Effect> more = Grant(R"({"effect_string": "add_thulvarance_stacks,2.7"})");
    UserData::Instance().EventDispatcher().HeroFeatAssigned(1002, 1, 1);
    Run(0.2);
    EXPECT_EQ(count(), 1) << "somebody else's feat";
    UserData::Instance().EventDispatcher().HeroFeatAssigned(1001, 1, 1);
    Run(0.2);
    EXPECT_EQ(count(), 3);
    stacks->UnApplyDestroy();
    more->UnApplyDestroy();
}

TEST_F(SharedAbilities, ChangeWhatAnUpgradeSays)
{
    // The same handler is read throughout, so the change has to reach the live upgrade and not a
    // copy of it.
    EffectKeyHandler& upgraded = *Party().HeroHandler().GetActiveUpgradeEffectHandler(4, 0);
    const auto doubled = [this] { return GetHero(1002).CheckHasEffect("hero_dps_multiplier_mult"_sym, false); };
    EXPECT_EQ(upgraded.Amount(), 100);
    // Only entries that the upgrade's effect knows are taken over, so "unknown" must not appear in
    // its data.
    const Ref<Effect> change = Grant(R"({"effect_string": "change_upgrade_data", "id": 4, "index": 0, "data":
        {"amount": 50, "max_stacks": 10, "unknown": 1, "targets": ["all"]}})");
    EXPECT_EQ(upgraded.Amount(), 50);
    EXPECT_EQ(upgraded.Parent().CustomDescriptionData()["amount"_sym], Json(50));
    EXPECT_EQ(upgraded.Stacks()->MaxStacks(), 10);
    EXPECT_FALSE(upgraded.EffectData().Has("unknown"_sym));
    EXPECT_FALSE(doubled()) << "its data name no targets that could change";
    // A change that is merely held back restores the old amount and can be applied again. The
    // final end must restore both values, 100 and 3 stacks.
    change->BaseEffectKey().UnapplyEffect(UnapplyReason::MayReturn);
    EXPECT_EQ(upgraded.Amount(), 100) << "while another ability holds the change back";
    change->BaseEffectKey().ApplyEffect();
    EXPECT_EQ(upgraded.Amount(), 50);
    change->UnApplyDestroy();
    EXPECT_EQ(upgraded.Amount(), 100);
    EXPECT_EQ(upgraded.Stacks()->MaxStacks(), 3);
}
