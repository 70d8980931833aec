/*
 * Checks that stacks bound to a statistic start from its value, and that what they gain finds its
 * way back at the right moment. The fixture builds an ability of two keys, one that holds the
 * stacks and one that binds them, and the tests compare the stack count with the statistic. For a
 * party in the background a gain waits as a difference until that party is saved, so the order of
 * setting, saving and binding again decides the expected numbers. Other cases let the maximum
 * change while stacks are bound.
 */
#include "game/effects/generic/stacks_data_binder_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

namespace game
{

struct BoundStacks : BattleParty {
    // An ability whose stacks are kept in a statistic.
    Ref<Effect> Bind(const char* stat, bool ofParty)
    {
        Json binder = *Json::Parse(R"({"effect_string": "stacks_data_binder,0"})");
        binder.Set("stat_name"_sym, stat);
        binder.Set("is_instanced_stat"_sym, ofParty);
        Json effect;
        // The key that holds the stacks comes first, as the tests reach them through
        // BaseEffectKey(). No trigger adds to them, so the counts below come from the statistic
        // and from what a test sets.
        effect.Set("effect_keys"_sym,
            Json::List{*Json::Parse(R"({"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true,
                "stacks_on_trigger": "never", "max_stacks": 100})"),
                std::move(binder)});
        return Apply(GetHero(1001), effect);
    }
};

TEST_F(BoundStacks, AreKeptInAStatistic)
{
    Define(R"({"effect_key_defines": [{"effect_key_id": 3, "key": "stacks_data_binder", "param_names": "amount"}]})");
    Begin({.heroes = {{.id = 1001}}});
    UserStatHandler& account = UserData::Instance().StatHandler();
    Party().StatHandler().KivessaStance = 4;
    account.CrowsShot = 7;
    const Ref<Effect> ofParty = Bind("KivessaStance", true), ofAccount = Bind("CrowsShot", false);
    EXPECT_EQ(ofParty->BaseEffectKey().Stacks()->StackCount(), 4);
    EXPECT_EQ(ofAccount->BaseEffectKey().Stacks()->StackCount(), 7);

    // This party doesn't play in the foreground: the account hears of it when the party is saved.
    ofParty->BaseEffectKey().Stacks()->SetStackCount(6);
    ofAccount->BaseEffectKey().Stacks()->SetStackCount(9);
    EXPECT_EQ(Party().StatHandler().KivessaStance, 4);
    EXPECT_EQ(account.CrowsShot, 7);
    // A second ability bound to the same statistic sees the 2 stacks that still wait: 7 stored and
    // 2 gained make 9, though the statistic itself hasn't moved.
    const Ref<Effect> again = Bind("CrowsShot", false);
    EXPECT_EQ(again->BaseEffectKey().Stacks()->StackCount(), 9);
    again->UnApplyDestroy();
    // Saving another game instance must leave this party's waiting stacks alone.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(2);
    EXPECT_EQ(account.CrowsShot, 7);
    account.CrowsShot += 3; // by the party in the foreground
    // The gain is added rather than the count written: 7 + 3 from the foreground is 10, and the 2
    // that waited make 12. Writing the count of 9 would lose the other party's 3.
    StacksDataBinderHandler::SaveBGStacksForGameInstance(1);
    EXPECT_EQ(account.CrowsShot, 12) << "neither party's stacks get lost";

    // Progress that never reached the server is played again.
    ofAccount->BaseEffectKey().Stacks()->SetStackCount(12);
    UserInstanceData& record = *UserData::Instance().SetInstanceData(*Json::Parse(R"({"game_instance_id": 1})"));
    // A cancelled run drops its waiting gain, so the next binding reads the stored 12. Had the
    // step from 9 to 12 been kept, it would read 15.
    record.BackgroundProgressDone(Party(), StopReason::Cancel, 600);
    const Ref<Effect> anew = Bind("CrowsShot", false);
    EXPECT_EQ(anew->BaseEffectKey().Stacks()->StackCount(), 12);
    anew->BaseEffectKey().Stacks()->SetStackCount(14);
    record.SetBGProgress(Party());
    tests::ServerAnswers server{[](std::string_view) { return R"({"success": true})"; }};
    // The statistic stays at 12 until the server has answered. Await keeps the game running
    // meanwhile, and only then do the 2 stacks arrive.
    record.OfflineProgressDone(StopReason::RanFullTime, {});
    EXPECT_EQ(account.CrowsShot, 12);
    server.Await([this] { Run(0.1); });
    EXPECT_EQ(account.CrowsShot, 14) << "a catch-up counts once it is saved";
    anew->UnApplyDestroy();
    ofParty->UnApplyDestroy();
    ofAccount->UnApplyDestroy();
}

