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
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowCosts(LootDef& item) override;
    void Act() override;
    void Forged(std::int32_t itemID);
    void SparksLanded();
    void Finished();

    engine::SimpleTimer glow;
    bool sparksFly = false; // until the card has shone
};

}
