#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ObjectiveRewardItem;

// The rewards of an objective, side by side.
class ObjectiveRewardBox : public engine::Drawable
{
public:
    ObjectiveRewardBox();
    void Show(std::span<const Ref<AdventureRewardData>> rewards, QuellaneGameInstance& party);
    bool HasAny() const; // some objectives give only what isn't shown
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<engine::Drawable> frame;
    std::vector<Ref<ObjectiveRewardItem>> items; // the last ones may be hidden
    Vector2 size;
};

}
