#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorPieceGraphic;

// Shows above a piece what it may become, and for how much.
class TikkorUpgradeTip : public engine::Drawable
{
public:
    TikkorUpgradeTip();
    void InitTip(TikkorPieceDef& piece, TikkorPieceDef& upgraded, std::int32_t cost);
    void Show(engine::Drawable& layer, Vector2 tip); // a point of the screen that it points at

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<TikkorPieceGraphic> before;
    Ref<engine::Drawable> arrow;
    Ref<TikkorPieceGraphic> after;
    Ref<engine::Drawable> costText;
    Ref<engine::Drawable> pointer;
};

}
