#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/wheel_handler.h"

namespace game
{

// A wheel of the party's heroes, from which one is put on a place of the formation. Nothing in the game makes one yet.
class FormationSelectionWheelHandler : public WheelHandler
{
public:
    explicit FormationSelectionWheelHandler(OstvarsGameController& controller);
    void SetSlot(FormationSlot* to) { slot = to; } // none: the wheel is empty
    Wedges GetWheelDetails() override;

private:
    Quad Price(const Hero& hero) const; // of its first level
    bool CanBuy(const Hero& hero) const;
    Ref<engine::Drawable> Describe(const Hero& hero) const;
    void Chosen(Hero& hero, engine::GamepadButton button);
    void ShowNext(const Hero& hero); // of its seat
    bool Buy(Hero& hero);
    void GoldGained() { IsDirty = Active; }

    OstvarsGameController& controller;
    FormationSlot* slot = nullptr;
};

}
