/*
 * Checks who may join a party, which seat and slot each hero gets, and what is saved of it. A seat
 * holds one hero at a time and belongs to the hero's definition, while a slot is a place in the
 * formation that heroes can exchange. Most tests begin play with a small party and an adventure
 * whose game changes force, block or allow heroes, then look at slots, seats and purchases. Others
 * load a saved party anew with ResetActive, ReadData and InitActive, in that order.
 */
#include "game/user/party/user_instance_hero_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/force_allow_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Heroes 1001 to 1003 have seats of their own, 1004 shares the first one.
class PartyHeroes : public BattleParty
{
protected:
    // Begins play in adventure 9001 with the given game changes, a list of JSON objects parted by
    // commas, or empty for none. Play starts here, so a test with definitions of its own calls
    // Define before this.
    void BeginWith(const std::string& gameChanges, std::vector<Member> members = {{.id = 1001}, {.id = 1002}})
    {
        Define(R"({"adventure_defines": [{"id": 9001, "game_changes": [)" + gameChanges + R"(]}],
            "hero_defines": [{"id": 1003, "base_cost": 100}, {"id": 1004, "name": "Ada", "seat_id": 1, "base_cost": 10,
                "base_damage": 10, "base_health": 100, "base_attack_id": 3001, "cost_curves": {"1": 1},
                "health_curves": {"1": 1}}]})");
        Begin({.heroes = std::move(members)});
    }
    UserInstanceHeroHandler& Heroes() const { return Party().HeroHandler(); }
    FormationSlot& Slot(std::int32_t id) const { return *Party().Controller()->GetFormation().Slots()[id]; }
    void Claim(std::int32_t heroID) const { UserData::Instance().HeroHandler().AddHero(heroID); }
    using List = std::vector<Hero*>;
};

}

TEST_F(PartyHeroes, TakeTheirSeatsAndSlots)
{
    BeginWith("");
    EXPECT_EQ(Heroes().HeroesInInstance(), List({&GetHero(1001), &GetHero(1002)}));
    EXPECT_EQ(Heroes().GetHeroInSeat(2), &GetHero(1002));
    EXPECT_EQ(Heroes().GetHeroInSeat(3), nullptr);
    EXPECT_EQ(GetHero(1002).Slot(), &Slot(1));
    EXPECT_TRUE(Heroes().AvailableOrInInstance(GetHero(1003)));

    // Hero 1001 goes from slot 0 to slot 4. The formation is saved by slot, with -1 for an empty
    // one, so his ID moves to the fifth place; the seats stay as they were, since they don't
    // depend on where a hero stands.
    Slot(4).SwapIn(Slot(0));
    Json save;
    Heroes().AddSaveData(save, false);
    EXPECT_EQ(save["formation"_sym].Write().substr(0, 20), "[-1,1002,-1,-1,1001,");
    EXPECT_EQ(save["hero_in_seats"_sym].Write(), R"({"1":1001,"2":1002})");
}

// Hero 77 of seat 2 has no definition at present, and place 12 none at all.
TEST_F(PartyHeroes, KeepSeatsAndPlacesWithoutADefinition)
{
    BeginWith("", {{.id = 1001}, {.id = 1003}});
    // The IDs stand at places 0, 2 and 12. Only 1001 and 1003 are members of this party, so 77 has
    // to be remembered from these details alone.
    Heroes().ReadData(*Json::Parse(R"({"formation": [1001, -1, 77, -1, -1, -1, -1, -1, -1, -1, -1, -1, 1003],
        "hero_in_seats": {"1": 1001, "2": 77}})"));
    const auto saved = [&](Symbol key) {
        Json save;
        Heroes().AddSaveData(save, false);
        return save[key].Write();
    };
    // 1003 leaves the slot he got when play began, so the 1003 in the saved formation can only be
    // the one read for place 12.
    GetHero(1003).Slot()->Init(nullptr);
    EXPECT_EQ(saved("formation"_sym), "[1001,-1,77,-1,-1,-1,-1,-1,-1,-1,-1,-1,1003]");
    // Seats of heroes who are present are written first, the remembered seat 2 after them.
    EXPECT_EQ(saved("hero_in_seats"_sym), R"({"1":1001,"3":1003,"2":77})");
    EXPECT_EQ(Heroes().SlotsForNewHeroes().back(), &Slot(2)) << "others are taken first";

    // A hero put into slot 2 replaces the remembered 77 there for good.
    Slot(2).Init(&GetHero(1003));
    EXPECT_EQ(saved("formation"_sym).substr(0, 15), "[1001,-1,1003,-") << "the player has given the place away";
    Slot(2).Init(nullptr);

    // 1002 joins with a level and then takes a slot. He is of seat 2 like 77, and one seat can't
    // have two heroes in the formation, so 77 is forgotten and place 2 is saved as -1.
    GetHero(1002).SetGameInstance(Party(), false);
    GetHero(1002).SetLevel(Party(), 1);
    Slot(4).Init(&GetHero(1002));
    EXPECT_EQ(saved("formation"_sym).substr(0, 21), "[1001,-1,-1,-1,1002,-") << "another hero of his seat fights";
}