TEST_F(BoundStacks, SurviveAMaximumThatIsSetLater)
{
    Define(R"({"effect_key_defines": [{"effect_key_id": 3, "key": "stacks_data_binder", "param_names": "amount"}]})");
    Begin({.heroes = {{.id = 1001}}});
    // The key that sets the maximum stands after the binder, so on applying again the bound count
    // must come back whole whatever the maximum is at that moment.
    const Ref<Effect> effect = Apply(GetHero(1001), *Json::Parse(R"({"effect_keys": [
        {"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true, "stacks_on_trigger": "never",
            "max_stacks": 100},
        {"effect_string": "stacks_data_binder,0", "stat_name": "CrowsShot", "is_instanced_stat": false},
        {"effect_string": "stacks_max_stack_expr", "expr": "100"}]})"));
    EffectStacks& stacks = *effect->BaseEffectKey().Stacks();
    stacks.SetStackCount(20);
    effect->UnApply();
    effect->CheckRequirementsAndApply();
    EXPECT_EQ(stacks.StackCount(), 20);
    effect->UnApplyDestroy();
}

TEST_F(BoundStacks, SurviveAnAbilityThatRaisesTheirMaximum)
{
    Define(R"({"effect_key_defines": [{"effect_key_id": 3, "key": "stacks_data_binder", "param_names": "amount"}],
        "effect_defines": [{"id": 771, "effect_keys": [
            {"effect_string": "hero_dps_multiplier_mult,10", "manual_stacking": true, "stacks_on_trigger": "never",
                "max_stacks": 100},
            {"effect_string": "stacks_data_binder,0", "stat_name": "CrowsShot", "is_instanced_stat": false}]}],
        "upgrade_defines": [{"id": 4, "hero_id": 1001, "default_enabled": 1, "required_level": 3,
            "effect": "effect_def,771"}]})");
    Begin({.heroes = {{.id = 1001, .level = 5, .upgrades = {4}}}});
    EffectKeyHandler& upgraded = *Party().HeroHandler().GetActiveUpgradeEffectHandler(4, 0);
    // The statistic is changed while the ability is off, so that applying it again has to read the
    // new value.
    upgraded.Parent().UnApply();
    UserData::Instance().StatHandler().CrowsShot = 120;
    upgraded.Parent().CheckRequirementsAndApply();
    EXPECT_EQ(upgraded.Stacks()->StackCount(), 100);
    // The maximum of 100 only cuts what is shown. The 20 above it aren't forgotten, and a maximum
    // of 150 brings back all 120.
    const Ref<Effect> more = Apply(GetHero(1001),
        *Json::Parse(R"({"effect_string": "change_upgrade_data", "id": 4, "index": 0, "data": {"max_stacks": 150}})"));
    EXPECT_EQ(upgraded.Stacks()->StackCount(), 120);
    upgraded.Stacks()->AddStackCount(5);
    // After clearing the controller the account's value must include the gain: 120 + 5 = 125, and
    // not 105 from the count that was cut.
    Party().Controller()->Clear();
    EXPECT_EQ(StacksDataBinderHandler::GetAccountStat(Party(), "CrowsShot"_sym), 125);
}

TEST_F(BoundStacks, KeepWhatTheyGainOnTheBenchWhenTheirMaximumRises)
{
    Begin({.heroes = {{.id = 1001}}});
    const Ref<Effect> effect = Bind("CrowsShot", false);
    EffectStacks& stacks = *effect->BaseEffectKey().Stacks();
    // Emptying the slot benches the hero. His stacks still grow, and setting a new maximum must
    // not put them back to the value they were bound with.
    GetHero(1001).Slot()->Init(nullptr);
    stacks.AddStackCount(5);
    stacks.SetBaseMaxStacks(150);
    EXPECT_EQ(stacks.StackCount(), 5);
    effect->UnApplyDestroy();
}

TEST_F(BoundStacks, AreReportedWithTheirFractions)
{
    Begin({.heroes = {{.id = 1001}}});
    StacksDataBinderHandler::AddToAccountStat(Party(), "areas_by_stack"_sym, 2.5);
    EXPECT_EQ(StacksDataBinderHandler::GetBGStacksOfGameInstance(Party().GameInstanceId()).Write(),
        R"({"areas_by_stack":"2.5"})");
}

}
