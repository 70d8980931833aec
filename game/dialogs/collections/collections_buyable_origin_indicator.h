#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

enum class BuyableOrigin { Premium, WildOffer };

// A small icon with a tooltip: where this can be bought.
class CollectionsBuyableOriginIndicator : public engine::Drawable
{
public:
    void Init(BuyableOrigin origin);
};

}
