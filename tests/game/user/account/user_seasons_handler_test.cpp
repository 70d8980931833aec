/*
 * Checks what a season does to an account and its party: which rewards are open, which buffs
 * apply, which quests are active and what the console menu announces. The fixture defines a single
 * season and hands UserSeasonsHandler a server answer through Read; a test then changes the level,
 * lets time pass or fires events, and looks at the outcome in the handler, the party or on the
 * screen. Definitions, settings and user data are shared singletons, so the order matters:
 * settings and definitions first, then the party, then the season's data. Tests that look at the
 * screen use the console variant.
 */
#include "game/user/account/user_seasons_handler.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/season_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_season_reward_tier_data.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/hud/shown_texts.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;

namespace
{

struct Seasons : BattleParty {
    // Two normal rewards at levels 1 and 50, three bonus ones at 51 to 53.
    explicit Seasons(bool onConsole = false)
    {
        // Assigned in either case, so that a console test doesn't leave its setting to the next
        // plain one. It comes before Begin so that the party starts with it.
        engine::EngineSettings::Instance().IsConsole = onConsole;
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        // The entries are chosen for their differences. Reward 303 is the repeatable one, buffs 1
        // and 3 share an effect, 2 and 4 differ in their last number, and 5 and 6 lead to effect
        // definitions with a text. Challenge 4002 ends after 1000 seconds, while 4001 has no end.
        Define(R"({"season_defines": [{"id": 3, "name": "Autumn", "challenge_set_id": 27, "reset_currency_id": 31}],
            "reset_currency_defines": [{"id": 1}, {"id": 31, "properties": {"season_favor": true}}],
            "challenge_set_defines": [{"id": 27, "details": {"season_id": 3, "challenges": [
                {"challenge_id": 4001, "bonus": true, "bonus_set_name": "Past", "user_stat": "a", "ref_stat": "GemsSpent"},
                {"challenge_id": 4002, "bonus": true, "bonus_set_name": "Now", "end_seconds": 1000, "user_stat": "b",
                    "ref_stat": "GemsSpent"}]}}],
            "season_reward_tier_defines": [{"id": 31, "season_id": 3, "tier_id": 1}, {"id": 32, "season_id": 3,
                "tier_id": 2, "requirements": [{"condition": "season_level", "level": 51}]}],
            "season_reward_defines": [
                {"id": 301, "season_id": 3, "tier_id": 1, "required_level": 1},
                {"id": 302, "season_id": 3, "tier_id": 1, "required_level": 50},
                {"id": 303, "season_id": 3, "tier_id": 2, "required_level": 51, "repeatable": true},
                {"id": 304, "season_id": 3, "tier_id": 2, "required_level": 52},
                {"id": 305, "season_id": 3, "tier_id": 2, "required_level": 53}],
            "season_buff_defines": [
                {"id": 1, "season_id": 3, "effects": "global_dps_multiplier_mult,10"},
                {"id": 2, "season_id": 3, "effects": "buff_upgrade,0.5,7"},
                {"id": 3, "season_id": 3, "effects": "global_dps_multiplier_mult,30"},
                {"id": 4, "season_id": 3, "effects": "buff_upgrade,20,8"},
                {"id": 5, "season_id": 3, "effects": "effect_def,71"},
                {"id": 6, "season_id": 3, "effects": "effect_def,72"}],
            "effect_defines": [
                {"id": 71, "effect_keys": [{"effect_string": "buff_ultimate,100"}], "description": {"desc": "$amount more"}},
                {"id": 72, "effect_keys": [{"effect_string": "reduce_attack_cooldown,0.3"}],
                    "description": {"desc": "$amount sooner"}}]})");
        Begin({.heroes = {{.id = 1001}}, .watched = onConsole});
        GameSettings::Instance().SeasonsEnabled = true;
        Read(1);
    }
    // Builds the season part of a server answer and lets the handler read it. Reward 301 is locked
    // for want of the pass, 302 and 303 for want of a level, and tier definition 32 as a whole.
    // These reasons stay the same whatever level is passed, so a test that reads a high level gets
    // them too. The default of 90 seconds is short enough to run past the end of the season.
    void Read(std::int32_t level, std::int32_t secondsLeft = 90)
    {
        Json details = *Json::Parse(R"({"current_season_id": 3, "latest_season_id": 3})");
        Json season = *Json::Parse(R"({"id": 3, "active_season_buffs": [1, 3],
            "reward_tiers_locked": {"32": ["season_tier_locked_reach_level"]},
            "reward_items_locked": {"301": ["season_item_locked_pass"], "302": ["season_reward_locked_not_req_lvl"],
                "303": ["season_reward_locked_not_req_lvl"]}})");
        season.Set("level"_sym, level);
        season.Set("time_to_end"_sym, secondsLeft);
        details.Set("season_data"_sym, Json::List{season});
        Json answer;
        answer.Set("season_details"_sym, details);
        Handler().ReadData(answer);
    }
    UserSeasonsHandler& Handler() const { return UserData::Instance().SeasonsHandler(); }
    bool Locked(std::int32_t reward) const { return Handler().GetUserSeasonRewardData(reward)->IsLocked(); }
    // Asks for an amount above 0 and not just for the key, so a key that is left with nothing
    // doesn't count as a buff.
    bool Strengthened() const
    {
        for (const EffectKey* const key : Party().GetActiveCampaignData().EffectKeys().GetEffectsByKey(
                 "global_dps_multiplier_mult"_sym, ParentMode::DontIncludeParents))
            if (key->GetBaseAmount() > 0)
                return true;
        return false;
    }
};

