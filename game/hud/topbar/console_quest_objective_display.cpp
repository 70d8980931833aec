/*
 * Shows the quest as a centered text above a progress bar, and leaves out the other children of
 * the base class. Layout chooses the fonts and places the bar, then FitDescription fits the text
 * into the room that the bar leaves.
 */
#include "game/hud/topbar/console_quest_objective_display.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/widgets/console_progress_bar.h"

namespace game
{

namespace
{

Ref<engine::ProgressBar> MakeBar()
{
    return New<engine::ConsoleProgressBar>(
        "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder");
}

}

ConsoleQuestObjectiveDisplay::ConsoleQuestObjectiveDisplay(OstvarsGameController& controller)
    : QuestObjectiveDisplay(controller, MakeBar(), "Zhavarr18")
{
    RemoveAllChildren();
    addChild(progress);
    addChild(questText);
}

void ConsoleQuestObjectiveDisplay::Layout(std::int32_t width, std::int32_t height)
{
    const bool isLarge = engine::EngineSettings::Instance().ScreenHeight >= 1080;
    fonts = engine::Utils::GetFontList(isLarge ? "Verdana20" : "Verdana14", "Verdana7");
    const float scale = float(width) / BaseWidth;
    // The cast holds because the constructor passes the bar from MakeBar, which is a
    // ConsoleProgressBar.
    const auto barHeight = std::int32_t(scale * static_cast<const engine::ConsoleProgressBar&>(*progress).BorderHeight);
    progress->Layout(width, barHeight);
    // Must be set before FitDescription, which takes the bar's Y as the height the text may fill.
    progress->SetY(float(height - barHeight - std::int32_t(scale * 4)));
    questText->SetTextAreaWidth(float(width));
    FitDescription();
}

void ConsoleQuestObjectiveDisplay::FitDescription()
{
    if (fonts.empty())
        return; // not laid out yet
    questText->SetText(std::string(questText->Text()), {}, progress->Y(), fonts, "center");
    // With the bar at 60 and a text 40 high, the text starts at 10.
    questText->SetY((progress->Y() - questText->TextHeight()) / 2);
}

Vector2 ConsoleQuestObjectiveDisplay::QuestIconPosition() const
{
    const Rect bar = progress->ScreenBounds();
    return bar.Position() + Vector2{bar.width, bar.height} / 2;
}

}
