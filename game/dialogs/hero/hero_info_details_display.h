#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The tabs of the hero sheet: who the hero is, his upgrades, what he gives to the formation and receives, and his
// feats. The chosen tab stays from hero to hero.
class HeroInfoDetailsDisplay : public engine::Drawable
{
public:
    static constexpr float FixedWidth = 338;

    HeroInfoDetailsDisplay();
    void Init(Hero&, OstvarsGameController&);
    void AddListeners(); // while the sheet is open
    void RemoveListeners();
    HeroInfoUpgradeList& UpgradeList() const { return *upgradeList; }

private:
    class Tab;

    Ref<Tab> AddTab(std::string_view icon, Symbol key, std::string_view name, Ref<engine::Drawable> contents);
    void SelectTab(Tab&);
    void ShowContents();
    void PlaceTabs();
    void ShowFeatTab();
    void MarkFeatTab();
    void FeatsChanged(std::int32_t heroID);
    void FeatsUnlocked(std::int32_t heroID);
    void UpgradeAdded(ActiveCampaignData&, Hero&);
    void RefreshUpgrades();

    Ref<engine::Drawable> background;
    Ref<ScrollingTextBox> biography;
    Ref<HeroInfoUpgradeList> upgradeList;
    Ref<FormationDescriptionBox> formation;
    Ref<HeroFeatsDisplay> feats;
    std::vector<Ref<Tab>> tabs;
    Ref<Tab> bioTab, upgradeTab, formationTab, featTab;
    Ref<engine::UniformScaledGraphic> featMark; // a feat waits for its slot
    Tab* selected = nullptr;
    Hero* hero = nullptr;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
    engine::SimpleTimer refreshing;
};

}
