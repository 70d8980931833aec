#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace game
{

// A hero's equipment, a row for each slot. It follows his equipment.
class HeroInfoEquipmentDisplay : public engine::Drawable
{
public:
    HeroInfoEquipmentDisplay();
    void Init(Hero&);
    void Layout(std::int32_t width);

private:
    void LootChanged(LootDef&);

    std::array<Ref<HeroInfoEquipmentBox>, 6> rows;
    Hero* hero = nullptr;
};

}
