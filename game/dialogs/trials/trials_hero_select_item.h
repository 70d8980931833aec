#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

// A hero who could go to the trials, and what he brings for the party there.
class TrialsHeroSelectItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr Vector2 CardSize{280, 100};

    TrialsHeroSelectItem();
    base::Object& AsObject() override { return *this; }
    void Init(Hero& shown);
    Callback<void(Hero&)> OnItemSelected;

    bool OnGamepadSelectionChanged(bool isSelected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Entered();
    void Left();
    void Clicked();

    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> itemLevel;
    Ref<engine::Drawable> effect;
    Ref<engine::ConsoleButton> prompt; // on consoles, while it is selected
    Hero* hero = nullptr;
};

}
