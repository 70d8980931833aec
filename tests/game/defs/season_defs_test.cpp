/*
 * Checks seasons, their reward tiers, rewards and buffs as read from JSON: defaults for absent
 * fields, requirements, and the card by which a reward is shown. A reward takes its type and card
 * from its effect, and for some effects the card's name comes from another definition, so those
 * are loaded into the shared OstvarsGameDataSet first. Single definitions are made with Read; a
 * second ReadData on the same buff shows when its effect object is replaced.
 */
#include "base/text.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(SeasonDef, PlacesItsHeroes)
{
    // Both dates are relative to now: -5 has already passed, so no timer runs until the start,
    // while the one until the end does.
    const auto season = Read<SeasonDef>(R"({"id": 7, "start_date": -5, "end_date": 90,
        "key_valdruns_layout_data": {"3": {"offset": [4, 5], "dialog_order": 2}}})");
    EXPECT_EQ(season->Name, "Season 7");
    EXPECT_TRUE(season->BannerGraphicID == 1 && season->SeasonPassAdGraphicID == 0);
    EXPECT_TRUE(!season->TimeUntilStart.Active() && season->TimeUntilEnd.Active());
    EXPECT_EQ(season->GetValdrunLayoutData(3).Offset, Vector2(4, 5));
    // Hero 4 has no entry in the layout data and gets a default one with a scale of 1 instead of
    // an error.
    EXPECT_EQ(season->GetValdrunLayoutData(4).Scale, Vector2(1, 1));
}

TEST(SeasonRewardTierDef, ReadsItsRequirements)
{
    // The tier itself is 2, while the first requirement names tier 4, and the flag stays false.
    // The last record has no condition and must not disturb the level of 6 read before it.
    const auto tier = Read<SeasonRewardTierDef>(R"({"id": 9, "tier_id": 2, "requirements": [
        {"condition": "bought_all_season_items", "tier_id": 4}, {"condition": "season_level", "level": 6}, {}]})");
    EXPECT_TRUE(!tier->RequiresBoughtAllSeasonItems && tier->ExcludeTierIDForBoughtAllSeasonItemsReq == -1);
    EXPECT_TRUE(tier->RequiredSeasonLevel == 6 && tier->IsBaseBonusTier());
    // An id of 200009 makes the copy count as generated. The copy also starts with 0 as its
    // excluded tier where the tier it came from has -1, so the two are not equal field by field.
    const auto copy = tier->Copy();
    copy->ID = 200009;
    EXPECT_TRUE(copy->IsGenerated() && !copy->IsBaseBonusTier());
    EXPECT_EQ(copy->ExcludeTierIDForBoughtAllSeasonItemsReq, 0);
}

TEST(SeasonRewardDef, ShowsWhatItsFirstEffectGives)
{
    OstvarsGameDataSet::Instance().ReadData(Json::Parse(R"({"season_defines": [{"id": 1}],
        "tikkor_core_defines": [{"core_id": 2, "id": 2, "graphic_id": 8, "properties": {"name": "Brass"}}]})")
                                                .value(),
        true);
    // One effect record with the reward type and card name it should lead to.
    struct Case {
        std::string_view effect;
        SeasonRewardType type;
        std::string_view card; // empty for none
    };
    // An amount is shown with a thousands separator, so 1500 reads "x1,500". Core 2 lends its name
    // to the card, while core 3 is not defined: the type is still known from the effect, but there
    // is no card.
    for (const Case& c : {
             Case{R"({"type": "credit_season_currency", "amount": 1500})", SeasonRewardType::SeasonCurrency,
                 "x1,500 Season Currency"},
             Case{R"({"type": "unlock_tikkor_core", "tikkor_core_id": 2})", SeasonRewardType::TikkorCore, "Brass"},
             Case{R"({"type": "unlock_tikkor_core", "tikkor_core_id": 3})", SeasonRewardType::TikkorCore, ""},
             Case{R"({"type": "award_tikkor_core_exp", "tikkor_core_id": 2})", SeasonRewardType::TikkorCoreExp,
                 "Tikkor Core XP"},
             Case{R"({"type": "time_gate_fragment", "count": 6})", SeasonRewardType::TimeGatePieces,
                 "x6 Time Gate Pieces"},
             Case{R"({"type": "something"})", SeasonRewardType::Unknown, ""},
         }) {
        const auto reward
            = Read<SeasonRewardDef>(base::Concat(R"({"season_id": 1, "rarity": 9, "effects": [)", c.effect, "]}"));
        EXPECT_EQ(reward->Type, c.type) << c.effect;
        // The record asks for rarity 9, and the reward falls back to Common.
        EXPECT_EQ(reward->GetRarity(), Rarity::Common);
        // The card may be null, so it is tested before its name is read; null compares as the
        // empty name.
        const ChestCardDef* const card = reward->GetChestCardDef();
        EXPECT_EQ(card ? card->CardName : "", c.card) << c.effect;
    }
    EXPECT_EQ(Read<SeasonRewardDef>("{}")->GetChestCardDef(), nullptr);
    // The required tier comes from the reward's own tier_id, the required hero from the
    // requirement.
    const auto buffs = Read<SeasonRewardDef>(R"({"tier_id": 2, "effects": [{"type": "unlock_season_buffs",
        "buff_ids": [4, 5]}], "requirements": [{"condition": "have_hero", "hero_id": 6}]})");
    EXPECT_THAT(buffs->UnlockSeasonBuffIDs, ElementsAre(4, 5));
    EXPECT_TRUE(buffs->ReqTierIDUnlocked == 2 && buffs->ReqHeroIDUnlocked == 6);
}

TEST(SeasonBuffDef, MakesItsEffectAnewOnlyForANewText)
{
    const auto buff = Read<SeasonBuffDef>(R"({"effects": "gold_mult,10"})");
    // Kept to compare the object itself: the same text must give back this very effect, so that
    // whoever holds it isn't left with an outdated one, and a changed text must give another.
    const Ref<EffectDef> effect = buff->GetEffectDef();
    buff->ReadData(Json::Parse(R"({"effects": "gold_mult,10"})").value());
    EXPECT_EQ(buff->GetEffectDef(), effect);
    buff->ReadData(Json::Parse(R"({"effects": "gold_mult,20"})").value());
    EXPECT_NE(buff->GetEffectDef(), effect);
}

}
