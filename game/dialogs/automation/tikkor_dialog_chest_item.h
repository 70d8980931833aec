#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class TikkorDialogChestItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(OstvarsGameController* controller, TikkorDialog& dialog);
};

}
