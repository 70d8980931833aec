/*
 * One row of a quest list, for a running quest or one from the history. Init takes a quest and
 * fills the row through ShowTier, ShowRewards and ShowProgress; Refresh and UpdateTimeLeft then
 * renew only what changes while it is shown. The history form runs the same Init, then hides the
 * live parts and drops the quest, which turns the later updates and actions into no-ops. Layout
 * depends on what these steps made visible and has to follow them. On a gamepad the row has two
 * stops, the star and the replace button.
 */
#include "game/dialogs/seasons/season_quest_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/challenge_def.h"
#include "game/defs/progress/challenge_set_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr float edge = 14, iconSize = 28, barHeight = 26, textGap = 8;
constexpr float plateWidth = 48, plateInset = 5, tickSize = 34;
constexpr Vector2 replaceSize{48, 46};
constexpr float rewardsWidth = 262; // and how long they are at most

UserSeasonsHandler& Seasons()
{
    return UserData::Instance().SeasonsHandler();
}

}

SeasonQuestItem::SeasonQuestItem()
    : background(New<SimpleSquare>()),
      star(New<TrackChallengeToggle>()),
      progressBar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      timeLeft(engine::AddLabel(*this, "", "Verdana12", {.align = "right", .color = SeasonColors::Pale})),
      countdown(*timeLeft)
{
    // The time label was already added in the initialiser list, so the background has to be put in
    // at 0 to lie below it.
    addChildAt(background, 0);
    background->SetBorderColour(SeasonColors::Line);
    tierPlate = engine::AddPanel(*this, "UI_NumberPlate");
    tierLabel = engine::AddLabel(*this, "", "Zhavarr10");
    tier = engine::AddLabel(*this, "", "Zhavarr26");
    tierTick = engine::AddIcon(*this, "SingleCheckIcon", {tickSize, tickSize});
    checkmark = engine::AddIcon(*this, "Icon_NoUpgrade", {iconSize, iconSize});
    description = engine::AddLabel(*this, "", "Verdana14");
    // Needed for tags inside the text, as in the italic date of completion.
    description->tmpText().SetRichTextEnabled(true);
    completedOn = engine::AddLabel(*this, "", "Verdana12", {.color = SeasonColors::Pale});
    completedOn->tmpText().SetRichTextEnabled(true);
    xpIcon = engine::AddIcon(*this, "", {iconSize, iconSize});
    xp = engine::AddLabel(*this, "", "Verdana14");
    favorIcon = engine::AddIcon(*this, "", {iconSize, iconSize});
    favor = engine::AddLabel(*this, "", "Verdana14", {.color = SeasonColors::Honey});
    addChild(progressBar);
    addChild(star);
    countdown.Format = &CountdownText::InWords;
    replaceButton = engine::AddButton(*this, "Button_SimpleBlue", "", replaceSize);
    replaceButton->SetIcon("Icon_Refresh", 10);
    replaceButton->OnClick = Bind<&SeasonQuestItem::AskToReplace>(this);
    // Elsewhere this button stays null, which is why its uses are guarded by a test.
    if (GameSettings::Instance().ADMIN()) {
        completeButton = engine::AddButton(*this, "Button_SimpleGreen", "Complete", {74, 26});
        completeButton->OnClick = Bind<&SeasonQuestItem::Complete>(this);
    }
}

// --- Display

void SeasonQuestItem::Init(ChallengeDef& shown, Rewards rewards)
{
    // Set first, because the Show methods below all read it.
    quest = &shown;
    // The row may be used again for another quest, so the gamepad starts at the star.
    SelectReplaceButton(false);
    const BonusSeasonChallengeData* const bonus = shown.BonusData();
    // A bonus quest brings its own colour; the others take that of their type.
    background->SetFillColour(
        SeasonColors::Shaded(bonus ? bonus->Color : SeasonColors::ForQuest(shown.GetSeasonChallengeType())),
        SeasonColors::Deep, true);
    // These two undo what the history form changed if the row showed a completed quest before.
    completedOn->SetVisible(false);
    progressBar->SetVisible(true);
    ShowTier();
    // Hidden up front, because ShowRewards leaves early for a quest outside a season's set and
    // would keep the rewards of the last one.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{xpIcon, xp, favorIcon, favor})
        part->SetVisible(false);
    if (rewards == Rewards::Shown)
        ShowRewards();
    star->Init(GameSettings::Instance().ChallengeTrackingEnabled ? quest.Get() : nullptr);
    ShowProgress();
}

