#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// The button on a hero's box that opens his sheet, with a mark if a feat waits for him.
class MagnificationBanner : public engine::Drawable
{
public:
    MagnificationBanner();
    void ShowFeatSlotAvailableIcon(bool);
    Callback<void()> OnClick;

private:
    void Clicked() { OnClick(); }
    void MouseEntered() { GrowTo(originalHeight + 4); }
    void MouseLeft() { GrowTo(originalHeight); }
    void GrowTo(float height);
    void SetIconHeight(float height);

    Ref<engine::Drawable> icon;
    Ref<engine::UniformScaledGraphic> featSlotAvailableIcon;
    float originalHeight;
    engine::SimpleTween iconGrow;
};

}