// Passing true also starts the party as watched, and the tests on this fixture read its screen,
// menu and buff bar.
struct SeasonsOnConsole : Seasons {
    SeasonsOnConsole() : Seasons(true) { }
};

}

TEST_F(Seasons, OpenTheirRewardsByLevel)
{
    EXPECT_TRUE(Locked(302) && Locked(303));
    // Level 50 is enough for 302 but one short of 303.
    Handler().SetLevel(3, 50);
    EXPECT_FALSE(Locked(302));
    EXPECT_TRUE(Locked(303));
    // Level 51 meets both the requirement of the second tier and that of reward 303, so both locks
    // go without a new answer from the server.
    Handler().SetLevel(3, 51);
    EXPECT_FALSE(Handler().GetFirstLockedTierForSeason(3));
    EXPECT_FALSE(Locked(303));
}

TEST_F(Seasons, OpenTheRewardsOfAPassThatIsBought)
{
    EXPECT_TRUE(Locked(301));
    // Takes away the one reason that holds 301. The reason of 302 is its level, which the pass
    // doesn't change.
    Handler().EnableSeasonPass(3);
    EXPECT_FALSE(Locked(301));
    EXPECT_TRUE(Locked(302)) << "its level is still missing";
}

TEST_F(Seasons, TellAtOnceWhatNewFavorBecomes)
{
    // The action brings the conversion along with the new amount, and the currency's definition
    // has to take over both. The 133 is the server's own figure for 130 favor, so nothing is
    // worked out here.
    UserData::Instance().ReadActions(
        nullptr, *Json::Parse(R"({"actions": [{"action": "season_earn_favor", "season_id": 3,
        "favor_after": 130, "reset_currency_user_data": {"currency_id": 31, "current_amount": 130,
            "convert_data": [{"currency_id": 1, "amount": 133}], "convert_multiplier": 0.03}}]})"));
    const ResetCurrencyDef* const favor = Handler().GetSeasonResetCurrencyDef(3);
    ASSERT_TRUE(favor);
    EXPECT_EQ(favor->CurrentAmount, 130);
    EXPECT_EQ(favor->GetConversionAmount(1, ConvertAmountType::ConvertFullAmount), 133);
    EXPECT_EQ(favor->PowerMultiplier, 0.03);
}

