/*
 * Applies the effect's "buff_upgrade" key while the hero is in Darklord form without her partner
 * in the formation, and unapplies it otherwise. Transformations and slot changes lead to
 * UpdateBuff, which works out the state anew, and SetBuff acts only when it differs from the last
 * one. The static methods put the same conditions into words.
 */
#include "game/effects/heroes/drusemara/drusemara_dispose_of_the_fool_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/drusemara/drusemara_search_for_the_crown_handler.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

using Crown = DrusemaraSearchForTheCrownHandler;

void DrusemaraDisposeOfTheFoolHandler::AddEffect()
{
    using H = DrusemaraDisposeOfTheFoolHandler;
    if (!hero)
        return;
    listen(Crown::OnTransform(), Bind<&H::Transformed>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::UpdateBuff>(this));
    UpdateBuff();
}

void DrusemaraDisposeOfTheFoolHandler::RemoveEffect()
{
    SetBuff(false);
}

void DrusemaraDisposeOfTheFoolHandler::Transformed(DrusemaraSearchForTheCrownHandler& crown)
{
    // OnTransform is one event for all parties, so transformations of other heroes arrive here as
    // well.
    if (crown.GetHero() == hero)
        UpdateBuff();
}

void DrusemaraDisposeOfTheFoolHandler::UpdateBuff()
{
    SetBuff(Crown::IsInDarklordForm(hero) && !Crown::IsPartnerInFormation(*hero));
    effect->FireDescriptionUpdated();
}

void DrusemaraDisposeOfTheFoolHandler::SetBuff(bool on)
{
    EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    // A missing key returns before the exchange, so isOn changes only together with a key that is
    // applied or unapplied.
    if (!buff || std::exchange(isOn, on) == on)
        return;
    if (on)
        buff->ApplyEffect();
    else
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

// --- Texts

std::string DrusemaraDisposeOfTheFoolHandler::Describe(Hero* of, bool state)
{
    // Empty text means that the hero has no such handler, which differs from "No".
    if (!GetHandler<DrusemaraDisposeOfTheFoolHandler>(of))
        return "";
    return state ? Text("YES_TEXT"_sym, "Yes") : Text("NO_TEXT"_sym, "No");
}

std::string DrusemaraDisposeOfTheFoolHandler::GetBuffEnabledState(Hero* of)
{
    const auto* const handler = GetHandler<DrusemaraDisposeOfTheFoolHandler>(of);
    return Describe(of, handler && handler->isOn);
}

std::string DrusemaraDisposeOfTheFoolHandler::GetDarklordFormState(Hero* of)
{
    return Describe(of, Crown::IsInDarklordForm(of));
}

std::string DrusemaraDisposeOfTheFoolHandler::GetInnerCircleInFormationState(Hero* of)
{
    return Describe(of, of && Crown::IsPartnerInFormation(*of));
}

}
