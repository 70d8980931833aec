/*
 * Holds what a description knows about an effect: its data, level infos, bonus and raw template.
 * The two Init methods merge new data, work out the values that depend on level and then store the
 * template through SetTemplate. GetValue later reads the data for keywords and conditions and
 * applies the bonus. Flags, bonus and level infos should be set before an Init method runs,
 * because a dictionary template may be decided there and then.
 */
#include "game/effects/descriptions/effect_description.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_string_leveling_param_info.h"
#include "game/effects/keys/i_effect_level_source.h"
#include "game/effects/keys/level_growth.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Quad reads "" and "-" as 0, but here they are texts.
std::optional<Quad> ParseNumber(std::string_view text)
{
    // A text that starts with a digit goes straight to Quad, whose answer decides. Others, such as
    // "-5", must first be readable as a real number, which keeps "" and "-" out.
    const bool startsWithDigit = !text.empty() && text[0] >= '0' && text[0] <= '9';
    return startsWithDigit || base::ParseReal(text) ? Quad::Parse(text) : std::nullopt;
}

}

EffectDescription::EffectDescription(OstvarsGameController* controller, IEffectSource* source,
    EffectDescriptionType type, std::initializer_list<Symbol> flags)
    : EffectDescription(controller, source, type, Set<Symbol>(flags))
{
}

EffectDescription::EffectDescription(
    OstvarsGameController* controller, IEffectSource* source, EffectDescriptionType type, Set<Symbol> flags)
    : controller(controller),
      source(source),
      type(type),
      flags(std::move(flags))
{
    levelInfo.LevelSource = OstvarsObjects::GetThisAs<IEffectLevelSource>(source);
}

// The part shares the settings, data and level infos, but not the bonus, the template or the
// record of used parameters. Its GetBonus is therefore 1 until SetBonus is called on it.
EffectDescription EffectDescription::GetNewSubDescription() const
{
    EffectDescription part(controller, source, type, flags);
    part.AdditionalBonusAppliedParams = AdditionalBonusAppliedParams;
    part.Plural = Plural;
    part.TargetName = TargetName;
    part.targetHero = targetHero;
    part.def = def;
    part.data = data;
    part.levelInfo = levelInfo;
    part.levelInfos = levelInfos;
    return part;
}

// --- Settings

void EffectDescription::AddData(Symbol key, Json value)
{
    data.Set(key, std::move(value));
}

void EffectDescription::RemoveData(Symbol key)
{
    data.AsDictionary()->Remove(key);
}

void EffectDescription::UpdateData(const Json& more)
{
    if (const Json::Dictionary* const entries = more.AsDictionary())
        for (const auto& [key, value] : *entries)
            data.Set(key.Text(), value);
    // The merge may have overwritten a key that depends on level, so those values are worked out
    // again and win over the ones just given.
    ReplaceLevelValues();
}

// Null removes the hero but leaves the last TargetName in place.
void EffectDescription::SetTargetHero(Hero* hero)
{
    targetHero = hero;
    if (hero)
        TargetName = hero->Def().Name();
}

// Wraps a plain factor in a bonus set, so that GetBonus needs only one way to read it.
void EffectDescription::SetBonus(Quad factor)
{
    bonus = EffectBonusHandler::GetMultiplicativeBonusSet(false, "effect_bonuses_mult"_sym);
    bonus->SetStaticBonus(factor);
}

void EffectDescription::SetBonus(Ref<EffectBonusHandler> set)
{
    bonus = std::move(set);
}

// The index counts from 0. Without a set the answer is 1, which changes nothing in a product.
Quad EffectDescription::GetBonus(std::int32_t index) const
{
    return bonus ? bonus->GetBonus(index) : Quad(1);
}

void EffectDescription::AddLevelReplacementInfo(std::string_view key, const EffectKeyLevelingParam& info)
{
    // An empty key means the info common to all keys. For another key, the first call creates the
    // entry and later calls add to it.
    EffectKeyLevelingParam& known = key.empty() ? levelInfo : levelInfos[Symbol(key)];
    known = known.AddInfoFrom(info);
}

void EffectDescription::ReplaceLevelValues()
{
    ActiveCampaignData* const campaign = controller ? &controller->ActiveCampaign() : nullptr;
    for (const auto& [key, info] : levelInfos) {
        // Works on a copy that starts from the common info and adds that of the key. The stored
        // infos stay unchanged, so this method can run repeatedly.
        EffectKeyLevelingParam known = levelInfo;
        known = known.AddInfoFrom(info);
        if (known.Info)
            data.Set(key, known.Info->GetValueAsParamObject(known.LevelSource, known.Growth, campaign));
    }
}

// --- Templates

void EffectDescription::InitFromDescriptionString(const Json& templateValue, const Json& more)
{
    inited = true;
    UpdateData(more);
    SetTemplate(templateValue);
}

