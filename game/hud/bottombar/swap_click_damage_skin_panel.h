#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Lets the player choose another look for his clicks. A press beside it closes it.
class SwapClickDamageSkinPanel : public engine::Drawable
{
public:
    SwapClickDamageSkinPanel();
    // All but the active one.
    void UpdateSkins(OstvarsGameController& controller, std::span<const Ref<ClickSkinDef>> skins);
    void PositionBlocker(); // after the panel was placed
    void Hide() { RemoveFromParent(); }
    engine::Drawable& Background() const { return *background; }

private:
    void Layout();
    void SwapButtonPressed(ClickSkinDef&);

    OstvarsGameController* controller = nullptr;
    Ref<engine::Drawable> closeWindowOutOfBounds;
    Ref<engine::Drawable> background;
    Ref<FlairContainer> flair;
    std::vector<Ref<ClickDamageSkinItem>> items;
};

}
