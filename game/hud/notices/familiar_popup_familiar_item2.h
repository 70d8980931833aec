#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A familiar in the panel of all familiars: what it does, and whether it is somewhere else or still to be bought. The
// player drags it out; a click takes it from its place, or buys it.
class FamiliarPopupFamiliarItem2 : public engine::Drawable
{
public:
    FamiliarPopupFamiliarItem2(FamiliarPopup2&, FamiliarDef&, float size);
    FamiliarDef& Def() const { return *def; }
    void HideToolTip();

private:
    void Show();
    void ShowSkin();
    bool IsElsewhere() const; // works for another party
    void ShowToolTip();

    void Pressed();
    void Released();
    void PointerMoved();
    void Clicked();
    void TakeFromItsPlace();
    void AskToRecall();

    void ShowSkinPanel();
    void SwapEntered() { ScaleSwapIcon(0.9f); }
    void SwapLeft() { ScaleSwapIcon(0.8f); }
    void ScaleSwapIcon(float to);

    FamiliarPopup2& popup;
    Ref<FamiliarDef> def;
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> familiar;
    Ref<engine::UniformScaledGraphic> task;
    Ref<engine::UniformScaledGraphic> otherParty;
    Ref<engine::Drawable> lock;
    Ref<engine::Drawable> clickRegion;
    Ref<engine::Drawable> swapIcon; // opens the choice of skins
    Ref<ColoredGameToolTip> toolTip; // made with the first one
    engine::SimpleTween swapTween;
    bool pressed = false;
};

}
