/*
 * Checks how chest rewards change the items that heroes wear, the count of found items and the
 * party's gold. Rewards take two steps: ProcessChestLoot turns the JSON into loot details, and
 * AddChestLoots applies them. Award does both, while the last test calls only the first to see
 * what is credited early. The fixture defines three items of rising rarity for the first slot and
 * one for each of the other five, with the middle one of the three worn at the start.
 */
#include "game/user/features/user_loot_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/chest_loot_details.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

// Marta wears a shiny uncommon hat with 12 levels.
class UserLoot : public BattleParty
{
protected:
    UserLoot()
    {
        Define(R"({"loot_defines": [
            {"id": 11, "hero_id": 1001, "slot_id": 1, "rarity": 1, "effects": []},
            {"id": 12, "hero_id": 1001, "slot_id": 1, "rarity": 2,
                "effects": [{"effect_string": "hero_dps_multiplier_mult,100"}]},
            {"id": 13, "hero_id": 1001, "slot_id": 1, "rarity": 3,
                "effects": [{"effect_string": "hero_dps_multiplier_mult,200"}]},
            {"id": 22, "hero_id": 1001, "slot_id": 2, "rarity": 1, "effects": []},
            {"id": 23, "hero_id": 1001, "slot_id": 3, "rarity": 1, "effects": []},
            {"id": 24, "hero_id": 1001, "slot_id": 4, "rarity": 1, "effects": []},
            {"id": 25, "hero_id": 1001, "slot_id": 5, "rarity": 1, "effects": []},
            {"id": 26, "hero_id": 1001, "slot_id": 6, "rarity": 1, "effects": []}]})");
        Begin({.heroes = {{.id = 1001, .level = 5}}});
        loot = &UserData::Instance().LootHandler();
        // The keys of "found" are rarities: two of rarity 1, which is item 11, and one of rarity
        // 2, the hat itself.
        loot->ReadData(*Json::Parse(R"({"loot": [{"hero_id": 1001, "slot_id": 1, "rarity": 2, "gild": 1, "enchant": 12,
            "found": {"1": 2, "2": 1}}]})"));
    }
    void Award(std::string_view rewards)
    {
        loot->AddChestLoots(&Party(), loot->ProcessChestLoot(&Party(), *Json::Parse(rewards), true, {}), false);
    }
    std::int32_t Found(std::int32_t id) const
    {
        return loot->GetEquipmentCount(*OstvarsGameDataSet::Instance().GetLootDefByID(id));
    }

    UserLootHandler* loot = nullptr;
};

// Counts two of the events, but of the enchant values it keeps just the last one reported.
struct Listener : base::Object {
    explicit Listener(UserEventDispatcher& events)
    {
        events.ShinyLootDisenchanted.Add(Bind<&Listener::Shiny>(this));
        events.HeroChanged.Add(Bind<&Listener::Changed>(this));
        events.LootEnchantValueReached.Add(Bind<&Listener::Reached>(this));
    }
    void Shiny() { ++shiny; }
    void Changed() { ++changed; }
    void Reached(double enchant) { greatest = enchant; }
    std::int32_t shiny = 0;
    std::int32_t changed = 0;
    double greatest = 0;
};

}

TEST_F(UserLoot, ReadsWhatIsWornAndWhatWasFound)
{
    ASSERT_EQ(loot->CurrentLoot().size(), 1u);
    const LootDef& hat = *loot->CurrentLoot().front();
    EXPECT_TRUE(hat.ID == 12 && hat.Gild == Shininess::Shiny && hat.Enchant == 12.0);
    EXPECT_EQ(loot->GetLootByHeroID(1001).size(), 1u);
    EXPECT_TRUE(Found(11) == 2 && Found(12) == 1 && Found(13) == 0);
    // The comparison may be given as a sign or as a short word.
    EXPECT_TRUE(loot->GetLootCountComparison(">=", 2) == 1 && loot->GetLootCountComparison("lt", 2) == 0);
    loot->ReadData({});
    // An answer that says nothing of loot must not undress the heroes.
    EXPECT_EQ(loot->CurrentLoot().size(), 1u);
}

TEST_F(UserLoot, PutsOnBetterItemsAndKeepsTheirLevels)
{
    Award(R"([{"add_item_id": 13, "remove_item_id": 12}])");
    ASSERT_EQ(loot->CurrentLoot().size(), 1u);
    const LootDef& helmet = *loot->GetLootByID(13);
    // Shine and levels belong to the slot, so the new item takes them over from the one it
    // replaces.
    EXPECT_TRUE(helmet.Gild == Shininess::Shiny && helmet.Enchant == 12.0 && helmet.IsNewItem);
    // Taking an item off doesn't lower the count of how often it was found.
    EXPECT_TRUE(Found(13) == 1 && Found(12) == 1);

    Award(R"([{"add_item_id": 11}])"); // worse: only found
    EXPECT_EQ(loot->CurrentLoot().size(), 1u);
    EXPECT_EQ(Found(11), 3);
}

TEST_F(UserLoot, EquipsAHeroFullyDuringPlay)
{
    Award(R"([{"add_item_id": 22}, {"add_item_id": 23}, {"add_item_id": 24}, {"add_item_id": 25}])");
    // With the hat, five of the six slots are filled, and the last one is missing.
    EXPECT_FALSE(GetHero(1001).IsFullyEquipped());
    Award(R"([{"add_item_id": 26}])");
    EXPECT_TRUE(GetHero(1001).IsFullyEquipped());
}

TEST_F(UserLoot, TellsOnceOfManyDuplicates)
{
    const auto listener = New<Listener>(UserData::Instance().EventDispatcher());
    Award(R"([{"disenchant_item_id": 12, "disenchant_amount": 2}, {"disenchant_item_id": 12, "disenchant_amount": 3,
        "gild_level": 2}, {"disenchant_item_id": 11, "disenchant_amount": 1}])");
    const LootDef& hat = *loot->GetLootByID(12);
    // 12 + 2 + 3 + 1 = 18. The last level comes from item 11, which isn't worn, but its levels go
    // to whatever is worn in the same slot.
    EXPECT_TRUE(hat.Enchant == 18.0 && hat.Gild == Shininess::Gold);
    // Each duplicate counts as found: 1 + 2 for the hat and 2 + 1 for item 11.
    EXPECT_TRUE(Found(12) == 3 && Found(11) == 3);
    EXPECT_TRUE(listener->shiny == 1 && listener->changed == 0 && listener->greatest == 18);
}

TEST_F(UserLoot, CreditsAtOnceWhatIsNotShown)
{
    const auto show = [this](std::string_view rewards, bool forceBoringAdd) {
        return loot->ProcessChestLoot(&Party(), *Json::Parse(rewards), false, LootSourceType::Boss, forceBoringAdd)
            .size();
    };
    const auto gold = [this] { return Party().GetActiveCampaignData().Gold(); };
    // The size is the number of rewards left to show. The 5 gold are among them and not credited
    // yet, so the party has just the 7 that aren't shown.
    EXPECT_EQ(show(R"([{"add_gold_amount": 5}, {"add_gold_amount": 7, "show_present": false}])", false), 1u);
    EXPECT_EQ(gold(), 7);
    // One reward with show_no_cards hides the whole list, so both are credited at once: 7 + 5 + 3
    // = 15.
    EXPECT_EQ(show(R"([{"add_gold_amount": 5}, {"add_gold_amount": 3, "show_no_cards": true}])", false), 0u);
    EXPECT_EQ(gold(), 15);
    EXPECT_EQ(show(R"([{"add_gold_amount": 5}])", true), 1u);
}
