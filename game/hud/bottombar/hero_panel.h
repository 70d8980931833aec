#pragma once

#include "engine/display/drawable_button.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_pane_vh_recycling.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/hud/bottombar/bottom_bar_panel.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The scrolling row of the click damage and the seated heroes. It owns a box for each seat, and keeps it out of view.
class HeroPanel : public BottomBarPanel
{
public:
    explicit HeroPanel(OstvarsGameController* controller);
    void Init(ActiveCampaignData&) override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Show(engine::Drawable& parent) override;
    void Hide() override;
    void Clear() override;
    void Update(float elapsed) override;
    void GameScreenShown(); // the pointer may have left while another screen showed

    HeroBox* GetHeroBoxItem(std::int32_t seatID); // ready to buy levels, in view or not; none for an empty seat
    // In view only, else none
    HeroBox* GetHeroBox(std::int32_t heroID) const;
    HeroBox* GetSeatBox(std::int32_t seatID) const;
    engine::DrawableButton* GetLevelUpButton(std::int32_t heroID) const;
    engine::DrawableButton* GetUpgradeButton(std::int32_t heroID) const;
    engine::UniformScaledGraphic* GetHeroPortrait(std::int32_t heroID) const;
    engine::UniformScaledGraphic* GetSeatPortrait(std::int32_t seatID) const;
    ClickDamageBox& GetClickDamageBox() const { return *clickDamageBox; }
    engine::Drawable& PanelMask() const { return *panelMask; }
    const engine::Drawable& Boxes() const { return *pane; } // what is scrolled
    engine::DrawableButton& RightArrow() const { return *rightArrow; }
    void RefreshHeroPortraits();

    // The click damage is 0. A tutorial may forbid to scroll.
    void ScrollToItemIndex(std::int32_t, bool force = false);
    void DisableScrollPane();
    void EnableScrollPane() { scrollBar->AllowScroll = true; }
    void StopDragging(); // a hero or a familiar is dragged instead

    // Heroes with something new, until the player has opened their sheet
    bool ShowStarForHero(HeroDef& hero) const { return newHeroes.Contains(&hero); }
    bool ShowNewStarSetEmpty() const { return newHeroes.IsEmpty(); }
    void HeroSheetOpened(HeroDef&);
    Callback<void()> StarPanelCallback; // the set of new heroes has changed

private:
    using Pane = engine::ScrollPaneVHRecycling<std::int32_t>; // seats, −1 for the click damage

    Hero* HeroInSeat(std::int32_t seatID) const; // or none
    HeroBox& FillBox(Hero&);
    Ref<engine::Drawable> LendClickBox();
    Ref<engine::Drawable> LendBox(std::int32_t seatID);
    void TakeBack(engine::Drawable*);
    void ListHeroes();
    HeroBox* FindBox(const Callback<bool(const Hero&)>& isWanted) const;

    void AvailableHeroesChanged(ActiveCampaignData&, const std::vector<Hero*>&);
    void HeroEnchanted(ActiveCampaignData&, Hero&);
    void HeroLootGained(std::int32_t heroID, LootDef*, bool anyNewItems);
    void FormationHeroClicked(ActiveCampaignData&, Hero&);
    void TutorialOptionAdded(Symbol);
    void TutorialOptionRemoved(Symbol);

    void LeftArrowClicked() { ScrollToNextBox(false); }
    void RightArrowClicked() { ScrollToNextBox(true); }
    void ScrollToNextBox(bool right);
    void UpdateArrows();
    void MouseWheelTurned(engine::Drawable&, float turn) { scrollBar->MouseWheel(turn); }
    void MouseMoved(Vector2);
    void MousePressed(Vector2);
    void MouseFlicked(Vector2 velocity);
    void AllowBaking(bool);
    void BeginDragHero(Hero&);

    Ref<engine::Drawable> panelMask;
    Ref<Pane> pane;
    Ref<engine::Drawable> leftBlocker; // keep the pointer from boxes that the mask hides
    Ref<engine::Drawable> rightBlocker;
    Ref<engine::DrawableButton> leftArrow;
    Ref<engine::DrawableButton> rightArrow;
    Ref<engine::Drawable> leftArrowIcon;
    Ref<engine::Drawable> rightArrowIcon;
    Ref<engine::ScrollBar> scrollBar; // isn't shown, but takes the input
    Ref<ClickDamageBox> clickDamageBox;
    Dictionary<std::int32_t, Ref<HeroBox>> boxes; // by seat
    Set<HeroBox*> boxesInView;
    Set<HeroDef*> newHeroes;
    std::int32_t itemWidth = 175;
    std::int32_t itemHeight = 232;
    std::int32_t spacing = 5;
    std::int32_t currentWidth = 0;
    std::int32_t currentHeight = 0;
    bool mouseOver = false;
    bool isPressed = false; // what is dragged here from elsewhere doesn't scroll the boxes
    bool allowBaking = true;
    bool eventsHooked = false;
};

}
