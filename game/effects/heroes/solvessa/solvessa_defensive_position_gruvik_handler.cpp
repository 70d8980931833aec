/*
 * Gives another key of the effect one of two amounts, depending on whether a certain hero has a
 * slot in the formation. Update chooses at the start and on slot changes, and Strengthen writes
 * the amount to the key and to the texts.
 */
#include "game/effects/heroes/solvessa/solvessa_defensive_position_gruvik_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void SolvessaDefensivePositionGruvikHandler::AddEffect()
{
    Update();
    listen(campaignEvents->HeroSlotChanged, Bind<&SolvessaDefensivePositionGruvikHandler::Update>(this));
}

void SolvessaDefensivePositionGruvikHandler::RemoveEffect()
{
    // Puts back the base amount whoever is in the formation, so that neither the key nor the def's
    // text keeps the higher one.
    Strengthen(SafeRead::Int(Data(), "base_amount"_sym, 20));
}

void SolvessaDefensivePositionGruvikHandler::Update()
{
    const bool isThere = formation->GetSlotByHeroID(SafeRead::Int(Data(), "gruvik_hero_id"_sym, 7));
    Strengthen(
        isThere ? SafeRead::Int(Data(), "override_amount"_sym, 44) : SafeRead::Int(Data(), "base_amount"_sym, 20));
}

void SolvessaDefensivePositionGruvikHandler::Strengthen(std::int32_t amount)
{
    // If the data points to no key, the texts stay as they are too.
    EffectKeyHandler* const buff = effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), "index"_sym));
    if (!buff)
        return;
    buff->SetAmount(amount);
    effect->CustomDescriptionData().Set("amount"_sym, amount);
    effect->Def().DescriptionData.Set("amount"_sym, amount); // for the upgrade's text
    effect->FireDescriptionUpdated();
}

}
