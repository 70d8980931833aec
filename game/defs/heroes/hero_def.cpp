/*
 * Turns a hero's record into a definition and answers questions about his costs, tags, stats,
 * forms and relations. ReadData takes the top level, hands the nested properties to ReadProperties
 * and at last lets ReadForms build further definitions by calling ReadData on them. It may run
 * again on the same object, so most reads pass the present value as the fallback. AllDataLoaded
 * comes later, as it needs the game rules. Questions about forms go through Forms, links between
 * heroes lie in one shared HeroLinks, and the chest card and its loot are made on first use and
 * kept.
 */
#include "game/defs/heroes/hero_def.h"

#include "base/sort_key.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/cost.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/alignment_utils.h"
#include "game/defs/heroes/hero_permanent_effect.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

using base::Concat;

namespace
{

// Relations between heroes that depend on each other, read from the records.
class HeroLinks : public base::Object, public base::Singleton<HeroLinks>
{
public:
    // Both are filled while properties are read, by every hero and form, and nothing in here takes
    // an entry out again.
    Set<std::int32_t> alwaysPurchasable;
    Dictionary<std::int32_t, Set<std::int32_t>> dependants; // heroes that are allowed whenever the key's hero is
};

// For servers without a table of them.
class UsualAffiliations : public base::Object, public base::Singleton<UsualAffiliations>
{
public:
    // One object for each affiliation, shared by all heroes: AffiliatedHeroesString compares
    // pointers, so heroes with objects of their own would never be found together.
    const std::vector<Ref<AffiliationDef>> all{
        New<AffiliationDef>(1, "companion"_sym, "Hollenvard"),
        New<AffiliationDef>(2, "ilvarren"_sym, "Ilvarren"),
        New<AffiliationDef>(3, "grubbelond"_sym, "Grubbelond"),
        New<AffiliationDef>(4, "redud"_sym, "Merrovantis \"C\" Team"),
        New<AffiliationDef>(5, "korvenholt"_sym, "Heroes of Korvenholt"),
        New<AffiliationDef>(6, "quessan"_sym, "Heroes of Quessan"),
        New<AffiliationDef>(7, "merrovantis"_sym, "Merrovantis"),
        New<AffiliationDef>(8, "vexmoran"_sym, "Vexmoran"),
        New<AffiliationDef>(9, "planes"_sym, "Heroes of the Planes"),
        New<AffiliationDef>(10, "rivalskessavaro"_sym, "Rivals of Kessavaro"),
    };
};

// This is also the order in which RoleString lists the roles.
std::span<const Symbol> RoleTags()
{
    static const Symbol roles[] = {"dps"_sym, "tanking"_sym, "healing"_sym, "support"_sym, "gold"_sym, "speed"_sym};
    return roles;
}

// The tags that a rule names, in the rule's order.
Set<Symbol> TagsOfRule(const Set<Symbol>& tags, Symbol rule)
{
    Set<Symbol> found;
    // Without such a rule the set stays empty.
    if (const GameRuleDef* def = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName(rule))
        for (const Symbol tag : SafeRead::ListSymbol(def->Rule, "tags"_sym))
            if (tags.Contains(tag))
                found.Add(tag);
    return found;
}

// The keys are parameters because a single companion is described by prefixed keys among the
// hero's properties and listed ones by short keys in records of their own. Only override_depth has
// the same key in both.
Companion ReadCompanion(
    const Json& data, Symbol graphic, Symbol x, Symbol y, Symbol scale, Symbol visible, Symbol sequences)
{
    Companion companion{.GraphicId = SafeRead::Int(data, graphic, 1),
        .OffsetX = SafeRead::Float(data, x, 45),
        .OffsetY = SafeRead::Float(data, y, 40),
        .Scale = SafeRead::Float(data, scale, 1),
        .Visible = SafeRead::Bool(data, visible, true),
        .OverrideDepth = SafeRead::Float(data, "override_depth"_sym),
        .Sequences = New<AnimationSequencesDef>()};
    // Sequences has been made already, so a companion without this key still has an object there,
    // just with nothing read into it.
    if (data.Has(sequences))
        companion.Sequences->ReadData(data[sequences]);
    return companion;
}

}

