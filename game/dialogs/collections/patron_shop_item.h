/*
 * Declares a clickable tile that can be shown with a price or with a tick and that mouse and
 * gamepad can both reach. Entering and leaving with the pointer end in the same Hover call, so
 * there is one place for the highlighted look.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Checkmark;
class CollectionBoxBackground;
class SimpleSquare;

// Something that a patron sells only once: its price, or a tick when the player has it. A click opens the patron's
// shop.
class PatronShopItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    PatronShopItem();
    base::Object& AsObject() override { return *this; }
    void Init(PatronShopItemDef& item, bool isBought);
    void Layout(float width, float height);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowPrice();
    void Clicked();
    void Entered() { Hover(true); }
    void Left() { Hover(false); }
    void Hover(bool isOver);

    // Null until a definition is set. A plain pointer doesn't keep the definition alive, so it has
    // to outlive the tile.
    PatronShopItemDef* item = nullptr;
    bool isBought = false;
    Ref<CollectionBoxBackground> background;
    Ref<SimpleSquare> frame;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::UniformScaledGraphic> currency;
    Ref<engine::Drawable> price;
    Ref<Checkmark> checkmark;
    Ref<engine::UniformScaledGraphic> arrow;
};

}
