/*
 * Shows three columns of settings for one core and saves the core on closing. Show looks up the
 * core, hands it to the panels and, on a console, starts following the gamepad's selection to keep
 * the button prompts right. Hide undoes this in order: it stops listening, closes the panels, then
 * saves. The order of the panels matters, since the code reaches the area panel by index 1 and the
 * potion panel as the last.
 */
#include "game/dialogs/automation/settings/tikkor_auto_config_dialog.h"

#include "engine/core/i_gamepad_element.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/widgets/text_field.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_area_panel.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_buff_panel.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_formation_panel.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

constexpr float width = 900, height = 480, gap = 16;

}

TikkorAutoConfigDialog::TikkorAutoConfigDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("automation_setup"_sym, "Automation Setup"), {width, height}),
      panels{New<TikkorAutoConfigFormationPanel>(), New<TikkorAutoConfigAreaPanel>(), New<TikkorAutoConfigBuffPanel>()}
{
    // Four gaps of 16 leave 836, so a column is 278 wide and the three start at 16, 310 and 604.
    const float column = std::floor((width - 4 * gap) / 3), top = Frame().CloseButtonBottom() + gap / 2;
    float x = gap;
    for (TikkorAutoConfigPanel* const panel : panels) {
        addChild(panel);
        panel->SetPosition({x, top});
        // Layout comes here, ahead of Init in Show, because the panels place their contents by
        // sizes found in it.
        panel->Layout(column, height - gap - top);
        x += column + gap;
    }
    SetButtonAction(engine::GamepadButton::X, Bind<&TikkorAutoConfigPanel::RemoveSelected>(panels.back().Get()));
}

void TikkorAutoConfigDialog::Show(OstvarsGameController* controller, std::int32_t coreID)
{
    UserTikkorHandler& cores = UserData::Instance().TikkorHandler();
    core = cores.GetTikkorCoreData(coreID);
    // For an unknown id nothing opens, and core stays null, so Hide has nothing to save.
    if (!core)
        return;
    cores.CheckInOnCore(coreID);
    for (TikkorAutoConfigPanel* const panel : panels)
        panel->Init(*core, controller);
    ShowDialog();
    if (!engine::IsConsole())
        return;
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // Called once by hand, since the event reports only later changes and the prompts are needed
    // at once.
    SelectionChanged(this, nullptr, gamepads.SelectedElement());
    gamepads.EventDispatcher.OnSelectedElementChanged.Add(Bind<&TikkorAutoConfigDialog::SelectionChanged>(this));
}

void TikkorAutoConfigDialog::Hide(bool instant)
{
    engine::GamepadManager::Instance().EventDispatcher.OnSelectedElementChanged.Remove(
        Bind<&TikkorAutoConfigDialog::SelectionChanged>(this));
    // Emptying core first means that a repeated Hide does not save again, while the local
    // reference keeps the record for the call below.
    if (const Ref<TikkorCoreData> changed = std::exchange(core, nullptr)) {
        // Panels close before the save because ending the typing in a field can still change an
        // area.
        for (TikkorAutoConfigPanel* const panel : panels)
            panel->Close();
        UserData::Instance().TikkorHandler().MakeSaveTikkorCall(*changed);
    }
    FramedDialog::Hide(instant);
}

// Names the buttons for a listed potion.
void TikkorAutoConfigDialog::SelectionChanged(
    engine::IGamepadElementOwner*, engine::IGamepadElement*, engine::IGamepadElement* to)
{
    std::vector<engine::ConsoleButtonData> prompts;
    // Any element in a potion's row can be removed with X, but A is named only on the text field.
    // Elsewhere the prompts stay empty and just the closing text is passed.
    if (panels.back()->CanRemove(to)) {
        if (dynamic_cast<const engine::TextField*>(to))
            prompts.emplace_back(engine::GamepadButton::A, "$" + game::Text("change_area"_sym, "Change Area"));
        prompts.emplace_back(engine::GamepadButton::X, "$" + game::Text("remove"_sym, "Remove"));
    }
    SetBottomContextMenu(prompts, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

// Down leads from all areas of the last row to the field, which stands below their middle.
bool TikkorAutoConfigDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse
        || engine::GamepadUtils::GetDirectionFromVector(stick) != engine::AxisDirection::Down)
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    // Only a Down impulse of the left stick gets here. If the selection lies outside the area
    // panel, the result is false.
    const engine::GamepadElements areas = gamepads.GetAllChildrenElements(*panels[1]);
    return std::ranges::find(areas, gamepads.SelectedElement()) != areas.end() && gamepads.SelectInNextRow(areas, true);
}

}