void HeroDef::ReadData(const Json& record)
{
    Data = record;
    ID = SafeRead::Int(record, "id"_sym, ID);
    name = SafeRead::GetString(record, "name"_sym, name);
    englishName = SafeRead::GetString(record, "english_name"_sym, englishName);
    SeatID = SafeRead::Count(record, "seat_id"_sym, SeatID); // the seats before it are made, too
    BaseCost = SafeRead::Quad(record, "base_cost"_sym, BaseCost);
    Graphic = SafeRead::Int(record, "graphic_id"_sym, Graphic);
    if (record.Has("properties"_sym))
        Properties = SafeRead::DictStrObj(record, "properties"_sym);
    // Runs even if this record brought no properties, then with those of an earlier read. The id
    // and the graphic must be known by now: links and permanent effects are filed under the id,
    // and the card graphic falls back to the graphic.
    ReadProperties();

    BaseAttackID = SafeRead::Int(record, "base_attack_id"_sym, BaseAttackID);
    UltimateAttackID = SafeRead::Int(record, "ultimate_attack_id"_sym, UltimateAttackID);
    BaseHealth = SafeRead::Double(record, "base_health"_sym, BaseHealth);
    BaseDamage = SafeRead::Quad(record, "base_damage"_sym, BaseDamage);
    PortraitGraphic = SafeRead::Int(record, "portrait_graphic_id"_sym, PortraitGraphic);
    if (record.Has("tags"_sym)) {
        Tags = SafeRead::SymbolSet(record, "tags"_sym);
        // The new set has replaced the generated tags as well, so they are made again. They depend
        // on the id and the seat, which is why both are read earlier.
        GenerateAutomaticTags();
    }
    if (record.Has("character_sheet_details"_sym)) {
        CharacterDetails.ReadData(SafeRead::DictStrObj(record, "character_sheet_details"_sym));
        // Worked out from the tags, so it has to follow them.
        CharacterDetails.Gender = GenderText();
    }
    if (record.Has("cost_curves"_sym))
        costCurve = ReadCurve(record, "cost_curves"_sym);
    if (record.Has("health_curves"_sym))
        healthCurve = ReadCurve(record, "health_curves"_sym);
    if (record.Has("default_feat_slot_unlocks"_sym))
        DefaultFeatSlotUnlocks = SafeRead::ListInt(record, "default_feat_slot_unlocks"_sym);

    Popularity = SafeRead::Int(record, "popularity"_sym, Popularity);
    AvailableInTimeGate = SafeRead::Bool(record, "available_in_time_gate"_sym);
    // The three lists run in parallel: the same index means the same upgrade. They are emptied
    // first so that another read doesn't append to the old ones.
    if (record.Has("event_upgrades"_sym)) {
        EventUpgradeGraphicIDs.clear();
        EventUpgradeNames.clear();
        EventUpgradeDescriptions.clear();
        for (const Json* upgrade : SafeRead::ListDictStrObj(record, "event_upgrades"_sym)) {
            EventUpgradeGraphicIDs.push_back(SafeRead::Int(upgrade, "graphic_id"_sym));
            EventUpgradeNames.push_back(SafeRead::GetString(upgrade, "name"_sym));
            EventUpgradeDescriptions.push_back(SafeRead::GetString(upgrade, "description"_sym));
        }
    }
    AvailableInNextEvent = SafeRead::Bool(record, "available_in_next_event"_sym, AvailableInNextEvent);
    IsAvailableNow = SafeRead::Bool(record, "is_available"_sym, IsAvailableNow);
    if (record.Has("date_available"_sym))
        DateAvailable = engine::Utils::DefinitionDateToDateTime(SafeRead::GetString(record, "date_available"_sym));
    ReadForms(record);
    // A card made earlier holds the name, the sheet's text and the graphic, so this waits until
    // all of them have been read.
    RenewCards(*this, chestCard, chestLoot);
}

