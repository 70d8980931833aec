#pragma once

#include "game/dialogs/shop3/forward.h"
#include "game/dialogs/shop3/graphics/multi_item_display.h"
#include "game/dialogs/shop3/lent.h"

namespace engine
{
class ScalingText;
}

namespace game
{

// A hero's abilities and ultimate attack as icons with tooltips, and his base attack in words.
class AbilitiesAttacksDisplay : public engine::Drawable
{
public:
    AbilitiesAttacksDisplay();
    void Init(std::int32_t heroID);
    void Layout(float width, float itemSize, float scale);
    void Clear();
    float Height() const override { return height; }

private:
    Ref<engine::ScalingText> abilitiesTitle;
    LentList<Box> abilities;
    Ref<MultiItemDisplay<Box>> abilityRow;
    Ref<engine::ScalingText> ultimateTitle;
    Ref<Box> ultimate;
    Ref<engine::ScalingText> baseAttackTitle;
    Ref<engine::ScalingText> baseAttack;
    float height = 0;
};

}
