/*
 * Turns upgrade records into upgrades and answers questions about their type, price, icon and
 * text. ReadData keeps the effect only as a string; AllDataLoaded makes EffectDefs from it, which
 * descriptions, icons, tag filters and specialization checks then read, so it has to run before
 * them. The first effect leads: it gives the type if the record names none, and the key for
 * replacing the specialization's icon. One more effect may be added at the end for
 * static_dps_mult. Placeholders in texts and replaced icons are resolved at each call from the
 * heroes of the active party.
 */
#include "game/defs/heroes/upgrade_def.h"

#include "base/log.h"
#include "base/text.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/party_of_hero.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/ds1.h"
#include "game/effects/heroes/drusemara/drusemara_inner_circle_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_requirement.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

struct TypeEntry {
    Symbol name; // in the records
    UpgradeTypeData data;
};

// In the order of UpgradeType.
std::span<const TypeEntry> Types()
{
    // A row's position is its type: ReadData casts the position to UpgradeType and
    // GetUpgradeTypeDataByUpgradeType casts it back. A row added or moved here without the same
    // change to the enum would give upgrades the wrong type.
    static const TypeEntry types[] = {
        {"self_dps"_sym, {"Button_UpgradeSelfDPS", "Icon_SelfDPS", 0}},
        {"global_dps"_sym, {"Button_UpgradeGlobalDPS", "Icon_GlobalDPS", 2}},
        {"unlock_ultimate"_sym, {"Button_UpgradeUltimateUnlock", "Icon_UnlockUltimate", 1}},
        {"unlock_ability"_sym, {"Button_UpgradeAbilityUnlock", "Icon_UnlockAbility", 8}},
        {"upgrade_ability"_sym, {"Button_UpgradeAbility", "Icon_UpgradeAbility", 7}},
        {"gold_find"_sym, {"Button_UpgradeGoldFind", "Icon_GoldFind", 6}},
        {"specialization"_sym, {"Button_UpgradeSpecialization", "Icon_Specialization", 3}},
        {"increase_health"_sym, {"Button_UpgradeIncreaseHealth", "Icon_IncreaseHealth", 4}},
        {"taunt"_sym, {"Button_UpgradeTaunt", "Icon_Taunt", 5}},
        {"damage_reduction"_sym, {"Button_UpgradeTaunt", "Icon_Taunt", 5}},
        {"none"_sym, {"Button_UpgradeSelfDPS", "Icon_NoUpgrade", 0}},
    };
    return types;
}

// Keys that are not listed make SelfDPS.
const Dictionary<Symbol, UpgradeType>& TypesByEffectKey()
{
    // Consulted only for upgrades whose record names no known type.
    static const Dictionary<Symbol, UpgradeType> types{
        {"unlock_ability"_sym, UpgradeType::UnlockAbility},
        {"set_ultimate_attack"_sym, UpgradeType::UnlockUltimate},
        {"buff_ultimate"_sym, UpgradeType::UpgradeAbility},
        {"buff_upgrades"_sym, UpgradeType::UpgradeAbility},
        {"buff_ground_effect_property"_sym, UpgradeType::UpgradeAbility},
        {"buff_ability"_sym, UpgradeType::UpgradeAbility},
        {"add_attack_targets"_sym, UpgradeType::UpgradeAbility},
        {"add_attack_nearby_targets"_sym, UpgradeType::UpgradeAbility},
        {"buff_upgrade_add_flat_amount"_sym, UpgradeType::UpgradeAbility},
        {"buff_upgrade"_sym, UpgradeType::UpgradeAbility},
        {"global_dps_multiplier_mult"_sym, UpgradeType::GlobalDPS},
        {"attacking_monsters_global_dps_mult"_sym, UpgradeType::GlobalDPS},
        {"owner_killing_blow_gold_bonus"_sym, UpgradeType::GoldFind},
        {"gold_multiplier_mult"_sym, UpgradeType::GoldFind},
        {"grant_temporary_hp"_sym, UpgradeType::IncreaseHealth},
        {"health_mult"_sym, UpgradeType::IncreaseHealth},
        {"heal"_sym, UpgradeType::IncreaseHealth},
        {"heal_if_damaged_below"_sym, UpgradeType::IncreaseHealth},
        {"grant_attack_damage_timed_temporary_hp"_sym, UpgradeType::IncreaseHealth},
        {"health_add"_sym, UpgradeType::IncreaseHealth},
        {"grant_timed_temporary_hp"_sym, UpgradeType::IncreaseHealth},
        {"increase_monster_attack_priority"_sym, UpgradeType::Taunt},
        {"damage_reduction"_sym, UpgradeType::DamageReduction},
        {"damage_reduction_ranged"_sym, UpgradeType::DamageReduction},
        {"damage_reduction_melee"_sym, UpgradeType::DamageReduction},
    };
    return types;
}

