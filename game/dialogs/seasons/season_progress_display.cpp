/*
 * Shows level, experience, favour, claimed rewards and remaining time of one season. Init hides
 * all but the time for the preview season and fills the other parts for a season that has begun or
 * ended, then lets ShowTime choose between a countdown and a fixed text. Layout takes the
 * visibility of the level label as the sign of which case it has, so Init has to come first.
 */
#include "game/dialogs/seasons/season_progress_display.h"

#include "base/text.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_note.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float edge = 16, gap = 10;
constexpr std::int32_t barWidth = 220, barHeight = 26;

// The claimed and the existing rewards; after the last reward, those of the bonus track.
std::string CountRewards(std::int32_t seasonID)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const bool hasPass = seasons.HasSeasonPass(seasonID);
    // Adds the normal track to the asked flags, so that both numbers of the fraction are counted
    // on the same track.
    const auto count = [&](RewardQueryFlags flags) {
        return seasons.CountRewards(seasonID, RewardQueryFlags(int(flags) | int(RewardQueryFlags::NormalTrack)));
    };
    if (seasons.IsEveryRewardClaimed(seasonID, SeasonRewardTierDef::NormalRewardTrackTierID, hasPass)) {
        const auto rewards = OstvarsGameDataSet::Instance().GetSeasonRewardDefsBySeasonIDAndTierID(
            seasonID, SeasonRewardTierDef::NormalRewardTrackTierID);
        // The highest level that has a reward on the normal track; bonus rewards are counted from
        // the levels above it.
        const std::int32_t last
            = (*std::ranges::max_element(rewards, {}, &SeasonRewardDef::RequiredLevel))->RequiredLevel;
        // Each level past the last brings one bonus reward, or two with the pass. At level 53 with
        // the last reward at 50 and a pass, 3 * 2 = 6 are earned; below level 50 the difference is
        // held at 0.
        const std::int32_t earned = std::max(seasons.GetSeasonLevel(seasonID) - last, 0) * (hasPass ? 2 : 1);
        // Tokens the player still holds aren't claimed yet: 6 earned with 2 tokens left shows 4.
        // The braces mark the part that Init has highlighted.
        return base::Concat(game::Text("bonus_rewards_claimed"_sym, "Bonus Rewards Claimed"), ": {",
            std::max(earned - seasons.GetSeasonBonusTokens(seasonID), 0), "}");
    }
    // Without the pass, the total leaves out the rewards that need it.
    return base::Concat(game::Text("rewards_claimed"_sym, "Rewards Claimed:"), " {", count(RewardQueryFlags::Owned),
        "/", count(hasPass ? RewardQueryFlags::All : RewardQueryFlags::PassNotRequired), "}");
}

}

