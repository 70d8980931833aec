/*
 * Switches on another key of the same effect for some seconds once a fixed reduction from this
 * hero has lowered the damage to somebody. The event leads to a search for the reduction's source,
 * then to the buff and its timer; the end of the timer and the removal of the effect both take the
 * buff away.
 */
#include "game/effects/heroes/gaskol/gaskol_danger_sense_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

GaskolDangerSenseHandler::GaskolDangerSenseHandler()
{
    // The description shows time that runs down, so it has to be refreshed with each change of the
    // seconds.
    buffTime.OnSecondsChanged = Bind(this, [this] { effect->FireDescriptionUpdated(); });
}

void GaskolDangerSenseHandler::AddEffect()
{
    listen(campaignEvents->FixedIncomingHeroDamageReduced, Bind<&GaskolDangerSenseHandler::DamageReduced>(this));
}

void GaskolDangerSenseHandler::RemoveEffect()
{
    EndBuff();
}

EffectKeyHandler* GaskolDangerSenseHandler::Buff() const
{
    // Looked up at each use and not kept, so callers must test for null each time.
    return KeyAt("dmg_buff_index"_sym, -1);
}

void GaskolDangerSenseHandler::DamageReduced(
    ActiveCampaignData&, Hero& shielded, IEffectSource*, HeroDamageType, double reduction)
{
    EffectKeyHandler* const buff = Buff();
    if (!buff || reduction <= 0)
        return;
    // Who shielded the hero is read from the reducing keys on him. The first key that comes from
    // this hero is enough: the return keeps further ones from applying the buff again for the same
    // hit.
    for (const EffectKey* const key : shielded.EffectKeys().GetEffectsForOutput(
             "fixed_hero_incoming_damage_mod"_sym, ParentMode::IncludeParents, &controller->ControllerQueryParams()))
        if (OstvarsObjects::GetThisAs<Hero>(key->Source()) == hero) {
            buff->ApplyEffect();
            return StartTimer(buffTime, static_cast<float>(SafeRead::Int(Data(), "buff_duration"_sym, 10)),
                Bind<&GaskolDangerSenseHandler::EndBuff>(this));
        }
}

void GaskolDangerSenseHandler::EndBuff()
{
    if (EffectKeyHandler* const buff = Buff())
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

std::int32_t GaskolDangerSenseHandler::GetBuffDurationRemaining(Hero* of)
{
    const auto* const handler = GetHandler<GaskolDangerSenseHandler>(of);
    return handler ? handler->buffTime.TimeSecondsLeft() : 0;
}

}
