#pragma once

#include "game/dialogs/legendary/legendary_card_panel.h"

namespace game
{

// Raises a legendary item's level, which also takes the favor of its deity, or draws another bonus and deity for it.
class LegendaryLegendaryCardPanel : public LegendaryCardPanel
{
public:
    LegendaryLegendaryCardPanel();
    Callback<void()> OnChanged; // the card must be shown anew

private:
    void ShowCosts(LootDef& item) override;
    void Act() override;
    void Reforge();
};

}
