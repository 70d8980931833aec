#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The plate behind each group of buttons on the bar's upper edge. Chains hold it; they end where the bar begins.
class BottomBarTopPiece : public engine::Drawable
{
public:
    BottomBarTopPiece();
    virtual void Layout(std::int32_t width, std::int32_t height);
    float BackgroundWidth() const { return background->Width(); }
    float ChainWidth() const { return leftChain->Width(); }

private:
    Ref<engine::Drawable> chainMask;
    Ref<engine::Drawable> leftChain;
    Ref<engine::Drawable> rightChain;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> topLeftFlair;
    Ref<engine::Drawable> topRightFlair;
};

}
