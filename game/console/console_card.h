#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// One seat of the bar of cards, or the player's own attack.
class ConsoleCard : public engine::Drawable
{
public:
    virtual Hero* GetHero() const; // none: the player's own attack
    virtual engine::Drawable* ProgressBar() const; // to the next upgrade
};

}
