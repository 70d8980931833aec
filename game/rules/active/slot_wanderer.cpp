/*
 * Moves a picture around the formation in a loop of rest and travel. Arrive places it on the
 * target slot and starts the rest timer, whose end calls MoveOn; that picks the next slot and runs
 * a tween that ends in Arrive again. Subclasses choose picture and options through the protected
 * readers and react in the hooks. Start has to come first, as SetSlot and PickSlot reach the
 * formation through the controller it stores.
 */
#include "game/rules/active/slot_wanderer.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/formation_slot_def.h"

namespace game
{

SlotWanderer::SlotWanderer() : picture(New<engine::Drawable>())
{
    addChild(picture);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void SlotWanderer::SetPicture(std::int32_t graphicID)
{
    picture->LoadFromGraphicID(graphicID);
}

void SlotWanderer::ReadData(const Json& details)
{
    picture->SetPosition({SafeRead::Float(details, "graphic_x"_sym, picture->X()),
        SafeRead::Float(details, "graphic_y"_sym, picture->Y())});
    moveTime = SafeRead::Float(details, "transition_time"_sym, moveTime);
}

void SlotWanderer::ReadTargetSlots(const Json& details)
{
    const Symbol slots = SafeRead::GetSymbol(details, "target_slots"_sym);
    // Another value, or none, leaves onlyNeighbours as the subclass set it.
    if (slots == "random"_sym || slots == "random_adj"_sym)
        onlyNeighbours = slots == "random_adj"_sym;
}

void SlotWanderer::Start(OstvarsGameController& inParty)
{
    if (active)
        return;
    active = true;
    controller = &inParty;
    restTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    controller->GameScreen().CharacterLayer().addChild(this);
    // Forgets the slot of an earlier run, so that PickSlot chooses from the whole formation even
    // with onlyNeighbours.
    targetSlot = nullptr;
    PickSlot();
    Arrive();
    picture->gotoAndPlay(0);
    Started();
}

void SlotWanderer::Stop()
{
    if (!active)
        return;
    active = false;
    RemoveFromParent();
    restTimer.Stop();
    moveTween.Stop();
    picture->stop();
    // Also runs when the stop falls in a move, after MoveOn has called it already, so an override
    // must bear two calls in a row.
    Leaving();
    Stopped();
}

void SlotWanderer::SetSlot(std::int32_t id)
{
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    if (id < 0 || id >= std::ssize(slots))
        return;
    moveTween.Stop();
    Leaving();
    targetSlot = slots[std::size_t(id)];
    Arrive();
}

void SlotWanderer::Arrive()
{
    if (!targetSlot)
        return; // a formation without slots
    SetPosition(targetSlot->SlotBasePosition());
    SetZ(Y() + 5);
    restTimer.Start(restTime, Bind<&SlotWanderer::MoveOn>(this));
    Arrived(*targetSlot);
}

void SlotWanderer::MoveOn()
{
    Leaving();
    // Kept before PickSlot overwrites targetSlot; UpdateMove needs both ends.
    oldSlot = targetSlot;
    PickSlot();
    moveTween.Init(Bind<&SlotWanderer::UpdateMove>(this), engine::SimpleTween::QuadEaseInOut, 0, 1, moveTime);
    moveTween.OnFinish = Bind<&SlotWanderer::Arrive>(this);
}

void SlotWanderer::UpdateMove(float part)
{
    const Vector2 from = oldSlot->SlotBasePosition();
    Vector2 place = from + (targetSlot->SlotBasePosition() - from) * part;
    // Taken before the leap, so that the depth stays that of the ground point. The leap is a
    // parabola: at part 0.25 its factor is 1 - 0.25 = 0.75, at 0.5 it is 1, at both ends 0.
    const float depth = place.y + 5;
    if (leapHeight)
        place.y -= *leapHeight * (1 - (2 * part - 1) * (2 * part - 1));
    SetPosition(place);
    SetZ(depth);
}

void SlotWanderer::PickSlot()
{
    const std::vector<FormationSlot*>& all = controller->GetFormation().Slots();
    std::vector<FormationSlot*> candidates;
    const auto consider = [&](FormationSlot* slot) {
        if (slot->HasHero() || !ignoreEmptySlots)
            candidates.push_back(slot);
    };
    if (onlyNeighbours && targetSlot) {
        for (FormationSlot* const slot : targetSlot->Neighbors())
            consider(slot);
    } else {
        for (FormationSlot* const slot : all)
            if (slot != targetSlot || !alwaysNewTarget || onlyNeighbours)
                consider(slot);
    }
    // Without candidates the old target stays and the next move leads back to it. A first pick has
    // none to keep and takes any slot, even an empty one.
    if (!candidates.empty())
        targetSlot = *engine::Utils::GetRandom(candidates);
    else if (!targetSlot && !all.empty())
        targetSlot = *engine::Utils::GetRandom(all);
}

}