// Most keys that are missing keep what is there, so that a form of a hero names only what differs.
void HeroDef::ReadProperties()
{
    const Json& data = Properties;
    graphicXL = SafeRead::Int(data, "graphic_large"_sym);
    ConsolePortraitGraphic = SafeRead::Int(data, "console_portrait"_sym, ConsolePortraitGraphic);
    // Falls back to the graphic instead of the former card graphic, so a form with its own graphic
    // and no card_graphic in its properties shows its own on the card.
    CardGraphic = SafeRead::Int(data, "card_graphic"_sym, Graphic);
    GraphicHead = SafeRead::Int(data, "head_graphic_id"_sym, GraphicHead);
    ReadCompanions();
    EyeHeight = SafeRead::Int(data, "eye_height"_sym, EyeHeight);
    PortraitCenterOffset = SafeRead::Vector2(data, "portrait_center_offset"_sym, PortraitCenterOffset);
    PortraitGraphicScale = SafeRead::Float(data, "portrait_graphic_scale"_sym, 1);
    SlotOffset.x = SafeRead::Float(data, "slot_offset_x"_sym, SlotOffset.x);
    SlotOffset.y = SafeRead::Float(data, "slot_offset_y"_sym, SlotOffset.y);
    const Json& offset = data["hero_offset_in_large_display_box"_sym];
    LargeDisplayOffset = {SafeRead::Float(offset, "x"_sym), SafeRead::Float(offset, "y"_sym)};
    if (data.Has("animation_frames"_sym))
        AnimationFrames.ReadData(data["animation_frames"_sym]);
    if (data.Has("pain_sounds"_sym))
        PainSounds = SafeRead::ListInt(data, "pain_sounds"_sym);
    HitHitsCompanions = SafeRead::Bool(data, "hit_hits_companions"_sym, HitHitsCompanions);
    OverlaysTargetSlot = SafeRead::Bool(data, "overlays_target_slot"_sym, OverlaysTargetSlot);

    ReadPermanentEffects();
    // A minimum cooldown counts only beside an effect; alone it is ignored.
    if (const Json& effect = data["effect_when_loaded_with_ult_cooldown"_sym]; effect.Has("effect"_sym)) {
        EffectWhenLoadedWithUltCooldown = effect["effect"_sym];
        if (effect.Has("min_cooldown"_sym))
            EffectWhenLoadedWithUltMinCooldown = SafeRead::Float(effect, "min_cooldown"_sym);
    }
    trialsEffectID = SafeRead::Int(data, "trials_effect_id"_sym, trialsEffectID);
    if (data.Has("legendary_effect_id"_sym))
        legendaryEffectIDs = SafeRead::ListInt(data, "legendary_effect_id"_sym);

    AllowOfflineProgression = SafeRead::Bool(data, "allow_offline_progression"_sym, true);
    HeroLinks& links = HeroLinks::Instance();
    // A flag that is absent or false adds nothing, but doesn't remove an id added by an earlier
    // read.
    if (SafeRead::Bool(data, "can_always_buy_hero"_sym))
        links.alwaysPurchasable.Add(ID);
    if (data.Has("force_allow_if_other_allowed"_sym)) {
        // The link is stored the other way round from how the record tells it. If hero 7 names
        // hero 3 here, 7 goes into the set of 3, so that allowing 3 finds 7 at once.
        ForceAllowIfOtherAllowed = SafeRead::Int(data, "force_allow_if_other_allowed"_sym);
        links.dependants[*ForceAllowIfOtherAllowed].Add(ID);
    }
    if (data.Has("force_allow_if_any_others_allowed"_sym))
        ForceAllowIfAnyOthersAllowed = SafeRead::IntSet(data, "force_allow_if_any_others_allowed"_sym);
    // Outside the condition, so ids kept from an earlier read are linked again. The sets hold no
    // duplicates, so this changes nothing for them.
    for (const std::int32_t other : ForceAllowIfAnyOthersAllowed)
        links.dependants[other].Add(ID);

    GoldChestID = SafeRead::Int(data, "gold_chest_type_id"_sym, GoldChestID);
    GoldenEpicID = SafeRead::Int(data, "golden_epic_loot_id"_sym, GoldenEpicID);
    if (data.Has("hero_pack_ids"_sym))
        HeroPackIDs = SafeRead::ListInt(data, "hero_pack_ids"_sym);
    if (data.Has("shop_data"_sym))
        ShopData = SafeRead::DictStrObj(data, "shop_data"_sym);
    if (data.Has("cost"_sym))
        cost = New<Cost>(SafeRead::DictStrObj(data, "cost"_sym));
    SpotlightURL = SafeRead::GetString(data, "spotlight_url"_sym);
}

