#pragma once

#include "engine/display/drawable_button.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The button that buys a hero's next upgrade. It shows of which kind that is.
class HeroBoxUpgradeButton : public engine::Drawable
{
public:
    HeroBoxUpgradeButton();
    void SetUpgradeButton(UpgradeType);
    bool Enabled() const { return button->Enabled(); }
    void SetEnabled(bool to);
    void Layout(std::int32_t width, std::int32_t height);
    engine::DrawableButton& Button() const { return *button; }
    Callback<void()> OnClick;

private:
    void Clicked() { OnClick(); }
    void PlaceIcon();

    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> icon;
};

}
