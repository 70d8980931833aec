#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

enum class BuyableOrigin { Premium, WildOffer };

// A small icon with a tooltip: where this can be bought.
class CollectionsBuyableOriginIndicator : public engine::Drawable
{
public:
    CollectionsBuyableOriginIndicator();
    void Init(BuyableOrigin origin);

private:
    Ref<engine::Drawable> icon;
    HoverTip tip;
};

}