void HeroDef::ReadCompanions()
{
    const Json& data = Properties;
    const bool one = data.Has("companion_graphic_id"_sym);
    // With neither key the former companions stay. An empty "companions" list clears them, which
    // is how a form can have none where the common record has some.
    if (one || data.Has("companions"_sym))
        CompanionGraphics.clear();
    // The single companion comes first if a record has both keys.
    if (one)
        CompanionGraphics.push_back(ReadCompanion(data, "companion_graphic_id"_sym, "companion_offset_x"_sym,
            "companion_offset_y"_sym, "companion_scale"_sym, "companion_visible"_sym, "companion_sequences"_sym));
    for (const Json* companion : SafeRead::ListDictStrObj(data, "companions"_sym))
        CompanionGraphics.push_back(ReadCompanion(
            *companion, "graphic_id"_sym, "offset_x"_sym, "offset_y"_sym, "scale"_sym, "visible"_sym, "sequences"_sym));
}

void HeroDef::ReadPermanentEffects()
{
    if (!Properties.Has("permanent_effects"_sym))
        return;
    // The entries are replaced as a whole, not merged with those of an earlier read.
    PermanentEffects.clear();
    for (const Json& entry : SafeRead::ListObject(Properties, "permanent_effects"_sym)) {
        // The name is the hero's business: the effect doesn't see it.
        Json effect = entry;
        if (Json::Dictionary* fields = effect.AsDictionary())
            fields->Remove("name"_sym);
        // An entry is either a dictionary with an effect_string or the effect's text itself.
        const std::string text
            = effect.AsDictionary() ? SafeRead::GetString(effect, "effect_string"_sym) : effect.To(std::string());
        const auto parts = base::Split(text, ",");
        // The value is the second part between commas: "base_overwhelm,5" gives 5. Without a comma
        // the number that is already there stays.
        const auto amount
            = [&parts](std::int32_t otherwise) { return parts.size() > 1 ? Json(parts[1]).To(otherwise) : otherwise; };
        // These two effects also set a field of the hero. They still become permanent effects
        // below like the rest.
        if (text.starts_with("base_overwhelm"))
            InitialBaseOverwhelm = amount(InitialBaseOverwhelm);
        else if (text.starts_with("overwhelm_start_increase"))
            OverwhelmStartIncrease = amount(OverwhelmStartIncrease);
        // The name is taken from the entry, since it has been removed from the effect.
        PermanentEffects.push_back(New<HeroPermanentEffect>(
            ID, SafeRead::GetString(entry, "name"_sym), EffectDef::GetEffectDefFromJSONObject(effect)));
    }
}

// Each form is this hero with what its own record says otherwise. Like every definition it is updated in place.
void HeroDef::ReadForms(const Json& record)
{
    // A record without forms leaves those of an earlier read alone.
    if (!Properties.Has("all_heroes"_sym))
        return;
    Json common = record;
    if (record.Has("properties"_sym)) {
        Json properties = Properties;
        // This ends the recursion. The definitions below call ReadForms too, and if they still
        // found all_heroes they would make forms of their own without end.
        properties.AsDictionary()->Remove("all_heroes"_sym);
        common.Set("properties"_sym, std::move(properties));
    }
    if (!BaseHeroDef)
        BaseHeroDef = New<HeroDef>();
    BaseHeroDef->ReadData(common);
    const auto own = SafeRead::ListDictStrObj(Properties, "all_heroes"_sym);
    // Forms that exist keep their objects, so pointers to them stay good over another read. If the
    // list got shorter the last ones are dropped, and new places are null until the loop fills
    // them.
    AllHeroes.resize(own.size());
    for (std::size_t i = 0; i < own.size(); ++i) {
        if (!AllHeroes[i])
            AllHeroes[i] = New<HeroDef>();
        // The order matters: first what is common, then the form's own record over it. A form that
        // names only a graphic_id differs from the base in that and in what follows from it.
        AllHeroes[i]->ReadData(common);
        AllHeroes[i]->ReadData(*own[i]);
    }
}

