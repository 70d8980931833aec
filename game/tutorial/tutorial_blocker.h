#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class TutorialBlocker : public engine::Drawable
{
public:
    explicit TutorialBlocker(OstvarsGameController&);
    bool Active() const;
    bool Paused() const;
    void SetPaused(bool to);
};

}
