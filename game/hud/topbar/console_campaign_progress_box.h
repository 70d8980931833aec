#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ConsoleCampaignProgressBox : public engine::Drawable
{
public:
    bool Minimized() const;
    void SetMinimized(bool, bool fast = false, float hideTime = 0.75f);
};

}
