#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The small button on a box that lets the player choose another hero for the seat, or another look for his clicks.
class SwapHeroIcon : public engine::Drawable
{
public:
    SwapHeroIcon();
    void Init(OstvarsGameController&, Hero&, engine::Drawable& parent); // in the tree only if there is a choice
    void Init(OstvarsGameController&); // for clicks
    void Layout(float scale);
    void ClosePanels(); // when its box goes: the party may be going

private:
    void MouseEntered() { Hover(1.2f, 0.15f); }
    void MouseLeft() { Hover(1, 0); }
    void Hover(float scale, float glowAlpha);
    void ShowScale(float scale);
    void MouseClicked();
    void Place(engine::Drawable& panel, const engine::Drawable& background) const;

    Ref<engine::Drawable> clickRegion;
    Ref<engine::Drawable> icon;
    Ref<engine::Drawable> glow;
    engine::SimpleTween scaleTween;
    engine::SimpleTween glowTween;
    Ref<HeroDialogSwapSeatPanel2> swapPanel; // both panels are made for the first click
    Ref<SwapClickDamageSkinPanel> clickSwapPanel;
    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
};

}
