#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
class UniformScaledGraphic;
}

namespace game
{

// Pays a campaign with one kind of vials.
class TrialsCostButton : public engine::Drawable
{
public:
    explicit TrialsCostButton(std::string_view label = {}); // below the price
    void Init(Cost& price, bool enabled); // disabled, too, if the player can't pay it
    void Layout(std::int32_t width, std::int32_t height);
    void SetConsoleButton(engine::GamepadButton); // the gamepad's button for a click
    void Click(); // nothing while it is disabled
    Callback<void(Cost&)> OnClick;
    // The first that the player can pay, or none.
    static engine::DrawableButton* FirstPayable(std::span<const Ref<TrialsCostButton>> prices);

private:
    Ref<engine::DrawableButton> button;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> amount;
    Ref<engine::Drawable> label;
    Cost* cost = nullptr; // of the difficulty
};

}