void EffectDescription::InitFromEffectString(std::string_view effectString, const Json& more,
    bool dataAmountOverridesKey, std::optional<std::string> overrideDescription)
{
    inited = true;
    UpdateData(more);
    std::string levelKey;
    for (const auto& [key, info] : levelInfos) {
        if (info.Info)
            levelKey = info.Info->ReplacementKey();
        // Only the first entry is looked at; if it has no Info, levelKey stays empty.
        break;
    }
    // Needs the merged data, so UpdateData has to come first.
    def = EffectKeyDef::ProcessEffectStringAndData(effectString, data, {}, levelKey).Def;
    // Puts the caller's amount back over whatever the effect string gave. A level info for
    // "amount" still wins, since ReplaceLevelValues runs after this.
    if (dataAmountOverridesKey && more.Has("amount"_sym))
        data.Set("amount"_sym, more["amount"_sym]);
    if (def) {
        const std::span<const Symbol> amounts = EffectKeyDef::GetAmountKeysForEffect(def->Key);
        // The definition's own list goes before the amount keys of the effect. If there is
        // neither, the names set earlier stay.
        if (def->BonusKeys)
            AdditionalBonusAppliedParams = *def->BonusKeys;
        else if (!amounts.empty()) {
            AdditionalBonusAppliedParams.Clear();
            for (const Symbol amount : amounts)
                AdditionalBonusAppliedParams.Add(amount);
        }
    }
    ReplaceLevelValues();
    Json found = overrideDescription ? Json(*overrideDescription)
        : def                        ? def->GetDescriptionWithConditions(type)
                                     : Json("NO DESCRIPTION");
    // SetTemplate keeps variants only from a dictionary, so a plain text is wrapped in one with
    // the single key "desc".
    if (DescriptionMode == Mode::AllVariants && found.AsText()) { // texts have conditions too
        Json variants;
        variants.Set("desc"_sym, std::move(found));
        found = std::move(variants);
    }
    SetTemplate(found);
}

// The conditions of a dictionary are asked now, those inside its texts whenever it is shown.
void EffectDescription::SetTemplate(const Json& value)
{
    // A text also clears the variants of an earlier template. A value that is neither text nor
    // dictionary leaves both members as they were.
    if (const auto text = value.AsText()) {
        rawDescription = *text;
        rawVariants = {};
    } else if (value.AsDictionary()) {
        if (DescriptionMode == Mode::AllVariants)
            rawVariants = value;
        else
            rawDescription = Choose(value, nullptr);
    }
}

// --- Values

bool EffectDescription::UsedParam(std::string_view name) const
{
    return usedParams.Contains(std::string(name));
}

// "amount___2" is the value of that name, with the bonus of the second effect.
EffectDescription::Value EffectDescription::GetValue(std::string_view key, double mult, bool round) const
{
    static const Set<Symbol> tagNames{"tag"_sym, "tags"_sym, "protected_tag"_sym, "monster_has_tag"_sym,
        "increase_tag"_sym, "decrease_tag"_sym, "montag"_sym, "herotag"_sym};
    std::string_view name = key;
    std::int32_t bonusIndex = 0;
    // "amount___2" gives the name "amount" and bonus index 1, as the suffix counts from 1. If
    // anything but digits follows the underscores, the whole key remains the name.
    if (const std::size_t suffix = key.rfind("___"); suffix != key.npos) {
        const std::string_view digits = key.substr(suffix + 3);
        if (!digits.empty() && digits.find_first_not_of("0123456789") == digits.npos) {
            name = key.substr(0, suffix);
            bonusIndex = base::ToInt32(base::ParseReal(digits).value_or(1)) - 1;
        }
    }
    // The data is read under the full key, suffix included; the shortened name only decides about
    // bonus and tags. Of a list the first item counts, and a missing key reads as 0.
    const Json* value = &data[key];
    const Json none(0), invalid("INVALID INDEX");
    if (const Json::List* const list = value->AsList())
        value = list->empty() ? &invalid : &list->front();
    else if (!data.AsDictionary()->Find(key))
        value = &none;

    const std::string text = value->To<std::string>("");
    std::optional<Quad> number;
    if (value->GetType() == Json::Type::Integer || value->GetType() == Json::Type::Real || value->AsText())
        number = ParseNumber(text);
    // With a value of 10, mult 2, a bonus of 3 and AdditiveCount 1, a strengthened name gives 60
    // and an ordinary one 20. Tags are tested before ordinary numbers, so a tag value made of
    // digits is still looked up as a text.
    const bool strengthened = name == "amount" || AdditionalBonusAppliedParams.Contains(Symbol(name));
    if (number && strengthened)
        number = *number * mult * GetBonus(bonusIndex) * AdditiveCount;
    else if (tagNames.Contains(Symbol(name)))
        return {base::ToLower(Text(Symbol(base::Concat("tag_", text)), text))};
    else if (number)
        number = *number * mult;
    else
        return {text};
    // Rounding affects only the shown text; Number keeps the exact product for comparisons.
    return {engine::Utils::FormatBigNumber(*number, round), number};
}

}