UpgradeType TypeOf(const EffectDef& effect)
{
    const Symbol key = effect.BaseEffectKeyParams->OriginalEffectKey;
    const EffectKeyParams* const targeted = effect.TargetEffectKeyParams;
    // This key is missing from the table because its type depends on the target: aimed at others
    // it is GlobalDPS; aimed at the hero himself, or without target params, it falls through to
    // SelfDPS.
    if (key == "hero_dps_multiplier_mult"_sym && targeted && !targeted->Target->IsSelf())
        return UpgradeType::GlobalDPS;
    return TypesByEffectKey().Get(key, UpgradeType::SelfDPS);
}

// "effect_def, 12, 13" names several effects; empty for anything else.
std::vector<std::string_view> SeveralEffectIDs(std::string_view text)
{
    // The parts are views into the text, so the result is valid only while that string lives and
    // stays unchanged. AllDataLoaded passes the member effectString.
    auto parts = base::Split(text, ",");
    for (std::string_view& part : parts)
        part = base::Trim(part);
    const auto isID = [](std::string_view part) {
        // all_of is true for an empty part, so the gap in "effect_def,12,,13" needs a check of its
        // own.
        return !part.empty() && std::ranges::all_of(part, [](char c) { return c >= '0' && c <= '9'; });
    };
    // At least three parts: "effect_def,12" names a single effect, which AllDataLoaded hands to
    // MakeEffect whole.
    if (parts.size() < 3 || parts.front() != "effect_def" || !std::all_of(parts.begin() + 1, parts.end(), isID))
        return {};
    parts.erase(parts.begin());
    return {parts.begin(), parts.end()};
}

// Null can mean an unknown key or a place that no hero fills; a caller that needs the difference
// has to look at the key again, as DoStaticReplacement does.
Hero* ReplacingHero(QuellaneGameInstance& party, std::string_view key)
{
    if (key == "d_s1_guest" || key == "d_s1_seat")
        return DS1::GetSpecialGuestHeroByGameInstance(party);
    if (key.starts_with("drusemara_inner_circle_"))
        return DrusemaraInnerCircleHandler::GetInnerCircleHeroByGameInstanceAndKey(party, Symbol(key));
    return nullptr;
}

}

void UpgradeDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym, ID);
    // Unlike ID, the fields from here on don't fall back on their former values when the record
    // leaves them out.
    RequiredUpgradeID = SafeRead::Int(record, "required_upgrade_id"_sym);
    specializationName = SafeRead::GetString(record, "specialization_name"_sym);
    specializationDescription = SafeRead::GetString(record, "specialization_description"_sym);
    specializationGraphic = SafeRead::Int(record, "specialization_graphic_id"_sym);
    // Without a name, the upgrade with id 7 becomes "Upgrade 7". A name that is present but empty
    // stays empty, and GetUpgradeGroupKey then builds its key from the effects.
    name = record.Has("name"_sym) ? SafeRead::GetString(record, "name"_sym) : base::Concat("Upgrade ", ID);
    effectString = SafeRead::GetString(record, "effect"_sym);
    HeroID = SafeRead::Int(record, "hero_id"_sym);
    RequiredLevel = SafeRead::Int(record, "required_level"_sym);
    IsDefaultEnabled = SafeRead::Int(record, "default_enabled"_sym) == 1;
    TipText = SafeRead::GetString(record, "tip_text"_sym);

    const auto types = Types();
    const auto known = std::ranges::find(types, SafeRead::GetSymbol(record, "upgrade_type"_sym), &TypeEntry::name);
    // Stays empty for a missing or unknown name, which tells AllDataLoaded to derive the type.
    // Without the reset, a type derived from an earlier record would be kept.
    type.reset();
    if (known != types.end())
        type = static_cast<UpgradeType>(known - types.begin());
    // No value differs from a value of 1: the latter still makes AllDataLoaded add an effect, with
    // the amount 0.
    staticDPSMult.reset();
    if (!record["static_dps_mult"_sym].IsNothing())
        staticDPSMult = SafeRead::Double(record, "static_dps_mult"_sym);
    ForgetEffects();
}

