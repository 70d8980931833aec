/*
 * Shows which automatic tasks of a core are at work and opens their settings on a click. Init
 * hands over the core, and UpdateElements reads its state afresh, also when the account's events
 * report a changed target area or task. Entering the box shows a tooltip on the dialog manager's
 * over layer, so the tooltip isn't a child of the box and Left has to remove it.
 */
#include "game/dialogs/automation/tikkor_automation_display_box.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/topbar/tikkor_automation_status_tooltip.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"

namespace game
{

namespace
{

constexpr Vector2 areaSize{44, 38};
constexpr float gap = 5, off = 0.6f;
constexpr std::int32_t toolTipWidth = 280, mostBuffs = 3;
constexpr float toolTipDistance = 15;

}

TikkorAutomationDisplayBox::TikkorAutomationDisplayBox() : GearedBox(Metal::Brass)
{
    for (Ref<engine::Drawable>& light : lights) {
        light = engine::AddGraphic(*this, "TikkorBuffLight");
        // The lights and the area's panel let the pointer through, so that hovering and clicking
        // belong to the box as a whole.
        light->SetMouseEnabled(false);
    }
    areaBox = engine::AddPanel(*this, "MultiPlay_TargetArea", {0, 0, areaSize.x, areaSize.y});
    areaBox->SetMouseEnabled(false);
    area = engine::AddLabel(*this, "", "Zhavarr16");
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.TikkorTargetAreaChanged.Add(Bind<&TikkorAutomationDisplayBox::UpdateElements>(this));
    events.TikkorTaskEnabledChanged.Add(Bind<&TikkorAutomationDisplayBox::UpdateElements>(this));
}

void TikkorAutomationDisplayBox::Init(TikkorCoreData& shown)
{
    core = &shown;
    UpdateElements();
}

void TikkorAutomationDisplayBox::UpdateElements()
{
    // The events are bound in the constructor and Layout calls this too, so it can run before Init
    // has given a core.
    if (!core)
        return;
    // The order must match that of the lights: formation, reset, buffs. Frame 0 stands for a task
    // that works and frame 1 for one that doesn't.
    const bool works[]{core->CanLoadFormation(), core->CanAutoReset(), core->CanAutoBuff()};
    for (std::size_t i = 0; i < lights.size(); ++i)
        lights[i]->gotoAndStop(works[i] ? 0 : 1);
    areaBox->gotoAndStop(core->CanAutoReset() ? 0 : 1);
    engine::ChangeText(*area, base::Concat(core->TargetArea()));
    area->SetAlpha(core->CanAutoReset() ? 1 : off);
    // Centred by hand, because the text's width changes with the number.
    area->SetPosition(
        areaBox->Position() + Vector2{(areaSize.x - area->TextWidth()) / 2, (areaSize.y - area->TextHeight()) / 2});
}

void TikkorAutomationDisplayBox::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 inner{std::floor(float(width) - GearDefaultSize), float(height)};
    PlaceBox(inner.x, inner.y);
    engine::Row(gap, {engine::Column(gap, {lights[0], lights[1], lights[2]}), areaBox})
        .PlaceInMiddleOf({0, 0, inner.x, inner.y});
    // Row has just moved areaBox, and the number's position is worked out from it.
    UpdateElements();
}

void TikkorAutomationDisplayBox::OpenTikkorDialog()
{
    // Takes the tooltip down before the settings open, without waiting for the pointer to leave.
    Left();
    GameDialogs::Instance().ShowTikkorAutoDialog(Game::Instance().ActiveValdrunsInstance()->Controller(), core->CoreID);
}

// Y does nothing here: beside it, on the core's box, it changes the core.
bool TikkorAutomationDisplayBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return (button == engine::GamepadButton::Y && mode == engine::GamepadButtonMode::Down)
        || GearedBox::OnGamepadButton(button, mode);
}

// --- Tooltip

void TikkorAutomationDisplayBox::Entered()
{
    GearedBox::Entered();
    if (!core || (toolTip && toolTip->HasParent()))
        return;
    if (!toolTip)
        toolTip = New<TikkorAutomationStatusTooltip>(Game::Instance().ActiveValdrunsInstance()->FormationSaveHandler());
    toolTip->Init(*core, mostBuffs);
    toolTip->Layout(toolTipWidth);
    const Rect box = ScreenBounds();
    // The tooltip goes to the left of the box if there is room. With the box at x 200 and a
    // tooltip 280 wide, 200 - 280 - 15 = -95 is off the screen, so it goes to the right instead.
    float x = box.x - float(toolTip->BoxWidth()) - toolTipDistance;
    if (x < 0)
        x = box.x + box.width + toolTipDistance;
    const auto height = float(toolTip->BoxHeight());
    const std::int32_t below = engine::IsConsole() ? TikkorAutomationStatusTooltip::PromptRoom : 0;
    const float lowest = float(engine::EngineSettings::Instance().ScreenHeight - below) - height;
    // Centred on the box's height, then kept above the bottom edge. The limit at 0 is applied
    // last, so a tooltip taller than the screen loses its lower end and not its top.
    toolTip->SetPosition({x, std::max(std::min(box.y - (height - box.height) / 2, lowest), 0.f)});
    engine::DialogManager::Instance().OverLayer()->addChild(toolTip);
}

void TikkorAutomationDisplayBox::Left()
{
    GearedBox::Left();
    if (toolTip)
        toolTip->RemoveFromParent();
}

}
