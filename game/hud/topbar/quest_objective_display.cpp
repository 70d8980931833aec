/*
 * Shows the quest of an area: its icon in a frame, its description, a progress bar, and a glow
 * that flashes when progress is lost. Init picks the area, the current one or the tutorial's fake
 * one, and UpdateDisplay reads its numbers afresh. Layout sets the height for the description,
 * which later changes of the text use again. While the bar animates or the glow fades, the display
 * counts as unbakeable, and each rise of that count must be matched by one fall.
 */
#include "game/hud/topbar/quest_objective_display.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/features/quest_def.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"

namespace game
{

namespace
{

constexpr Rect frameNine{0.53571427f, 0.64285713f, 0.6357143f, 0.6357143f}, glowNine{0.45f, 0.45f, 0.5f, 0.5f};
constexpr float barPart = 0.23622048f; // of the height
constexpr std::int32_t leastBarHeight = 19;
constexpr float framePart = 0.6f; // at least, when the bar can't shrink with the rest
constexpr float leastTextWidth = 100, top = 6;
constexpr std::string_view font = "Verdana15", barFont = "Verdana13";
constexpr std::int32_t withoutArea = 25; // what seems to be needed

}

QuestObjectiveDisplay::QuestObjectiveDisplay(OstvarsGameController& controller)
    : QuestObjectiveDisplay(
          controller, New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"), barFont)
{
}

QuestObjectiveDisplay::QuestObjectiveDisplay(
    OstvarsGameController& controller, Ref<engine::ProgressBar> bar, std::string_view progressFont)
    : progress(std::move(bar)),
      controller(controller),
      progressFont(progressFont)
{
    addChild(progress);
    progress->SetTextOffsetY(-2);
    progress->OnAnimationChanged.Add(Bind<&QuestObjectiveDisplay::BarAnimates>(this));
    glow = engine::AddGraphic(*this, "GlowBox");
    glow->SetNineRect(glowNine);
    glow->SetTint({1, 0.92156863f, 0.015686275f, 1});
    glow->SetAlpha(0);
    glow->SetMouseEnabled(false);
    questText = engine::AddLabel(*this, "", font);
    questIcon = engine::AddIcon(*this, "", {51, 51});
    questIcon->OnGraphicLoaded.Add(Bind<&QuestObjectiveDisplay::IconLoaded>(this));
    iconFrame = engine::AddGraphic(*this, "QuestBar_QuestContainer");
    iconFrame->SetNineRect(frameNine);
    completedArrow = engine::AddIcon(*this, "Icon_QuestCompleteArrow", {22, 18});
    completedArrow->SetVisible(false);
    TutorialEvents& tutorial = controller.GetTutorialEvents();
    tutorial.OnTutorialOptionAdded.Add(Bind<&QuestObjectiveDisplay::TutorialOptionChanged>(this));
    tutorial.OnTutorialOptionRemoved.Add(Bind<&QuestObjectiveDisplay::TutorialOptionChanged>(this));
}

// Serves for both adding and removing, since Init asks the tutorial itself for the present state.
void QuestObjectiveDisplay::TutorialOptionChanged(Symbol option)
{
    if (option == "fake_quest"_sym || option == "fake_quest_completed"_sym)
        Init(controller.ActiveCampaign().CurrentArea());
}

// --- The quest

void QuestObjectiveDisplay::Init(AreaLevel* current)
{
    TutorialController* const tutorial = controller.GetTutorialController();
    const bool isFake = tutorial && tutorial->Active() && tutorial->Option("fake_quest"_sym);
    areaLevel = isFake ? tutorial->FakeArea() : current;
    SetIcon(areaLevel ? areaLevel->GetAreaDef().GetQuestDef() : nullptr);
    // Set before UpdateDisplay, so that going from an area with 20 done to one with none doesn't
    // flash as a loss.
    lastProgress = areaLevel ? areaLevel->QuestAmount() - areaLevel->QuestRemaining() : 0;
    UpdateDisplay();
}

// Quests that collect from certain monsters keep the icon of the last one.
void QuestObjectiveDisplay::SetIcon(const QuestDef* quest)
{
    const GameRules* const rules = controller.CurrentRules();
    // An icon set by the rules wins over the quest's own.
    if (rules && rules->OverrideQuestIcon)
        return questIcon->SetGraphicByID(*rules->OverrideQuestIcon);
    // No quest is treated as a kill quest, so the cases that read from the quest never meet a null
    // one.
    switch (quest ? quest->QuestType : QuestTypes::Kill) {
    case QuestTypes::Collect:
    case QuestTypes::Tutorial:
        return questIcon->SetGraphicByID(quest->QuestItemGraphic);
    case QuestTypes::Kill:
    case QuestTypes::KillStaticMonsters:
        return questIcon->SetGraphicByName("Icon_KillMonster");
    case QuestTypes::Boss:
        return questIcon->SetGraphicByName("Icon_KillBoss");
    case QuestTypes::CollectFromMonster:
        return;
    }
}

void QuestObjectiveDisplay::UpdateDisplay()
{
    IncrementUnbakeableComponents();
    const std::int32_t needed = areaLevel ? areaLevel->QuestAmount() : withoutArea;
    // Of 25 needed with 7 remaining, 18 are done and the bar stands at 0.72. Without an area
    // nothing is done and the bar is empty.
    const std::int32_t done = areaLevel ? needed - areaLevel->QuestRemaining() : 0;
    const QuestDef* const quest = areaLevel ? areaLevel->GetAreaDef().GetQuestDef() : nullptr;
    const bool isComplete = areaLevel && areaLevel->IsComplete();
    questText->SetText(areaLevel ? areaLevel->QuestDesc() : "", font, "left", 0.8f);
    FitDescription();
    // A quest that needs nothing would divide by zero; its bar stays empty instead.
    progress->UpdateBar(needed > 0 ? double(done) / needed : 0, true);
    progress->OverrideText(isComplete ? game::Text("completed_word"_sym) : ProgressText(quest, done), progressFont);
    // Stores the new progress in the same step. Going from 18 to 15 flashes, from 18 to 20
    // doesn't.
    if (done < std::exchange(lastProgress, done))
        Flash();
    completedArrow->SetVisible(isComplete);
    DecrementUnbakeableComponents();
}

// Empty without an area and for tutorial quests. Otherwise it gives the count and the sentence,
// such as "18/25" and then the words, or just the sentence if the quest turns "show_progress" off.
// A quest that doesn't say shows the count.
std::string QuestObjectiveDisplay::ProgressText(const QuestDef* quest, std::int32_t done) const
{
    if (!areaLevel || (quest && quest->QuestType == QuestTypes::Tutorial))
        return {};
    const std::string sentence = areaLevel->QuestProgressSentence();
    return !quest || SafeRead::Bool(quest->Properties, "show_progress"_sym, true)
        ? base::Concat(done, "/", areaLevel->QuestAmount(), sentence.empty() ? "" : " ", sentence)
        : sentence;
}

// --- Animation

void QuestObjectiveDisplay::Flash()
{
    // A flash during another restarts the same tween, which then finishes only once. Raising the
    // count again would leave it one too high.
    if (!glowTween.Active())
        IncrementUnbakeableComponents();
    glowTween.Init(Bind<&engine::Drawable::SetAlpha>(glow.Get()), engine::SimpleTween::QuadEaseIn, 0.5f, 0, 1);
    glowTween.OnFinish = Bind<&engine::Drawable::DecrementUnbakeableComponents>(this);
}

void QuestObjectiveDisplay::IconLoaded()
{
    // The two cancel out in the count; only the brief rise is wanted.
    IncrementUnbakeableComponents();
    DecrementUnbakeableComponents();
}

// Relies on the bar reporting start and end in turn, as each start adds one and each end takes one
// away.
void QuestObjectiveDisplay::BarAnimates(bool animates)
{
    animates ? IncrementUnbakeableComponents() : DecrementUnbakeableComponents();
}

void QuestObjectiveDisplay::Update(float elapsed)
{
    progress->Update(elapsed);
}

// --- Layout

void QuestObjectiveDisplay::FitDescription()
{
    questText->ScaleTextToFit(
        {}, textHeight, {"Verdana15", "Verdana14", "Verdana13", "Verdana12", "Verdana11", "Verdana10", "Verdana9"});
    // The text may be scaled as well as set in a smaller font, so its height on display includes
    // the scale: 50 at 0.8 is 40, which in a room of 60 starts at 10.
    questText->SetY((textHeight - questText->TextHeight() * questText->ScaleX()) / 2);
}

void QuestObjectiveDisplay::Layout(std::int32_t width, std::int32_t height)
{
    // At a height of 100 the bar gets 23 and the frame 62. At 50 the bar is held at 19, which
    // would leave the frame only 16, so it takes its least part, 30.
    const std::int32_t barHeight = std::max(std::int32_t(float(height) * barPart), leastBarHeight);
    const float frame = std::max(float(height - barHeight - 15), std::floor(framePart * float(height)));
    const float icon = frame - 8, besideFrame = frame + 12;
    iconFrame->SetWidth(frame);
    iconFrame->SetHeight(frame);
    iconFrame->SetPosition({0, top});
    const Vector2 inFrame{(frame - icon) / 2, top + (frame - icon) / 2};
    questIcon->SetSize(icon, icon, 2);
    questIcon->SetPosition(inFrame);
    completedArrow->SetSize(icon, icon);
    completedArrow->SetPosition(inFrame + Vector2{1, 0});

    const float textWidth = std::max(float(width) - besideFrame, leastTextWidth);
    // The bar ends 6 below the frame: with a frame of 62 and a bar of 23 it runs from 51 to 74.
    // The description gets the room above it, so textHeight must be set before FitDescription.
    const float barY = top + frame - float(barHeight) + 6;
    textHeight = barY;
    questText->SetX(besideFrame + 2);
    questText->SetTextAreaWidth(textWidth);
    FitDescription();
    glow->SetWidth(float(width));
    glow->SetHeight(frame + 2 * top);

    progress->SetPosition({besideFrame, barY});
    progress->SetProgressBarMaxSize({3, 3, textWidth - 6, float(barHeight - 7)});
    progress->Layout(std::int32_t(textWidth), barHeight);
}

// Gives the centre of the frame on the screen, not its corner.
Vector2 QuestObjectiveDisplay::QuestIconPosition() const
{
    const Rect bounds = iconFrame->ScreenBounds();
    return bounds.Position() + Vector2{bounds.width, bounds.height} / 2;
}

}
