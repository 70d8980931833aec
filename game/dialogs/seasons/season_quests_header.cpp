/*
 * Fills and places the strip above a list of quests of one kind: heading, count of completed
 * quests, what each pays, the time until the next ones, and a checkbox with its gamepad prompt.
 * The constructor makes the parts once, and Init then sets their texts and visibility from the
 * quest counts and the seasons handler. Layout measures those texts, so it has to run after Init
 * and again when they change. A click on the checkbox goes out through OnShowCompleted, and the
 * header itself doesn't touch the list.
 */
#include "game/dialogs/seasons/season_quests_header.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_heading.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

// firstLine and secondLine are the middles of the two lines, measured down from the top: an icon
// 24 high on the second line begins at 52 - 12 = 40.
constexpr float height = 72, firstLine = 22, secondLine = 52, iconSize = 24, gap = 6;
const Color orange = Color::FromHex(0xFFBD00);

std::string TitleOf(const SeasonQuestTypeKey& kind)
{
    switch (kind.Type) {
    case SeasonChallengeType::Daily:
        return game::Text("daily_quests"_sym, "Daily Quests");
    case SeasonChallengeType::Weekly:
        return game::Text("seasonal_quests"_sym, "Seasonal Quests");
    case SeasonChallengeType::Milestone:
        return game::Text("milestone_quests"_sym, "Milestone Quests");
    // Other kinds bring their name along in BonusName, except for the completed bonus quests,
    // which have a text of their own.
    default:
        return kind.IsCompletedBonusQuests() ? game::Text("completed_bonus_quests"_sym, "Completed Bonus Quests")
                                             : std::string(kind.BonusName.Text());
    }
}

// Takes a number or a text such as "3/10", so that a whole fraction can get one colour and one
// pair of bold tags.
template <class T>
std::string Number(const T& number)
{
    return engine::Drawable::WithColor(orange, base::Concat("<b>", number, "</b>"));
}

}

