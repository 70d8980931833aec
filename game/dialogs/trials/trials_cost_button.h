#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TrialsCostButton : public engine::Drawable
{
public:
    void Init(Cost& cost, bool enabled);
    void Layout(std::int32_t width, std::int32_t height);
    void Click();
    Callback<void(Cost&)> OnClick;
};

}
