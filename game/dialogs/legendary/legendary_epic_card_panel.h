#pragma once

#include "engine/core/simple_timer.h"
#include "game/dialogs/legendary/legendary_card_panel.h"

namespace game
{

// Makes an epic item legendary.
class LegendaryEpicCardPanel : public LegendaryCardPanel
{
public:
    LegendaryEpicCardPanel();
    Callback<void(LootDef&)> OnForged; // after the sparks

private:
    void ShowCosts(LootDef& item) override;
    void Act() override;
    void Forged(std::int32_t itemID);
    void SparksLanded();
    void Finished();

    engine::SimpleTimer glow;
};

}
