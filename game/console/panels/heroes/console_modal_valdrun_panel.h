#pragma once

#include "base/subscriptions.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleSections;
class ConsoleSelectorRow;
class ConsoleValdrunInfoFeatPanel;
class ConsoleValdrunInfoPanel;
class ConsoleValdrunInfoStatsPanel;

// The heroes who have the party's seats, and all that there is to know of the selected one. Y puts another hero in his
// place, X another skin on him; the triggers offer skins, and take back his feats.
class ConsoleModalValdrunPanel : public ConsoleSelectorPanel
{
public:
    explicit ConsoleModalValdrunPanel(ConsoleModalMenuDialog& menu);
    void SelectValdrun(Hero& hero); // enters him, also one who has no seat in the party
    void Show() override;
    void Hide() override;
    void Update(float elapsed) override;

protected:
    void RowSelected(std::int32_t row) override;
    void LayoutContent(const Rect& area) override;
    void Entering() override;
    void Leaving() override;
    engine::GamepadElements ContentElements() const override;
    bool ContentButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void FillRow(ConsoleSelectorRow& row, std::int32_t index) const;
    void SeatChanged(std::int32_t seatID);
    void ShowHero(Hero& shown);
    void FillSections();
    void Refresh(); // without scrolling
    bool UsesSwapButtons() const;
    void SwapHero();
    void SwapSkin();
    void ShowSkins();
    void ShowRedistribution();

    const Ref<ConsoleSections> sections;
    const Ref<ConsoleValdrunInfoStatsPanel> stats;
    const Ref<ConsoleValdrunInfoFeatPanel> feats;
    std::vector<Ref<ConsoleValdrunInfoPanel>> others;
    std::vector<Hero*> heroes; // by seat
    Hero* hero = nullptr; // the one that is shown
    std::int32_t shownUpgrades = 0; // bought when the page was filled: familiars may buy more
    Vector2 size; // of the content
    const HeroFeatDef* movedFeat = nullptr; // to be selected in its new row once the menu has the gamepad
    bool isBelowFacts = false; // the stick has led on from them
    base::Subscriptions listen; // while it is shown
};

}
