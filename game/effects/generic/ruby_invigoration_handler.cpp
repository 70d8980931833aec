/*
 * Counts charges between zero and a limit from the data, and keeps a crit chance key of the same
 * effect applied while there are any. Attacks of monsters with critical hits raise the count,
 * landed attacks of its own hero with critical hits lower it. Both ways meet in ChangeCharges,
 * which alone switches the key on and off during play.
 */
#include "game/effects/generic/ruby_invigoration_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/crit_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

void RubyInvigorationHandler::AddEffect()
{
    charges = 0;
    listen(campaignEvents->HeroAttacked, Bind<&RubyInvigorationHandler::HeroAttacked>(this));
    if (hero)
        listen(hero->OnAttackLanded, Bind<&RubyInvigorationHandler::AttackLanded>(this));
}

void RubyInvigorationHandler::RemoveEffect()
{
    charges = 0;
    if (EffectKeyHandler* const buff = Buff())
        buff->UnapplyEffect(UnapplyReason::Removed);
}

// Looked up at each use; the effect may lack such a key, so callers test the result.
EffectKeyHandler* RubyInvigorationHandler::Buff() const
{
    return effect->GetEffectKeyByKey("buff_base_crit_chance_mult"_sym);
}

void RubyInvigorationHandler::HeroAttacked(ActiveCampaignData&, Hero&, Monster&, AttackDef&, const CritInstance& crit)
{
    // One attack gives one charge, however many critical hits it has.
    if (crit.CritHitCount > 0)
        ChangeCharges(1);
}

void RubyInvigorationHandler::AttackLanded(HeroAttackInstance& attack)
{
    if (attack.HasAnyCrits())
        ChangeCharges(-1);
}

void RubyInvigorationHandler::ChangeCharges(std::int32_t by)
{
    // A negative limit is raised to zero, since std::clamp needs its lower bound not to exceed the
    // upper one. At the limit another charge changes nothing and the method returns early.
    const std::int32_t most = std::max(0, SafeRead::Int(Data(), "max_charges"_sym, 5));
    const std::int32_t now = std::clamp(charges + by, 0, most);
    if (std::exchange(charges, now) == now)
        return;
    // Only the step between none and some matters: 0 to 1 applies the key, 1 to 2 leaves it alone,
    // 1 to 0 takes it off in a way that lets it return.
    if (EffectKeyHandler* const buff = Buff(); buff && buff->IsApplied() != (now > 0)) {
        if (now > 0)
            buff->ApplyEffect();
        else
            buff->UnapplyEffect(UnapplyReason::MayReturn);
    }
    effect->FireDescriptionUpdated();
}

std::string RubyInvigorationHandler::GetDescription(Hero* of)
{
    const auto* const handler = GetHandler<RubyInvigorationHandler>(of);
    return handler ? Text("ruby_invigoration_charges"_sym, "Ruby Invigoration Charges: $numCharges",
                         {{"$numCharges", handler->charges}})
                   : std::string();
}

}
