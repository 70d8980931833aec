#pragma once

#include "engine/display/drawable_button.h"
#include "game/dialogs/event/event_year_panel.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class CurrencyDisplay;

// In place of a year's summary while it is locked: the first earlier year is free, others cost time gate pieces.
class EventYearLockedPanel : public EventYearPanel
{
public:
    EventYearLockedPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void AskToUnlock();
    Callback<void()> OnAnswered; // the server has opened the year, or not

private:
    bool CostsPieces() const;
    std::string YearName() const;
    void Unlock();
    void Answered() { OnAnswered(); }
    void BuyPieces();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> details; // only on consoles
    Ref<engine::ConsoleButton> prompt; // only on consoles
    Ref<engine::Drawable> glow;
    Ref<engine::Drawable> figure;
    Ref<engine::UniformScaledGraphic> lock;
    Ref<engine::Drawable> lockedText;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> unlockButton;
    Ref<engine::Drawable> purse; // how many pieces the player has
    Ref<CurrencyDisplay> pieces;
};

}