void HeroDef::AllDataLoaded()
{
    // The rules come from the data set and must be loaded by now, or both sets end up empty.
    RaceTags = TagsOfRule(Tags, "race_tags"_sym);
    ClassTags = TagsOfRule(Tags, "class_tags"_sym);
    for (const Ref<HeroDef>& form : AllHeroes)
        form->AllDataLoaded();
}

// Copies the fields below and no others. Nothing calls this yet.
Ref<HeroDef> HeroDef::Copy() const
{
    const Ref<HeroDef> copy = New<HeroDef>();
    copy->ID = ID;
    copy->nameOverride = nameOverride;
    copy->name = name;
    copy->englishName = englishName;
    copy->Graphic = Graphic;
    copy->BaseCost = BaseCost;
    copy->BaseClickDamage = BaseClickDamage;
    copy->SeatID = SeatID;
    copy->Properties = Properties;
    copy->Tags = Tags;
    copy->CompanionGraphics = CompanionGraphics;
    copy->TimeToEvent = TimeToEvent;
    copy->Popularity = Popularity;
    copy->IsAvailableNow = IsAvailableNow;
    copy->DateAvailable = DateAvailable;
    return copy;
}

std::string HeroDef::Name() const
{
    // The override stands in for the name, but the postfix is added to either.
    return (nameOverride.empty() ? name : nameOverride) + namePostfix;
}

// Tells whether anything changed. Empty text takes the override away.
bool HeroDef::SetNameOverride(std::string_view to)
{
    if (nameOverride == to)
        return false;
    nameOverride = to;
    return true;
}

void HeroDef::SetNamePostfix(std::string_view to)
{
    // The space is stored with the postfix, so Name can simply append it and a hero without one
    // gets no trailing space.
    namePostfix = to.empty() ? std::string() : Concat(" ", to);
}

HeroDef::Curve HeroDef::ReadCurve(const Json& record, Symbol key)
{
    Curve curve;
    for (const auto& [level, factor] : SafeRead::DictIntDouble(record, key))
        curve.emplace_back(level, factor);
    // GetCurveValue stops at the first entry above the level and reads each entry's end from the
    // next, so the levels must ascend.
    std::ranges::sort(curve);
    return curve;
}

// Each entry is a level and the growth for each level from there on, up to the next entry. With 2
// from level 1 and 3 from level 3, a base of 10 at level 5 becomes 10 * 2^2 * 3^2 = 360. An empty
// curve, or a level not above the first entry, gives the base unchanged.
Quad HeroDef::GetCurveValue(const Curve& curve, std::int32_t level, Quad base)
{
    for (std::size_t i = 0; i < curve.size() && curve[i].first <= level; ++i) {
        // An entry's stretch ends where the next begins or at the wanted level, whichever is
        // lower.
        const std::int32_t end = i + 1 < curve.size() ? std::min(curve[i + 1].first, level) : level;
        base *= Quad::Pow(curve[i].second, end - curve[i].first);
    }
    return base;
}

Quad HeroDef::GetLevelUpCost(std::int32_t level) const
{
    return GetCurveValue(costCurve, level, BaseCost);
}

double HeroDef::GetHealthAtLevel(std::int32_t level) const
{
    return static_cast<double>(GetCurveValue(healthCurve, level, BaseHealth));
}

Quad HeroDef::GetBaseDPSAtLevel(std::int32_t level) const
{
    // Grows linearly with the level. A hero deals either this or click damage, so at least one of
    // the two functions returns zero.
    return HeroDamage == DamageType::DPS ? BaseDamage * level : Quad();
}

