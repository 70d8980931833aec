#pragma once

#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace game
{

class LegendaryActionBox;
class LegendarySecondaryNumberDisplay;

// Draws another bonus and deity for a legendary item, which keeps its level.
class LegendaryReforgeDialog : public FramedDialog
{
public:
    explicit LegendaryReforgeDialog(engine::Drawable* parentClip);
    void Show(LootDef& item); // forgets the callback
    Callback<void()> OnReforged;

private:
    void ShowCosts();
    void Layout();
    void CostReduced();
    void Reforge();
    void Reforged(std::int32_t itemID);

    std::int32_t itemID = 0;
    Ref<LegendarySecondaryNumberDisplay> cost;
    Ref<LegendarySecondaryNumberDisplay> nextReduction;
    Ref<engine::Drawable> aboutCost;
    Ref<LegendaryActionBox> action;
    Ref<engine::Drawable> explanation;
};

}
