/*
 * Listens to the start and restart of every wild magic effect, whatever its index, and rolls a
 * chance for each. If it succeeds and no fireball is in the air, a projectile goes from the
 * surge's place to a random ally and damages it on landing. The flag flies spans the time from the
 * shot to its landing.
 */
#include "game/effects/heroes/ophri/ophri_friendly_fire_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

void OphriFriendlyFireHandler::AddEffect()
{
    flies = false;
    listen(campaignEvents->OphriWildMagicEffectStarted, Bind<&OphriFriendlyFireHandler::MagicStarted>(this));
    listen(campaignEvents->OphriWildMagicEffectRestarted, Bind<&OphriFriendlyFireHandler::MagicStarted>(this));
}

FormationSlot* OphriFriendlyFireHandler::ChooseVictim() const
{
    // The targets of this effect are exempt. What remains are slots with a living hero; if there
    // are none, the result is null and no fireball is shot.
    const std::vector<IEffectOwner*> spared = EffectTargets();
    std::vector<FormationSlot*> slots;
    for (FormationSlot* const slot : formation->Slots())
        if (slot->GetHero() && slot->GetHero()->Alive()
            && std::ranges::find(spared, slot, &OstvarsObjects::GetThisAs<FormationSlot>) == spared.end())
            slots.push_back(slot);
    return engine::Utils::GetRandom(slots).value_or(nullptr);
}

void OphriFriendlyFireHandler::MagicStarted(ActiveCampaignData&, std::int32_t, Vector2 place)
{
    // A surge of several effects sends several events, each with its own roll, until one of them
    // launches a fireball.
    if (flies || engine::Utils::RandomDouble() * 100 > SafeRead::Double(Data(), "chance"_sym))
        return;
    FormationSlot* const victim = ChooseVictim();
    if (!victim)
        return;
    // The amount is a percentage of the victim's maximum health: 10 with 500 health makes 50. It
    // is fixed at launch, so a change of health during the flight doesn't matter.
    const Quad damage = Quad::Round(effectKey->GetDefaultComputedAmount() / 100 * Quad(victim->GetHero()->MaxHealth()));
    // This must precede the shot. Were the projectile to complete within the call, setting the
    // flag afterwards would leave it on and block all later fireballs.
    flies = true;
    const auto landed = [this, damage](Target* struck, Projectile& fireball) {
        flies = false;
        struck->Damage(damage, 1, fireball.Source(), &fireball, true);
    };
    ProjectileManager::Instance().FireProjectile(*controller, "pd_generic_projectile"_sym, place,
        controller->GameScreen().CharacterLayer(), *New<CharacterTarget>(victim->HeroGraphic()),
        {.Source = EffectSource(), .Details = Data()["projectile_details"_sym], .OnComplete = Bind(this, landed)});
}

}