void SeasonQuestItem::Init(const SeasonChallengeHistoryDef& completed, ChallengeDef& shown)
{
    // Fills the row as for a running quest; what follows takes back the parts that make no sense
    // in the history. Only bonus quests show their rewards here.
    Init(shown, shown.GetSeasonChallengeType() == SeasonChallengeType::Bonus ? Rewards::Shown : Rewards::Hidden);
    // From here on Refresh, UpdateTimeLeft, AskToReplace and Complete do nothing for this row.
    quest = nullptr;
    countdown.Stop();
    // The list can hold a null, as the complete button exists only for admins.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{timeLeft, progressBar, checkmark, replaceButton, completeButton})
        if (part)
            part->SetVisible(false);
    star->Init(nullptr);
    // ShowProgress may have ticked the plate of a milestone; the history shows its tier instead.
    TickTier(false);
    // Takes back the colour for completed quests that ShowProgress may have set.
    description->SetTint(engine::LabelLook().color);
    engine::ChangeText(*completedOn,
        base::Concat(
            "<i>", game::Text("completed_colon"_sym, "Completed:"), " ", completed.CompletedDateForDisplay, "</i>"));
    completedOn->SetVisible(true);
}

// Lets go of the quest and stops what still runs for it. The texts and pictures stay until the
// next Init.
void SeasonQuestItem::Clear()
{
    quest = nullptr;
    countdown.Stop();
    star->Init(nullptr);
}

void SeasonQuestItem::Refresh()
{
    if (!quest)
        return;
    if (quest->Complete) // else the star keeps its light and tooltip while monsters are counted
        star->Init(nullptr);
    ShowProgress();
}

// Cheaper than Refresh: description, bar and buttons are left alone.
void SeasonQuestItem::UpdateTimeLeft()
{
    if (quest)
        ShowTimeLeft();
}

void SeasonQuestItem::ShowProgress()
{
    const bool isComplete = quest->Complete;
    engine::ChangeText(*description, quest->GetDisplayDescription(true));
    description->SetTint(isComplete ? SeasonColors::Done : engine::LabelLook().color);
    progressBar->SetFill(isComplete ? "Collections_BarFull" : "QuestBar_QuestProgressBar");
    progressBar->UpdateBar(quest->Value(), quest->Goal(), false);
    progressBar->OverrideText(SeasonQuests::ProgressText(*quest), "Zhavarr13");
    checkmark->SetVisible(isComplete);
    // A completed milestone has its tier replaced by the tick. A completed weekly quest keeps its
    // number on the plate and gets just the check mark.
    TickTier(isComplete && quest->GetSeasonChallengeType() == SeasonChallengeType::Milestone);
    replaceButton->SetVisible(CanReplace(*quest));
    if (completeButton)
        completeButton->SetVisible(!isComplete && !GameSettings::Instance().BROLLMODEACTIVE);
    // Comes along with each change of progress, because a quest that is complete no longer
    // expires.
    ShowTimeLeft();
}

void SeasonQuestItem::ShowTier()
{
    const SeasonChallengeType type = quest->GetSeasonChallengeType();
    const bool isMilestone = type == SeasonChallengeType::Milestone;
    // Daily and bonus quests have no plate. TickTier and Layout read this visibility, so it has to
    // be set before they run.
    tierPlate->SetVisible(isMilestone || type == SeasonChallengeType::Weekly);
    tierPlate->SetTint(SeasonColors::ForQuest(type));
    engine::ChangeText(*tierLabel,
        base::ToUpper(
            isMilestone ? game::Text("PATRONPERKSPANEL_TIER_TEXT"_sym, "Tier") : game::Text("seasonal_quest_set"_sym)));
    // Milestones show their tier, others the ID of their group. The text is written even when the
    // plate is hidden.
    engine::ChangeText(*tier, base::Concat(isMilestone ? SeasonQuests::TierOf(*quest) : quest->IdData().GroupID));
}

void SeasonQuestItem::TickTier(bool isDone)
{
    // Tick and text share the plate: at most one of them is visible, and neither is without a
    // plate.
    const bool hasTier = tierPlate->Visible();
    tierTick->SetVisible(hasTier && isDone);
    tierLabel->SetVisible(hasTier && !isDone);
    tier->SetVisible(hasTier && !isDone);
}

// Bonus quests bring no favour.
void SeasonQuestItem::ShowRewards()
{
    const ChallengeSetDef* const set = quest->ChallengeSet;
    if (!set || !set->IsSeasonChallengeSet())
        return;
    // With 5 points a factor of 0.5 gives 2.5 and shows 2, while 7 points give 3.5 and show 4.
    const auto times = [this](float factor) { return std::nearbyint(factor * float(quest->Points)); }; // half to even
    xpIcon->SetGraphicByID(Seasons().SeasonXPGraphicID);
    engine::ChangeText(*xp, base::Concat("+", times(set->SeasonXPMultiplier)));
    const ResetCurrencyDef* const currency = Seasons().GetSeasonResetCurrencyDef(set->SeasonID);
    favorIcon->SetGraphicByID(currency ? currency->GraphicID : 1);
    engine::ChangeText(*favor, base::Concat("+", times(set->SeasonFavorMultiplier), "%"));
    const bool hasFavor = quest->GetSeasonChallengeType() != SeasonChallengeType::Bonus;
    xpIcon->SetVisible(true);
    xp->SetVisible(true);
    favorIcon->SetVisible(hasFavor);
    favor->SetVisible(hasFavor);
}