SeasonProgressDisplay::SeasonProgressDisplay()
    : ground(AddSeasonNote(*this)),
      level(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      levelProgress(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      favorIcon(engine::AddIcon(*this, "", {32, 32})),
      favor(engine::AddLabel(*this, "", "Verdana15", {.color = SeasonColors::Honey})),
      rewardsClaimed(engine::AddLabel(*this, "", "Verdana15")),
      favorReward(engine::AddLabel(*this, "", "Verdana15")),
      time(engine::AddLabel(*this, "", "Verdana14", {.color = SeasonColors::Pale})),
      countdown(*time)
{
    addChild(levelProgress);
    // The texts of ShowTime carry italic tags, which would otherwise show as plain characters.
    time->tmpText().SetRichTextEnabled(true);
    countdown.Format = &CountdownText::InWords;
}

void SeasonProgressDisplay::Init(std::int32_t seasonID)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    // A season that is over counts as begun too, and keeps its level and rewards on show.
    const bool hasBegun = seasonID != seasons.PreviewSeasonID;
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{level, levelProgress, favorIcon, favor, rewardsClaimed, favorReward})
        part->SetVisible(hasBegun);
    if (hasBegun) {
        const std::int32_t xp = seasons.GetSeasonLevelXP(seasonID), goal = seasons.GetSeasonLevelUpGoal(seasonID);
        engine::ChangeText(
            *level, base::Concat(game::Text("level_text"_sym, "LEVEL"), " ", seasons.GetSeasonLevel(seasonID)));
        // A goal of 0 would divide by zero, so the bar stays empty then. 150 of 600 XP fills a
        // quarter.
        levelProgress->UpdateBar(goal > 0 ? double(xp) / goal : 0, false);
        levelProgress->OverrideText(base::Concat(xp, "/", goal, " XP"), "Zhavarr13");
        const ResetCurrencyDef* const currency = seasons.GetSeasonResetCurrencyDef(seasonID);
        favorIcon->SetGraphicByID(currency ? currency->GraphicID : 1);
        // Favour below zero is shown as 0.
        const std::string amount
            = engine::Utils::FormatBigNumber(std::max(seasons.GetSeasonFavor(seasonID), 0.0), true);
        // The name is asked for with the written amount. Without a currency the number stands
        // alone, beside the fallback graphic 1.
        engine::ChangeText(*favor, currency ? base::Concat(amount, " ", currency->NameFor(amount)) : amount);
        rewardsClaimed->SetTextWithHighlightFormating(CountRewards(seasonID), SeasonColors::Number, "Verdana15");
        favorReward->SetTextWithHighlightFormating(
            base::Concat(game::Text("favor_reward_at_end"_sym, "Favor reward at end:"), " {+",
                SeasonFavorReward(seasonID), "%}"),
            SeasonColors::Number, "Verdana15");
    }
    // Outside the condition, since the preview season needs its countdown as well.
    ShowTime(seasonID);
}

void SeasonProgressDisplay::ShowTime(std::int32_t seasonID)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const UserSeasonData* const season = seasons.GetUserSeasonData(seasonID);
    // An earlier countdown would go on writing into the label, also over the fixed text of a
    // season that has ended.
    countdown.Stop();
    const bool isAlone = seasonID == seasons.PreviewSeasonID;
    // Sets font and alignment while the text is empty; the branches below fill it. The preview's
    // time stands alone and is larger and centred.
    time->SetText("", isAlone ? "Zhavarr20" : "Verdana14", isAlone ? "center" : "left");
    // A season that is neither active nor the preview falls through to the text for ended ones.
    // Where the user has no data for the season, the countdown gets a default remaining time.
    if (seasonID == seasons.ActiveSeasonID)
        countdown.Init(season ? season->TimeToEnd : engine::SimpleTimeRemaining(),
            base::Concat("<i>", game::Text("season_ends_in_time"_sym, "Season ends in $time"), "</i>"));
    else if (isAlone)
        countdown.Init(season ? season->TimeToStart : engine::SimpleTimeRemaining(),
            game::Text("season_starts_in_time"_sym, "Season starts in $time"));
    else
        engine::ChangeText(*time, base::Concat("<i>", game::Text("season_has_ended"_sym, "Season has ended"), "</i>"));
}

void SeasonProgressDisplay::Layout(float width, float height)
{
    ground->SetWidth(width);
    ground->SetHeight(height);
    // Init sets this visibility, so a Layout before the first Init would place the parts for a
    // season that has begun.
    if (!level->Visible()) { // only the time until the season begins
        time->SetTextAreaWidth(width - 2 * edge);
        time->SetPosition({edge, std::floor((height - time->TextHeight()) / 2)});
        return;
    }
    // The bar gets its size before the rows are built from it.
    levelProgress->Layout(barWidth, barHeight);
    const engine::Arrangement first = engine::Row(2 * gap, {level, levelProgress});
    const engine::Arrangement all = engine::Column(gap,
        {first, engine::Row(gap, {favorIcon, favor}), engine::Column(gap / 2, {rewardsClaimed, favorReward}), time});
    // The whole block is centred by height: 140 in a height of 200 starts at 30.
    all.PlaceAt({edge, std::floor((height - all.Size().y) / 2)});
    // The bar is centred on the label: with a text 30 high at 40, the bar of 26 goes to 42.
    if (levelProgress->Visible()) // its height isn't known to the row
        levelProgress->SetY(level->Y() + std::floor((level->TextHeight() - barHeight) / 2));
}

}
