#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Explains an empty slot while familiars are moved.
class FamiliarTip : public engine::Drawable
{
public:
    FamiliarTip();
    void UpdateText(const FamiliarSlot&, std::int32_t count); // count: how many places are taken; −1: not shown
    void Layout();
    void PointAt(const Rect& place); // from above, or from below at the top of the screen

private:
    const Ref<engine::Drawable> background;
    const Ref<engine::Drawable> leftFlair;
    const Ref<engine::Drawable> rightFlair;
    const Ref<engine::Drawable> title;
    const Ref<engine::Drawable> body;
    const Ref<engine::Drawable> counter;
    const Ref<engine::Drawable> arrow;
    bool showsCount = false;
};

}
