/*
 * Intercepts the hero's death, refills his health and turns him into a spirit until Revive or the
 * removal of the effect ends it. The isSpirit flag pairs entering with leaving, so that keys, form
 * and dead look are each set and undone once. The party's statistic is written by a death and a
 * revival, and read when the effect is added.
 */
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/murrabu/murrabu_soul_gatherer_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t spiritGraphic = 13263, revivalSequence = 7;
constexpr std::int32_t priority = -1; // before all that could revive him

}

void MurrabuSpiritCarriesOnHandler::AddEffect()
{
    // Added to the dispatcher directly and not through listen, so RemoveEffect takes it off by
    // hand.
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&MurrabuSpiritCarriesOnHandler::HeroDies>(this));
    if (StatHandlerInstanced().MurrabuIsSpirit == 1)
        BecomeSpirit();
}

// The saved state stays, so that he is a spirit again when the party comes back.
void MurrabuSpiritCarriesOnHandler::RemoveEffect()
{
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&MurrabuSpiritCarriesOnHandler::HeroDies>(this));
    LeaveSpirit();
}

void MurrabuSpiritCarriesOnHandler::HeroDies(ActiveCampaignData&, Hero& dying)
{
    // A hero who looks dead already isn't rescued again.
    if (&dying != hero || hero->ShouldAppearDead())
        return;
    // Refilled before the spirit's health key is applied, so to the maximum he had without it.
    hero->SetHealth(hero->MaxHealth());
    BecomeSpirit();
    Remember(true);
}

void MurrabuSpiritCarriesOnHandler::BecomeSpirit()
{
    // A second call does nothing, so the keys aren't applied twice. Without a hero the flag stays
    // false.
    if (!hero || std::exchange(isSpirit, true))
        return;
    for (const Symbol name : {"health_add"_sym, "overwhelm_start_increase"_sym})
        if (EffectKeyHandler* const key = effect->GetEffectKeyByKey(name))
            key->ApplyEffect();
    TakeForm("spirit_graphic_id"_sym, spiritGraphic);
    hero->AppearDead();
}

void MurrabuSpiritCarriesOnHandler::LeaveSpirit()
{
    if (!std::exchange(isSpirit, false))
        return;
    for (const Symbol name : {"health_add"_sym, "overwhelm_start_increase"_sym})
        if (EffectKeyHandler* const key = effect->GetEffectKeyByKey(name))
            key->UnapplyEffect(UnapplyReason::MayReturn);
    LeaveForm();
    hero->CancelAppearDead();
}

void MurrabuSpiritCarriesOnHandler::Revive()
{
    // Runs at once or after the animation. He may have left the form in the meantime, as when the
    // effect is removed; then no souls are lost and the saved state stays.
    const auto live = [this] {
        if (!isSpirit)
            return;
        // Must come first, because LeaveSpirit lowers the maximum of his souls.
        if (auto* const souls = GetHandler<MurrabuSoulGathererHandler>(hero))
            souls->HeroRevives();
        LeaveSpirit();
        Remember(false);
    };
    // During an attack he changes at once, without the revival sequence.
    if (hero->Attacking())
        live();
    else
        PlayAnimation(revivalSequence, Bind(this, [this] { return isSpirit; }), Bind(this, live));
}

void MurrabuSpiritCarriesOnHandler::Remember(bool spirit)
{
    if (StatHandlerInstanced().MurrabuIsSpirit != static_cast<std::int32_t>(spirit))
        StatHandlerInstanced().SetStatValue("MurrabuIsSpirit"_sym, spirit);
}

bool MurrabuSpiritCarriesOnHandler::IsInSpiritForm(Hero* of)
{
    // Needs both the look and the ability: a hero who merely looks dead is no spirit, and neither
    // is one who has the ability but looks alive.
    return of && of->ShouldAppearDead() && GetHandler<MurrabuSpiritCarriesOnHandler>(of);
}

std::optional<Quad> MurrabuSpiritCarriesOnHandler::GetBonusSpiritHealth(Hero* of)
{
    const auto* const handler = GetHandler<MurrabuSpiritCarriesOnHandler>(of);
    if (!handler)
        return {};
    const EffectKeyHandler* const bonus = handler->effect->GetEffectKeyByKey("health_add"_sym);
    // Zero means that the ability is there but has no such key; the empty result above means that
    // the ability is missing.
    return bonus ? bonus->GetSampleEffectAmount() : Quad::Zero;
}

}
