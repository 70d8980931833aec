#pragma once

#include "game/dialogs/shop3/box.h"

namespace game
{

// A hero's portrait and name.
class HeroNameDisplay : public Box
{
public:
    HeroNameDisplay();
    void Init(std::int32_t heroID); // then it can be clicked
    std::int32_t HeroID = -1;
    void Layout(float width, float height, float scale) override;
    void Clear() override;

private:
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::ScalingText> name;
};

}
