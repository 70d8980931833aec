/*
 * Shows the event's current quest with its reward, bar and tracker, above a row of numbered days
 * coloured by how they went. Init builds the day tiles for an event and ends in Refresh, which
 * looks the quest up again, works out the completed days and rewrites everything that can change.
 * Refresh only recolours tiles that exist, so another event needs Init first. The reward and the
 * number of completed quests that Refresh leaves behind are read by the dialog for its gem count.
 */
#include "game/dialogs/features/emergence_quest_box.h"

#include "base/text.h"
#include "engine/display/text/tmp_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/app/game_settings.h"
#include "game/defs/progress/challenge_def.h"
#include "game/dialogs/seasons/season_colors.h"
#include "game/dialogs/seasons/season_quests.h"
#include "game/game_text.h"
#include "game/hud/notices/track_challenge_toggle.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/stats/challenge_set.h"

namespace game
{

namespace
{

constexpr float edge = 14, gemSize = 26, dayWidth = 34, dayHeight = 26, dayGap = 4;
constexpr std::int32_t secondsOfDay = 86400;
const Color faint = Color::FromHex(0xcdbfe0);

// Gives the first challenge of the event's set that is marked active, or null if the event has no
// challenge data, no set or no such challenge. ShowQuest and Refresh both accept null.
ChallengeDef* DailyQuest(const SpecialEventHandler& event)
{
    if (event.HasChallengeData())
        if (const ChallengeSet* const set = event.EventChallengeSet())
            for (const auto& [id, challenge] : set->ChallengesByID)
                if (challenge->IsActiveEmergenceChallenge)
                    return challenge;
    return nullptr;
}

}

EmergenceQuestBox::EmergenceQuestBox()
{
    engine::AddPanel(*this, "ContainerBox3", {0, 0, size.x, size.y});
    engine::AddLabel(*this, game::Text("daily_quest"_sym, "Daily Quest"), "Zhavarr20", {.at = {edge, edge}});
    rewardText = engine::AddLabel(*this, "", "Verdana14", {.color = faint});
    gem = engine::AddIcon(*this, "", {gemSize, gemSize}, {size.x - edge - gemSize, edge});
    // The 40 left free on the right is for the tracker or the tick: the text ends at 346, and they
    // start at about 352.
    description = engine::AddLabel(*this, "", "Verdana14", {.at = {edge, 50}, .width = size.x - 2 * edge - 40});
    description->tmpText().SetRichTextEnabled(true);
    bar = New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar");
    addChild(bar);
    bar->Layout(std::int32_t(size.x - 2 * edge), 20);
    bar->SetPosition({edge, 104});
    tracker = New<TrackChallengeToggle>();
    addChild(tracker);
    tracker->SetScale(0.6f);
    tracker->SetPosition({size.x - edge - 34, 56});
    tick = engine::AddIcon(*this, "Icon_NoUpgrade", {28, 28}, {size.x - edge - 30, 56});
}

void EmergenceQuestBox::Init(SpecialEventHandler& event)
{
    // The three parts of a tile are children of this box, so they are taken off it before the
    // vector lets go of them.
    for (const Day& day : days) {
        day.frame->RemoveFromParent();
        day.number->RemoveFromParent();
        day.mark->RemoveFromParent();
    }
    days.clear();
    // A tile with its gap takes 38 of the 372 between the edges, so 9 fit.
    constexpr std::int32_t mostDays = std::int32_t((size.x - 2 * edge) / (dayWidth + dayGap));
    const std::int32_t all = event.TotalDuration / secondsOfDay, count = std::min(all, mostDays);
    // Puts today in the middle and then keeps the row inside the event. With 14 days and 9 tiles,
    // day 6 gives 6 - 4 = 2, shown as 3 to 11; day 12 gives 8, which is held at 5, shown as 6 to
    // 14. Since count is never above all, the upper limit can't fall below 0.
    firstDay = std::clamp(event.CurrentDay() - count / 2, 0, all - count);
    // The last tile has no gap after it, so one is added back before centring: 9 tiles start at
    // (400 - 342 + 4) / 2 = 31.
    float x = std::floor((size.x - float(count) * (dayWidth + dayGap) + dayGap) / 2);
    const float y = size.y - edge - dayHeight;
    for (std::int32_t i = 0; i < count; ++i) {
        days.push_back({engine::AddPanel(*this, "RoundedContainerBox", {x, y, dayWidth, dayHeight}),
            engine::AddLabel(*this, base::Concat(firstDay + i + 1), "Verdana12", {.at = {x + 6, y + 5}}),
            engine::AddIcon(*this, "", {12, 12}, {x + dayWidth - 18, y + 7})});
        x += dayWidth + dayGap;
    }
    gem->SetGraphicByID(event.EventGem ? event.EventGem->GraphicID : 0);
    // Differs from the -1 that stands for no quest and from any quest whose ID isn't 0, so the
    // Refresh below sets the tracker up anew.
    shownQuest = 0;
    Refresh(event);
}

void EmergenceQuestBox::Refresh(SpecialEventHandler& event)
{
    ChallengeDef* const quest = DailyQuest(event);
    ShowQuest(quest);
    std::vector<std::int32_t> done = event.CompletedEmergenceQuestDays; // from 1
    // The server may not have counted today's when the account was read.
    const std::int32_t today = event.CurrentDay() + 1;
    // Days count from 0 in the event but from 1 in this list. On day 4, with 1, 2 and 4 listed and
    // the quest complete, 5 is added and the count becomes 4. The search keeps today from being
    // counted twice once the list has it. Only the local copy grows.
    if (quest && quest->Complete && std::ranges::count(done, today) == 0)
        done.push_back(today);
    completed = std::int32_t(done.size());
    std::int32_t day = firstDay;
    for (const Day& shown : days) {
        ShowDay(shown, day, event, std::ranges::count(done, day + 1) > 0);
        ++day;
    }
}

void EmergenceQuestBox::ShowQuest(ChallengeDef* quest)
{
    reward = quest ? quest->Points : 0;
    engine::ChangeText(*rewardText,
        base::Concat(game::Text("per_quest"_sym, "Per Quest:"), "  x", engine::Utils::FormatBigNumber(reward)));
    // Aligned to the right by hand, so it has to follow the change of text: it ends 6 before the
    // gem, whatever its width.
    rewardText->SetPosition({gem->X() - 6 - rewardText->TextWidth(), edge + 5});
    const bool isComplete = quest && quest->Complete;
    tick->SetVisible(isComplete);
    bar->SetVisible(quest != nullptr);
    engine::ChangeText(*description, quest ? quest->GetDisplayDescription(true) : "");
    description->SetTint(isComplete ? SeasonColors::Done : engine::LabelLook().color);
    if (quest) {
        // The last argument says whether this quest was already showing. It must be worked out
        // before the exchange below overwrites shownQuest.
        bar->UpdateBar(quest->Value(), quest->Goal(), shownQuest == quest->ID);
        bar->OverrideText(SeasonQuests::ProgressText(*quest), "Verdana12");
    }
    const std::int32_t id = quest ? quest->ID : -1;
    // The exchange stands first so that the ID is stored even when the quest is complete.
    // Otherwise the tracker is left alone while the quest stays the same, though Refresh comes
    // here again and again.
    if (std::exchange(shownQuest, id) != id || isComplete) // then it can't be tracked any more
        tracker->Init(GameSettings::Instance().ChallengeTrackingEnabled ? quest : nullptr);
}

void EmergenceQuestBox::ShowDay(const Day& shown, std::int32_t day, const SpecialEventHandler& event, bool isCompleted)
{
    const Color green = Color::FromHex(0x60f800), red = Color::FromHex(0xaa4444), yellow = Color::FromHex(0xffff9b),
                grey{0.5f, 0.5f, 0.5f, 1};
    const std::int32_t today = event.CurrentDay();
    shown.mark->SetVisible(isCompleted || day <= today);
    if (shown.mark->Visible())
        shown.mark->SetGraphicByName(isCompleted ? "AdventureCompleteIcon"
                : day < today                    ? "FormationX"
                                                 : "AdventureQuestIcon");
    // Completion outweighs the date. If today is 4, a completed day 2 is green, a missed day 3
    // red, an open day 4 yellow and day 5 grey; the last has no mark either.
    shown.frame->SetTint(isCompleted ? green : day < today ? red : day == today ? yellow : grey);
}

void EmergenceQuestBox::Update(float elapsed)
{
    bar->Update(elapsed);
}

void EmergenceQuestBox::ToggleTracked()
{
    tracker->ToggleTracked();
}

}
