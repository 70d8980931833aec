#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ObjectiveRewardItem;

// An adventure's rewards, in a row; a cross on it tells that the running one hasn't earned it yet.
class ConsoleAdventureRewardsPanel : public engine::Drawable
{
public:
    void Init(QuellaneGameInstance& party, AdventureDef& adventure);
    bool HasUnearned() const { return hasUnearned; } // the running adventure's, lost if it ended now
    void Layout(float mostWidth); // as wide as it needs
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    std::vector<Ref<ObjectiveRewardItem>> items; // those that are shown come first
    std::size_t shown = 0;
    bool hasUnearned = false;
    Vector2 size;
};

}
