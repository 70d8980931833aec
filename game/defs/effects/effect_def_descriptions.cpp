/*
 * Builds the text that describes an effect. The overloads that take a source first collect its
 * multiplicative bonuses in a bonus set and make an EffectDescription; those that take a ready
 * description skip this. They all end in the last GetCustomEffectDescription(), which renders the
 * words with their data, appends texts for effects that buffs on the owner add, and closes with
 * the applied rate. The bonus set is only referred to, so it must outlive the rendering.
 */
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/effect_key_leveling_param.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/game_text.h"

namespace game
{

namespace
{

using Targets = std::vector<const EffectTargetParams*>;

// Joins the targets' texts with " and ", so two targets read "A and B"; an empty list gives an
// empty text.
std::string Describe(const EffectDescription& description, const Targets& targets, std::optional<bool> plural)
{
    std::string text;
    for (const EffectTargetParams* const target : targets)
        text += base::Concat(text.empty() ? "" : " and ", target->GetTargetDescription(description, plural));
    return text;
}

}

std::string EffectDef::GetEffectDescription(
    OstvarsGameController* controller, IEffectSource* source, const DescriptionOptions& options) const
{
    // Override data replaces DescriptionData as a whole; the two are not merged.
    return GetCustomEffectDescription(
        controller, Description, options.overrideData ? *options.overrideData : DescriptionData, source, options);
}

std::string EffectDef::GetCustomEffectDescription(OstvarsGameController* controller, const Json& words,
    const Json& data, IEffectSource* source, const DescriptionOptions& options) const
{
    auto& self = const_cast<EffectDef&>(*this); // only asked
    const auto bonus = EffectBonusHandler::GetMultiplicativeBonusSet(PerEffectIndexBonuses, "effect_bonuses_mult"_sym);
    if (const auto* fixed = OstvarsObjects::GetThisAs<IEffectHasStaticBonus>(source))
        bonus->SetStaticBonus(fixed->GetMultBonus());
    if (auto* const owner = OstvarsObjects::GetThisAs<IEffectOwner>(source)) {
        EffectBonusHandler* const sets[] = {bonus};
        Effect::FillBonusDictionaries(controller, self, owner, sets);
    }
    if (Hero* const hero = OstvarsObjects::GetThisAs<Hero>(source)) {
        if (options.targetHero)
            bonus->MultBonus(
                EffectKey::GetHeroSpecificMultipliers(controller, self, options.targetHero, hero, source, nullptr));
        const Quad outgoing = EffectKey::GetOutgoingMultipliers(controller, self, source, hero);
        // Without per-index bonuses one multiplication covers the whole set. With them the
        // outgoing multiplier goes only to keys that have OutgoingBuffs, and i must stay the key's
        // place in keyParams, since it is the index handed to the bonus set.
        if (!PerEffectIndexBonuses)
            bonus->MultBonus(outgoing);
        else
            for (std::size_t i = 0; i < keyParams.size(); ++i)
                if (keyParams[i]->OutgoingBuffs)
                    bonus->MultBonus(outgoing, static_cast<std::int32_t>(i));
    }

    Set<Symbol> flags;
    for (const std::string& flag : options.extraDescFlags)
        flags.Add(Symbol(flag));
    EffectDescription description(controller, source, EffectDescriptionType::Normal, std::move(flags));
    if (!options.overrideTargetName.empty())
        description.TargetName = options.overrideTargetName;
    if (options.targetHero)
        description.SetTargetHero(options.targetHero);
    return GetCustomEffectDescription(words, data, description, *bonus, options.appliedRate);
}

std::string EffectDef::GetEffectDescription(
    EffectDescription& description, EffectBonusHandler& bonus, double appliedRate, const Json* overrideData) const
{
    return GetCustomEffectDescription(
        Description, overrideData ? *overrideData : DescriptionData, description, bonus, appliedRate);
}

std::string EffectDef::GetCustomEffectDescription(
    const Json& words, const Json& data, EffectDescription& around, EffectBonusHandler& bonus, double appliedRate) const
{
    // The words and data go into a sub-description, so the caller's one is not initialised with
    // them and can serve again as the base for the additional effects below.
    EffectDescription description = around.GetNewSubDescription();
    description.SetBonus(&bonus);
    description.InitFromDescriptionString(words, data);
    // Collects the names of values that take bonuses, merged over all keys. A definition's own
    // BonusKeys replace the table of amount keys, even when that set is empty. A "time_scale" key
    // without BonusKeys adds "mult".
    for (const Ref<EffectKeyParams>& key : keyParams) {
        Set<Symbol>& applied = description.AdditionalBonusAppliedParams;
        if (const auto& bonusKeys = key->Def->BonusKeys)
            for (const Symbol name : *bonusKeys)
                applied.Add(name);
        else
            for (const Symbol name : EffectKeyDef::GetAmountKeysForEffect(key->OriginalEffectKey))
                applied.Add(name);
    }
    std::string text = description.GetDescription();
    for (const std::string& more : DescribeAdditionalEffects(around, bonus))
        text += base::Concat(" and ", more);
    // A rate of exactly 1 adds nothing. Otherwise it becomes a whole percent on a new line: 0.5
    // gives "(Applied at 50% rate of original)" with the default text. Halves go to the even
    // number in the default rounding mode, so 0.125 gives 12.
    if (appliedRate != 1 && !SafeRead::Bool(data, "hide_observed_description"_sym)) {
        const auto rate = Text("applied_at_rate_of_original"_sym, "Applied at $amount% rate of original");
        const auto percent = static_cast<std::int64_t>(std::nearbyint(appliedRate * 100));
        text += base::Concat("\n(", engine::Utils::Replace(rate, "$amount", percent), ")");
    }
    return text;
}

// Texts for what buffs on the owner add to each of its formation abilities.
std::vector<std::string> EffectDef::DescribeAdditionalEffects(
    const EffectDescription& around, EffectBonusHandler& bonus) const
{
    std::vector<std::string> texts;
    auto* const owner = OstvarsObjects::GetThisAs<IEffectOwner>(around.Source());
    OstvarsGameController* const controller = around.Controller();
    if (!owner || !controller)
        return texts;
    Targets targets;
    // Keys without a target or with StaticDPSOnly are left out. If no key remains, the branch
    // without targets below is taken.
    for (const Ref<EffectKeyParams>& key : keyParams)
        if (key->Target && !key->Def->StaticDPSOnly)
            targets.push_back(key->Target);

    for (const auto* added : {&AddedEffectFromBuffEffect(), &AddedGlobalEffectFromBuffEffect()})
        for (const auto& [buff, effect] : *added) {
            // Only an empty optional skips the buff; an amount of 0 is still described.
            const std::optional<Quad> amount = GetAdditionalEffectAmount(controller, &owner->EffectKeys(), buff);
            if (!amount)
                continue;
            EffectDescription description = around.GetNewSubDescription();
            description.InitFromEffectString(base::Concat(effect, ",", *amount));
            // With no targets the text stays as the added effect renders it: neither a target name
            // nor the bonus set is given to it.
            if (targets.empty()) {
                texts.push_back(description.GetDescription());
                continue;
            }
            // Singular only for a single target that is the owner itself.
            description.Plural = targets.size() > 1 || !targets.front()->IsSelf();
            description.SetBonus(&bonus);
            description.TargetName = Describe(description, targets, {});
            std::string text = description.GetDescription();
            const EffectKeyDef* const def = description.Def();
            // The text needs no target behind it if it already used "target", or if its key
            // definition wants none or is global. Without a definition the suffix is added too.
            // This is asked after GetDescription(), as it concerns the text just built.
            const bool complete = description.UsedParam("target")
                || (def && (def->NoTargetDescription || def->Owner == EffectKeyOwner::Global));
            if (!complete)
                text += base::Concat(" for each ", Describe(around, targets, false));
            texts.push_back(std::move(text));
        }
    return texts;
}

void EffectDef::AddEffectLevelParamsTo(EffectDescription& description, const EffectKeyLevelingParam* additional)
{
    // The value merged with the additional info goes to the description only; it is not assigned
    // back to the stored one here.
    for (auto& [name, value] : descriptionLevelReplacements)
        description.AddLevelReplacementInfo(name.Text(), additional ? value.AddInfoFrom(*additional) : value);
}

}
