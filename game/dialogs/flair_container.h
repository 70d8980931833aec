#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class FlairContainer : public engine::Drawable
{
public:
    void Init(); // the usual corners
    engine::Drawable* TopLeft() const;
    void SetTopLeft(engine::Drawable* to);
    engine::Drawable* TopRight() const;
    void SetTopRight(engine::Drawable* to);
    engine::Drawable* BottomLeft() const;
    void SetBottomLeft(engine::Drawable* to);
    engine::Drawable* BottomRight() const;
    void SetBottomRight(engine::Drawable* to);
    void AddChildren(); // after these
    std::span<engine::Drawable* const> AllFlairs() const;
    void SetPositions(engine::Drawable& background);
};

}
