/*
 * Keeps a party's chosen patron and turns the account's patron perks into effects on the party's
 * campaign. ReadData and SetActivePatron make the choice, which decides whether a local perk
 * applies. ApplyPerk and RemovePerk share activeEffects, where each perk level finds the effect
 * made from it.
 */
#include "game/user/party/user_instance_patron_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/level_effect.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

void UserInstancePatronHandler::ReadData(const Json& details)
{
    // An answer that doesn't mention the patron leaves the present choice alone.
    if (!details.Has("current_patron_id"_sym))
        return;
    PatronDef* const patron
        = ParentUser().PatronHandler().GetPatronByID(SafeRead::Int(details, "current_patron_id"_sym));
    // An ID that finds no patron clears the choice, while a patron who is still locked leaves the
    // former one in place.
    if (!patron || patron->Unlocked())
        activePatron = patron;
}

void UserInstancePatronHandler::ResetData(bool)
{
    activePatron = nullptr;
}

PatronDef* UserInstancePatronHandler::ActivePatron() const
{
    return activePatron;
}

void UserInstancePatronHandler::SetActivePatron(PatronDef* to)
{
    activePatron = to;
}

bool UserInstancePatronHandler::HasPatronActive() const
{
    return activePatron != nullptr;
}

std::int32_t UserInstancePatronHandler::ActivePatronID() const
{
    return activePatron ? activePatron->ID : 0;
}

std::int32_t UserInstancePatronHandler::ActiveTier() const
{
    return activePatron ? 1 : 0;
}

std::vector<PatronDef*> UserInstancePatronHandler::InactivePatrons() const
{
    std::vector<PatronDef*> others = ParentUser().PatronHandler().UnlockedPatrons();
    // Without an active patron the ID is 0.
    std::erase_if(others, [this](const PatronDef* patron) { return patron->ID == ActivePatronID(); });
    return others;
}

bool UserInstancePatronHandler::TakesPerks() const
{
    // Effects need an initialised controller and the foreground party.
    return GameInstance().IsActiveInstance() && GameInstance().Controller() && GameInstance().Controller()->Inited();
}

void UserInstancePatronHandler::PerkLevelChanged(PatronPerkDef& perk)
{
    if (TakesPerks())
        ApplyPerk(perk);
}

void UserInstancePatronHandler::ApplyPerk(PatronPerkDef& perk)
{
    // The old effects go first, so applying again after a new level replaces them instead of
    // adding to them. It also clears them when the checks below end the call.
    RemovePerk(perk);
    // A local perk works only under its own patron, a general one under any.
    if (perk.Level <= 0 || (perk.IsLocal() && perk.PatronID != ActivePatronID()) || !TakesPerks())
        return;
    ActiveCampaignData& campaign = GameInstance().GetActiveCampaignData();
    const PatronDef* const patron = ParentUser().PatronHandler().GetPatronByID(perk.PatronID);
    for (const Ref<LevelEffect>& level : perk.Effects) {
        if (!level->GetEffectDef())
            continue;
        // The entry under its level is what RemovePerk needs to find this effect again.
        const auto effect
            = New<Effect>(GameInstance().Controller(), level.Get(), level->GetEffectDef(), &campaign, true);
        activeEffects[level] = effect;
        effect->CheckRequirementsAndApply();
        // The perk's level counts in full: a base of 10 and 5 per level give 25 at level 3, and 15
        // at level 1.
        if (!level->ReplaceParamName.IsEmpty())
            effect->BaseEffectKey().SetKeyValue(
                level->ReplaceParamName, Quad(level->BaseValue) + Quad(level->PerLevel) * perk.Level);
        effect->SetName(perk.Name);
        if (patron)
            effect->OverrideOwnerName(patron->Name);
    }
    campaign.DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void UserInstancePatronHandler::RemovePerk(PatronPerkDef& perk)
{
    for (const Ref<LevelEffect>& level : perk.Effects)
        if (const Ref<Effect> effect = activeEffects.Get(level)) {
            // The local reference keeps the effect alive after its entry is gone, until it has
            // been undone.
            activeEffects.Remove(level);
            effect->UnApplyDestroy();
        }
    GameInstance().GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

}
