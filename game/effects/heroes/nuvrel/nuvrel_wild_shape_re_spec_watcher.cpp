/*
 * Fires one transformation event when this hero respecializes and the upgrades held before include
 * the configured wild shape.
 */
#include "game/effects/heroes/nuvrel/nuvrel_wild_shape_re_spec_watcher.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/heroes/upgrade_def.h"

namespace game
{

void NuvrelWildShapeReSpecWatcher::AddEffect()
{
    listen(campaignEvents->ReSpecBuffUsed, Bind<&NuvrelWildShapeReSpecWatcher::ReSpecialized>(this));
}

void NuvrelWildShapeReSpecWatcher::ReSpecialized(
    ActiveCampaignData&, Hero& changed, const std::vector<UpgradeDef*>& before)
{
    const std::int32_t wildShape = SafeRead::Int(Data(), "wild_shape_upg_id"_sym);
    // The event also reports other heroes, who are left out here. The upgrades are compared by ID,
    // since the data names the wild shape by its number.
    if (&changed == hero && std::ranges::find(before, wildShape, &UpgradeDef::ID) != before.end())
        campaignEvents->FireThingsTransformed(1);
}

}
