/*
 * Turns pointer input on a formation slot into highlighting, ability arrows and the dragging of
 * its hero. A press adds the move and release listeners; the drag begins once the pointer has gone
 * far enough, and further moves place the clip and pick the slot below it. OnDragging and
 * OnDragged report the start and the end, the latter with whether the drag may be completed.
 * isDragging, followsPointer and draggingOverSlot hold the state between these calls, and
 * StopDragging resets them. The console route needs no listeners and reports the slot's base
 * position instead of the pointer's.
 */
#include "engine/core/util/utils_geometry.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_arrow_generator.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/ui_settings.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::EngineSettings;
using engine::MouseUpdater;

namespace
{

constexpr float dragStartsAt = 15; // from where the pointer was pressed
constexpr float circleUnderHero = 1.4f;

// Base positions refer to a screen height of 1080. At a height of 540 the scale is 0.5, so (301,
// 200) becomes (150, 100), with the half pixel cut off.
Vector2 ConsoleScale(Vector2 place)
{
    const float scale = static_cast<float>(EngineSettings::Instance().ScreenHeight) / 1080;
    return {std::trunc(place.x * scale), std::trunc(place.y * scale)};
}

}

// --- The pointer is over it

void FormationSlot::MouseEnter()
{
    // Set ahead of the early return, so that MouseExit still cleans up when the pointer came in
    // during a drag.
    mouseOver = true;
    if (!hero || parentFormation.IsDragging() || parentFormation.InAreaTransition())
        return;
    for (FormationSlot* slot : parentFormation.Slots())
        slot->SetHeroAlpha(slot == this ? hero->DefaultAlpha : 0.5f);
    if (hero->Alive())
        parentFormation.ShowFormationAbilityArrows(*formationAbilityArrows);
}

void FormationSlot::MouseExit()
{
    // Clears the flag in any case; an exit without an enter before it does nothing more.
    if (!std::exchange(mouseOver, false) || !hero)
        return;
    if (!parentFormation.IsDragging())
        for (FormationSlot* slot : parentFormation.Slots())
            slot->SetHeroAlpha();
    parentFormation.ClearFormationArrows(*formationAbilityArrows);
    if (UserOptions::Instance().HideFormationCircles)
        HideUI(true);
}

void FormationSlot::MouseClicked()
{
    if (!hero || Controller().Paused())
        return;
    if (!hero->IsEscort())
        Campaign().EventDispatcher().FireFormationHeroClicked(*hero);
    if (!UISettings::MobileFormation)
        return;
    // A click works as a toggle here: it takes away this slot's own arrows, or else shows them.
    // The timer is stopped with them, or it would still fire for arrows shown by a later click.
    if (parentFormation.ShownArrows() == formationAbilityArrows) {
        hideToggledArrowsTimer.Stop();
        parentFormation.ClearFormationArrows(*formationAbilityArrows);
    } else if (!parentFormation.IsDragging() && !hero->ActiveFormationAbilities().IsEmpty()) {
        parentFormation.ShowFormationAbilityArrows(*formationAbilityArrows);
        hideToggledArrowsTimer.Start(3, Bind<&FormationSlot::HideToggledArrows>(this));
    }
}

void FormationSlot::HideToggledArrows()
{
    // Another slot may have put up its arrows since the timer was started, and those must stay.
    if (parentFormation.ShownArrows() == formationAbilityArrows)
        parentFormation.FadeFormationArrows();
}

void FormationSlot::ShowFadeSlotArrow()
{
    if (!hero)
        return;
    parentFormation.ShowFormationAbilityArrows(*formationAbilityArrows);
    parentFormation.FadeFormationArrows();
}

FormationSlot* FormationSlot::GetArrowsBaseSlot() const
{
    // During a drag the arrows start from the slot under the pointer, which is null while no slot
    // there accepts the hero.
    return isDragging ? draggingOverSlot : const_cast<FormationSlot*>(this);
}

// --- Its hero is dragged

bool FormationSlot::MayLeave() const
{
    return hero && hero->Alive() && !HaveAttackingMonstersReached()
        && Controller().GameInstance().HeroHandler().SlotCanRemoveHero(*this);
}

bool FormationSlot::Dragable() const
{
    return parentFormation.IsStartDragAllowed(*this) && !parentFormation.IsDragging() && MayLeave();
}

void FormationSlot::MouseDown()
{
    MouseUpdater& pointer = MouseUpdater::Instance();
    mouseDownAt = {std::trunc(pointer.MousePos.x), std::trunc(pointer.MousePos.y)};
    // Drops the listeners of an earlier press whose release never came, so that they are not added
    // twice.
    StopFollowingPointer();
    followsPointer = true;
    pointer.MouseMove.Add(Bind<&FormationSlot::MouseMove>(this));
    pointer.MouseUp.Add(Bind<&FormationSlot::MouseUp>(this));
}

