// The effects of the account's features on a party.
#include "base/text.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "platform/files/files.h"
#include "tests/game/battle/battle_party.h"
#include "tests/support/server_answers.h"

using namespace game;

namespace
{

// Starts a party of two heroes on the demo content, which is put in place before the party begins.
// The two sums below let the tests compare damage before and after a feature acts.
struct PartyFeatures : BattleParty {
    PartyFeatures()
    {
        UseDemoContent();
        Begin({.heroes = {{.id = 1001}, {.id = 1002}}});
    }
    double DamageOf(std::int32_t hero) const
    {
        // The amounts are multiplied together, so a hero without such an effect has 1 and a
        // doubled one has 2.
        return static_cast<double>(GetHero(hero).EffectKeys().GetEffectKeyValue("hero_dps_multiplier_mult"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, Party().Controller()->ControllerQueryParams()));
    }
    // In percent, what all heroes get.
    Quad DamageOfAll() const
    {
        Quad sum;
        // Parent collections are left out, so the sum covers what the campaign itself holds.
        for (const EffectKey* const key : Party().GetActiveCampaignData().EffectKeys().GetEffectsByKey(
                 "global_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents))
            sum += key->GetBaseAmount();
        return sum;
    }
};

}

TEST_F(PartyFeatures, EventsStrengthenTheirHeroes)
{
    const Json events = *Json::Parse(*platform::ReadFile("content/tables/server/special_event.json"));
    int heroes = 0;
    for (const Json& definition : events.Items()) {
        // The table describes an event but not a running instance, so the copy gets the fields
        // that a server record would add.
        Json record = definition;
        record.Set("event_id"_sym, definition["id"_sym]);
        record.Set("event_instance"_sym, 1);
        record.Set("active"_sym, 1);
        record.Set("total_duration"_sym, 100);
        record.Set("ends_in"_sym, 5);
        const auto event = New<SpecialEventHandler>();
        event->ReadData(record);
        event->InstanceActivated(Party());
        for (const auto& [hero, effects] : event->EffectsByOstvar()) {
            ++heroes;
            EXPECT_EQ(DamageOf(hero), 2) << event->Name;
        }
        // The check comes before the step, so the sixth check follows five steps and meets the
        // ends_in of 5.
        for (int second = 0; second < 6; ++second) {
            event->CheckStopEvent();
            Run(1);
        }
        EXPECT_FALSE(event->Active);
        // Both heroes must be back at 1 before the next event starts, since a factor left behind
        // would turn its 2 into 4.
        EXPECT_TRUE(DamageOf(1001) == 1 && DamageOf(1002) == 1);
    }
    // Without this, a table whose events affect no hero would pass unnoticed.
    EXPECT_GT(heroes, 0);
}

TEST_F(PartyFeatures, BlessingsAreFeltUntilTheyAreGivenBack)
{
    std::string answer = R"({"success": true, "okay": false})";
    // The answer is captured by reference, so the test can change the server's mind between
    // requests.
    const tests::ServerAnswers server([&answer](std::string_view) { return answer; });
    UserResetUpgradeHandler& blessings = UserData::Instance().ResetUpgradeHandler();
    const Quad before = DamageOfAll();
    ResetUpgradeDef& lamps = *blessings.ResetTierDefs()[0]->UpgradeDefs[0];
    lamps.Progress = 3;
    blessings.CheckAndApplyNewEffect(lamps);
    EXPECT_EQ(DamageOfAll(), before + 3 * 25);
    // Applying again replaces the earlier effect: stacking would give 75 + 50 = 125 instead of 50.
    lamps.Progress = 2;
    blessings.CheckAndApplyNewEffect(lamps);
    EXPECT_EQ(DamageOfAll(), before + 2 * 25);
    // This counts levels, not upgrades: a single upgrade at progress 2 makes two.
    EXPECT_EQ(blessings.ResetUpgradesPurchased(1), 2);

    // Sends the request and keeps the party running in tiny steps until the answer is in. The
    // callback writes to a local variable, so the wait has to end before the lambda returns.
    const auto giveBack = [&] {
        bool isDone = false;
        blessings.ResetResetUpgrades(
            1, Bind(&UserData::Instance(), [&isDone](bool success, std::int32_t) { isDone = success; }));
        server.Await([this] { Run(0.001, 0.001); });
        return isDone;
    };
    // The call itself succeeds, but okay is false, so the blessings must stay in force.
    EXPECT_FALSE(giveBack());
    EXPECT_EQ(DamageOfAll(), before + 2 * 25) << "the server has refused";
    answer = R"({"success": true, "okay": true})";
    EXPECT_TRUE(giveBack());
    EXPECT_EQ(DamageOfAll(), before);
    EXPECT_EQ(blessings.ResetUpgradesPurchased(1), 0);

    // With the party ended first, the answer finds nothing to take effects from. The count is
    // taken after the reset, so a difference could come only from handling the answer.
    Party().ResetActive();
    const std::int32_t left = Effect::NumActiveEffects();
    EXPECT_TRUE(giveBack());
    EXPECT_EQ(Effect::NumActiveEffects(), left) << "the party had ended before the answer";
}

TEST_F(PartyFeatures, PartiesThatWereResetMeanwhileGiveTheirHeroesBack)
{
    Hero& hero = GetHero(1003);
    // The hero isn't among those the fixture started with, and is placed in another instance by
    // hand.
    hero.SetGameInstanceByID(2, false, 5);
    const auto told = [](std::string_view heroes) {
        UserData::Instance().ReadActions(nullptr,
            *Json::Parse(base::Concat(R"({"actions": [{"action": "offline_reset_heroes", "heroes": )", heroes, "}]}")));
    };
    // The hero is still in instance 2 and just takes over the level. The entry 77 has no fields
    // and must not disturb the others.
    told(R"({"1003": {"instance_id": 2, "level": 7}, "77": {}})");
    EXPECT_TRUE(hero.ActiveGameInstanceId == 2 && hero.Level() == 7);
    // Instance 0 sets the hero free. The record names no level, and the 7 from before must not
    // survive.
    told(R"({"1003": {"instance_id": 0}})");
    EXPECT_TRUE(hero.ActiveGameInstanceId == 0 && hero.Level() == 0);
}
