#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class ConsoleOstvarsGameScreen;

// A place of the formation, for the gamepad: it lights up while it is selected, or while its hero's card is. All can be
// seen while a hero is being carried.
class GamepadFormationSlot : public engine::Drawable, public engine::IGamepadElement
{
public:
    GamepadFormationSlot(ConsoleOstvarsGameScreen&, FormationSlot&);
    FormationSlot& Slot() const { return slot; }
    void SetLit(bool);
    void SetTakes(bool to); // the carried hero above it; else its light is off
    void FollowSlot(); // an area may move the slots
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    bool OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;
    const engine::Drawable* RingedPart() const override { return noRing; } // no ring: the slot has its own light
    base::Object& AsObject() override { return *this; }

private:
    void HeroChanged();
    void Light(bool);

    ConsoleOstvarsGameScreen& screen;
    FormationSlot& slot;
    const Ref<engine::Drawable> circle;
    const Ref<OutlineEffect> outline;
    const Ref<engine::Drawable> noRing;
    bool selected = false; // then each hero who comes here lights it up
};

}
