#pragma once

#include "game/battle/formation/formation_bubble_list.h"

namespace game
{

// Three rows to the left of the hero. Nothing in the game makes one yet.
class FormationBubbleStackWeb : public FormationBubbleList
{
protected:
    Vector2 PlaceOf(std::int32_t index) const override;
};

}
