#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/hero/hero_feat_display_item.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

// A feat for the gamepad: A does what one can do with it, X opens the shop, Y shows its card. It names the buttons
// while it is selected.
class ConsoleHeroFeatItem : public HeroFeatDisplayItem, public engine::IGamepadElement
{
public:
    ConsoleHeroFeatItem();
    base::Object& AsObject() override { return *this; }
    void Layout(std::int32_t width, std::int32_t height, float scale) override; // measured for 1920 x 1080
    const HeroFeatDef* Feat() const { return feat; }
    bool Selected() const { return isSelected; } // also below a dialog

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    enum class Tip : std::uint8_t { None, Card, Source };

    void ShowPrompts();
    void ToggleTip(Tip wanted);

    const Ref<engine::Drawable> story;
    const Ref<engine::ConsoleButton> action, shop, info;
    bool isSelected = false;
    Tip tip{};
};

}
