/*
 * Puts an overlay on living monsters when one of the listed attacks tries to hit them, and keeps
 * weak references to those that have it. Each frame, except in headless games, the overlay's
 * sequence is chosen by whether a listed attack is still a source of the monster's damage over
 * time. The overlay stays when that damage ends; it goes when the monster is deactivated or the
 * effect is removed.
 */
#include "game/effects/heroes/hobbelgrund/hobbelgrunds_spikey_overlay.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/heroes/attack_def.h"

namespace game
{

void HobbelgrundsSpikeyOverlay::AddEffect()
{
    using H = HobbelgrundsSpikeyOverlay;
    attacks = SafeRead::ListInt(Data(), "attack_ids"_sym);
    look.GraphicID = SafeRead::Int(Data(), "overlay_id"_sym);
    look.OffsetX = SafeRead::Double(Data(), "x_offset"_sym);
    look.OffsetY = SafeRead::Double(Data(), "y_offset"_sym);
    listen(campaignEvents->AttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void HobbelgrundsSpikeyOverlay::RemoveEffect()
{
    // The exchange empties the member first and the loop runs over the old set, so a change of
    // spiked during these calls can't disturb it.
    for (const Weak<Monster>& monster : std::exchange(spiked, {}))
        if (monster)
            monster->RemoveOverlay(look, false);
}

bool HobbelgrundsSpikeyOverlay::IsMeant(std::int32_t attack) const
{
    return engine::Utils::Contains(attacks, attack);
}

void HobbelgrundsSpikeyOverlay::MonsterHit(ActiveCampaignData&, Hero&, Monster& monster, HeroAttackInstance& attack)
{
    // Add comes last, so a monster is recorded only if all other conditions hold, and its false
    // result for a recorded one prevents a second overlay. The attacking hero isn't tested; the
    // attack's id alone decides.
    if (attack.GetAttackDef() && IsMeant(attack.GetAttackDef()->ID) && monster.IsAlive() && spiked.Add(&monster))
        monster.AddOverlay(look);
}

void HobbelgrundsSpikeyOverlay::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    if (spiked.Remove(&monster))
        monster.RemoveOverlay(look, false);
}

void HobbelgrundsSpikeyOverlay::Update()
{
    if (gameInstance->IsHeadless())
        return;
    for (const Weak<Monster>& monster : spiked) {
        Overlay* const spikes = monster ? monster->GetOverlay(look, false) : nullptr;
        if (!spikes)
            continue;
        Set<std::int32_t> sources;
        monster->GetDoTAttackSources(sources);
        // With 5 and 7 as listed attacks, the sources 3 and 7 give sequence 0, and 3 alone gives
        // sequence 1.
        const bool hurts = std::ranges::any_of(sources, [this](std::int32_t attack) { return IsMeant(attack); });
        spikes->Graphic().SetSequence(hurts ? 0 : 1);
    }
}

}
