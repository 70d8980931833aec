#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/card_panel.h"
#include "game/hud/bottombar/forward.h"

namespace game
{

// Lets the player choose another look for his clicks.
class SwapClickDamageSkinPanel : public CardPanel
{
public:
    SwapClickDamageSkinPanel();
    // All but the active one.
    void UpdateSkins(OstvarsGameController& controller, std::span<const Ref<ClickSkinDef>> skins);

private:
    using List = engine::ScrollWindow<ClickSkinDef*, ClickDamageSkinItem>;

    explicit SwapClickDamageSkinPanel(List& list);
    void FillCard(ClickDamageSkinItem& card, ClickSkinDef* const& skin);
    void SwapButtonPressed(ClickSkinDef&);

    List& list; // the base owns it
    OstvarsGameController* controller = nullptr;
};

}
