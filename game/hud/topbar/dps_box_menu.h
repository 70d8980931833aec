#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class DPSBoxMenu : public engine::Drawable
{
public:
    engine::DrawableButton& ShopButton();
    engine::DrawableButton& ChestOpenButton();
    engine::DrawableButton& PatronButton();
    engine::DrawableButton& TrialsButton();
    engine::DrawableButton& SubMenuButton();
    // An empty text is the button's own, −1: until hidden.
    void ShowToolTip(engine::DrawableButton&, std::string_view, float showTime = -1, bool hideInstant = true);
    void HideToolTip(bool instant);
    void ShowQuestClaimAvailable();
    void UpdateObjective(AdventureDef*);
};

}
