/*
 * Keeps a kill count in two places at once: as stacks on the effect's key at index 1, and as an
 * account stat. AddEffect loads the stat into the stacks. From then on kills and resets touch only
 * the stacks, and their update event carries the new number to the account through Remember.
 */
#include "game/effects/heroes/vassilora/vassilora_threat_tracking_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

EffectStacks* VassiloraThreatTrackingHandler::Threats() const
{
    const EffectKeyHandler* const counted = effect->GetEffectKeyAtIndex(1);
    return counted ? counted->Stacks() : nullptr;
}

void VassiloraThreatTrackingHandler::AddEffect()
{
    using H = VassiloraThreatTrackingHandler;
    EffectStacks* const threats = Threats();
    if (!threats)
        return;
    // Filled before Remember listens, so that loading the saved number does not write it back.
    threats->SetStackCount(
        double(StacksDataBinderHandler::GetAccountStat(*gameInstance, "VassiloraThreatTracking"_sym)));
    listen(threats->OnStacksUpdated, Bind<&H::Remember>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::Forget>(this));
}

void VassiloraThreatTrackingHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    // Kills made while the hero is benched or dead add nothing.
    if (hero && hero->Slot() && hero->Alive()
        && monster.Def().ParseTagExpression(SafeRead::GetString(Data(), "tag"_sym), false))
        Threats()->AddStackCount(1);
}

void VassiloraThreatTrackingHandler::Remember()
{
    // Without this test, stacks that drop when the effect ends would overwrite the saved number.
    if (Threats()->Active()) // else cleared with the effect
        StacksDataBinderHandler::SetAccountStat(*gameInstance, "VassiloraThreatTracking"_sym, Threats()->StackCount());
}

void VassiloraThreatTrackingHandler::Forget()
{
    Threats()->SetStackCount(0);
}

}
