#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class DebugDPSDisplay : public engine::Drawable
{
public:
    explicit DebugDPSDisplay(OstvarsGameController* controller);
    bool Shown() const;
    void SetShown(bool to);
    void Show();
    void Hide();
};

}
