#pragma once

#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class HeroRings;

// The marks of a slot's hero: rings and bubbles of effects in a layer below him, his damage in one above. The slot owns
// it, places the layers and tells of changes. Escorts show nothing unless ShowAttackBar says so.
class ActiveHeroUIOverlay : public base::Object
{
public:
    ActiveHeroUIOverlay(ActiveCampaignData&, FormationSlot&);
    void Init(Hero*, Quad gold);
    engine::Drawable& UnderLayer() const { return *underLayer; }
    engine::Drawable& OverLayer() const { return *overLayer; }
    FormationBubbleCircleStack& BubbleStack() { return *bubbles; }
    void UpdateDPS();
    void UpdateHealth();
    void UpdateTempHP() { UpdateHealth(); }
    void UpdateAttackTime();
    void SetDPSMode(DPSDisplayMode);
    void UpdateHeroUpgradeGlow(Quad) { } // upgrades are shown in the bar only
    void DoLevelUpFlare();
    void MoveFlare(Vector2 fromSlot); // to the hero, who may be away to attack
    void ShowAttackBar();
    void HideAttackBar();

private:
    bool ShowsHero() const;
    std::string ReadDamage() const;
    std::string ReadShare() const; // of the party's damage
    void PlaceConsoleReadout();

    ActiveCampaignData& campaign;
    Hero* hero = nullptr;
    std::int32_t heroLevel = 0;
    DPSDisplayMode mode{};
    const Ref<engine::Drawable> underLayer, overLayer;
    const Ref<HeroRings> rings;
    const Ref<FormationBubbleCircleStack> bubbles;
    const Ref<engine::Drawable> frame, ground, shareText; // consoles only
    const Ref<engine::Drawable> damageText;
    const Ref<engine::Drawable> flareBack, flareFront;
};

}