void SeasonQuestItem::ShowTimeLeft()
{
    const SeasonChallengeType type = quest->GetSeasonChallengeType();
    const bool isDaily = type == SeasonChallengeType::Daily;
    // Completed quests don't expire, nor do those that are neither daily nor have BonusData.
    const bool expires = !quest->Complete && (isDaily || quest->BonusData());
    timeLeft->SetVisible(expires);
    // Stopped in each case, so that the countdown of an earlier state doesn't write on into the
    // hidden label.
    countdown.Stop();
    // A daily quest runs until the next daily refresh of its season, with season 0 if it has no
    // set. A bonus quest has its own end.
    if (expires)
        countdown.Init(isDaily ? engine::SimpleTimeRemaining(Seasons().GetTimeToDailyRefresh(
                                     quest->ChallengeSet ? quest->ChallengeSet->SeasonID : 0))
                               : quest->BonusData()->TimeToEnd,
            game::Text("expires_in_time"_sym, "Expires in $time"));
}

// --- Another quest in its place

bool SeasonQuestItem::CanReplace(const ChallengeDef& daily)
{
    // Depends on the quest alone and not on a row, since the answer to the question in
    // AskToReplace uses it when the row may be gone.
    if (daily.GetSeasonChallengeType() != SeasonChallengeType::Daily || !daily.ChallengeSet)
        return false;
    // Admins may replace a daily quest even when it is complete or its slot is used up, so this
    // comes before the checks below.
    if (GameSettings::Instance().ADMIN())
        return true;
    const UserSeasonData* const season = Seasons().GetUserSeasonData(daily.ChallengeSet->SeasonID);
    return !daily.Complete && season && season->CanReplaceDailySlot(daily.SeasonDailySlotID);
}

