#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// One drop, lent by the manager's pool.
class Goober : public engine::Drawable
{
public:
    bool Active() const;
    bool IsGold() const;
    bool IsGems() const;
    bool IsDrop() const; // it fell
    GooberData& Data();
    void OnClick();
    bool Pickup(float delay);
};

}
