#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The number of the player's time gate pieces, out of those that open a gate.
class TimeGatePieceDisplay : public engine::Drawable
{
public:
    TimeGatePieceDisplay();
    void Init(std::int32_t held, std::int32_t needed);
    void Layout(Vector2 size);

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> counter; // a sequence for each number of pieces
    Ref<engine::Drawable> text;
};

}
