/*
 * Reads hero feats from their records and answers what the game asks of them: what they do, where
 * they come from, whether they can be shown yet, and how they look as chest cards. ReadData fills
 * a feat and builds its effects and sources, so the other methods depend on it having run.
 * Availability is worked out from two optional times, one of them measured against the server
 * clock. The chest card and the loot entry are built when first asked for and then kept, the loot
 * from the card.
 */
#include "game/defs/heroes/hero_feat_def.h"

#include "base/number.h"
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

// Gives nothing when there are too few parts, when the part is no integer, or when it does not fit
// 32 bits, so callers can pick their own fallback.
std::optional<std::int32_t> NumberIn(std::span<const std::string_view> parts, std::size_t place)
{
    const auto number = place < parts.size() ? base::ParseInteger(parts[place]) : std::nullopt;
    return number && std::in_range<std::int32_t>(*number) ? std::optional(static_cast<std::int32_t>(*number))
                                                          : std::nullopt;
}

}

// The definition may be missing, so users of GetEffectDef test it for null first.
FeatEffect::FeatEffect(const Json& record) : EffectData(record), effect(EffectDef::GetEffectDefFromJSONObject(record))
{
}

// Builds a sorting number from bands a million apart; within some bands an ID or stat settles the
// finer order. An effect without an effect_string gets 0 and so comes before the known kinds.
std::int32_t FeatEffect::FeatEffectsOrder() const
{
    constexpr std::int32_t ofAbilityScores = 6'000'000;
    static const Dictionary<Symbol, std::int32_t> orders{
        {"hero_dps_mult"_sym, 1'000'000},
        {"global_dps_multiplier_mult"_sym, 2'000'000},
        {"gold_multiplier_mult"_sym, 3'000'000},
        {"health_mult"_sym, 4'000'000},
        {"increase_ability_score"_sym, ofAbilityScores},
        {"increase_ability_score_not_always_on"_sym, ofAbilityScores},
        {"overwhelm_start_increase"_sym, 7'000'000},
        {"reduce_attack_cooldown"_sym, 8'000'000},
        {"buff_base_crit_chance_add"_sym, 9'000'000},
        {"buff_base_crit_damage"_sym, 10'000'000},
        {"add_gharmundel_stacks"_sym, 11'000'000},
        {"immolation"_sym, 12'000'000},
    };
    constexpr std::string_view stats[] = {"str", "dex", "con", "int", "wis", "cha"};
    if (!EffectData.Has("effect_string"_sym))
        return 0;
    // Must stay a local: the parts and the key are views into this text.
    const std::string text = SafeRead::GetString(EffectData, "effect_string"_sym);
    const auto parts = base::Split(text, ",");
    const std::string_view key = parts.front();
    // Keys missing from the table share the band at 5,000,000, between health and ability scores.
    std::int32_t order = orders.Get(Symbol(key), 5'000'000);
    // The number added spreads effects within the default band: "effect_def,1234" gives 5,001,234,
    // and so does "buff_upgrade,50,1234", where the third part counts.
    if (key == "effect_def")
        order += NumberIn(parts, 1).value_or(0);
    else if (key == "buff_upgrade" || key == "buff_upgrades")
        order += NumberIn(parts, 2).value_or(0);
    else if (order == ofAbilityScores) {
        // Here the stat comes from the record's "stat" field, not from the effect string. "con" is
        // at index 2 and gives 6,000,003; an unlisted stat stays at 6,000,000.
        const auto stat = std::ranges::find(stats, SafeRead::GetString(EffectData, "stat"_sym));
        if (stat != std::end(stats))
            order += 1 + static_cast<std::int32_t>(stat - stats);
    }
    return order;
}

// The cost object is made before anything is read, so IsGems can use it without a null test. Its
// type is gems whatever the source is.
FeatSource::FeatSource(const Json& record) : cost(New<Cost>())
{
    const FieldReader read(record);
    read("source"_sym, Source);
    read("graphic_id"_sym, GraphicID);
    read("tooltip"_sym, Tooltip);
    read("chest_type_id"_sym, ChestID);
    read("odds"_sym, Odds);
    read("adventure_id"_sym, AdventureID);
    read("promotion_id"_sym, PromotionID);
    read("premium_item_id"_sym, PremiumItemID);
    read("patron_id"_sym, PatronID);
    read("season_id"_sym, SeasonID);
    cost->Type = CostType::Gems;
    cost->Amount = SafeRead::Int(record, "cost"_sym);
}

// Decided by the price alone; the Source text is not consulted.
bool FeatSource::IsGems() const
{
    return cost->Amount > Quad();
}

void HeroFeatDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    HeroID = SafeRead::Int(record, "hero_id"_sym);
    Order = SafeRead::Int(record, "order"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    Rarity = SafeRead::Int(record, "rarity"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    // Emptied first, like the sources below, so that reading a feat again replaces its entries
    // instead of adding to them.
    FeatEffects.clear();
    for (const Json& effect : SafeRead::ListObject(record, "effects"_sym))
        FeatEffects.push_back(New<FeatEffect>(effect));
    Sources.clear();
    for (const Json& source : SafeRead::ListObject(record, "sources"_sym))
        Sources.push_back(New<FeatSource>(source));

    const Json& properties = record["properties"_sym];
    // Both times stay empty when absent, because SecondsUntilAvailable chooses between them by
    // presence and not by value.
    availableTime = SafeRead::NullableInt(properties, "available_time"_sym);
    availableAtTime = SafeRead::NullableInt(properties, "available_at_time"_sym);
    IsAvailable = SafeRead::Bool(properties, "is_available"_sym);
    InFlashSales = SafeRead::Bool(properties, "in_flash_sale"_sym);
    const FieldReader read(properties);
    read("shop_data"_sym, ShopData);

    const Set<Symbol>& unfit
        = OstvarsGameDataSet::Instance().GetEffectKeyDefByKey("apply_feats_positionally"_sym).BlacklistEffectKeyNames;
    // One listed key in one effect is enough to rule the feat out. Effects without a definition
    // are passed over, and a feat with no effects counts as valid. It needs FeatEffects filled
    // above.
    IsValidAsPositionalFeat = std::ranges::none_of(FeatEffects, [&unfit](const Ref<FeatEffect>& effect) {
        return effect->GetEffectDef()
            && std::ranges::any_of(effect->GetEffectDef()->KeyParams(),
                [&unfit](const Ref<EffectKeyParams>& key) { return unfit.Contains(key->OriginalEffectKey); });
    });
    // Comes last because the cards take their name, description, rarity, graphic and effects from
    // the fields read above.
    RenewCards(*this, chestCard, chestLoot);
}

Ref<HeroFeatDef> HeroFeatDef::Copy() const
{
    return New<HeroFeatDef>(*this);
}

Hero* HeroFeatDef::AsHero()
{
    return UserData::Instance().HeroHandler().GetHeroByID(HeroID);
}

// Joins the texts of the effects that have a definition and want to be described. Each text is
// followed by a line break, the last one too; with none to describe the result is empty.
std::string HeroFeatDef::GetEffectDescription(OstvarsGameController* controller, Hero* hero) const
{
    auto* const self = const_cast<HeroFeatDef*>(this); // only described
    std::string text;
    for (const Ref<FeatEffect>& effect : FeatEffects)
        if (const EffectDef* const def = effect->GetEffectDef(); def && def->ShowDescription) {
            // A hero passed in takes precedence; otherwise the account's hero with this HeroID is
            // the target.
            text += def->GetEffectDescription(controller, self, {.targetHero = hero ? hero : self->AsHero()});
            text += '\n';
        }
    return text;
}

// Returns the first match only: "increase_ability_score,str,2" gives str and 2.
std::optional<ASIInfo> HeroFeatDef::GetASIInfo() const
{
    for (const Ref<FeatEffect>& effect : FeatEffects) {
        const std::string text = SafeRead::GetString(effect->EffectData, "effect_string"_sym);
        const auto parts = base::Split(text, ",");
        const auto amount = NumberIn(parts, 2);
        // The prefix test also accepts longer keys such as increase_ability_score_not_always_on,
        // but there must be exactly three parts and a readable amount.
        if (text.starts_with("increase_ability_score") && parts.size() == 3 && amount)
            return ASIInfo{Symbol(parts[1]), *amount};
    }
    return {};
}

// Takes the test as a pointer to a member function and returns the first source in list order that
// passes, or null. The feat keeps ownership.
FeatSource* HeroFeatDef::FirstSource(bool (FeatSource::*kind)() const) const
{
    const auto found
        = std::ranges::find_if(Sources, [kind](const Ref<FeatSource>& source) { return (source.Get()->*kind)(); });
    return found == Sources.end() ? nullptr : found->Get();
}

// The order of kinds outranks the order of the list: with a chest source first and a gem source
// second, the gem source is returned. If no kind fits, the first source serves; null means there
// are no sources.
FeatSource* HeroFeatDef::PrioritizedSource() const
{
    for (const auto kind :
        {&FeatSource::IsGems, &FeatSource::IsCorruptedGems, &FeatSource::IsChest, &FeatSource::IsAdventure,
            &FeatSource::IsPromotion, &FeatSource::IsPremium, &FeatSource::IsPatron, &FeatSource::IsSeason})
        if (FeatSource* const source = FirstSource(kind))
            return source;
    return Sources.empty() ? nullptr : Sources.front().Get();
}

std::int32_t HeroFeatDef::SecondsUntilAvailable() const
{
    // A fixed moment wins over a plain duration. The duration is returned as read and does not
    // count down.
    if (!availableAtTime)
        return availableTime.value_or(0);
    // Widened to 64 bits before subtracting so the difference cannot overflow. A moment of 1000 at
    // server time 940 leaves 60 seconds; a moment already past gives 0.
    const std::int64_t left = std::int64_t(*availableAtTime) - UserData::Instance().ServerReferenceTime();
    return static_cast<std::int32_t>(std::max<std::int64_t>(0, left));
}

// Only a feat with a default source has to wait for its time here; the others are shown at once.
bool HeroFeatDef::ShowUnlocked() const
{
    return !FirstSource(&FeatSource::IsDefault) || ShowLocked();
}

bool HeroFeatDef::ShowLocked() const
{
    // A feat with neither time set has 0 seconds left and so is shown.
    return SecondsUntilAvailable() < 1;
}

// Later calls return the same card, so changes made to the feat's fields in between do not reach
// it by themselves.
ChestCardDef* HeroFeatDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    // The enum is qualified because the member Rarity hides its name inside this class.
    chestCard = ChestCardDef::Of(CardType::Feat, GetRarity(Rarity, game::Rarity::Common), Name, Description, GraphicID);
    chestCard->CardHeroID = HeroID;
    chestCard->CardEffectSource = const_cast<HeroFeatDef*>(this);
    for (const Ref<FeatEffect>& effect : FeatEffects)
        if (effect->GetEffectDef())
            chestCard->CardEffectDefs.emplace_back(effect->GetEffectDef(), std::nullopt);
    return chestCard;
}

// Asks for the card through GetChestCardDef, which builds it if needed, so callers need not fetch
// the card first.
ChestLootDetails* HeroFeatDef::GetChestLootDetails() const
{
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(
            LootType::Feat, ID, &ChestLootDetails::AddFeatID, &ChestLootDetails::AddFeatAmount, *GetChestCardDef());
    return chestLoot;
}

}
