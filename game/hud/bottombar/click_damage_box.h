#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class ClickDamageBox : public engine::Drawable
{
public:
    explicit ClickDamageBox(OstvarsGameController* controller);
    engine::DrawableButton& LevelUpButton();
    void LevelUp();
    void FamiliarClick();
    virtual void Init(ActiveCampaignData&, Quad gold);
    virtual void AttachChangeListener(ActiveCampaignData&);
    virtual void SetButtonStatesAndLevelUpText(Quad gold);
    virtual void Layout(std::int32_t width, std::int32_t height);
};

}
