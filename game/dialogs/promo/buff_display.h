#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ValdrunBuffDisplay;

// The benefits of a promotion, and the heroes whom it strengthens.
class BuffDisplay : public engine::Drawable
{
public:
    BuffDisplay();
    void Init(SpecialEventHandler& specialEvent);
    void Layout(float width, float height);

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> titleText;
    Ref<engine::Drawable> explanation;
    Ref<engine::Drawable> hoverText;
    std::vector<Ref<ValdrunBuffDisplay>> heroes; // for the party on the screen
};

}
