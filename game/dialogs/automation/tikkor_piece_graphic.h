#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A piece of the automation grid, 64 pixels wide and high: a tile in the colour of its rarity, and the pipes that join
// its ports.
class TikkorPieceGraphic : public engine::Drawable
{
public:
    static constexpr float FixedSize = 64;

    TikkorPieceGraphic();
    void Init(TikkorPieceDef& piece, std::int32_t rotation); // quarter turns

private:
    void AddPart(std::string_view graphic, float degrees, float distance = 0);
    void AddPipes(const TikkorPieceDef& piece);
    void AddModifier(float modifier);

    Ref<engine::Drawable> tile; // its middle is that of the piece
};

}