Quad HeroDef::GetBaseClickDamageAtLevel(std::int32_t level) const
{
    return HeroDamage == DamageType::CLK ? BaseClickDamage * level : Quad();
}

AttackDef* HeroDef::BaseAttack() const
{
    return OstvarsGameDataSet::Instance().GetAttackDefByID(BaseAttackID);
}

AttackDef* HeroDef::UltimateAttack() const
{
    return OstvarsGameDataSet::Instance().GetAttackDefByID(UltimateAttackID);
}

std::vector<AttackDef*> HeroDef::GetBaseAttacks(DefQueryType query) const
{
    std::vector<AttackDef*> attacks;
    // One attack for each form in their order; forms that share an attack repeat it.
    for (const HeroDef* form : Forms(query))
        attacks.push_back(form->BaseAttack());
    return attacks;
}

HeroPermanentEffect* HeroDef::GetPermanentEffectByName(std::string_view wanted) const
{
    // If several effects have the same name, the first in the record's order is found.
    const auto found = std::ranges::find(PermanentEffects, wanted, &HeroPermanentEffect::Name);
    return found == PermanentEffects.end() ? nullptr : found->Get();
}

EffectDef* HeroDef::TrialsEffectDef() const
{
    return OstvarsGameDataSet::Instance().GetEffectDefByID(trialsEffectID);
}

std::vector<LegendaryEffectDef*> HeroDef::LegendaryEffectDefs() const
{
    std::vector<LegendaryEffectDef*> effects;
    for (const std::int32_t id : legendaryEffectIDs)
        effects.push_back(OstvarsGameDataSet::Instance().GetLegendaryEffectDefByID(id));
    return effects;
}

HeroDef& HeroDef::GetQueryHeroDef(DefQueryType query)
{
    if (query == DefQueryType::Base && BaseHeroDef)
        return *BaseHeroDef;
    // All can give only one definition here, the first form. Use Forms to get each of them.
    return query == DefQueryType::All && !AllHeroes.empty() ? *AllHeroes.front() : *this;
}

// Never empty: a hero without forms, or without a base definition, stands for himself. Callers
// rely on this when they take the front.
std::vector<const HeroDef*> HeroDef::Forms(DefQueryType query) const
{
    if (query == DefQueryType::All && !AllHeroes.empty())
        return {AllHeroes.begin(), AllHeroes.end()};
    return {query == DefQueryType::Base && BaseHeroDef ? BaseHeroDef.Get() : this};
}

std::int32_t HeroDef::GetStatFromString(Symbol stat, DefQueryType query) const
{
    // Even for All just the first form is asked; GetStatsFromString gathers the values of each.
    return Forms(query).front()->CharacterDetails.StatFromString(stat);
}

std::int32_t HeroDef::GetStatFromString(Symbol stat, StatQueryType query) const
{
    const CharacterSheetDetails& sheet = Forms(DefQueryType::Base).front()->CharacterDetails;
    const std::vector<std::int32_t>& values = sheet.StatsFromString(stat);
    switch (query) {
    case StatQueryType::Min:
        // Without values the result is the extreme that no real value can beat: a search for the
        // lowest passes over this hero, and a test for "at most" fails. Max does the same the
        // other way. For ages 30 and 200, Min is 30, Max is 200 and the default is the first, 30.
        return values.empty() ? std::numeric_limits<std::int32_t>::max() : std::ranges::min(values);
    case StatQueryType::Max:
        return values.empty() ? std::numeric_limits<std::int32_t>::min() : std::ranges::max(values);
    default:
        return sheet.StatFromString(stat);
    }
}

std::vector<std::int32_t> HeroDef::GetStatsFromString(Symbol stat, DefQueryType query) const
{
    std::vector<std::int32_t> all;
    for (const HeroDef* form : Forms(query)) {
        const std::vector<std::int32_t>& values = form->CharacterDetails.StatsFromString(stat);
        // Values that several forms share appear several times.
        all.insert(all.end(), values.begin(), values.end());
    }
    return all;
}

bool HeroDef::IsAbilityScoreStat(Symbol stat) const
{
    return CharacterSheetDetails::IsAbilityScoreStat(stat);
}

