#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class PlayHistoryPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    void Init(OstvarsGameController* controller);
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
};

}
