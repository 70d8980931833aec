#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The ultimates of the heroes in the formation, by their seats, above the bottom bar. There on consoles too. A familiar
// on a button fires its ultimate whenever it is ready.
//
// Its sources are split: ultimates_bar.cpp and ultimates_bar_damage.cpp (the readout of the damage they are based on).
class UltimatesBar : public engine::Drawable
{
public:
    explicit UltimatesBar(UIController& owner);

    // For the owner
    void Init(Hero* only = nullptr); // given when that hero's place or ultimate has changed
    void Update(float elapsed);
    void AdventureReset();

    static std::vector<Hero*> HeroesWithUltimates(const Formation&); // as they stand in the bar
    UltimatesBarItem* GetHeroUltimate(std::int32_t heroID) const; // or none
    UltimatesBarItem* GetRandomAvailableUltimate() const; // or none
    void HeroUltimateAttackChanged(ActiveCampaignData&, Hero&, AttackDef*);
    std::int32_t CountUltimateItems() const { return std::int32_t(items.size()); }
    const Dictionary<std::int32_t, Ref<FamiliarSlot>>& SpecificSlots() const { return specificSlots; } // by seat
    std::int32_t UltDPSWidth() const; // of the readout
    float BackgroundWidth() const { return barWidth; }
    float GetMaxBackgroundWidth(std::int32_t count) const; // with room for so many
    static std::string UltDPSDesc();

private:
    void Listen();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void HeroAttackChanged(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroStateChanged(ActiveCampaignData&, Hero&);
    void HeroTimerChanged(ActiveCampaignData&, Hero&, AttackDef*);
    void AreaChanged();
    UltimatesBarItem* FindItem(const Hero&) const;
    void AddItem(Hero&, std::int32_t index);
    void AssignSlot(Hero&, UltimatesBarItem&);
    void RetireSlots(const Set<std::int32_t>& usedSeats);
    void UltimateClicked(Hero&, AttackDef&);
    void LoadFamiliarsOfCore(const Hero* only, std::int32_t countBefore);
    void Layout();

    void UpdateUltDPS();
    void ShowDamageTooltip();
    void HideDamageTooltip();
    void FillDamageTooltip();

    OstvarsGameController* controller;
    UIController& owner;
    Ref<UltimateBarFamiliarSlots> familiarSlots;
    Ref<BottomBarTopPiece> background;
    std::vector<Ref<UltimatesBarItem>> items;
    std::vector<Ref<UltimatesBarItem>> spareItems;
    Dictionary<std::int32_t, Ref<FamiliarSlot>> specificSlots;
    Dictionary<std::int32_t, FamiliarDef*> removedFamiliars; // by seat: they sat on buttons that are gone
    float barWidth = 0;
    bool listens = false;
    Ref<engine::Drawable> ultDPSHolder; // in the tree with the new kind of damage only
    Ref<engine::Drawable> ultDPSText;
    Ref<ColoredGameToolTip> tooltip;
    ToolTipData tooltipData;
    bool tooltipShown = false;
};

}