void UpgradeDef::AllDataLoaded()
{
    // Keeps a second call from doubling the effects.
    EffectDefs.clear();
    // "effect_def, 12, 13" is taken apart into "effect_def,12" and "effect_def,13", each an effect
    // of its own.
    for (const std::string_view id : SeveralEffectIDs(effectString))
        EffectDefs.push_back(MakeEffect(base::Concat("effect_def,", id)));
    // Any other string is one effect, even an empty one, so the list has an entry from here on and
    // front() is valid.
    if (EffectDefs.empty())
        EffectDefs.push_back(MakeEffect(effectString));
    if (!type)
        type = TypeOf(*EffectDefs.front());
    specializationIconKey = EffectDefs.front()->StaticSpecIconReplaceKey;
    // The multiplier becomes a gain in percent: 1.5 gives (1.5 − 1) * 100 = 50. The effect has to
    // go last, since DescribedEffects drops the last entry and front() must remain the upgrade's
    // own.
    if (staticDPSMult && GameSettings::Instance().NewDPS)
        EffectDefs.push_back(MakeEffect(base::Concat("static_global_dps_mult,", (*staticDPSMult - 1) * 100)));
}

Ref<EffectDef> UpgradeDef::MakeEffect(std::string_view text)
{
    Ref<EffectDef> effect;
    if (text.starts_with('{')) {
        std::string error;
        // Text that can't be parsed is logged and then treated as an empty Json; the method
        // doesn't leave early.
        const Json data = Json::Parse(text, &error).value_or(Json());
        if (!error.empty())
            base::Log::Warning(base::Concat("effect not read: ", error));
        // These two fields belong to the upgrade although they are written inside the effect's
        // JSON, so making an effect can change the upgrade itself.
        const FieldReader read(data);
        read("specialization_hero_name"_sym, SpecializationHeroName);
        read("specialization_hero_graphic_id"_sym, SpecializationHeroGraphicID);
        effect = EffectDef::GetEffectDefFromJSONObject(data);
    } else
        effect = EffectDef::GetEffectDefFromString(text);
    // Callers use the result without a null check, so do_nothing takes the place of an effect that
    // could not be made.
    return effect ? effect : EffectDef::GetEffectDefFromString("do_nothing");
}

Ref<UpgradeDef> UpgradeDef::Copy() const
{
    const auto copy = New<UpgradeDef>(*this);
    // The copy constructor takes over the purchase, too, but a copy starts out as not bought.
    copy->IsPurchased = false;
    return copy;
}

double UpgradeDef::GetFinalCost(ActiveCampaignData* campaign) const
{
    const GameRules* const rules = campaign ? campaign->CurrentRules() : nullptr;
    // A BaseCost of 200 with an adjustment of 0.5 costs 100; without a campaign or rules it stays
    // 200.
    return rules ? BaseCost * rules->OstvarCostAdjustment : BaseCost;
}

bool UpgradeDef::MeetsRequiredLevel(ActiveCampaignData* campaign) const
{
    const Hero* const hero = campaign ? campaign->HeroHandler().GetHeroByID(HeroID) : nullptr;
    // Without a campaign, or with the hero missing from it, the answer is false even for a
    // RequiredLevel of 0.
    return hero && hero->Level() >= RequiredLevel;
}

