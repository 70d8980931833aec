#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A ware for vote tokens, or one that comes with a number of others.
class StreamShopItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    StreamShopItem();
    base::Object& AsObject() override { return *this; }
    void Init(StreamShopItemDef& shown);
    void Layout(float width, float height);
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowPrice();
    void AskToBuy();
    void Buy(StreamShopItemDef&);

    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> picture;
    std::vector<Ref<engine::UniformScaledGraphic>> morePictures; // fanned out behind it
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> buyButton;
    Ref<engine::UniformScaledGraphic> token;
    Ref<engine::ConsoleButton> prompt; // on consoles, while it is selected
    Ref<engine::ProgressBar> progressBar; // towards one that comes with others
    Ref<engine::UniformScaledGraphic> checkmark;
    Ref<FloatText> plusOne;
    Ref<StreamShopItemDef> item;
};

}