TEST_F(Seasons, HaveBonusRewardsWithoutEnd)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    EXPECT_EQ(Handler().GetHighestLevelBonusRewardToShow(3), 53);
    EXPECT_EQ(definitions.GetSeasonRewardsBySeasonID(3).size(), 5u);
    // One level past the last defined reward, the three bonus rewards start to repeat in whole
    // tiers. Showing levels up to 54 + 6 = 60 takes the tiers 54 to 56, 57 to 59 and 60 to 62, so
    // the data set grows from 5 to 5 + 9 = 14 rewards.
    Handler().SetLevel(3, 54);
    EXPECT_EQ(Handler().GetHighestLevelBonusRewardToShow(3), 60) << "a page of six beyond 54";
    const auto rewards = definitions.GetSeasonRewardsBySeasonID(3);
    ASSERT_EQ(rewards.size(), 14u) << "three more tiers of three";
    std::vector<std::int32_t> levels;
    for (const SeasonRewardDef* const reward : rewards)
        levels.push_back(reward->RequiredLevel);
    EXPECT_THAT(levels, testing::UnorderedElementsAre(1, 50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62));
    // A copy's id is that of its original plus a multiple of 100000. Here 300303 belongs to level
    // 54, which is reached, and 300304 to level 55, which isn't.
    EXPECT_FALSE(Locked(303 + 3 * 100000));
    EXPECT_TRUE(Locked(304 + 3 * 100000));
    // Reading the same level again must not add the repeated tiers a second time.
    Read(54);
    EXPECT_EQ(definitions.GetSeasonRewardsBySeasonID(3).size(), 14u);
}

TEST_F(Seasons, StrengthenThePartyUntilTheyEnd)
{
    Handler().InstanceActivated(Party());
    EXPECT_TRUE(Strengthened());
    // The season had 90 seconds left, so it ends on the way, and the handler has to take the buffs
    // off by itself.
    Run(95, 1);
    EXPECT_FALSE(Strengthened());
}

// A second quest prolongs what the first one has brought.
TEST_F(Seasons, StrengthenForAWhileAfterEachQuest)
{
    // Both requirements have to hold, so the shorter span of 6 seconds decides when the effect
    // stops. It is built by hand, outside the party's own collections.
    const auto effect = New<Effect>(Party().Controller(), nullptr,
        EffectDef::GetEffectDefFromString("global_dps_multiplier_mult,50",
            *Json::Parse(R"({"requirements": [{"requirement": "last_season_quest_completed", "seconds_ago": 6},
                {"requirement": "last_season_quest_completed", "seconds_ago": 60}]})")),
        &Party().GetActiveCampaignData());
    effect->CheckRequirementsAndApply();
    EXPECT_FALSE(effect->EffectActive());
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    ChallengeDef& quest = *OstvarsGameDataSet::Instance().GetChallengeSetDefByID(27)->Challenges.front();
    // The quest is completed at 0 and again at 4 seconds. At 8 the effect still holds, as the
    // second time was 4 seconds ago, although the first was 8. At 12 the second is 8 seconds back
    // as well, which is more than 6.
    for (int i = 0; i < 2; ++i) {
        events.FireChallengeCompleted(quest);
        EXPECT_TRUE(effect->EffectActive());
        Run(4);
    }
    EXPECT_TRUE(effect->EffectActive());
    Run(4);
    EXPECT_FALSE(effect->EffectActive());
    // The test made the effect, so it also has to take it off.
    effect->UnApplyDestroy();
}