bool HeroDef::IsAbilityScoresHidden(DefQueryType query) const
{
    return Forms(query).front()->CharacterDetails.HideAbilityScores;
}

std::string HeroDef::TagText() const
{
    return Concat(CharacterDetails.Gender, " ", CharacterDetails.Race, " ", CharacterDetails.Class);
}

std::string HeroDef::GenderText() const
{
    if (!HasGender())
        return Text("non_binary"_sym);
    const std::string male = HasTag("male"_sym) ? Text("male"_sym, "Male") : std::string();
    const std::string female = HasTag("female"_sym) ? Text("female"_sym, "Female") : std::string();
    // With only one of the two tags the other text is empty, so the plain sum is the one that is
    // there. Both give "Male / Female".
    return male.empty() || female.empty() ? male + female : Concat(male, " / ", female);
}

bool HeroDef::ParseTagExpression(std::string_view expression, bool fallback) const
{
    return TagParser::Parse(expression, Tags, fallback);
}

std::vector<const Set<Symbol>*> HeroDef::GetTags(DefQueryType query) const
{
    std::vector<const Set<Symbol>*> tags;
    for (const HeroDef* form : Forms(query))
        tags.push_back(&form->Tags);
    return tags;
}

// Adds tags that follow from other fields. Formations, rules and effects choose heroes by them.
void HeroDef::GenerateAutomaticTags()
{
    Tags.Add(AlignmentUtils::GetAlignmentTag(Tags));
    // Odd seats are the top row. The next two tags split it in turns: seats 3, 7 and 11 are
    // every_second_top_row, seats 1, 5 and 9 every_other_top_row.
    Tags.Add(SeatID & 1 ? "top_row"_sym : "bottom_row"_sym);
    if ((SeatID + 1) % 4 == 0)
        Tags.Add("every_second_top_row"_sym);
    if ((SeatID - 1) % 4 == 0)
        Tags.Add("every_other_top_row"_sym);
    // Looks at the tags from the record, and the next line needs its result.
    FindAffiliations();
    Tags.Add(affiliations.empty() ? "unaffiliated"_sym : "has_affiliation"_sym);
    if (!HasGender())
        Tags.Add("non_binary"_sym);
    // Seat 3 and id 12 give "slot_3" and "hero_12", so that an expression over tags can pick a
    // single seat or hero.
    Tags.Add(Symbol(Concat("slot_", SeatID)));
    Tags.Add(Symbol(Concat("hero_", ID)));
}

void HeroDef::FindAffiliations()
{
    const auto& table = OstvarsGameDataSet::Instance().AffiliationDefs();
    affiliations.clear();
    // The built-in list is used only if the table is empty; the two are never mixed.
    for (const Ref<AffiliationDef>& affiliation : table.empty() ? UsualAffiliations::Instance().all : table)
        if (HasTag(affiliation->Tag))
            affiliations.push_back(affiliation);
}

std::string HeroDef::AffiliationString(std::string_view separator, std::string_view none) const
{
    std::vector<std::string> names;
    for (const AffiliationDef* affiliation : affiliations)
        names.push_back(affiliation->Name);
    return names.empty() ? std::string(none) : base::Join(names, separator);
}

std::string HeroDef::AffiliatedHeroesString(std::string_view separator) const
{
    std::vector<std::string> lines;
    for (AffiliationDef* affiliation : affiliations) {
        std::vector<std::string> names;
        // This goes over all defined heroes, so this hero's own name is among them if he is
        // registered.
        for (const Ref<HeroDef>& hero : OstvarsGameDataSet::Instance().HeroDefines())
            if (std::ranges::find(hero->affiliations, affiliation) != hero->affiliations.end())
                names.push_back(hero->Name());
        std::ranges::sort(names, {}, base::SortKey);
        const std::string heroes = base::Join(names, separator);
        // A single affiliation gives only the heroes. With several, each line starts with its
        // affiliation's name, as in "Ilvarren - A, B".
        lines.push_back(affiliations.size() > 1 ? Concat(affiliation->Name, " - ", heroes) : heroes);
    }
    return base::Join(lines, "\n");
}