bool UpgradeDef::IsValidSpecialization(OstvarsGameController& controller, bool isTikkorSpecSaveContext) const
{
    // While saving, a single effect that disallows it rules out the whole upgrade.
    if (!IsSpecialization()
        || (isTikkorSpecSaveContext && std::ranges::any_of(EffectDefs, &EffectDef::DisallowTikkorSave)))
        return false;
    // Requirements matter only if at least one effect asks for the check. Then those of all
    // effects must be met, including effects that didn't ask; an effect without requirements
    // passes.
    if (std::ranges::none_of(EffectDefs, &EffectDef::CheckRequirementsOnSpecChoice))
        return true;
    return std::ranges::all_of(EffectDefs, [&](const Ref<EffectDef>& effect) {
        return std::ranges::all_of(effect->Requirements,
            [&](const auto& requirement) { return requirement->IsRequirementMet(&controller, nullptr, true); });
    });
}

std::int32_t UpgradeDef::SpecializationGraphic() const
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    const auto replaced = party ? GetSpecIconByStaticSpecIconReplaceKey(*party, specializationIconKey) : std::nullopt;
    // Without a party or a replacing hero, the graphic of the record is used.
    return replaced.value_or(specializationGraphic);
}

EffectKeyCollection& UpgradeDef::EffectKeys()
{
    // AsHero may find no hero; PartyOf accepts null.
    return PartyOf(AsHero()).KeysOf(*this);
}

Hero* UpgradeDef::AsHero()
{
    return UserData::Instance().HeroHandler().GetHeroByID(HeroID);
}

// All effects but the one that was made of static_dps_mult: descriptions leave it out.
std::span<const Ref<EffectDef>> UpgradeDef::DescribedEffects() const
{
    // Repeats the condition under which AllDataLoaded adds the effect. The size check protects the
    // upgrade's own effect if NewDPS was switched on only after loading, when the list may hold
    // nothing else.
    const bool added = staticDPSMult && GameSettings::Instance().NewDPS && EffectDefs.size() > 1;
    return std::span(EffectDefs).first(EffectDefs.size() - (added ? 1 : 0));
}

namespace
{

// A running effect may hold more stacks than its definition says.
Json WithMaxStacksInPlay(OstvarsGameController* party, std::int32_t upgrade, const EffectDef& def, Json data)
{
    if (!party)
        return data;
    // Definitions are compared by address, as one upgrade can run several effects. If more than
    // one runs this definition, the values of the last win. Only the max_stacks keys are taken
    // over.
    for (Effect* const running : party->GameInstance().HeroHandler().GetActiveUpgradeEffects(upgrade))
        if (&running->Def() == &def)
            if (const Json::Dictionary* const values = std::as_const(running->CustomDescriptionData()).AsDictionary())
                for (const auto& [key, value] : *values)
                    if (key.Text() == "max_stacks" || key.Text().starts_with("max_stacks___"))
                        data.Set(key.AsSymbol(), value);
    return data;
}

}

std::string UpgradeDef::GetBaseDescription(OstvarsGameController* controller, Hero* hero) const
{
    std::string text;
    for (const Ref<EffectDef>& effect : DescribedEffects()) {
        // Puts the blank line between effects only; GetCustomDescription puts one after each, the
        // last included.
        if (effect != EffectDefs.front())
            text += "\n\n";
        // Needs a name because its address is passed on and has to stay valid during the call.
        const Json data = WithMaxStacksInPlay(controller, ID, *effect, effect->DescriptionData);
        text += effect->GetEffectDescription(controller, const_cast<UpgradeDef*>(this),
            {.targetHero = hero, .overrideData = &data, .extraDescFlags = {"static_desc"}});
    }
    return text;
}

std::string UpgradeDef::GetCustomDescription(
    OstvarsGameController* controller, std::span<const Json> data, Hero* hero) const
{
    std::string text;
    std::size_t index = 0;
    for (const Ref<EffectDef>& effect : DescribedEffects()) {
        // Entries of data belong to effects by position: with three effects and two entries, the
        // third uses its own DescriptionData.
        text += effect->GetCustomEffectDescription(controller, effect->Description,
            WithMaxStacksInPlay(controller, ID, *effect, index < data.size() ? data[index] : effect->DescriptionData),
            const_cast<UpgradeDef*>(this), {.targetHero = hero, .extraDescFlags = {"static_desc"}});
        text += "\n\n";
        ++index;
    }
    return text;
}

