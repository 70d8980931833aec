#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class BottomRightMenuBox : public engine::Drawable
{
public:
    void ShowUnseenChangelogIndicator();
    void ClearChangelogWarning();
};

}
