/*
 * Holds a ConsoleSettingsPanel as the single item of a scroll window and scales it to the height
 * of the screen. Layout fits and adds the panel, Init goes back to the top, and each change of the
 * gamepad's selection scrolls the chosen row into view.
 */
#include "game/dialogs/settings/console_settings_scroll_window.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/settings/console_settings_panel.h"

namespace game
{

ConsoleSettingsScrollWindow::ConsoleSettingsScrollWindow() : panel(New<ConsoleSettingsPanel>())
{
    engine::GamepadManager::Instance().EventDispatcher.OnSelectedElementChanged.Add(
        Bind<&ConsoleSettingsScrollWindow::SelectionChanged>(this));
}

void ConsoleSettingsScrollWindow::Init()
{
    panel->Init();
    SetScrollPercent(0, true);
}

void ConsoleSettingsScrollWindow::Layout(std::int32_t width, std::int32_t height)
{
    constexpr float linesOfDesign = 720, promptRoom = 110; // "Toggle" beside the boxes
    // On a screen of 1080 lines the scale is 1.5, so a room of 1200 pixels is laid out as 800 and
    // then enlarged to fill it.
    const float scale = float(engine::EngineSettings::Instance().ScreenHeight) / linesOfDesign;
    ScrollWindow::Layout(width, height);
    const std::int32_t room = width - ScrollBarWidth() - std::int32_t(promptRoom * scale);
    panel->Layout(std::int32_t(float(room) / scale));
    panel->SetScale(scale);
    Clear();
    AddItem(panel, room, std::int32_t(panel->Height() * scale));
    Refresh();
}

Ref<engine::Drawable> ConsoleSettingsScrollWindow::GetItem(ConsoleSettingsPanel* const& shown)
{
    return shown;
}

void ConsoleSettingsScrollWindow::SelectionChanged(
    engine::IGamepadElementOwner*, engine::IGamepadElement*, engine::IGamepadElement* to)
{
    constexpr float around = 250;
    auto* const row = dynamic_cast<engine::Drawable*>(to);
    // The manager reports selections from elsewhere too. Only direct children of the panel count
    // as rows.
    if (!row || row->Parent() != panel)
        return;
    const float top = row->Y() * panel->ScaleY();
    ScrollPane().ScrollToRangeVisible(top - around, top + row->Height() * panel->ScaleY() + around);
    panel->RowSelected(*row);
}

}