TEST_F(PartyHeroes, ServeInTheTrialsOnly)
{
    BeginWith("");
    // 1002 is named as a player in the active trials campaign, and reading this takes him out of
    // his slot at once.
    UserData::Instance().TrialsHandler().ReadData(*Json::Parse(R"({"trials_data": {"active_campaign_id": 5,
        "campaigns": [{"campaign_id": 5, "players": [{"name": "Anna", "hero_id": 1002}]}]}})"));
    EXPECT_EQ(GetHero(1002).Slot(), nullptr);

    // The details read now still name 1002 in the second place, as a save made before the trials
    // would. InitActive has to leave him out and keep slot 1 empty.
    Heroes().ResetActive();
    Heroes().ReadData(*Json::Parse(R"({"formation": [1001, 1002], "hero_in_seats": {"1": 1001, "2": 1002}})"));
    Heroes().InitActive();
    EXPECT_EQ(GetHero(1001).Slot(), &Slot(0));
    EXPECT_EQ(GetHero(1002).Slot(), nullptr) << "the party was saved before";
}

TEST_F(PartyHeroes, DontStandTogetherWhenTheirSeatHasBecomeTheSame)
{
    BeginWith("");
    // Both heroes are now of seat 1, though the saved party still has them in seats 1 and 2. The
    // one later in the formation keeps his slot and gets the seat; the earlier one is left without
    // a slot.
    GetHero(1002).Def().SeatID = 1;
    Heroes().ResetActive();
    Heroes().ReadData(*Json::Parse(R"({"formation": [1001, 1002], "hero_in_seats": {"1": 1001, "2": 1002}})"));
    Heroes().InitActive();
    EXPECT_EQ(GetHero(1001).Slot(), nullptr);
    EXPECT_EQ(GetHero(1002).Slot(), &Slot(1));
    EXPECT_EQ(Heroes().GetHeroInSeat(1), &GetHero(1002));
}

TEST_F(PartyHeroes, AreShownAsThePartyGrows)
{
    BeginWith("", {{.id = 1001}});
    EXPECT_EQ(Heroes().LastAvailableSeatID(), 1);
    Claim(1003);
    EXPECT_EQ(Heroes().ShowHeroes(), List({&GetHero(1001), &GetHero(1003)})) << "at once, whatever seats are open";
    Claim(1002);
    EXPECT_EQ(Heroes().ShowHeroes(), List({&GetHero(1001), &GetHero(1002), &GetHero(1003)}));

    // Now that all three are owned, seats open one after another. 1001 has a level, so seat 2 is
    // open, while seat 3 waits for enough gold.
    Party().HeroHandler().ResetActive(); // play begins anew, with all owned
    Party().HeroHandler().InitActive();
    EXPECT_EQ(Heroes().LastAvailableSeatID(), 2) << "the next one after a levelled hero";
    // The stat is set before the event is fired, so whoever listens finds the new highest amount.
    const auto hoard = [&](std::int32_t gold) {
        Party().StatHandler().HighestGoldHoarded = gold;
        Party().Events().FireHoardedGoldChanged(gold);
    };
    hoard(99);
    EXPECT_EQ(Heroes().LastAvailableSeatID(), 2);
    // Hero 1003 of seat 3 has a base cost of 100: a hoard of 99 doesn't open his seat, 100 does.
    hoard(100);
    EXPECT_EQ(Heroes().LastAvailableSeatID(), 3);
    EXPECT_EQ(Heroes().ShowHeroes().size(), 3u);
}

