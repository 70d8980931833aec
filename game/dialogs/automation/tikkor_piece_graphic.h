#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A piece of the automation grid.
class TikkorPieceGraphic : public engine::Drawable
{
public:
    void Init(TikkorPieceDef& piece, std::int32_t rotation);
};

}
