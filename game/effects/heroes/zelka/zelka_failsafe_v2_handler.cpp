/*
 * Switches three other keys of the effect, reached through KeyAt, when the hero is overwhelmed: a
 * stun, a buff and a grant of temporary health. RaiseBarriers begins them and notes in shielded
 * which heroes gained health. TempHPChanged strikes a hero off once the barrier is lost, and
 * CountBarriers passes the number left to the stacks of the buff. The stun ends when she is no
 * longer overwhelmed, but the barriers may last until the area changes or the effect ends.
 */
#include "game/effects/heroes/zelka/zelka_failsafe_v2_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void ZelkaFailsafeV2Handler::AddEffect()
{
    using H = ZelkaFailsafeV2Handler;
    if (!hero)
        return;
    listen(campaignEvents->HeroOverwhelmedChanged, Bind<&H::OverwhelmedChanged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::LowerBarriers>(this));
}

void ZelkaFailsafeV2Handler::RemoveEffect()
{
    LowerBarriers();
    // LowerBarriers leaves the stun alone, so it needs its own end.
    EndKey("stun_index"_sym);
}

void ZelkaFailsafeV2Handler::OverwhelmedChanged(ActiveCampaignData&, Hero& changed, bool overwhelmed)
{
    if (&changed != hero)
        return;
    if (!overwhelmed)
        EndKey("stun_index"_sym);
    else if (!std::exchange(wasUsed, true))
        RaiseBarriers();
}

void ZelkaFailsafeV2Handler::EndKey(Symbol index)
{
    if (EffectKeyHandler* const key = KeyAt(index))
        key->UnapplyEffect(UnapplyReason::MayReturn);
}

void ZelkaFailsafeV2Handler::RaiseBarriers()
{
    for (const Symbol index : {"stun_index"_sym, "buff_index"_sym})
        if (EffectKeyHandler* const key = KeyAt(index))
            key->ApplyEffect();
    EffectKeyHandler* const health = KeyAt("health_index"_sym);
    if (!health)
        return;
    // Each target gets the same amount, taken from her own maximum and not from theirs: 2000 with
    // a multiplier of 0.5 gives 1000.
    barrier = hero->MaxHealth() * SafeRead::Double(Data(), "health_zelka_health_mult"_sym);
    Dictionary<Hero*, double> before;
    // Noted before the health is applied, since only a rise shows who gained from it. A hero who
    // stays at 1500 from another source is not counted as shielded.
    for (Hero* const one : formation->GetHeroes())
        before[one] = one->TemporaryHP();
    health->SetAmount(barrier);
    health->ApplyEffect();
    EffectDef* const look
        = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "overlay_effect_id"_sym));
    for (IEffectOwner* const target : health->GetTargets())
        if (Hero* const one = OstvarsObjects::GetThisAs<Hero>(target);
            one && one->Alive() && one->TemporaryHP() > before.Get(one)) { // others have more from somebody else
            // Listening starts after ApplyEffect, so the change made by the grant itself does not
            // arrive in TempHPChanged.
            whileShielded(one->TempHPChanged, Bind<&ZelkaFailsafeV2Handler::TempHPChanged>(this));
            shielded[one] = Begin(look, *one, {.Source = one});
        }
    CountBarriers();
}

void ZelkaFailsafeV2Handler::LowerBarriers()
{
    wasUsed = false;
    // The listeners go first, or taking the health away could call TempHPChanged and alter
    // shielded halfway through.
    whileShielded.Clear();
    EndKey("buff_index"_sym);
    if (EffectKeyHandler* const health = KeyAt("health_index"_sym))
        health->UnapplyEffect(UnapplyReason::Removed);
    // The hero is held weakly and may be gone; the overlay is ended all the same.
    for (auto& [one, look] : std::exchange(shielded, {})) {
        End(look);
        if (one)
            one->RemoveTempHP(barrier);
    }
    CountBarriers();
}

// Once somebody else has given more, the rest of the barrier is lost.
void ZelkaFailsafeV2Handler::TempHPChanged(Hero& one, double now, double, IEffectSource* source)
{
    // A shielded hero keeps the barrier while some health is left and the change names this effect
    // as its source.
    if (!shielded.Contains(&one) || (now > 0 && source == EffectSource()))
        return;
    if (&one == hero)
        EndKey("stun_index"_sym);
    End(shielded[&one]);
    shielded.Remove(&one);
    CountBarriers();
}

void ZelkaFailsafeV2Handler::CountBarriers()
{
    if (EffectStacks* const buff = StacksAt("buff_index"_sym))
        buff->SetStackCount(static_cast<double>(shielded.Count()));
}

}
