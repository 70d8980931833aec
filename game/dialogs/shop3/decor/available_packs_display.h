#pragma once

#include "game/dialogs/shop3/box.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// Says that there are other packs with the same hero, and opens a dialog to choose one.
class AvailablePacksDisplay : public Box
{
public:
    AvailablePacksDisplay();
    void Init(std::vector<std::int32_t> packIDs) { packs = std::move(packIDs); }
    Callback<void(std::string_view itemKey)> OnPackSelected;
    void Layout(float width, float height, float scale) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ChoosePack();
    void PackChosen(std::int32_t id);

    Ref<engine::ScalingText> text;
    Ref<engine::DrawableButton> button;
    std::vector<std::int32_t> packs;
};

}
