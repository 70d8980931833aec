#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroLootDisplay;

// A hero's equipment in the list of the collections, and the way to his sheet while he walks with the party.
class EquipmentCollectionItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    EquipmentCollectionItem();
    base::Object& AsObject() override { return *this; }
    void Init(Hero& hero, Callback<void(Hero&)> viewSheet);
    void Layout(float width);
    float Height() const override;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    Ref<HeroLootDisplay> equipment;
    Ref<engine::Drawable> viewText;
    Ref<engine::DrawableButton> viewButton;
};

}