std::string UpgradeDef::GetUpgradeGroupKey() const
{
    if (IsSpecialization())
        return specializationName;
    if (!name.empty())
        return name;
    std::string key;
    for (const Ref<EffectDef>& effect : EffectDefs) {
        const auto parts = base::Split(effect->BaseEffectKeyParams->OriginalEffectString, ",");
        // Leaving out the amount groups upgrades that differ in nothing else: "health_mult,50" and
        // "health_mult,100" both give "health_mult,". After effect_def the second part is an id
        // and stays, as in "effect_def,12,".
        for (std::size_t i = 0; i < parts.size(); ++i)
            if (i != 1 || parts[0] == "effect_def") // the second is the amount
                key += base::Concat(parts[i], ",");
    }
    return key;
}

std::optional<std::string> UpgradeDef::TryGetAnyTagFilter() const
{
    const auto tagIn = [](const Json& data) -> std::optional<std::string> {
        // The first key present decides: with "tag" there, "tags" is not looked at.
        for (const Symbol key : {"tag"_sym, "tags"_sym})
            if (data.Has(key))
                return data[key].As<std::string>();
        return {};
    };
    // The first tag found wins: effects in order, and for each key its own data before its target
    // filters.
    for (const Ref<EffectDef>& effect : EffectDefs)
        for (const Ref<EffectKeyParams>& key : effect->KeyParams()) {
            if (auto tag = tagIn(key->Data()))
                return tag;
            for (const Ref<EffectFilterParams>& filter : key->TargetFilters)
                if (auto tag = tagIn(filter->Data))
                    return tag;
        }
    return {};
}

const UpgradeTypeData& UpgradeDef::TypeData() const
{
    // A specialization is shown as one even if its record says "self_dps".
    return GetUpgradeTypeDataByUpgradeType(IsSpecialization() ? UpgradeType::Specialization : Type());
}

std::int32_t UpgradeDef::IconGraphicID() const
{
    for (const Ref<EffectDef>& effect : EffectDefs)
        if (effect->GraphicId > 0)
            return effect->GraphicId;
    return 0;
}

const UpgradeTypeData& UpgradeDef::GetUpgradeTypeDataByUpgradeType(UpgradeType type)
{
    // Indexes without a range check, so the type must have a row in Types().
    return Types()[static_cast<std::size_t>(type)].data;
}

std::string UpgradeDef::Filled(const std::string& text) const
{
    // The active instance is fetched only for texts with a '$'.
    QuellaneGameInstance* const party
        = text.find('$') != std::string::npos ? Game::Instance().ActiveValdrunsInstance() : nullptr;
    if (!party)
        return text;
    std::string filled;
    // A placeholder must be a whole word between spaces: "$d_s1_guest," with its comma is no known
    // key and stays as written.
    for (const std::string_view word : base::Split(text, " ")) {
        const auto replaced = word.starts_with('$') ? DoStaticReplacement(*party, word.substr(1)) : std::nullopt;
        filled += replaced ? *replaced : std::string(word);
        filled += ' ';
    }
    // Removes the space added after the last word. There is one to remove, as the text holds at
    // least a '$'.
    filled.pop_back();
    return filled;
}

std::optional<std::string> UpgradeDef::DoStaticReplacement(QuellaneGameInstance& party, std::string_view key)
{
    const Hero* const hero = ReplacingHero(party, key);
    // Uses the same hero as d_s1_guest, but gives his seat.
    if (key == "d_s1_seat")
        return hero ? base::Concat(hero->Def().SeatID) : Text("none"_sym, "None");
    if (hero)
        return hero->Def().Name();
    // Only the guest has a text for an empty place. Other keys without a hero give nothing, and
    // Filled then keeps the word, dollar sign included.
    return key == "d_s1_guest" ? std::optional(Text("no_hero"_sym, "No Hero")) : std::nullopt;
}

std::optional<std::int32_t> UpgradeDef::GetSpecIconByStaticSpecIconReplaceKey(QuellaneGameInstance& party, Symbol key)
{
    // ReplacingHero knows d_s1_seat, but that key stands for a seat and so gets no portrait.
    const Hero* const hero = key == "d_s1_seat"_sym ? nullptr : ReplacingHero(party, key.Text());
    return hero ? std::optional(hero->PortraitGraphic()) : std::nullopt;
}

}
