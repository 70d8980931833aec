#pragma once

#include "game/dialogs/chests/chest_category_panel.h"

namespace game
{

// The summary of many chests: a panel for each kind of loot, below each other. Gold stands in the right corner, beside
// the first row of the next one.
class ChestCategoryPanels : public engine::Drawable
{
public:
    explicit ChestCategoryPanels(ChestCategoryPanel::StackPool& pool) : pool(pool) { }
    void Init(
        OstvarsGameController*, const Dictionary<AllChestResultsCategory, StackedLoot>&, float width, float cardScale);
    void Clear();
    void FlipCards();
    float FullHeight() const { return height; }
    engine::GamepadElements GetAllGamepadElements() const;

private:
    ChestCategoryPanel::StackPool& pool; // of the dialog
    std::vector<Ref<ChestCategoryPanel>> categoryPanels; // reused
    float height = 0;
};

}
