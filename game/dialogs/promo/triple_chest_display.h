#pragma once

#include "game/dialogs/promo/chest_display.h"

namespace game
{

// Three chests of a promotion. The first one stands in front of the others.
class TripleChestDisplay : public ChestDisplay
{
public:
    TripleChestDisplay();
    void Init(std::string_view description, std::span<ChestTypeDef* const> chests, std::string_view title = {});
    void Layout(float width, float height) override;

private:
    Ref<engine::UniformScaledGraphic> chestLeft;
    Ref<engine::UniformScaledGraphic> chestRight;
    Ref<engine::UniformScaledGraphic> chestCenter;
};

}
