#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroEquipmentCompactDisplayItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    LootDef* GetLoot() const;
    engine::Drawable& Box() const;
    Callback<void(HeroEquipmentCompactDisplayItem&)> MouseEnter;
    Callback<void(HeroEquipmentCompactDisplayItem&)> MouseExit;
    virtual void Init(LootDef*);
    virtual void Layout(float width, float height);
};

}
