/*
 * Declares the tile for one skin, which its owner fills with Init, sizes with Layout and listens
 * to through OnClick.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Checkmark;
class CollectionsBuyableOriginIndicator;
class SimpleSquare;

// A skin on its hero's page. A click tries it on.
class SkinListing : public engine::Drawable, public engine::IGamepadElement
{
public:
    SkinListing();
    base::Object& AsObject() override { return *this; }
    void Init(HeroSkinDef& skin);
    void Layout(float width, float height);
    // Called with the shown skin. Init clears it, so set it again after each Init.
    Callback<void(HeroSkinDef&)> OnClick;

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Clicked();

    // Not owned; null until the first Init, and the definition must outlive its showing here.
    HeroSkinDef* skin = nullptr;
    Ref<SimpleSquare> background;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> name;
    Ref<Checkmark> checkmark;
    Ref<CollectionsBuyableOriginIndicator> premium;
};

}
