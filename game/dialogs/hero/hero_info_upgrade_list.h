/*
 * Declares a drawable with two scroll windows, one with a row for a single upgrade and one with a
 * row for a group of them, and two checkboxes as toggles. Init takes the bought upgrades, the
 * controller and the hero; Refresh takes no arguments.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// The upgrades that a hero has bought and, if the player wants, the next ones. Like ones can be told together.
class HeroInfoUpgradeList : public engine::Drawable
{
public:
    // A scoped enum doesn't convert from bool, so a call to Init has to spell out which of the two
    // it wants.
    enum class ScrollTo : bool { Same, Top };

    HeroInfoUpgradeList();
    void Init(std::span<UpgradeDef* const> bought, OstvarsGameController&, Hero&, ScrollTo);
    void Refresh(); // stays where the player has scrolled to
    void Layout(std::int32_t width, std::int32_t height);
    // Hands out the window of single upgrades, not groupWindow, and needs it to be set already.
    engine::ScrollWindowBase& ScrollWindow() const { return *scrollWindow; }

private:
    using Window = engine::ScrollWindow<Ref<UpgradeDef>, HeroInfoLevelUpgradeItem>;
    using Groups = engine::ScrollWindow<Ref<ValdrunInfoGroupUpgrade>, HeroInfoUpgradeCombined>;

    Ref<TitledCheckbox> AddToggle(std::string_view graphic, std::string_view name, bool on);
    void AddRow(UpgradeDef&);
    void AddGroups(std::span<UpgradeDef* const> bought);
    void FillRow(HeroInfoLevelUpgradeItem& row, const Ref<UpgradeDef>& upgrade);
    void FillGroup(HeroInfoUpgradeCombined& row, const Ref<ValdrunInfoGroupUpgrade>& group);
    void ShowWanted();
    void ToggleUpcoming();
    void ToggleCombined();

    Ref<Window> scrollWindow;
    Ref<Groups> groupWindow;
    Ref<engine::Drawable> noUpgrades;
    Ref<TitledCheckbox> upcoming;
    Ref<TitledCheckbox> combined;
    HoverTip upcomingTip;
    HoverTip combinedTip;
    Ref<HeroInfoLevelUpgradeItem> measured; // never shown
    Ref<HeroInfoUpgradeCombined> measuredGroup; // never shown
    bool hasUpgrades = false;
    // Like hero a plain pointer, null at first: the list doesn't keep either object alive.
    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    std::int32_t width = 328;
    std::int32_t height = 406;
};

}