void SeasonQuestItem::AskToReplace()
{
    if (!quest)
        return;
    // The description is added so that the player sees which quest the question is about.
    GameDialogs::Instance().ShowPrettyMessageBox(base::Concat(game::Text("daily_quest_replace_confirmation"_sym,
                                                                  "Are you sure you want to replace this daily quest?"),
                                                     "\n\n", quest->GetDisplayDescription(false)),
        game::Text("YES_TEXT"_sym, "Yes"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        // Not this row: the list is made anew when another quest is completed or replaced. Another day has other
        // quests.
        Bind(&Seasons(), [id = quest->ID](bool yes) {
            // The quest is looked up again by its ID when the answer comes. It may have been
            // completed or have left the set since, so CanReplace is asked a second time before
            // its slot is replaced.
            const ChallengeSet* const set = Seasons().GetChallengeSetForActiveSeason();
            const ChallengeDef* const asked = set ? set->GetChallegeDefByID(id) : nullptr;
            if (yes && asked && CanReplace(*asked))
                Seasons().ReplaceDaily(asked->SeasonDailySlotID);
        }));
}

void SeasonQuestItem::Complete()
{
    // Goes through the user's own challenge set and raises the quest's value to its goal. Without
    // a quest, a set in its definition or a matching set of the user, nothing happens.
    if (ChallengeSet* const set = quest && quest->ChallengeSet
            ? UserData::Instance().ChallengeHandler().GetChallengeSetByID(quest->ChallengeSet->ID)
            : nullptr)
        set->UpdateUserStatValue(quest->ID, quest->Goal(), true);
}

// --- Layout

void SeasonQuestItem::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    // Left and right close in on the free room as parts are placed: the plate moves left from 14
    // to 62.
    float left = edge;
    if (tierPlate->Visible()) {
        tierPlate->SetPosition({plateInset, plateInset});
        tierPlate->SetWidth(plateWidth);
        tierPlate->SetHeight(height - 2 * plateInset);
        engine::Column(0, {tierLabel, tier}, engine::Across::Middle)
            .PlaceInMiddleOf({plateInset, plateInset, plateWidth, height - 2 * plateInset});
        // Centred on the plate: 5 + (48 - 34) / 2 = 12.
        tierTick->SetPosition({plateInset + (plateWidth - tickSize) / 2, std::floor((height - tickSize) / 2)});
        left += plateWidth;
    }

    // The bar is measured from the bottom, the first line from the top. A height of 100 puts the
    // bar at 100 - 7 - 4 - 26 = 63 and the middle of the first line at 14 + 14 = 28.
    const float barTop = height - edge / 2 - 4 - barHeight, firstLine = edge + iconSize / 2;
    float right = width - edge;
    // At a width of 700, right starts at 686, the button goes to 638, and the rest ends at 624.
    if (replaceButton->Visible()) {
        replaceButton->SetPosition({right - replaceSize.x, std::floor((height - replaceSize.y) / 2)});
        right -= replaceSize.x + edge;
    }
    // The XP label stands for both rewards, as ShowRewards makes it visible whenever it shows any.
    const bool hasRewards = xp->Visible();
    const engine::Arrangement rewards
        = engine::Row(3 * textGap, {engine::Row(textGap, {xpIcon, xp}), engine::Row(textGap, {favorIcon, favor})});
    if (hasRewards)
        rewards.PlaceAt({right - rewards.Size().x, std::floor(firstLine - rewards.Size().y / 2)});
    timeLeft->SetTextAreaWidth(rewardsWidth);
    timeLeft->SetPosition({right - rewardsWidth, barTop + std::floor((barHeight - timeLeft->TextHeight()) / 2)});
    // With rewards, the room of the replace button is kept free even if it is hidden, so that bars
    // end at the same place in rows with and without it. A width of 700 with a plate gives 700 -
    // 262 - 14 - 48 - 14 = 362, and less 14 and 62 a bar of 286.
    const float barWidth = (hasRewards ? width - rewardsWidth - edge - replaceSize.x - edge : width) - edge - left;
    progressBar->SetPosition({left, barTop});
    progressBar->Layout(std::int32_t(barWidth), std::int32_t(barHeight));
    // Takes the line of the bar, which is hidden in the history.
    completedOn->SetPosition({width - edge - completedOn->TextWidth(), barTop + 4});

    // Takes the present scale out of the width, so that a second Layout doesn't scale the star
    // again. A star 56 wide gets 0.5; next time 28 / 0.5 is 56 once more. A width of 0 is left
    // alone, as it can't be divided by.
    const float starWidth = star->Width() / star->ScaleX();
    if (starWidth > 0)
        star->SetScale(iconSize / starWidth);
    // Star and check mark share one place at the start of the first line.
    star->SetPosition({left, edge});
    checkmark->SetPosition({left, edge});
    // The text moves aside for either of them: from 62 to 62 + 28 + 8 = 98.
    const float text = star->Visible() || checkmark->Visible() ? left + iconSize + textGap : left;
    description->SetTextAreaWidth((hasRewards ? right - rewards.Size().x - edge : width - edge) - text);
    // Fits the text into the height above the bar, 63 - 8 = 55 in a row of 100. It has to come
    // before the position, which is worked out from the resulting text height.
    description->ScaleTextToFit(description->TextAreaWidth(), barTop - 8, engine::Utils::GetFontList("Verdana14"));
    description->SetPosition({text, std::floor(firstLine - description->TextHeight() / 2)});
    // The 74 is the button's width from the constructor, so its right edge meets that of the bar.
    if (completeButton)
        completeButton->SetPosition({left + barWidth - 74, barTop});
}

// --- Gamepad

void SeasonQuestItem::SelectReplaceButton(bool selected)
{
    // Tells the button just about real changes, so callers can pass false without checking where
    // the selection is.
    if (std::exchange(isAtReplaceButton, selected) != selected)
        replaceButton->OnGamepadSelectionChanged(selected);
}

bool SeasonQuestItem::OnGamepadSelectionChanged(bool selected)
{
    // Gaining and losing the selection both lead back to the star, so a row is entered there.
    SelectReplaceButton(false);
    star->OnGamepadSelectionChanged(selected);
    return true; // the usual ring shows it
}

bool SeasonQuestItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Buttons go to the stop that is selected. The replace button can vanish while selected, for
    // instance when the quest is completed, and then takes no presses.
    return isAtReplaceButton ? replaceButton->Visible() && replaceButton->OnGamepadButton(button, mode)
                             : star->OnGamepadButton(button, mode);
}

bool SeasonQuestItem::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Without a visible replace button there is no second stop, and the movement is left to the
    // caller.
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse || !replaceButton->Visible())
        return false;
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    const bool isRight = direction == engine::AxisDirection::Right;
    // Right moves from the star to the button and left moves back. A push that would change
    // nothing, and those up or down, return false and aren't used up here.
    if (isRight == isAtReplaceButton || (!isRight && direction != engine::AxisDirection::Left))
        return false;
    SelectReplaceButton(isRight);
    // The star gets the opposite state, so that one of the two stops is selected at a time.
    star->OnGamepadSelectionChanged(!isRight);
    return true;
}

const engine::Drawable* SeasonQuestItem::RingedPart() const
{
    // Null means that no single part is to be ringed, as when the star is the selected stop.
    return isAtReplaceButton && replaceButton->Visible() ? replaceButton.Get() : nullptr;
}

}
