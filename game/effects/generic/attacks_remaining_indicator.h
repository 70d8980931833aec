#pragma once

#include "game/effects/generic/hero_frame_indicator.h"

namespace game
{

// Shows on a hero for how many more attacks a key counts.
class AttacksRemainingIndicator : public HeroFrameIndicator
{
public:
    void UpdateCount() { UpdateFrame(); } // after "attacks_remaining" has changed

protected:
    std::int32_t GraphicID() const override;
    std::optional<std::int32_t> Frame() const override;
};

}
