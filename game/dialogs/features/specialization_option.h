#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A card that shows one specialization of a hero, and a button that chooses it.
class SpecializationOption : public engine::Drawable, public engine::IGamepadElement
{
public:
    static Vector2 FixedSize(); // larger on consoles

    SpecializationOption();
    base::Object& AsObject() override { return *this; }
    // Without a callback there is no button, and the card is lower.
    void Init(UpgradeDef& upgrade, Callback<void(UpgradeDef&)> onSelected, OstvarsGameController* controller);
    UpgradeDef* Upgrade() const { return upgrade; }
    engine::DrawableButton& SelectButton() const { return *button; }
    float Width() const override { return FixedSize().x; }
    float Height() const override { return height; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowPreview(OstvarsGameController& controller);
    void Place();
    void PlaceForGamepad();
    void Select();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> selection;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> iconBox;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> effects;
    Ref<engine::Drawable> numbers; // what the effects would do now
    Ref<engine::DrawableButton> button;
    Ref<UpgradeDef> upgrade;
    Callback<void(UpgradeDef&)> callback;
    std::vector<Ref<engine::Drawable>> lines; // above and below the name, on consoles
    float height = 0;
    engine::SimpleTween fade; // of the selection
};

}