// Members are built in the order of their declaration, and countdown is declared after timeLeft,
// so the label it is given exists by then.
SeasonQuestsHeader::SeasonQuestsHeader()
    : title(New<SeasonHeading>("Zhavarr26")),
      progress(engine::AddLabel(*this, "", "Verdana14", {.color = SeasonColors::Pale})),
      xpIcon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      xp(engine::AddLabel(*this, "", "Verdana14")),
      favorIcon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      favor(engine::AddLabel(*this, "", "Verdana14", {.color = SeasonColors::Honey})),
      showCompleted(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      completedPrompt(New<engine::ConsoleButton>()),
      hourglass(engine::AddIcon(*this, "Icon_Prestige", {iconSize, iconSize})),
      timeLeft(engine::AddLabel(*this, "", "Verdana14", {.color = SeasonColors::Pale})),
      countdown(*timeLeft)
{
    addChild(title);
    showCompleted->Init(game::Text("show_completed"_sym, "Show Completed"), "Verdana14");
    // The lambda reads OnShowCompleted at the click, not here, so the owner may set it after
    // construction.
    showCompleted->OnClick = Bind(this, [this] { OnShowCompleted(); });
    addChild(showCompleted);
    completedPrompt->Init(engine::ConsoleButtonData(engine::GamepadButton::X, "$", "Zhavarr20", 22));
    addChild(completedPrompt);
    countdown.Format = &CountdownText::InWords;
}

void SeasonQuestsHeader::Init(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    title->SetTitle(TitleOf(kind));
    showCompleted->SetVisible(!kind.IsCompletedBonusQuests());
    // Reads the visibility set just above, so the two lines can't change places: without a
    // checkbox there is nothing for the X button to toggle.
    completedPrompt->SetVisible(engine::IsConsole() && showCompleted->Visible());
    ShowProgress(seasonID, kind);
    ShowRewards(seasonID, kind);
    ShowTimeLeft(seasonID, kind);
}

void SeasonQuestsHeader::ShowProgress(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    // Stays empty for bonus quests, and for those of the day without season data, which wipes the
    // text of an earlier kind.
    std::string written;
    const SeasonQuests::Progress count = SeasonQuests::Count(seasonID, kind.Type);
    // The fraction has an entry of its own, so that its slash gets the colour too. The other two
    // serve a text that writes the numbers apart.
    const auto fill = [&count](Symbol key, std::string_view english) {
        return game::Text(key, english,
            {{"$completed/$total", Number(base::Concat(count.completed, "/", count.total))},
                {"$completed", Number(count.completed)}, {"$total", Number(count.total)}});
    };
    const UserSeasonData* const season = UserData::Instance().SeasonsHandler().GetUserSeasonData(seasonID);
    if (kind.Type == SeasonChallengeType::Daily && season) {
        // The server's number comes with the season's details, the list grows with each quest.
        const auto listed = std::int32_t(SeasonQuests::FindCompleted(seasonID, kind).size());
        // The larger one counts: 12 from the server and 3 listed give 12, while 12 and 13 give 13.
        const std::int32_t completed = std::max(season->DailyQuestsCompleted, listed);
        written = TextIf(completed == 1, {"completed_1_daily_quest"_sym, "Completed $num Daily Quest"},
            {"completed_num_daily_quests"_sym, "Completed $num Daily Quests"}, {{"$num", Number(completed)}});
    } else if (kind.Type == SeasonChallengeType::Weekly) {
        written = fill("seasonal_quests_completed"_sym, "Completed $completed/$total Seasonal Quests");
    } else if (kind.Type == SeasonChallengeType::Milestone) {
        written = fill("milestone_quests_completed"_sym, "Completed $completed/$total Milestone Quests");
    }
    engine::ChangeText(*progress, written);
}

// Quests of the day and bonus quests tell it themselves.
void SeasonQuestsHeader::ShowRewards(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const bool payAlike = kind.Type == SeasonChallengeType::Weekly || kind.Type == SeasonChallengeType::Milestone;
    // The four go together. Texts of an earlier kind may stay in them, as nobody sees them while
    // they are hidden.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{xpIcon, xp, favorIcon, favor})
        part->SetVisible(payAlike);
    if (!payAlike)
        return;
    const auto [favorPercent, experience]
        = seasons.GetQuestRewardsForSeasonQuests(seasonID, kind.Type).value_or(std::pair(0, 0));
    const ResetCurrencyDef* const currency = seasons.GetSeasonResetCurrencyDef(seasonID);
    xpIcon->SetGraphicByID(seasons.SeasonXPGraphicID);
    favorIcon->SetGraphicByID(currency ? currency->GraphicID : 1);
    engine::ChangeText(*xp, base::Concat("+", experience));
    engine::ChangeText(*favor, base::Concat("+", favorPercent, "%"));
}

void SeasonQuestsHeader::ShowTimeLeft(std::int32_t seasonID, const SeasonQuestTypeKey& kind)
{
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    // Below 0 means that there is no time to tell, while 0 still shows the line. Milestone and
    // bonus quests keep the -1, and so do seasonal quests once completed equals total, such as 10
    // of 10.
    std::int32_t seconds = -1;
    std::string pattern;
    if (kind.Type == SeasonChallengeType::Daily) {
        seconds = seasons.GetTimeToDailyRefresh(seasonID);
        pattern = game::Text("time_until_refresh"_sym, "$time until refresh");
    } else if (const SeasonQuests::Progress count = SeasonQuests::Count(seasonID, kind.Type);
        kind.Type == SeasonChallengeType::Weekly && count.completed < count.total) {
        seconds = seasons.GetTimeToNextChallengeWeek(seasonID);
        pattern = game::Text("time_until_next_season_set"_sym, "$time until next Set");
    }
    hourglass->SetVisible(seconds >= 0);
    timeLeft->SetVisible(seconds >= 0);
    // Comes before the check, so that a countdown of an earlier Init doesn't run on behind a
    // hidden label.
    countdown.Stop();
    if (seconds >= 0)
        countdown.Init(engine::SimpleTimeRemaining(seconds), pattern);
}

// --- Quests of the past

bool SeasonQuestsHeader::ShowsCompleted() const
{
    return showCompleted->Selected();
}

void SeasonQuestsHeader::SetShowsCompleted(bool to)
{
    showCompleted->SetSelected(to);
}

void SeasonQuestsHeader::ToggleShowCompleted()
{
    // Sends a click instead of setting the box, so this takes the same way as the mouse. A hidden
    // checkbox, as for completed bonus quests, stays as it is.
    if (showCompleted->Visible())
        showCompleted->Clicked();
}

void SeasonQuestsHeader::EnablePrompt(bool to)
{
    completedPrompt->SetEnabled(to);
}

// --- Layout

void SeasonQuestsHeader::Layout(float width)
{
    // Places a part by its middle: one 25 high on the line at 22 gets y = floor(22 - 12.5) = 9.
    // Rounding down keeps it on whole units.
    const auto middle = [](float line, const engine::Arrangement& row, float x) {
        row.PlaceAt({x, std::floor(line - row.Size().y / 2)});
    };
    middle(firstLine, *title, 0);
    // Each icon stands 6 from its number, and the groups stand 18 apart. They begin below the
    // title's text, not at the left edge.
    middle(secondLine,
        engine::Row(3 * gap, {engine::Row(gap, {xpIcon, xp}), engine::Row(gap, {favorIcon, favor}), progress}),
        title->TextLeft());
    middle(firstLine, *showCompleted, width - showCompleted->Width());
    // Needs the checkbox's X, so the checkbox has to be placed first.
    middle(firstLine, *completedPrompt, showCompleted->X() - 10 - completedPrompt->Width());
    const engine::Arrangement time = engine::Row(gap, {hourglass, timeLeft});
    middle(secondLine, time, width - time.Size().x);
}

float SeasonQuestsHeader::Height() const
{
    return height;
}

}
