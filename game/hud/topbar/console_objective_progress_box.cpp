/*
 * Arranges the title, the condition and the quest display in a column that ends at the unsafe
 * margin on the right. The base class makes the parts, and the constructor here adds them anew
 * over a mirrored panel. Layout lets the base go first and then sets its own positions.
 */
#include "game/hud/topbar/console_objective_progress_box.h"

#include "engine/core/util/utils_font.h"
#include "game/app/game_settings.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/console_quest_objective_display.h"

namespace game
{

ConsoleObjectiveProgressBox::ConsoleObjectiveProgressBox(OstvarsGameController& controller)
    : ObjectiveProgressBox(controller, New<ConsoleQuestObjectiveDisplay>(controller), New<AreaLevelBar>(controller)),
      mirror(New<engine::Drawable>()),
      panel(New<engine::Drawable>("MainScreen_QuestDPSBG"))
{
    RemoveAllChildren();
    mirror->SetScaleX(-1);
    panel->SetNineRect(engine::Drawable::DefaultNineRect);
    mirror->addChild(panel);
    addChild(mirror);
    addChild(questDisplay);
    addChild(title);
    addChild(condition);
    title->SetTint({1, 1, 0.6f, 1});
    titleFonts = engine::Utils::GetFontList("Zhavarr20", "Zhavarr9");
}

void ConsoleObjectiveProgressBox::Layout(std::int32_t width, std::int32_t height)
{
    ObjectiveProgressBox::Layout(width, height);
    const float scale = float(width) / BaseWidth;
    panel->SetWidth(float(width));
    panel->SetHeight(float(height));
    // Scaled by -1 the panel extends leftwards from its parent's origin, so that origin must stand
    // at the right edge.
    mirror->SetX(float(width));

    const float right = float(width - GameSettings::Instance().UnsafeSpaceSide());
    // At width 600 with a margin of 40: right is 560, the column 380 and left 180.
    const float column = scale * ConsoleQuestObjectiveDisplay::BaseWidth, left = right - column;
    titleWidth = scale * float(width);
    // Fitted before its height is read, since the quest begins right below it.
    FitTitle();
    const float rim = scale * 12, top = rim + title->TextHeight();
    title->SetPosition({left + (column - title->TextWidth()) / 2, rim});
    questDisplay->SetPosition({left, top});
    questDisplay->Layout(std::int32_t(column), std::int32_t(float(height) - top - rim / 2));
    PlaceCondition(title->X() - 94);
}

}
