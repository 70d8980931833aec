#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class BuffItem;

// A bar on which the player collects potions, to use them together. Its owner adds them and, once they are used, clears
// it. Nothing in the game makes one yet.
class BuffItemQueue : public engine::Drawable
{
public:
    BuffItemQueue();
    void Init(OstvarsGameController& controller, Callback<void()> activated, Callback<void()> cleared);
    void Add(BuffDef& buff); // one more
    void Clear();

private:
    void ActivateClicked();
    void ClearClicked();
    void Layout();

    OstvarsGameController* controller = nullptr;
    Callback<void()> onActivated;
    Callback<void()> onCleared;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> more; // how many don't fit
    std::vector<Ref<BuffItem>> items; // one for each kind
};

}
