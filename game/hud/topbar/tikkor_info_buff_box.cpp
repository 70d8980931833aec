/*
 * Draws a small box for an automation core, with a light for each of its tasks and its target area
 * below them, and opens a detailed tooltip beside it. Init binds the core and subscribes to the
 * user's events, which lead back to Update; the pointer handlers use the same core, so Init has to
 * come before any input. The tooltip is created once and attached to the overlay only while it is
 * shown.
 */
#include "game/hud/topbar/tikkor_info_buff_box.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/topbar/tikkor_automation_status_tooltip.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/tikkor_core_data.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr Vector2 size{48, 49};
constexpr std::int32_t toolTipWidth = 280, mostBuffs = 6;
constexpr float off = 0.6f; // alpha

}

TikkorInfoBuffBox::TikkorInfoBuffBox(OstvarsGameController& controller)
    : controller(controller),
      background(engine::AddPanel(*this, "BGThin", {0, 0, size.x, size.y})),
      toolTip(New<TikkorAutomationStatusTooltip>(controller.GameInstance().FormationSaveHandler()))
{
    // Hidden on a console, where the hover highlight isn't made either; other methods therefore
    // check that pointer before they use it.
    background->SetVisible(!engine::IsConsole());
    const Ref<engine::Drawable> icon = engine::AddGraphic(*this, "Icon_TikkorCore", size / 2);
    icon->SetAlpha(off);
    // The pointer handlers are on the background, so the icon, lights and highlight drawn over it
    // let the mouse through.
    icon->SetMouseEnabled(false);
    for (Ref<engine::Drawable>& light : lights) {
        light = engine::AddGraphic(*this, "TikkorBuffLight");
        light->SetScale(engine::IsConsole() ? 0.8f : 1);
        light->SetMouseEnabled(false);
    }
    targetArea = engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true});
    if (!engine::IsConsole()) {
        hoverHighlight = engine::AddBox(*this, {0, 0, size.x, size.x}, Color::White);
        hoverHighlight->SetAdditive(true);
        hoverHighlight->SetAlpha(0.05f);
        hoverHighlight->SetVisible(false);
        hoverHighlight->SetMouseEnabled(false);
    }
    engine::DrawableEventDispatcher& pointer = background->Events();
    // Pressing opens the tooltip as well as hovering, which serves input that presses without
    // having hovered first. ShowToolTip ignores the second call when both happen.
    pointer.MouseDown.Add(Bind<&TikkorInfoBuffBox::ShowToolTip>(this));
    pointer.MouseEnter.Add(Bind<&TikkorInfoBuffBox::ShowToolTip>(this));
    pointer.MouseExit.Add(Bind<&TikkorInfoBuffBox::HideToolTip>(this));
    pointer.MouseClick.Add(Bind<&TikkorInfoBuffBox::Clicked>(this));
}

void TikkorInfoBuffBox::Init(TikkorCoreData& shown)
{
    core = &shown;
    // Init may run again with another core. The handlers are added only the first time, or each
    // event would call Update several times; they read the core pointer when they run, so they
    // follow the change.
    if (!std::exchange(listens, true)) {
        UserEventDispatcher& events = controller.GetUserData().EventDispatcher();
        events.TikkorTaskEnabledChanged.Add(Bind<&TikkorInfoBuffBox::Update>(this));
        events.TikkorTargetAreaChanged.Add(Bind<&TikkorInfoBuffBox::Update>(this));
        events.TikkorCoreCheckedOn.Add(Bind<&TikkorInfoBuffBox::CheckedOn>(this));
    }
    Update();
}

void TikkorInfoBuffBox::CheckedOn(std::int32_t coreID)
{
    // This event names a core, so news about other cores is skipped; the other two events always
    // refresh.
    if (core->CoreID == coreID)
        Update();
}

void TikkorInfoBuffBox::Update()
{
    // Paired with the decrement at the end; a return added in between would leave the count
    // raised.
    IncrementUnbakeableComponents();
    const float padding = engine::IsConsole() ? 9 : 6, room = size.x - 2 * padding;
    const bool works[]{core->CanLoadFormation(), core->CanAutoReset(), core->CanAutoBuff()};
    for (std::size_t i = 0; i < lights.size(); ++i) {
        lights[i]->gotoAndStop(works[i] ? 0 : 1);
        // Three lights are spread from the left padding to the right one. With padding 6, room 36
        // and lights 8 wide they stand at 6, 20 and 34. The order is formation, reset, buffs, as
        // in the array above.
        lights[i]->SetPosition({padding + (room - lights[i]->Width()) * float(i) / 2, padding});
    }
    engine::ChangeText(*targetArea, base::Concat(core->TargetArea()));
    targetArea->SetAlpha(core->CanAutoReset() ? 1 : off);
    const float top = padding + lights[0]->Height();
    // Centred in what is left under the lights: with padding 6 and lights 8 high, top is 14 and 29
    // remain, so a text 21 high starts at 18.
    targetArea->SetPosition(
        {(size.x - targetArea->TextWidth()) / 2, top + (size.y - padding - top - targetArea->TextHeight()) / 2});
    DecrementUnbakeableComponents();
}

void TikkorInfoBuffBox::Clicked()
{
    GameDialogs::Instance().ShowTikkorAutoDialog(&controller, core->CoreID);
}

void TikkorInfoBuffBox::ShowToolTip()
{
    // Already open, for instance when a press follows the hover. Going on would add the MouseUp
    // handler a second time.
    if (toolTip->HasParent())
        return;
    if (hoverHighlight)
        hoverHighlight->SetVisible(true);
    engine::DialogManager::Instance().OverLayer()->addChild(toolTip);
    toolTip->Init(*core, mostBuffs);
    toolTip->Layout(toolTipWidth);
    // Needs the height from the Layout just done. On a screen 720 high a tooltip of 300 starts at
    // 400 at the lowest, so a box at 500 gets it at 400; the outer limit of 0 keeps the top edge
    // visible when it is too tall.
    const float lowest = float(engine::EngineSettings::Instance().ScreenHeight - toolTip->BoxHeight() - 20);
    toolTip->SetPosition(
        {float(ScreenX() - toolTip->BoxWidth() - 15), std::max(std::min(float(ScreenY()), lowest), 0.f)});
    // Listens to the mouse everywhere, so a release outside the box closes the tooltip too.
    // HideToolTip removes this handler again.
    MouseUpdater::Instance().MouseUp.Add(Bind<&TikkorInfoBuffBox::HideToolTip>(this));
}

void TikkorInfoBuffBox::HideToolTip()
{
    MouseUpdater::Instance().MouseUp.Remove(Bind<&TikkorInfoBuffBox::HideToolTip>(this));
    toolTip->RemoveFromParent();
    if (hoverHighlight)
        hoverHighlight->SetVisible(false);
}

}
