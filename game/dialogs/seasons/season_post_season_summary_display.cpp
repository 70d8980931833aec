/*
 * Sums up a finished season in five centred lines and offers a button to the rewards. Init reads
 * the player's season data, writes the lines and decides whether the button leads to the normal or
 * the bonus rewards; GoToRewards follows that decision on a click. Init doesn't place anything, so
 * Layout has to run after it, once the heights of the texts are known.
 */
#include "game/dialogs/seasons/season_post_season_summary_display.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_note.h"
#include "game/dialogs/seasons/seasons_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float margin = 14, buttonHeight = 50;
const Color orange = Color::FromHex(0xFFBD00);

// "3 / 26", of all that the season had.
std::string OfAll(std::int32_t completed, std::int32_t seasonID, SeasonChallengeType type)
{
    // The total is counted from the definitions of the season's challenge set. Without a season or
    // a set it is 0, which gives "0 / 0".
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const SeasonDef* const season = definitions.GetSeasonDefByID(seasonID);
    const ChallengeSetDef* const set = season ? definitions.GetChallengeSetDefByID(season->ChallengeSetID) : nullptr;
    const auto all = set ? std::ranges::count(set->Challenges, type, &ChallengeDef::GetSeasonChallengeType) : 0;
    // The completed number is held at the total: 30 completed of 26 reads "26 / 26".
    return base::Concat(std::min<std::ptrdiff_t>(completed, all), " / ", all);
}

}

SeasonPostSeasonSummaryDisplay::SeasonPostSeasonSummaryDisplay(SeasonsDialog& dialog)
    : dialog(dialog),
      ground(engine::AddPanel(*this, "ContainerBox4")),
      title(engine::AddLabel(*this, "", "Zhavarr26", {.align = "center", .outlined = true})),
      reminder(engine::AddLabel(*this,
          game::Text("dont_forget_to_claim_rewards"_sym, "Don't forget to claim any remaining rewards!"), "Zhavarr18",
          {.align = "center"})),
      rewardsButton(
          engine::AddButton(*this, "Button_SimpleBlue", "", {engine::IsConsole() ? 300.f : 240.f, buttonHeight}))
{
    // Init writes one text into each of these labels by index, so their number has to match its
    // array.
    for (std::int32_t i = 0; i < 5; ++i)
        lines.push_back(engine::AddLabel(*this, "", "Zhavarr18", {.align = "center"}));
    rewardsButton->OnClick = Bind<&SeasonPostSeasonSummaryDisplay::GoToRewards>(this);
    if (engine::IsConsole())
        rewardsButton->SetConsoleButton(engine::GamepadButton::X, 24);
}

void SeasonPostSeasonSummaryDisplay::Init(std::int32_t seasonID)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserSeasonData(seasonID);
    // Nothing is written in this case: the texts and the button's target stay as they were.
    if (!season) {
        base::Log::Error(
            base::Concat("SeasonPostSeasonSummaryDisplay.Init: Can't find season data for season ", seasonID));
        return;
    }
    engine::ChangeText(
        *title, game::Text("season_complete"_sym, "Season $seasonNum Complete!", {{"$seasonNum", seasonID}}));
    // The order here is the order on the screen. The two totals come from the definitions; daily
    // quests have none and show a plain number.
    const std::pair<std::string, std::string> written[]{
        {game::Text("daily_quests_completed"_sym, "Daily Quests Completed"),
            base::Concat(season->DailyQuestsCompleted)},
        {game::Text("seasonal_quests_completed_2"_sym, "Seasonal Quests Completed"),
            OfAll(season->SeasonalQuestsCompleted, seasonID, SeasonChallengeType::Weekly)},
        {game::Text("milestone_quests_completed_2"_sym, "Milestone Quests Completed"),
            OfAll(season->MilestoneQuestsCompleted, seasonID, SeasonChallengeType::Milestone)},
        {game::Text("rewards_claimed_no_colon"_sym, "Rewards Claimed"),
            base::Concat(seasons.CountRewards(seasonID, RewardQueryFlags::Owned))},
        {game::Text("favor_reward"_sym, "Favor Reward"), base::Concat("+", SeasonFavorReward(seasonID), "%")}};
    // The loop runs over the labels, not the texts, so a label without an entry in the array would
    // read past its end.
    for (std::size_t i = 0; i < lines.size(); ++i)
        engine::ChangeText(*lines[i], base::Concat(written[i].first, "\n", WithColor(orange, written[i].second)));
    // Kept in a member so that the button's text and the tab it opens rest on the same answer,
    // even if a reward is claimed in between.
    goesToBonusRewards
        = seasons.IsEveryRewardClaimed(seasonID, SeasonRewardTierDef::NormalRewardTrackTierID, season->HasSeasonPass);
    rewardsButton->SetButtonText(goesToBonusRewards ? game::Text("go_to_bonus_rewards"_sym, "Go to Bonus Rewards")
                                                    : game::Text("go_to_rewards"_sym, "Go to Rewards"),
        "Zhavarr18");
}

void SeasonPostSeasonSummaryDisplay::GoToRewards()
{
    // Before the first successful Init this is false and leads to the normal rewards.
    if (goesToBonusRewards)
        dialog.SelectBonusRewardsTab();
    else
        dialog.SelectRewardsTab();
}

void SeasonPostSeasonSummaryDisplay::Layout(float width, float height)
{
    ground->SetWidth(width);
    ground->SetHeight(height);
    std::vector<engine::Drawable*> texts{title.Get(), reminder.Get()};
    texts.insert(texts.end(), lines.begin(), lines.end());
    // Widths come first, because the heights used below depend on how the texts wrap.
    for (engine::Drawable* const text : texts) {
        text->SetTextAreaWidth(width - 2 * margin);
        text->SetX(margin);
    }
    title->SetY(margin);
    // The lower part is placed from the bottom up: first the button, then the reminder a margin
    // above it.
    rewardsButton->SetPosition({std::floor((width - rewardsButton->Width()) / 2), height - margin - buttonHeight});
    reminder->SetY(rewardsButton->Y() - margin - reminder->TextHeight());
    const engine::Arrangement all = engine::Column(margin, {lines.begin(), lines.end()});
    const float top = title->Y() + title->TextHeight();
    all.PlaceAt({margin, std::floor((top + reminder->Y() - all.Size().y) / 2)});
}

}
