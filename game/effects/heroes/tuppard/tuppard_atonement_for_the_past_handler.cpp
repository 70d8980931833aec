/*
 * Keeps a score of the other heroes' alignment tags and grants a timed buff when a certain attack
 * starts. Changes of the formation or of the neutral keys lead to Recount, which stores the score
 * and raises the static event; GetAtonementPoints reads the stored value. The buff is an effect
 * key of the same effect, switched on by AttackStarted and off by its timer or by RemoveEffect. A
 * reset of the adventure writes records to the account.
 */
#include "game/effects/heroes/tuppard/tuppard_atonement_for_the_past_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t meatGrinder = 526; // Devrinna's attack

}

std::int32_t TuppardAtonementForThePastHandler::GetAtonementPoints(Hero* hero)
{
    const auto* const ability = GetHandler<TuppardAtonementForThePastHandler>(hero);
    return ability ? ability->points : 0;
}

void TuppardAtonementForThePastHandler::AddEffect()
{
    using H = TuppardAtonementForThePastHandler;
    Recount();
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::Recount>(this));
    listen(campaignEvents->HeroUnbenched, Bind<&H::Recount>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::Recount>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    if (hero) {
        // These two keys decide what "lcneutral" heroes are worth, so the score can change without
        // anybody moving.
        listen(hero->EffectKeys(), "tuppard_lcneutral_add"_sym, Bind<&H::Recount>(this));
        listen(hero->EffectKeys(), "tuppard_lcneutral_sub"_sym, Bind<&H::Recount>(this));
    }
}

void TuppardAtonementForThePastHandler::RemoveEffect()
{
    // The buff may still be running when the ability ends, and its timer hasn't taken it off yet.
    TakeBuffOff();
    Recount();
}

std::int32_t TuppardAtonementForThePastHandler::Count() const
{
    if (!hero || !hero->Slot())
        return 0;
    // If both keys are present, the adding one wins.
    const std::int32_t neutral = hero->CheckHasEffect("tuppard_lcneutral_add"_sym, true) ? 1
        : hero->CheckHasEffect("tuppard_lcneutral_sub"_sym, true)                        ? -1
                                                                                         : 0;
    std::int32_t sum = 0;
    for (const Hero* const other : formation->GetHeroes())
        if (other != hero)
            sum += other->HasTag("lawful"_sym) - other->HasTag("chaotic"_sym)
                + neutral * other->HasTag("lcneutral"_sym);
    return sum;
}

void TuppardAtonementForThePastHandler::Recount()
{
    points = Count();
    // Raised after the score is stored, and also when it hasn't changed.
    AtonementPointsChanged()(*activeCampaign, points);
}

void TuppardAtonementForThePastHandler::AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    // Another such attack during the buff neither stacks nor prolongs it.
    if (!buff || buffTimer.Active() || !attack.GetAttackDef() || attack.GetAttackDef()->ID != meatGrinder)
        return;
    buff->ApplyEffect();
    StartTimer(buffTimer, SafeRead::Float(Data(), "meatgrinder_buff_duration"_sym, 5),
        Bind<&TuppardAtonementForThePastHandler::TakeBuffOff>(this));
}

void TuppardAtonementForThePastHandler::TakeBuffOff()
{
    if (EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym))
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

// The account remembers the best of both kinds.
void TuppardAtonementForThePastHandler::AdventureReset()
{
    Recount();
    UserStatHandler& stats = StatHandler();
    // The negative record is kept as a positive size: a score of -4 is compared and stored as 4.
    if (-points > stats.TuppardToAtoneOrNotToAtonehNegativePoints())
        stats.SetTuppardToAtoneOrNotToAtonehNegativePoints(-points);
    if (points > stats.TuppardToAtoneOrNotToAtonehPositivePoints())
        stats.SetTuppardToAtoneOrNotToAtonehPositivePoints(points);
    stats.StatChanged("TuppardToAtoneOrNotToAtonePacked"_sym);
    stats.StatChanged("TuppardToAtoneOrNotToAtonePointsOver9"_sym);
}

}
