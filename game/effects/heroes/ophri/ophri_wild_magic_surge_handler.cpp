/*
 * Reads the possible surges from the data, and when the right projectile lands picks one by weight
 * and starts all its magics. Start announces a magic, applies its key if that is wanted and sets a
 * timer; End undoes this when the timer runs out or the effect is removed. Running tells a first
 * start from a restart, which renews the time but doesn't apply the key twice.
 */
#include "game/effects/heroes/ophri/ophri_wild_magic_surge_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void OphriWildMagicSurgeHandler::AddEffect()
{
    surges.clear();
    for (const Json& data : Data()["wild_magic_effects"_sym].Items()) {
        Surge& surge = surges.emplace_back();
        surge.weight = SafeRead::Float(data, "probability"_sym);
        for (const Json& one : data["effects"_sym].Items()) {
            const Ref<Magic>& magic = surge.magics.emplace_back(New<Magic>());
            magic->key = SafeRead::Int(one, "index"_sym);
            magic->seconds = SafeRead::Float(one, "duration"_sym);
        }
    }
    listen(campaignEvents->PDGenericProjectileMoveComplete, Bind<&OphriWildMagicSurgeHandler::ProjectileLanded>(this));
}

void OphriWildMagicSurgeHandler::RemoveEffect()
{
    // The list is emptied before the end events go out, while the loop keeps the old magics alive
    // until it is through.
    for (const Surge& surge : std::exchange(surges, {}))
        for (const Ref<Magic>& magic : surge.magics)
            if (magic->running)
                End(*magic);
}

void OphriWildMagicSurgeHandler::ProjectileLanded(ActiveCampaignData&, Symbol name, Vector2 place)
{
    // The event comes for other generic projectiles too, so the name decides.
    if (name != "ophri_fireball"_sym)
        return;
    for (const Ref<Magic>& magic : engine::Utils::WeightedRandomSelector(surges, &Surge::weight, {}).magics)
        Start(*magic, place);
}

void OphriWildMagicSurgeHandler::Start(Magic& magic, Vector2 place)
{
    if (magic.running) {
        campaignEvents->FireOphriWildMagicEffectRestarted(magic.key, place, magic.seconds);
    } else {
        campaignEvents->FireOphriWildMagicEffectStarted(magic.key, place, magic.seconds);
        ApplyKey(magic.key, true);
    }
    // Negative seconds leave running false: no end is announced, and the next surge counts as a
    // new start. The event or the key may also have ended this effect, and then no timer may
    // begin.
    if (magic.seconds < 0 || !Active())
        return;
    magic.running = true;
    // The magic owns the timer, so a strong reference in the callback would make a cycle and
    // neither would be freed.
    StartTimer(magic.timer, magic.seconds, Bind(this, [this, magic = Weak<Magic>(&magic)] { End(*magic); }));
}

void OphriWildMagicSurgeHandler::End(Magic& magic)
{
    magic.running = false;
    campaignEvents->FireOphriWildMagicEffectEnded(magic.key);
    ApplyKey(magic.key, false);
}

void OphriWildMagicSurgeHandler::ApplyKey(std::int32_t index, bool on)
{
    constexpr std::int32_t keyOfGrowth = 9; // this key changes her graphic
    EffectKeyHandler* const key = effect->GetEffectKeyAtIndex(index);
    // Keys without the flag are left alone here; their handlers act on the events.
    if (!key || !SafeRead::Bool(key->EffectData(), "apply_manually"_sym))
        return;
    if (on)
        key->ApplyEffect();
    else
        key->UnapplyEffect(UnapplyReason::MayReturn);
    if (index == keyOfGrowth)
        campaignEvents->FireThingsTransformed(1);
}

}
