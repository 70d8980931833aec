#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/dialog_panel.h"
#include "game/widgets/forward.h"

namespace game
{

class LegendaryActionBox;
class LegendaryNumberDisplay;
class LegendarySecondaryNumberDisplay;

// Base of the pages about one item: its card on the left; on the right what can be done with it, what that costs, and
// which bonuses it may bring.
class LegendaryCardPanel : public DialogPanel
{
public:
    void SetItem(const LootDef& item); // before it is shown
    Callback<void()> OnBack;

    void Show() override;
    void Hide() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override; // what can be done, never "Back"
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override; // B: back

protected:
    struct Words {
        std::string Title;
        std::string Action;
        std::string AboutCost;
        std::string AboutBonuses;
    };
    LegendaryCardPanel(const Words& words, std::int32_t actionGraphicID);
    virtual void ShowCosts(LootDef& item) = 0;
    virtual void Act() = 0; // what the button does
    LootDef* Item() const; // the worn item; none if it is gone
    bool IsShown() const { return HasParent(); } // answers may come later
    static OstvarsGameController* Controller(); // of the party in front
    std::string PossibleBonuses() const; // a line for each

    Ref<ChestCard> card;
    Ref<LegendaryNumberDisplay> points;
    Ref<LegendaryNumberDisplay> favor; // hidden, like the button
    std::array<Ref<LegendarySecondaryNumberDisplay>, 2> costs;
    Ref<LegendaryActionBox> action;
    Ref<engine::Drawable> bonuses;
    Ref<engine::DrawableButton> bonusButton;

private:
    void GoBack() { OnBack(); }

    std::int32_t itemID = 0;
    Ref<engine::DrawableButton> back;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> aboutCost;
    Ref<engine::Drawable> aboutBonuses;
    Ref<engine::Drawable> bonusFrame;
};

}
