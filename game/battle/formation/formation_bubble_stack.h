/*
 * Interface of a drawable that takes in effect indicators and gives them up, whatever way it
 * arranges them.
 */
#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/formation/forward.h"
#include "game/names.h"

namespace game
{

class FormationBubbleStack : public engine::Drawable
{
public:
    virtual void AddBubble(FormationSlotEffectIndicator&) = 0;
    virtual void RemoveBubble(FormationSlotEffectIndicator&) = 0;
    virtual void Clear() = 0; // a second call does nothing
};

}
