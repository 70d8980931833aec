#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class BottomBarTopPiece : public engine::Drawable
{
public:
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual float BackgroundWidth() const;
    virtual float ChainWidth() const;
};

}
