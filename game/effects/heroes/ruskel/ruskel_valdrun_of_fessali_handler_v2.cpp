/*
 * Marks the slots that the blessing reaches and counts the areas that a fully blessed formation
 * completes. MarkSlots keeps the overlays in step with the targets of the effect's key: it runs at
 * the start, when a hero changes slots and after the purchase of an upgrade listed in the data.
 * Completed areas come in by two events, one of them for offline progress, and both lead to
 * CountArea, with lastOfflineArea keeping the same area from counting twice.
 */
#include "game/effects/heroes/ruskel/ruskel_valdrun_of_fessali_handler_v2.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

void RuskelValdrunOfFessaliHandlerV2::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    mark.GraphicID = SafeRead::Int(Data(), "underlay_graphic_id"_sym);
    mark.Scale = {0.69f, 0.78f};
    mark.SortBottom = true;
    mark.Location = SlotOverlayLocation::Slot;
}

void RuskelValdrunOfFessaliHandlerV2::AddEffect()
{
    using H = RuskelValdrunOfFessaliHandlerV2;
    listen(campaignEvents->HeroSlotChanged, Bind<&H::MarkSlots>(this));
    listen(campaignEvents->UpgradePurchased, Bind<&H::UpgradePurchased>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->AreaCompletedOffline, Bind<&H::AreaCompletedOffline>(this));
    MarkSlots();
}

// MarkSlots calls this as well, to clear the old marks, so it must stay harmless while the effect
// goes on. Emptying marked makes a second call do nothing.
void RuskelValdrunOfFessaliHandlerV2::RemoveEffect()
{
    for (FormationSlot* const slot : std::exchange(marked, {}))
        slot->RemoveOverlay(mark);
}

void RuskelValdrunOfFessaliHandlerV2::MarkSlots()
{
    // Old marks go first, while marked still lists them; otherwise slots that are no longer
    // targets would keep theirs. Retargeting must come before the cached targets are read.
    RemoveEffect();
    effect->BaseEffectKey().RetargetEffects();
    marked = effect->BaseEffectKey().GetAllCachedSlotTargets();
    for (FormationSlot* const slot : marked)
        slot->AddOverlay(mark);
}

void RuskelValdrunOfFessaliHandlerV2::UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade)
{
    if (SafeRead::Lists(Data(), "update_when_purchased_upg_ids"_sym, upgrade.ID))
        MarkSlots();
}

// The blessing is recognized by the ID of this effect, either among the hero's active formation
// abilities or as the parent effect of a key on him or his parents.
bool RuskelValdrunOfFessaliHandlerV2::IsBlessed(Hero* one) const
{
    const std::int32_t id = effect->Def().ID;
    return std::ranges::any_of(
               one->ActiveFormationAbilities(), [id](const Effect* ability) { return ability->Def().ID == id; })
        || one->EffectKeys().FindEffectKey(
            ParentMode::IncludeParents, [id](const EffectKey& key) { return key.ParentEffect().Def().ID == id; });
}

// The end of a catch-up reports its last area here, whether or not AreaCompletedOffline has reported it.
void RuskelValdrunOfFessaliHandlerV2::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    // If areas 51 and 52 came offline and 52 is reported again here, it is skipped. If the offline
    // reports stopped at 51, then 52 counts. The field goes back to 0 either way, so that 53
    // counts next.
    if (std::exchange(lastOfflineArea, 0) != area.Level())
        CountArea();
}

void RuskelValdrunOfFessaliHandlerV2::AreaCompletedOffline(ActiveCampaignData&, AreaLevel& area)
{
    lastOfflineArea = area.Level();
    CountArea();
}

void RuskelValdrunOfFessaliHandlerV2::CountArea()
{
    // The formation is checked first, since all_of would also be true without any heroes.
    if (formation->IsFullHeroesOnly()
        && std::ranges::all_of(formation->GetHeroes(), [this](Hero* one) { return IsBlessed(one); }))
        StatHandlerInstanced().CountForAccount("RuskelArmyOfFessali"_sym);
}

}
