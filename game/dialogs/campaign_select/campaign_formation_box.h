#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

class CampaignFormationBox : public engine::Drawable
{
public:
    // The formation as dots, with the slots that are blocked, forced or unknown.
    void Init(GameRules& rules, float width);
};

}
