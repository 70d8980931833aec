#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// There on consoles too.
class UltimatesBar : public engine::Drawable
{
public:
    UltimatesBarItem* GetHeroUltimate(std::int32_t heroID) const;
    UltimatesBarItem* GetRandomAvailableUltimate() const;
    void HeroUltimateAttackChanged(ActiveCampaignData&, Hero&, AttackDef*);
    std::int32_t CountUltimateItems() const;
    const Dictionary<std::int32_t, Ref<FamiliarSlot>>& SpecificSlots() const; // by seat
    std::int32_t UltDPSWidth() const;
    float BackgroundWidth() const;
    float GetMaxBackgroundWidth(std::int32_t items) const;
    static std::string UltDPSDesc();
    void Init(Hero* only = nullptr);
    void Update(float);
    void AdventureReset(); // the HUD's
};

}
