#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

class HeroBox : public engine::Drawable
{
public:
    explicit HeroBox(OstvarsGameController* controller);
    Hero* GetHero() const;
    engine::DrawableButton& LevelUpButton();
    engine::DrawableButton& UpgradeButton();
    void AttachChangeListener(ActiveCampaignData&);
    void Hide();
    void LevelUp();
    void FamiliarClick(); // what a familiar on the box does
    virtual void Init(OstvarsGameController* controller, Hero&, Quad gold);
    virtual void UpdateHero(Hero*, Quad gold);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void Update(float elapsed);
};

}
