#pragma once

#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The slot owns it.
class ActiveHeroUIOverlay : public base::Object
{
public:
    ActiveHeroUIOverlay(ActiveCampaignData&, FormationSlot&);
    void Init(Hero*, Quad gold);
    engine::Drawable& UnderLayer() const;
    engine::Drawable& OverLayer() const;
    FormationBubbleCircleStack& BubbleStack();
    void UpdateDPS();
    void UpdateHealth();
    void UpdateTempHP();
    void UpdateAttackTime();
    void SetDPSMode(DPSDisplayMode);
    void UpdateHeroUpgradeGlow(Quad gold);
    void DoLevelUpFlare();
    void ShowAttackBar();
    void HideAttackBar();
};

}