TEST_F(SeasonsOnConsole, AreAnnouncedInTheMenuAfterTheFirstReset)
{
    ConsoleMenuDisplay& menu = *Party().Screen()->GetUIController()->GetBottomBar().ConsoleMenu();
    // Starts the game and tells whether the save now holds season_data. That entry shows that the
    // season has been announced, so the result stands for whether this has happened by now.
    const auto startGame = [this] {
        Party().Events().FireGameStarted();
        Json save;
        Handler().AddSaveData(save, false);
        return save.Has("season_data"_sym);
    };
    // A high area alone isn't enough: without a reset there is neither an announcement nor a menu
    // entry.
    UserData::Instance().StatHandler().HighestAreaCompletedOverAllCampaigns = 30;
    EXPECT_FALSE(startGame());
    EXPECT_FALSE(menu.GetMenuItem(ConsoleMenuType::Seasons));

    UserData::Instance().StatHandler().Resets = 1;
    EXPECT_TRUE(startGame());
    EXPECT_TRUE(menu.GetMenuItem(ConsoleMenuType::Seasons));
    EXPECT_NE(ShownTexts(*root).find("New Season Available!"), std::string::npos) << ShownTexts(*root);

    // Another season takes over while the menu still has the entry of the third. The entry's key
    // is the season's id as text, so it shows which of the two the button stands for.
    Handler().ReadData(*Json::Parse(R"({"season_details": {"current_season_id": 4, "latest_season_id": 4}})"));
    menu.ShowSeasonButton();
    EXPECT_EQ(menu.GetMenuItem(ConsoleMenuType::Seasons)->Key(), "4") << "the last season's entry is gone";
}

TEST_F(SeasonsOnConsole, ArentAnnouncedAsNewOnceOpenedOnTheMap)
{
    UserData::Instance().StatHandler().Resets = 1;
    // Has to come before the game starts, because the start is what would announce the season.
    Handler().SeasonOpened();
    Party().Events().FireGameStarted();
    Run(2);
    EXPECT_EQ(ShownTexts(*root).find("New Season Available!"), std::string::npos) << ShownTexts(*root);
    Json save;
    Handler().AddSaveData(save, false);
    EXPECT_TRUE(save.Has("season_data"_sym)) << "the next evening would announce it";
}

TEST_F(SeasonsOnConsole, ArentSaidToEndSoonOnceTheyAreOver)
{
    constexpr std::string_view notice = "Autumn ends in less than a week!";
    UserData::Instance().StatHandler().Resets = 1;
    Party().Events().FireGameStarted(); // says that it is new
    // The season is known by now, so this start tells of its end instead, which is at most 90
    // seconds away.
    Party().Events().FireGameStarted();
    Run(2);
    EXPECT_NE(ShownTexts(*root).find(notice), std::string::npos) << ShownTexts(*root);
    // Together with the 2 seconds before, this goes past the end, and a notice that is already on
    // the screen has to leave it.
    Run(95, 1);
    EXPECT_EQ(ShownTexts(*root).find(notice), std::string::npos) << ShownTexts(*root);
}

TEST_F(SeasonsOnConsole, ShowEachBuffOnceWhenAnotherPartyLeaves)
{
    // Counts just the boxes of the type Seasons, so buffs from elsewhere in the bar don't disturb
    // the result.
    const auto boxes = [this] {
        const ActiveBuffsBar2& bar = Party().Screen()->GetUIController()->GetTopBar().ActiveBuffBar();
        return std::ranges::count(
            bar.GetAllBuffBoxes(), BuffBoxType::Seasons, [](const ActiveBuffBox* box) { return box->Key.Type; });
    };
    const auto other = New<QuellaneGameInstance>();
    Handler().InstanceActivated(Party());
    // This party was not activated, so its leaving must neither remove the boxes of the active one
    // nor make them appear twice.
    Handler().InstanceDeactivated(*other);
    Party().Events().FireGameStarted();
    EXPECT_EQ(boxes(), 2) << "the season's, and one for its two buffs, which are alike";
    Handler().InstanceDeactivated(Party());
    EXPECT_EQ(boxes(), 0);
}