TEST_F(PartyHeroes, ExchangeSeatsAndSlots)
{
    BeginWith("");
    Hero &before = GetHero(1001), &other = GetHero(1004);
    Claim(1004);
    EXPECT_EQ(Heroes().GetSwapHeroes(before), List({&other}));
    EXPECT_EQ(Heroes().GetFirstSwappableLockedSeat(), std::nullopt);
    // A lock is known by its hero and key. Adding the same one twice returns false, and so does
    // removing one that is already gone, as happens below after all locks of the key were removed.
    EXPECT_TRUE(Heroes().AddHeroSwapLock(before, "mimic"_sym));
    EXPECT_FALSE(Heroes().AddHeroSwapLock(before, "mimic"_sym));
    other.SetLevel(Party(), 2);
    EXPECT_FALSE(Heroes().SwapInHero(other, true)) << "the first one is locked";
    Heroes().RemoveAllHeroSwapLocksWithKey("mimic"_sym);
    EXPECT_FALSE(Heroes().RemoveHeroSwapLock(before, "mimic"_sym));

    // The newcomer takes over both the seat and the slot: 1004 stands in slot 0, where 1001 stood,
    // and 1001 goes to the bench.
    EXPECT_TRUE(Heroes().SwapInHero(other, true));
    EXPECT_EQ(Heroes().GetHeroInSeat(1), &other);
    EXPECT_EQ(other.Slot(), &Slot(0));
    EXPECT_TRUE(before.Benched());
    EXPECT_FALSE(Heroes().SlotCanPutHero(Slot(3), &GetHero(1003))) << "it has no level";
}

// Ivo may play only because Marta may, or the other way round.
TEST_F(PartyHeroes, PlayIfTheAdventureAllowsThem)
{
    // Each of the two heroes is allowed if the other one is, so asking about one leads back to
    // him. The check has to end there and say no, as long as neither is allowed for another
    // reason.
    Define(R"({"hero_defines": [{"id": 1001, "properties": {"force_allow_if_other_allowed": 1002}},
        {"id": 1002, "properties": {"force_allow_if_other_allowed": 1001}}],
        "upgrade_defines": [{"id": 1, "hero_id": 1001, "default_enabled": 1}, {"id": 2, "hero_id": 1001},
            {"id": 3, "hero_id": 1001}]})");
    // Upgrade 1 is enabled by default, 2 by the adventure. Upgrade 3 is both enabled and disabled,
    // and disabling wins.
    BeginWith(R"({"type": "only_allow_ostvars", "by_ids": {"ids": [1003], "blocked_portrait": 5}},
        {"type": "enable_upgrades", "upgrade_ids": [2, 3]}, {"type": "disable_upgrade", "upgrade_id": 3})");
    Hero& marta = GetHero(1001);
    EXPECT_FALSE(marta.Slot() || GetHero(1002).Slot());
    EXPECT_FALSE(Heroes().CanPurchaseHero(1001, true));
    EXPECT_TRUE(Heroes().CanPurchaseHero(1003, false));
    EXPECT_TRUE(Heroes().CanPurchaseUpgrade(1) && Heroes().CanPurchaseUpgrade(2));
    EXPECT_FALSE(Heroes().CanPurchaseUpgrade(3));
    EXPECT_FALSE(Heroes().SlotCanPutHero(Slot(0), &marta));
    EXPECT_EQ(marta.OverlayGraphics().size(), 1u);

    // 1003 now allows 1002, and through him 1001. The second argument of CanPurchaseHero tells
    // whether such help from another hero counts: with true 1001 may be bought, with false he may
    // not. Taking the allowance back blocks him again.
    Heroes().GetForceAllowHandler().AddForceAllowHero(GetHero(1003), 1002);
    EXPECT_TRUE(Heroes().CanPurchaseHero(1001, true)) << "together with 1002";
    EXPECT_FALSE(Heroes().CanPurchaseHero(1001, false));
    EXPECT_TRUE(Heroes().SlotCanPutHero(Slot(0), &marta));
    EXPECT_TRUE(marta.OverlayGraphics().empty());
    EXPECT_FALSE(marta.IsBlocked(&Party()));
    Heroes().GetForceAllowHandler().RemoveForceAllowHero(GetHero(1003), 1002);
    EXPECT_TRUE(marta.IsBlocked(&Party()));
}

