#pragma once

#include "game/dialogs/event/event_summary_panel.h"

namespace game
{

// Larger than in the dialog: names stand below the tiles, and the hero beside what he wears.
class ConsoleEventProgressPanel : public EventSummaryPanel
{
public:
    ConsoleEventProgressPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override; // his items first

private:
    void ShowHero(HeroDef& shown) override;

    const Ref<engine::Drawable> who;
    const Ref<engine::Drawable> figure, name, details;
    const Ref<engine::Drawable> tick; // the player has him
};

}