TEST_F(Seasons, AddUpWhatIsAlike)
{
    Dictionary<Symbol, GroupedBuffAmounts> groups;
    // Seven ids give five groups. Buffs 1 and 3 are alike and share one, 2 and 4 are kept apart by
    // their last numbers 7 and 8, 5 and 6 go by their effect definitions, and 99 has no definition
    // and is passed over.
    const std::vector<std::int32_t> buffs{1, 2, 3, 4, 5, 6, 99};
    // The second round fills the same dictionary again and must find 10 and 30 there, not 10, 30,
    // 10, 30: old amounts are replaced, not added to.
    for (int i = 0; i < 2; ++i) {
        SeasonBuffHandler::GetGroupedBuffAmounts(buffs, groups);
        ASSERT_EQ(groups.Count(), 5u);
        EXPECT_THAT(groups["global_dps_multiplier_mult"_sym].Amounts, testing::ElementsAre(10, 30));
        EXPECT_THAT(groups["buff_upgrade_7"_sym].Amounts, testing::ElementsAre(0.5));
        EXPECT_EQ(groups["effect_def,71"_sym].Describe(Party().Controller()), "100 more");
        // The fraction has to survive in the text and not be rounded to a whole number.
        EXPECT_EQ(groups["effect_def,72"_sym].Describe(Party().Controller()), "0.3 sooner");
    }
}

// The game asks for them by itself when a day begins.
TEST_F(Seasons, KeepAReplacedQuestWhenOlderOnesComeLate)
{
    // Makes an answer in which the given challenge is the only daily one.
    constexpr auto sets = [](int daily) {
        return base::Concat(R"({"success": true, "challenge_sets": [{"challenge_set_id": 27, "user_data": )",
            R"({"random_challenges": [)", daily, "]}}]}");
    };
    int asked = 0;
    // The first request for the sets gets a text that isn't JSON, the second the old quest 4001,
    // and later ones 4002. Other calls, such as the one that replaces the quest, are told 4002 at
    // once.
    const tests::ServerAnswers server([&](std::string_view call) -> std::string {
        if (call != "getchallengesetdetails")
            return R"({"success": true, "okay": true, "random_challenges": [4002]})";
        return ++asked == 1 ? "lost" : sets(asked == 2 ? 4001 : 4002);
    });
    UserData& user = UserData::Instance();
    user.ChallengeHandler().ReadData(*Json::Parse(sets(4001)));
    // The default 90 seconds are replaced by 9000 so that the season stays open while the lost
    // request is repeated.
    Read(1, 9000);
    user.ChallengeHandler().RefreshData();
    user.SeasonsHandler().ReplaceDaily(0);
    server.Await([this] { Run(0.1); });
    // The quest that replaced the old one must be active in the end, although 4001 was sent once
    // more in between.
    EXPECT_TRUE(
        user.ChallengeHandler().GetChallengeSetByID(27)->GetChallegeDefByID(4002)->IsActiveSeasonDailyChallenge);
    EXPECT_EQ(asked, 3);
}

TEST_F(Seasons, ReadTheirQuestsAnewWhenSomeHaveEnded)
{
    int asked = 0;
    const tests::ServerAnswers server([&](std::string_view call) {
        asked += call == "getchallengesetdetails";
        return R"({"success": true})";
    });
    UserData::Instance().StatHandler().Resets = 1;
    // The next daily quest is 80000 seconds away, far beyond the time that this test runs, so a
    // new day can't be what causes the request. What is left is the end of challenge 4002 after
    // 1000 seconds.
    UserData::Instance().ChallengeHandler().ReadData(*Json::Parse(R"({"challenge_sets": [{"challenge_set_id": 27,
        "next_daily_quest_seconds": 80000, "user_data": {"available_bonus_challenges": [4002]}}]})"));
    Read(1, 9000);
    // 950 seconds are still short of that end, and the 1000 that follow go well past it.
    Run(950, 1);
    EXPECT_EQ(asked, 0);
    Run(1000, 1);
    EXPECT_GT(asked, 0);
}