void FormationSlot::StopFollowingPointer()
{
    if (!std::exchange(followsPointer, false))
        return;
    MouseUpdater::Instance().MouseMove.Remove(Bind<&FormationSlot::MouseMove>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&FormationSlot::MouseUp>(this));
}

void FormationSlot::MouseMove(Vector2 at)
{
    // The distance must exceed the limit: from (100, 100) a move to (109, 112) is exactly 15 and
    // still a click, while (110, 112) is about 15.6 and starts the drag.
    if (!isDragging && (at - mouseDownAt).Length() > dragStartsAt)
        DragInitiated();
    if (!isDragging || !hero)
        return;
    SetDragClipPosition(at);

    FormationSlot* over = parentFormation.GetClosestSlot(at, {}, true);
    // A slot that is locked or refuses this hero counts as no slot, so its circle does not grow.
    if (over && (over->Locked() || !parentFormation.IsEndDragAllowed(*over, *hero)))
        over = nullptr;
    // The icon warns over the bottom bar when a hero who is not benched yet fails the tag check
    // against an empty partner.
    ShowDragBlocked(
        parentFormation.IsOnBottomBar(at) && !hero->Benched() && !parentFormation.CheckMatchingTags(hero, nullptr));
    if (over == draggingOverSlot)
        return;
    if (draggingOverSlot)
        draggingOverSlot->formationCircle->SetScale(1);
    if (over)
        over->formationCircle->SetScale(circleUnderHero);
    draggingOverSlot = over;
}

void FormationSlot::ShowDragBlocked(bool show)
{
    if (!show) {
        if (blockBenchIcon)
            blockBenchIcon->RemoveFromParent();
        return;
    }
    // Made at the first need and then kept; hiding only takes it off its parent.
    if (!blockBenchIcon) {
        blockBenchIcon = New<engine::Drawable>("AdventureIncompleteX");
        blockBenchIcon->SetY(-60);
    }
    if (!blockBenchIcon->HasParent())
        dragClip->addChild(blockBenchIcon);
}

void FormationSlot::SetDragClipPosition(Vector2 at)
{
    dragClip->SetPosition(at + Vector2{0, UISettings::MobileFormation ? 30.f : 0.f});
}

void FormationSlot::DragInitiated()
{
    isDragging = true;
    const Vector2 at = MouseUpdater::Instance().MousePos;
    dragClip->SetAlpha(1);
    // The clip lies under the pointer and would otherwise catch the mouse in place of the slots
    // below.
    dragClip->SetMouseEnabled(false);
    engine::DialogManager::Instance().UILayer()->addChild(dragClip);
    SetDragClipPosition(at);
    OnDragging(*this, at);
}

void FormationSlot::MouseUp(Vector2)
{
    // MayLeave is asked again at the release, because the hero may have died or been reached by
    // monsters during the drag.
    parentFormation.PointerReleased();
    // A dialog may have opened meanwhile: a hero who is let go over it stays where he stands.
    StopDragging(MayLeave() && engine::DialogManager::Instance().ActiveBlockers() == 0);
}

void FormationSlot::StopDragging(bool completeDrag)
{
    // Makes a second call harmless. A plain click passes too, since followsPointer is still set,
    // but it only loses its listeners and fires no OnDragged.
    if (!followsPointer && !isDragging)
        return;
    StopFollowingPointer();
    ShowDragBlocked(false);
    if (std::exchange(isDragging, false)) {
        // Listeners find isDragging already false but draggingOverSlot still set, as it is cleared
        // only afterwards.
        OnDragged(*this, MouseUpdater::Instance().MousePos, completeDrag);
        dragClip->RemoveFromParent();
    }
    if (FormationSlot* over = std::exchange(draggingOverSlot, nullptr))
        over->formationCircle->SetScale(1);
    parentFormation.UpdateSlotTintCutout(*this);
}

void FormationSlot::ConsoleDragInitiated()
{
    isDragging = true;
    dragClip->SetScale(static_cast<float>(EngineSettings::Instance().ScreenHeight) / 1080);
    OnDragging(*this, ConsoleScale(slotBasePosition));
}

void FormationSlot::ConsoleStopDragging()
{
    // Both fields are cleared before OnDragged, so its listeners have only the position to go by,
    // and the drag is reported as complete in every case.
    isDragging = false;
    draggingOverSlot = nullptr;
    ShowDragBlocked(false);
    OnDragged(*this, ConsoleScale(slotBasePosition), true);
    parentFormation.ClearFormationArrows(*formationAbilityArrows);
}

bool FormationSlot::OnGamepadSelectionChanged(bool)
{
    selectUnder->SetAlpha(1);
    return false;
}

}
