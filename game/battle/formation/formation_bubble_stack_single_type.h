#pragma once

#include "game/battle/formation/formation_bubble_list.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"

namespace game
{

enum class StackLayout { GrowsUp, GrowsDown };

// A column of buffs or of debuffs. Where there are too many an icon stands for the last.
// Nothing in the game makes one yet.
class FormationBubbleStackSingleType : public FormationBubbleList
{
public:
    static constexpr std::int32_t MaxBubbles = 4;

    FormationBubbleStackSingleType(EffectBuffType, StackLayout);
    float DisplayHeight() const;

protected:
    Vector2 PlaceOf(std::int32_t index) const override;
    bool IsShown(std::int32_t index) const override;
    void CountChanged() override;

private:
    const float direction;
    const Ref<engine::Drawable> moreIcon;
};

}
