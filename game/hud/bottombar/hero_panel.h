#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/hud/bottombar/bottom_bar_panel.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class HeroPanel : public BottomBarPanel
{
public:
    HeroBox* GetHeroBoxItem(std::int32_t seatID) const; // ready to use, in view or not; none for an empty seat
    HeroBox* GetHeroBox(std::int32_t heroID) const;
    HeroBox* GetSeatBox(std::int32_t seatID) const; // in view only, else none
    engine::DrawableButton* GetLevelUpButton(std::int32_t heroID) const;
    engine::DrawableButton* GetUpgradeButton(std::int32_t heroID) const;
    engine::UniformScaledGraphic* GetHeroPortrait(std::int32_t heroID) const;
    engine::UniformScaledGraphic* GetSeatPortrait(std::int32_t seatID) const;
    void ScrollToItemIndex(std::int32_t, bool force = false);
    void DisableScrollPane();
    void EnableScrollPane();
    void StopDragging();
    void RefreshHeroPortraits();
    engine::Drawable& PanelMask() const;
    ClickDamageBox& GetClickDamageBox();
    bool ShowStarForHero(HeroDef&);
    bool ShowNewStarSetEmpty() const;
    Callback<void()> StarPanelCallback;
};

}
