#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class UltimatesBarItem : public engine::Drawable
{
public:
    Hero* GetHero() const;
    void UltimateClicked();
    void UpdateButtonEnabled();
};

}