std::int32_t HeroDef::RoleCount(const Callback<bool(Symbol)>& hasTag) const
{
    // A given callback replaces the hero's own tags entirely, so that roles can be counted for
    // tags changed elsewhere. RoleString follows the same rule.
    return static_cast<std::int32_t>(
        std::ranges::count_if(RoleTags(), [&](Symbol role) { return hasTag ? hasTag(role) : HasTag(role); }));
}

std::string HeroDef::RoleString(
    std::string_view separator, std::string_view none, const Callback<bool(Symbol)>& hasTag) const
{
    std::vector<std::string> roles;
    for (const Symbol role : RoleTags())
        if (hasTag ? hasTag(role) : HasTag(role))
            roles.push_back(Text(role));
    return roles.empty() ? std::string(none) : base::Join(roles, separator);
}

HeroDef* HeroDef::SwapHero() const
{
    const auto ids = SwapHeroIDs();
    // With several others in the seat this is the first in the order of the definitions.
    return ids.empty() ? nullptr : OstvarsGameDataSet::Instance().GetHeroDefByID(ids.front());
}

std::vector<std::int32_t> HeroDef::SwapHeroIDs() const
{
    std::vector<std::int32_t> ids;
    // Counts every defined hero of the seat, owned or not, whereas the chest card names only owned
    // ones.
    for (const Ref<HeroDef>& hero : OstvarsGameDataSet::Instance().HeroDefines())
        if (hero->SeatID == SeatID && hero->ID != ID)
            ids.push_back(hero->ID);
    return ids;
}

std::string HeroDef::SwapString() const
{
    const HeroDef* other = SwapHero();
    return other ? Text("swaps_with"_sym, "Swaps with $heroName", {{"$heroName", other->Name()}}) : std::string();
}

std::span<UpgradeDef* const> HeroDef::Upgrades() const
{
    return OstvarsGameDataSet::Instance().GetUpgradesByHeroId(ID);
}

bool HeroDef::IsAlwaysPurchasable(std::int32_t heroID)
{
    // Knows only what has been read so far: a hero whose record is still to come counts as not
    // purchasable.
    return HeroLinks::Instance().alwaysPurchasable.Contains(heroID);
}

const Set<std::int32_t>& HeroDef::ForceAllowDependants(std::int32_t heroID)
{
    static const Set<std::int32_t> none;
    // Goes one step only; the dependants of these heroes aren't included.
    const Set<std::int32_t>* dependants = HeroLinks::Instance().dependants.Find(heroID);
    return dependants ? *dependants : none;
}

ChestCardDef* HeroDef::GetChestCardDef() const
{
    // The text is made once, so the owned heroes it names are those of the first call.
    if (chestCard)
        return chestCard;
    std::vector<std::string> others;
    for (const Hero* hero : UserData::Instance().HeroHandler().GetHeroesOwnedBySeatID(SeatID))
        if (hero->Def().ID != ID)
            others.push_back(hero->Def().Name());
    const CharacterSheetDetails& sheet = CharacterDetails;
    std::string description = Concat(sheet.Alignment, " ", sheet.Race, " ", sheet.Class);
    // The part in brackets is left out if the player owns no other hero of this seat.
    if (!others.empty())
        description += Concat("\n\n(", Text("SWAPHEROPANEL_SWAPS_WITH_TEXT"_sym, "Swaps with:"), " ",
            OstvarsUtils::GetListString(others, ListType::And), ")");
    chestCard = ChestCardDef::Of(CardType::Hero, Rarity::Epic, Name(), std::move(description), CardGraphic);
    return chestCard;
}

ChestLootDetails* HeroDef::GetChestLootDetails() const
{
    // Asking for the loot makes the chest card as well if there is none yet.
    if (!chestLoot)
        chestLoot = ChestLootDetails::Of(
            LootType::Hero, ID, &ChestLootDetails::AddHeroID, &ChestLootDetails::AddHeroAmount, *GetChestCardDef());
    return chestLoot;
}

}
