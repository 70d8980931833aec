#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Rests on a slot of the formation, moves to another one, rests there, and so on.
class SlotWanderer : public engine::Drawable
{
public:
    SlotWanderer();

    void Start(OstvarsGameController&);
    void Stop();
    void SetSlot(std::int32_t id); // rests there now; ignores unknown slots

protected:
    virtual void Started() { }
    virtual void Arrived(FormationSlot&) { }
    virtual void Leaving() { }
    virtual void Stopped() { }
    void SetPicture(std::int32_t graphicID);
    void ReadData(const Json&); // only what it has
    void ReadTargetSlots(const Json&);

    FormationSlot* targetSlot = nullptr; // where it rests or moves to
    OstvarsGameController* controller = nullptr;
    float restTime = 10; // seconds
    float moveTime = 1; // seconds
    bool onlyNeighbours = true; // moves to a slot beside the last one
    bool alwaysNewTarget = false; // never rests twice in a row on one slot, if it may choose any
    bool ignoreEmptySlots = false;
    std::optional<float> leapHeight; // none: slides

private:
    void Arrive();
    void MoveOn();
    void UpdateMove(float part);
    void PickSlot();

    const Ref<engine::Drawable> picture;
    FormationSlot* oldSlot = nullptr;
    engine::SimpleTimer restTimer;
    engine::SimpleTween moveTween;
    bool active = false;
};

}
