/*
 * Shows a hero's graphic and, on hover or click, a tooltip built from a special event and that
 * hero. The constructor wires the pointer and load events, Init supplies the event and the hero,
 * and leaving the graphic or pressing the mouse anywhere ends in HideToolTip.
 */
#include "game/dialogs/promo/valdrun_buff_display.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/features/special_event_handler.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

ValdrunBuffDisplay::ValdrunBuffDisplay(OstvarsGameController* controller) : figure(New<Drawable>()), toolTip(controller)
{
    addChild(figure);
    figure->OnGraphicLoaded.Add(Bind<&ValdrunBuffDisplay::PlayGraphicOnLoad>(this));
    engine::DrawableEventDispatcher& events = figure->Events();
    events.MouseEnter.Add(Bind<&ValdrunBuffDisplay::ShowToolTip>(this));
    events.MouseClick.Add(Bind<&ValdrunBuffDisplay::ShowToolTip>(this));
    events.MouseExit.Add(Bind<&ValdrunBuffDisplay::HideToolTip>(this));
}

void ValdrunBuffDisplay::Init(SpecialEventHandler& event, HeroDef& shown)
{
    specialEvent = &event;
    hero = &shown;
    figure->LoadFromGraphicID(hero->Graphic);
}

void ValdrunBuffDisplay::PlayGraphicOnLoad()
{
    figure->gotoAndPlay(1);
}

void ValdrunBuffDisplay::ShowToolTip()
{
    // Pointer events are wired from construction on, so one can come before Init. Init sets hero
    // together with specialEvent, so this one test covers both.
    if (!specialEvent)
        return;
    // A press anywhere closes what a click has opened.
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&ValdrunBuffDisplay::HideToolTip>(this));
    // Hover and click both run ShowToolTip; taking the handler off first keeps a click after a
    // hover from subscribing it twice.
    engine::MouseUpdater::Instance().MouseDown.Add(Bind<&ValdrunBuffDisplay::HideToolTip>(this));
    toolTip.Clear();
    toolTip.BuildFrom(*specialEvent, *hero, false);
    GameDialogs::Instance().InitShowColoredToolTip(toolTip, figure->ScreenBounds(), ToolTipPosition::Below);
}

void ValdrunBuffDisplay::HideToolTip()
{
    engine::MouseUpdater::Instance().MouseDown.Remove(Bind<&ValdrunBuffDisplay::HideToolTip>(this));
    GameDialogs::Instance().HideColoredToolTip(toolTip);
}

}
