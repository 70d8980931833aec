#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The benefits of the season's pass, and the way to it in the shop.
class SeasonPassAdDisplay : public engine::Drawable
{
public:
    SeasonPassAdDisplay();
    void Init(std::int32_t seasonID, bool mayOpenShop);
    void Layout(float width, float height);
    engine::DrawableButton* ShopButton() const; // none where it isn't shown

private:
    void OpenShop();

    Ref<engine::Drawable> ground;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> shopButton;
    Vector2 size;
};

}