TEST_F(PartyHeroes, LeaveWhereTheirSeatIsBlocked)
{
    Define(R"({"effect_defines": [{"id": 7, "effect_keys": [{"effect_string": "hero_dps_multiplier_mult,100"}]}]})");
    // In area 2 seats 2 and 3 are blocked, and effect 7 reaches heroes in two ways: the first
    // change gives it to the blocked ones, the second to seat 1.
    BeginWith(R"({"type": "blocked_heroes_by_area", "can_field_ostvars": false, "blocked_hero_effects": [7],
            "blocked_heroes": [{"min_area": 2, "max_area": 2, "seats": [2, 3]}]},
        {"type": "hero_effects_by_area", "effects": [{"min_area": 2, "max_area": 2, "seats_by_effect": [{"effect_id": 7, "seats": [1]}]}]})");
    // Asks for effects on the hero himself, leaving out those of his parents, so that an effect on
    // the whole party wouldn't pass for one of his own.
    const auto strengthened = [&](std::int32_t id) {
        return GetHero(id).EffectKeys().HasEffect("hero_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents);
    };
    EXPECT_EQ(GetHero(1002).Slot(), &Slot(1));
    // Raises the highest available area to 3 before moving, then lets time pass so that the change
    // of area is complete when the test looks.
    const auto go = [&](std::int32_t area) {
        Party().GetActiveCampaignData().SetHighestAvailableAreaLevel(3);
        Party().Controller()->SetActiveAreaByID(area, true);
        Run(10);
    };
    go(2);
    EXPECT_FALSE(GetHero(1002).Slot());
    EXPECT_TRUE(GetHero(1002).IsBlocked(&Party()));
    EXPECT_TRUE(strengthened(1001) && strengthened(1002));
    // 1003 joins while his seat 3 is blocked. His base cost is 100, so the gold added here buys
    // his first level, and the block must hold for him too.
    Claim(1003);
    Party().GetActiveCampaignData().AddGold(100, true);
    GetHero(1003).BulkLevelUp(Party(), 1, true, false, false);
    EXPECT_EQ(GetHero(1003).Level(), 1);
    EXPECT_TRUE(GetHero(1003).IsBlocked(&Party())) << "also after he has joined";
    // Area 3 lies outside both ranges, so the block and the effects end together.
    go(3);
    EXPECT_FALSE(GetHero(1002).IsBlocked(&Party()));
    EXPECT_FALSE(strengthened(1001) || strengthened(1002));
}

TEST_F(PartyHeroes, ComeBecauseTheAdventureWantsThem)
{
    // 1003 isn't among the members and was never claimed. Being forced makes him owned, gives him
    // level 20 and a slot, and sends 1001 to the bench.
    BeginWith(R"({"type": "force_use_heroes", "hero_ids": [1003], "start_levels": [20]})");
    const Hero& forced = GetHero(1003);
    EXPECT_TRUE(forced.Owned);
    EXPECT_EQ(forced.Level(), 20);
    EXPECT_EQ(forced.Slot(), &Slot(0)) << "in place of the first one who isn't forced";
    EXPECT_TRUE(GetHero(1001).Benched());
    // The hero can't be taken out of the formation, but his slot can be emptied: the hold is on
    // him and not on the place.
    EXPECT_FALSE(Heroes().HeroCanRemoveFromFormation(&forced));
    EXPECT_TRUE(Heroes().SlotCanPutHero(Slot(0), nullptr)) << "the slot itself isn't held";
    EXPECT_EQ(Heroes().HeroesInInstance().size(), 3u);
    EXPECT_EQ(Heroes().ShowHeroes().size(), 3u) << "the player levels them all";
}

TEST_F(PartyHeroes, FindPlacesInANewAdventure)
{
    // Two heroes are forced who aren't members, and without start levels. Both must still find a
    // slot beside 1001.
    BeginWith(R"({"type": "force_use_heroes", "hero_ids": [1002, 1003]})", {{.id = 1001}});
    EXPECT_TRUE(GetHero(1002).Slot() && GetHero(1003).Slot());
}
