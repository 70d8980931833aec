/*
 * Runs the buffs of a party through their life: started, extended, stacked, picked up, saved, read
 * again and run off. Each test moves the time by hand through the buff handler, then compares the
 * remaining seconds, the strength of the summed effects and the events that were fired. The
 * listener writes these events down as a sign and the id of the buff, and reading them clears
 * them.
 */
#include "game/user/party/user_instance_buff_handler.h"

#include "base/log.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Buff 1 is a potion of a minute, 2 the same in game time, 3 works at once.
class PartyBuffs : public BattleParty
{
protected:
    // The signs are + for a start, - for an end and ^ for a longer time, so "-1+3" also shows the
    // order of events.
    struct Listener : base::Object {
        void Activated(QuellaneGameInstance&, BuffDef& buff) { told += "+" + std::to_string(buff.ID); }
        void Deactivated(QuellaneGameInstance&, BuffDef& buff) { told += "-" + std::to_string(buff.ID); }
        void Increased(QuellaneGameInstance&, BuffDef& buff) { told += "^" + std::to_string(buff.ID); }
        std::string told;
    };

    void SetUp() override
    {
        Logs = false;
        // The three differ in what the tests need: only buff 1 runs off offline, only buff 2
        // follows the speed of the game, and buff 3 has no duration.
        Define(R"({"buff_defines": [
            {"id": 1, "name": "Ale", "duration": 60, "effect": "global_dps_multiplier_mult,100",
                "properties": {"apply_offline": true}},
            {"id": 2, "name": "Haste", "duration": 60, "effect": "global_dps_multiplier_mult,50",
                "properties": {"affected_by_speed_potion": true}},
            {"id": 3, "name": "Spark", "duration": 0, "effect": "global_dps_multiplier_mult,10"}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        GameSettings::Instance().UseNewOfflineBuffRunoff = false; // the party is played without a window
        UserEventDispatcher& events = UserData::Instance().EventDispatcher();
        events.BuffActivated.Add(Bind<&Listener::Activated>(&listener));
        events.BuffDeactivated.Add(Bind<&Listener::Deactivated>(&listener));
        events.BuffCooldownIncreased.Add(Bind<&Listener::Increased>(&listener));
    }
    UserInstanceBuffHandler& Buffs() const { return Party().BuffHandler(); }
    static BuffDef& Def(std::int32_t id) { return *OstvarsGameDataSet::Instance().GetBuffDefByID(id); }
    // Gives -1 for a buff that isn't active, because 0 is a real value: a buff that waits for its
    // pickup is listed with no time left.
    float Left(std::int32_t id) const
    {
        const BuffDef* const buff = Buffs().GetActiveBuff(id);
        return buff ? buff->RemainingTime : -1;
    }
    std::string Told() { return std::exchange(listener.told, {}); }
    // The effects as one factor. It is 1 without buffs, and the 100 percent of buff 1 make it 2.
    Quad Strength()
    {
        return Party().GetActiveCampaignData().EffectKeys().GetEffectKeyValue("global_dps_multiplier_mult"_sym,
            "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, {.Controller = Party().Controller()});
    }

    Listener listener;
};

}

TEST_F(PartyBuffs, RunUntilTheirTimeIsOver)
{
    Buffs().ActivateUserBuff(Def(1));
    EXPECT_EQ(Told(), "+1");
    EXPECT_EQ(Strength(), 2);
    Buffs().ActivateUserBuff(Def(1));
    EXPECT_EQ(Told(), "^1");
    // The second use adds its 60 seconds to the first, but the effect isn't doubled.
    EXPECT_EQ(Left(1), 120);
    EXPECT_EQ(Strength(), 2);

    Buffs().AddActiveBuff(2, 30);
    Party().AddTimeScaleMultiplier(GetHero(1001), 2);
    Told();
    // Only whole seconds are taken off, and the half waits for the next update. Buff 2 loses 10 of
    // its 30. At double speed these are 5 real seconds, so buff 1 goes from 120 to 115.
    Buffs().Update(10.5f, false);
    EXPECT_EQ(Left(1), 115) << "in real seconds";
    EXPECT_EQ(Left(2), 20);
    // With true no time is taken off. The waiting half and the next 19.5 make 20 seconds, which
    // end buff 2 and bring buff 1 from 115 to 105.
    Buffs().Update(10, true);
    Buffs().Update(19.5f, false);
    EXPECT_EQ(Left(2), -1);
    EXPECT_EQ(Left(1), 105);
    EXPECT_EQ(Told(), "-2");
    EXPECT_EQ(Strength(), 2);
    Buffs().Update(1000, false);
    EXPECT_EQ(Strength(), 1);
    EXPECT_TRUE(Buffs().ActiveBuffs().empty());

    Buffs().AddActiveBuff(3);
    EXPECT_EQ(Told(), "-1+3");
    // Without a duration the buff is announced but leaves no lasting effect.
    EXPECT_EQ(Strength(), 1);
    const std::array ids{1, 2};
    // Neither an empty list nor buffs that have ended count as active.
    EXPECT_FALSE(Buffs().CheckIfActive({}, true) || Buffs().CheckIfActive(ids, false));
}

TEST_F(PartyBuffs, AreSavedWithTheirTime)
{
    const auto saved = [this] {
        Json save;
        Buffs().AddSaveData(save, false);
        return save["buffs"_sym].Write();
    };
    EXPECT_EQ(saved(), "null");
    Buffs().AddActiveBuff(1);
    Buffs().AddBuffForPickup(Def(2));
    // The buff is listed before it is picked up, but its time doesn't run yet. The save already
    // has the full 60 seconds, so a pickup that is still lying there isn't lost.
    EXPECT_EQ(Left(2), 0);
    const std::string both = R"([{"buff_id":1,"remaining_time":60.0,"total_duration":60,"current_stacks":0},)"
                             R"({"buff_id":2,"remaining_time":60.0,"total_duration":60,"current_stacks":0}])";
    EXPECT_EQ(saved(), both);
    Buffs().BuffPickedUp(Def(2));
    Buffs().BuffPickedUp(Def(2));
    EXPECT_EQ(Left(2), 60) << "once";
    EXPECT_EQ(saved(), both);
    Buffs().ExpireBuff(1);
    // The first 55 characters are the entry of buff 2 up to its duration. The expired buff 1
    // follows with zeros, so the save still tells of its end.
    EXPECT_EQ(saved().substr(55),
        R"(,"current_stacks":0},{"buff_id":1,"remaining_time":0.0,"total_duration":0,"current_stacks":0}])");

    Buffs().ResetActive();
    EXPECT_EQ(Strength(), 1);
    Buffs().ReadData(*Json::Parse(R"({"buffs": [{"buff_id": 1, "remaining_time": 7.5}, {"buff_id": 2}, {"buff_id": 0},
            {"buff_id": 99, "remaining_time": 5}]})"));
    // An entry without a definition is written back as it was read, so it survives the round trip.
    EXPECT_EQ(saved().substr(0, 34), R"([{"buff_id":99,"remaining_time":5})") << "it has no definition";
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    Told();
    // Only buff 1 starts: buff 2 has no remaining time, 0 is no buff and 99 is unknown.
    Buffs().InitActive();
    EXPECT_EQ(Told(), "+1");
    EXPECT_EQ(Left(1), 7.5f);
    EXPECT_EQ(Buffs().ActiveBuffs().size(), 1u);
    Buffs().Update(8, false);
    EXPECT_EQ(Told(), "-1") << "though nobody told how long it lasts";
}

