/*
 * Overwrites fields in the data of another upgrade's key and puts them back later. Change saves
 * the fields that it is about to replace, then Write carries the new values into the data, the
 * description and the live params and stacks. Restore runs the same Write with the saved values.
 * Both look the key up anew instead of holding a pointer to it, as the upgrade may come and go.
 */
#include "game/effects/generic/change_upgrade_data_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_stack_info.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

// These four lists feed one list of filters in the key's params, so a change to one of them means
// rebuilding it from all.
const std::array filterLists
    = {"target_filters"_sym, "filter_targets"_sym, "target_filters_and"_sym, "target_filters_or"_sym};

// The name of a key's value in the texts of its effect. Texts that tell of one key only have no numbers.
Symbol NameInTexts(const EffectKeyHandler& key, Symbol name)
{
    const Json& properties = key.Parent().Def().Properties;
    const bool indexed = SafeRead::Bool(properties, "indexed_effect_properties"_sym)
        && !properties.Has("desc_values_from_effect_index"_sym);
    // The second key of an indexed effect, at index 1, turns "amount" into "amount___2"; the first
    // keeps the plain name.
    return indexed && key.EffectHandlerIndex() > 0 ? Symbol(base::Concat(name, "___", key.EffectHandlerIndex() + 1))
                                                   : name;
}

}

void ChangeUpgradeDataHandler::AddEffect()
{
    using H = ChangeUpgradeDataHandler;
    // A key that is already active is changed at once; the purchase is awaited only if there is
    // none yet.
    if (FindChanged())
        Change();
    else
        listen(campaignEvents->UpgradePurchased, Bind<&H::UpgradePurchased>(this));
    // RemoveEffect may call Restore again after this. The second call finds `replaced` empty and
    // does nothing.
    listen(campaignEvents->GameControllerPreDeactivate, Bind<&H::Restore>(this));
}

EffectKeyHandler* ChangeUpgradeDataHandler::FindChanged() const
{
    return gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(
        SafeRead::Int(Data(), "id"_sym), SafeRead::Int(Data(), "index"_sym));
}

void ChangeUpgradeDataHandler::UpgradePurchased(ActiveCampaignData&, UpgradeDef& bought)
{
    if (bought.ID == SafeRead::Int(Data(), "id"_sym))
        Change();
}

void ChangeUpgradeDataHandler::Change()
{
    EffectKeyHandler* const key = FindChanged();
    if (!key)
        return;
    Restore(); // the upgrade may be bought again
    const Json& values = Data()["data"_sym];
    // Saves the values from before any change, because Restore has just undone an earlier one.
    // Only fields that the key's data already have are taken, and Write goes by these names.
    replaced = Json::Dictionary();
    if (const Json::Dictionary* const fields = values.AsDictionary())
        for (const auto& [name, value] : *fields)
            if (key->EffectData().Has(name.AsSymbol()))
                replaced.Set(name.AsSymbol(), key->EffectData()[name.AsSymbol()]);
    // Only the first entry of `targets` is used.
    const auto targets = values["targets"_sym].Items();
    Write(*key, values, replaced, targets.empty() ? nullptr : New<EffectTargetParams>(targets.front()));
}

void ChangeUpgradeDataHandler::Restore()
{
    EffectKeyHandler* const key = FindChanged();
    // Taken out before the checks, so the saved values are dropped even if the key is gone and
    // can't be applied to a later one.
    const Json before = std::exchange(replaced, {});
    if (!key || before.IsNothing())
        return;
    Write(*key, before, before, nullptr);
}

// Names that its data lack are ignored, but for the amount and the stacks.
void ChangeUpgradeDataHandler::Write(
    EffectKeyHandler& key, const Json& values, const Json& known, Ref<EffectTargetParams> targets)
{
    // The Ref keeps the effect alive to the last line, whatever the retargeting below sets off.
    const Ref<Effect> changed = &key.Parent();
    // Must come before the first write, so that the fields change in the key's own copy of the
    // data.
    key.EnsureCopiedEffectData();
    for (const auto& [field, old] : *known.AsDictionary()) {
        const Symbol name = field.AsSymbol();
        changed->CustomDescriptionData().Set(NameInTexts(key, name), values[name]);
        // The amount goes through SetEffectAmount further down instead.
        if (name != "amount"_sym)
            key.WritableEffectData().Set(name, values[name]);
    }
    EffectKeyParams& params = key.GetEffectKeyParams();
    if (known.Has("amount_func"_sym))
        params.AmountFuncName = SafeRead::GetSymbol(values, "amount_func"_sym);
    if (known.Has("targets"_sym)) {
        key.SetTargetParams(std::move(targets));
        key.RetargetEffects();
    }
    if (std::ranges::any_of(filterLists, [&known](Symbol list) { return known.Has(list); })) {
        // The loop above has already written the new lists into the key's data, so reading all
        // four from there mixes changed and unchanged ones correctly.
        params.TargetFilters.clear();
        for (const Symbol list : filterLists)
            for (const Json* const filter : SafeRead::ListDictStrObj(key.EffectData(), list))
                params.TargetFilters.push_back(New<EffectFilterParams>(*filter));
        key.RetargetEffects();
    }
    if (EffectStacks* const stacks = key.Stacks()) {
        if (values.Has("base_stack_amount"_sym))
            stacks->Info().BaseStackAmount = SafeRead::Int(values, "base_stack_amount"_sym);
        if (values.Has("max_stacks"_sym))
            stacks->SetBaseMaxStacks(SafeRead::Long(values, "max_stacks"_sym));
        stacks->SetAdditionalTriggers(values);
    }
    if (values.Has("amount"_sym))
        key.SetEffectAmount(SafeRead::Double(values, "amount"_sym));
    // Listeners are told last, when data, params, stacks and amount have all been set.
    key.OnEffectDataChanged();
    changed->FireDescriptionUpdated();
    campaignEvents->FireEffectDataChanged(*changed);
}

}
