#pragma once

#include "game/battle/heroes/forward.h"
#include "game/hud/bottombar/bottom_bar_panel.h"

namespace game
{

class ConsoleHeroInfoDamageBoxItem;
class DisplayHeroBox;
class HeroControlsPanel;

// One hero over the whole bottom bar: his box, what the gamepad does with him, and his attack.
// Nothing in the game makes one yet.
class ConsoleHeroPanel : public BottomBarPanel
{
public:
    explicit ConsoleHeroPanel(OstvarsGameController* controller);
    void SetHero(Hero& to, bool isDragged);
    DisplayHeroBox& GetDisplayHeroBox() const { return *heroBox; }
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;
    void DPSChanged();

private:
    const Ref<DisplayHeroBox> heroBox;
    const Ref<HeroControlsPanel> controls;
    const Ref<ConsoleHeroInfoDamageBoxItem> attack;
    Hero* hero = nullptr;
};

}