TEST_F(PartyBuffs, GrowStrongerByStacks)
{
    const auto drop = [this] { Buffs().ActivateNonInventoryBuff(Def(1), 60, 60, false, true, true); };
    drop();
    EXPECT_EQ(Told(), "+1");
    const Quad one = Strength();
    // The second drop adds a stack and 60 seconds without an event, unlike a normal second use.
    drop();
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(Buffs().GetActiveBuffStacks(1), 2);
    EXPECT_EQ(Left(1), 120);
    EXPECT_GT(Strength(), one);
    // Without stacking the time is replaced, not added: 40 seconds remain even though 120 were
    // left.
    Buffs().ActivateNonInventoryBuff(Def(1), 100, 40, false, false, false);
    EXPECT_EQ(Told(), "^1");
    EXPECT_EQ(Left(1), 40);
}

TEST_F(PartyBuffs, RunOffWhileNobodyPlays)
{
    Buffs().AddActiveBuff(1, 30);
    Buffs().AddActiveBuff(2, 20);
    // The 20 seconds of buff 2 are fewer but don't count, since it doesn't run offline.
    EXPECT_EQ(Buffs().GetMinRemainingOfflineBuffSeconds(), 30);
    Buffs().RunOffOfflineBuffSeconds(25);
    EXPECT_EQ(Left(1), 5);
    EXPECT_EQ(Left(2), 20) << "only while one plays";
    // Buff 1 has 5 seconds left and is removed rather than going below zero. Buff 2 is still
    // active, yet the minimum is now 0.
    Buffs().RunOffOfflineBuffSeconds(25);
    EXPECT_EQ(Left(1), -1);
    EXPECT_EQ(Buffs().GetMinRemainingOfflineBuffSeconds(), 0);
}
