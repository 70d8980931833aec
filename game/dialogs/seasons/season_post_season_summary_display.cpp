#include "game/dialogs/seasons/season_post_season_summary_display.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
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
constexpr std::int32_t mostDaily = 210, mostSeasonal = 70, mostMilestones = 100;
const Color orange = Color::FromHex(0xFFBD00);

std::string Of(std::int32_t count, std::int32_t most)
{
    return base::Concat(std::clamp(count, 0, most), " / ", most);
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
    if (!season) {
        base::Log::Error(
            base::Concat("SeasonPostSeasonSummaryDisplay.Init: Can't find season data for season ", seasonID));
        return;
    }
    engine::ChangeText(
        *title, game::Text("season_complete"_sym, "Season $seasonNum Complete!", {{"$seasonNum", seasonID}}));
    const std::pair<std::string, std::string> written[]{
        {game::Text("daily_quests_completed"_sym, "Daily Quests Completed"),
            Of(season->DailyQuestsCompleted, mostDaily)},
        {game::Text("seasonal_quests_completed_2"_sym, "Seasonal Quests Completed"),
            Of(season->SeasonalQuestsCompleted, mostSeasonal)},
        {game::Text("milestone_quests_completed_2"_sym, "Milestone Quests Completed"),
            Of(season->MilestoneQuestsCompleted, mostMilestones)},
        {game::Text("rewards_claimed_no_colon"_sym, "Rewards Claimed"),
            base::Concat(seasons.CountRewards(seasonID, RewardQueryFlags::Owned))},
        {game::Text("favor_reward"_sym, "Favor Reward"), base::Concat("+", SeasonFavorReward(seasonID), "%")}};
    for (std::size_t i = 0; i < lines.size(); ++i)
        engine::ChangeText(*lines[i], base::Concat(written[i].first, "\n", WithColor(orange, written[i].second)));
    goesToBonusRewards
        = seasons.IsEveryRewardClaimed(seasonID, SeasonRewardTierDef::NormalRewardTrackTierID, season->HasSeasonPass);
    rewardsButton->SetButtonText(goesToBonusRewards ? game::Text("go_to_bonus_rewards"_sym, "Go to Bonus Rewards")
                                                    : game::Text("go_to_rewards"_sym, "Go to Rewards"),
        "Zhavarr18");
}

void SeasonPostSeasonSummaryDisplay::GoToRewards()
{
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
    for (engine::Drawable* const text : texts) {
        text->SetTextAreaWidth(width - 2 * margin);
        text->SetX(margin);
    }
    title->SetY(margin);
    rewardsButton->SetPosition({std::floor((width - rewardsButton->Width()) / 2), height - margin - buttonHeight});
    reminder->SetY(rewardsButton->Y() - margin - reminder->TextHeight());
    const engine::Arrangement all = engine::Column(margin, {lines.begin(), lines.end()});
    const float top = title->Y() + title->TextHeight();
    all.PlaceAt({margin, std::floor((top + reminder->Y() - all.Size().y) / 2)});
}

}
