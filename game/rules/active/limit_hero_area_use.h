#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Each hero may take part in so many areas only. An effect on it shows how many are left.
class LimitHeroAreaUse : public base::Object, public IActiveGameChange
{
public:
    explicit LimitHeroAreaUse(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void AreaChanged();
    void AreaCompleted();
    void AreasCompleted(ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t total);
    void CountAreas(std::int32_t);
    void CheckLimit(Hero&);
    void ShowAreasLeft(Hero&);

    BlockedSlotInfo blockInfo;
    const std::int32_t maxAreas;
    Dictionary<std::int32_t, std::int32_t> uses; // areas by hero id, saved with the party
    Dictionary<std::int32_t, Ref<Effect>> counters; // by hero id
    Set<std::int32_t> usedHeroIDs; // heroes that have left the formation during this area
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
