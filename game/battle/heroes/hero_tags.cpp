/*
 * Answers what a hero is and wears: tags, alignment, affiliations, ability scores and item levels.
 * Tags are built from the definition and the effects when somebody asks, and kept with the parsed
 * expressions until ClearTags marks them dirty. Whatever changes their sources has to go through
 * TagsChanged, which also tells the slot and the campaign. Scores aren't kept: each question
 * starts from the definition and adds the effects, unless an override is set. Equipment is read
 * from the user's loot each time.
 */
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/tag_parser.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/alignment_utils.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

// Tags, affiliations, ability scores and equipment of a hero.

// --- Tags

void Hero::ClearTags()
{
    // Only marks the tags; ValidateTags rebuilds them and drops the parsed expressions.
    // Affiliations has no flag: its empty list is the sign to rebuild.
    cachedTagsDirty = true;
    cachedAffiliations.clear();
}

// Its definition's tags, with the alignment that effects have given it. Tags that effects add aren't there.
Set<Symbol> Hero::OwnTags() const
{
    Set<Symbol> tags = def.Tags;
    if (lawReplacements.Count() + goodReplacements.Count() == 0)
        return tags;
    // The old alignment tag is derived from the set, so this comes before the loop below takes the
    // parts away.
    tags.Remove(AlignmentUtils::GetAlignmentTag(tags));
    for (const Symbol tag : AlignmentUtils::AllAlignmentTags())
        tags.Remove(tag);
    // Both axes are worked out from def.Tags, because the set has lost its alignment by now. An
    // axis without a replacement passes an empty symbol.
    for (const Symbol tag :
        AlignmentUtils::GetLCAlignmentTagsByReplacementTag(def.Tags, lawReplacements.PeekOrDefault({})))
        tags.Add(tag);
    for (const Symbol tag :
        AlignmentUtils::GetGEAlignmentTagsByReplacementTag(def.Tags, goodReplacements.PeekOrDefault({})))
        tags.Add(tag);
    // Derived last, when the new tags of both axes are in the set.
    tags.Add(AlignmentUtils::GetAlignmentTag(tags));
    return tags;
}

void Hero::ValidateTags() const
{
    // The flag is cleared before the work, so a question about tags during the rebuild doesn't
    // start another one.
    if (!std::exchange(cachedTagsDirty, false))
        return;
    cachedTags = OwnTags();
    // The kept answers were given for the old tags.
    tagParseCache.Clear();
    if (type == HeroType::Hero)
        for (const EffectKey* const key : effects->GetEffectsByKey("add_hero_tags"_sym, ParentMode::IncludeParents))
            for (const Symbol tag : SafeRead::ListSymbol(key->Data(), "tags"_sym))
                cachedTags.Add(tag);
    for (const AffiliationDef* affiliation : effectAffiliations)
        cachedTags.Add(affiliation->Tag);
}

void Hero::TagsChanged()
{
    // Cleared before anybody is told, so that listeners who ask for the tags get the new ones.
    ClearTags();
    if (FormationSlot* slot = Slot())
        slot->ForceFireSlotHeroChanged();
    if (campaign)
        campaign->EventDispatcher().FireHeroTagsChanged(*this);
}

const Set<Symbol>& Hero::Tags() const
{
    // The caller gets a reference to the cache, and a later rebuild changes the set under him.
    // Copy it to keep it.
    ValidateTags();
    return cachedTags;
}

bool Hero::HasTag(Symbol tag) const
{
    return Tags().Contains(tag);
}

void Hero::HeroTagsEffectAddedRemoved()
{
    if (type == HeroType::Hero)
        TagsChanged();
}

// With includeDefs the tags of its definition count too, whatever effects do, and those of the hero's other forms.
bool Hero::ParseTagExpression(std::string_view expression, bool fallback, bool includeDefs) const
{
    // Has to come before the lookup: it empties tagParseCache when the tags have changed, and an
    // outdated answer would be found otherwise.
    ValidateTags();
    Dictionary<std::pair<std::string, bool>, bool>& known = tagParseCache;
    // The same expression can have several answers, so fallback and includeDefs are part of the
    // key: "good" with includeDefs is kept as "good+".
    const std::pair question(base::Concat(expression, includeDefs ? "+" : ""), fallback);
    if (const bool* answer = known.Find(question))
        return *answer;
    bool answer;
    if (includeDefs) {
        Set<Symbol> all = cachedTags;
        for (const Set<Symbol>* form : def.GetTags(DefQueryType::All))
            for (const Symbol tag : *form)
                all.Add(tag);
        answer = engine::TagParser::Parse(expression, all, fallback);
    } else
        answer = engine::TagParser::Parse(expression, cachedTags, fallback);
    return known[question] = answer;
}

Symbol Hero::AlignmentTag() const
{
    // Works on OwnTags, so a tag that an effect adds doesn't change the alignment.
    // GetAlignmentString below does count added tags.
    return AlignmentUtils::GetAlignmentTag(OwnTags());
}

std::string Hero::Alignment() const
{
    return AlignmentUtils::GetAlignment(OwnTags());
}

Symbol Hero::GetAlignmentString() const
{
    // If effects have given him both tags of an axis, chaotic goes before lawful and evil before
    // good. A lawful hero with neither good nor evil is "lawful_neutral".
    const std::string_view law = HasTag("chaotic"_sym) ? "chaotic" : HasTag("lawful"_sym) ? "lawful" : "neutral";
    const std::string_view good = HasTag("evil"_sym) ? "evil" : HasTag("good"_sym) ? "good" : "neutral";
    return Symbol(base::Concat(law, "_", good));
}

std::int32_t Hero::RoleCount() const
{
    // Asks through HasTag, so that roles added by effects count as well.
    return def.RoleCount(Bind<&Hero::HasTag>(this));
}

std::string Hero::RoleString(std::string_view separator, std::string_view none) const
{
    return def.RoleString(separator, none, Bind<&Hero::HasTag>(this));
}

const Set<Symbol>& Hero::AllRaceTags()
{
    const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("race_tags"_sym);
    static Set<Symbol> tags;
    // Filled once and then kept for the whole run. While the rule isn't there the set stays empty,
    // and the next call tries again.
    if (tags.IsEmpty() && rule)
        tags = SafeRead::SymbolSet(rule->Rule, "tags"_sym);
    return tags;
}

std::vector<Symbol> Hero::GetAllRaces() const
{
    std::vector<Symbol> races;
    for (const Symbol tag : Tags())
        if (AllRaceTags().Contains(tag))
            races.push_back(tag);
    return races;
}

// --- Affiliations

const std::vector<AffiliationDef*>& Hero::Affiliations() const
{
    // Those from effects come first, then those of the definition. For a hero without any the list
    // stays empty and is built at each call.
    if (cachedAffiliations.empty()) {
        for (AffiliationDef* affiliation : effectAffiliations)
            cachedAffiliations.push_back(affiliation);
        for (AffiliationDef* affiliation : def.Affiliations())
            cachedAffiliations.push_back(affiliation);
    }
    return cachedAffiliations;
}

void Hero::AddAffiliation(base::Object& source, AffiliationDef& affiliation)
{
    // Kept with its source, so that ClearAffiliationsFromSource can take back what this source
    // gave. The tags change too, since ValidateTags adds the affiliation's tag.
    effectAffiliations.Add(&affiliation, &source);
    TagsChanged();
}

void Hero::ClearAffiliationsFromSource(base::Object& source)
{
    effectAffiliations.RemoveSourceFromAllKeys(&source);
    TagsChanged();
}

// --- Scores

// The changes of a score by effects: its minimum, and the sum to add.
std::pair<std::int32_t, std::int32_t> Hero::AbilityScoreChange(Symbol stat, bool isAllowHeroCheck) const
{
    // Stands in without a controller and lets keys of dead and benched heroes count, as the
    // controller's query does.
    const EffectKeyQueryParams unbound{.IncludeFromDeadHeroes = true, .IncludeBenchedHeroes = true};
    const EffectKeyQueryParams& query
        = controller ? controller->ControllerIncludeBenchedAndDeadHeroesQueryParams() : unbound;
    std::int32_t least = 0, more = 0;
    const auto keysOf
        = [&](Symbol chain) { return effects->GetEffectsForOutput(chain, ParentMode::IncludeParents, &query); };
    // Minimums don't add up: 14 and 16 give 16. Starting from 0, a negative one has no effect.
    for (EffectKey* key : keysOf("base_ability_score_mod"_sym))
        if (SafeRead::GetSymbol(key->Data(), "stat"_sym) == stat)
            least = std::max(least, static_cast<std::int32_t>(key->GetDefaultComputedAmount()));
    for (EffectKey* key : keysOf("ability_score_mod"_sym)) {
        // With isAllowHeroCheck this key counts only for the hero it comes from.
        const bool isOthers = isAllowHeroCheck && key->Key() == "increase_ability_score_not_always_on"_sym
            && OstvarsObjects::GetThisAs<Hero>(key->Source()) != this;
        if (SafeRead::GetSymbol(key->Data(), "stat"_sym) == stat && !isOthers)
            more += static_cast<std::int32_t>(key->GetDefaultComputedAmount());
    }
    return {least, more};
}

std::vector<std::int32_t> Hero::StatsFromString(Symbol stat, DefQueryType queryType, bool isAllowHeroCheck) const
{
    const std::span<const Symbol> names = CharacterSheetDetails::StatNames();
    if (stat == "total_ability_score"_sym) {
        std::vector<std::int32_t> sums;
        // Relies on StatNames beginning with the ability scores, in the order of
        // abilityScoreOverrides.
        for (const Symbol score : names.first(abilityScoreOverrides.size())) {
            const std::vector<std::int32_t> values = StatsFromString(score, queryType, isAllowHeroCheck);
            // Adds up form by form: {10, 12} and {8, 14} give {18, 26}. A shorter list counts as 0
            // where it ends.
            sums.resize(std::max(sums.size(), values.size()));
            for (std::size_t i = 0; i < values.size(); ++i)
                sums[i] += values[i];
        }
        return sums;
    }
    // An override replaces everything: effects don't change it, and there is one value whatever
    // queryType asks for.
    for (std::size_t i = 0; i < abilityScoreOverrides.size(); ++i)
        if (names[i] == stat && abilityScoreOverrides[i])
            return {*abilityScoreOverrides[i]};
    std::vector<std::int32_t> values = def.GetStatsFromString(stat, queryType);
    const auto [least, more] = AbilityScoreChange(stat, isAllowHeroCheck);
    // The minimum comes before the sum: 12 with a minimum of 16 and 2 more is 18. The other way
    // round it would be 16.
    for (std::int32_t& value : values)
        value = std::max(value, least) + more;
    return values;
}

std::int32_t Hero::StatFromString(Symbol stat) const
{
    const std::vector<std::int32_t> values = StatsFromString(stat, DefQueryType::Current);
    // -1 tells that the definition has no value for this stat.
    return values.empty() ? -1 : values.front();
}

std::string Hero::StatStringFromString(Symbol stat, DefQueryType queryType) const
{
    const HeroDef& asked = def.GetQueryHeroDef(queryType);
    std::vector<std::string> texts;
    for (const std::int32_t value : StatsFromString(stat, queryType))
        texts.push_back(base::Concat(value));
    if (def.IsAbilityScoreStat(stat) && asked.CharacterDetails.HideAbilityScores)
        std::ranges::fill(texts, "?");
    if (stat == "age"_sym && asked.CharacterDetails.HasAgeAlias()) {
        // An alias is shown even if the definition has no age, so there has to be at least one
        // text.
        texts.resize(std::max<std::size_t>(1, texts.size()));
        std::ranges::fill(texts, asked.CharacterDetails.AgeAlias());
    }
    return base::Join(texts, "/");
}

std::string Hero::StatBonusStringFromString(Symbol stat) const
{
    if (def.IsAbilityScoreStat(stat) && def.CharacterDetails.HideAbilityScores)
        return "?";
    const std::int32_t score = StatFromString(stat);
    // Odd scores are lowered first, so that the division is exact below 10 too: 9 gives -1, where
    // (9 - 10) / 2 would give 0. 15 gives 2, shown as "+2".
    const std::int32_t bonus = (score - score % 2 - 10) / 2;
    return base::Concat(bonus > 0 ? "+" : "", bonus);
}

void Hero::OverrideAbilityScores(const std::array<std::optional<std::int32_t>, 6>& scores)
{
    // Replaces all six. An empty entry leaves that score to the definition and the effects.
    abilityScoreOverrides = scores;
}

void Hero::ClearAbilityScoreOverrides()
{
    abilityScoreOverrides = {};
}

// --- Equipment

std::span<LootDef* const> Hero::Loot() const
{
    return UserData::Instance().LootHandler().GetLootByHeroID(def.ID);
}

LootDef* Hero::GetLootBySlotID(std::int32_t id) const
{
    for (LootDef* item : Loot())
        if (item->SlotID == id)
            return item;
    return nullptr;
}

std::int32_t Hero::CountEquipSlotsFull() const
{
    // Counts slots, not items: two items of one slot count once, and slot 0 doesn't count.
    Set<std::int32_t> slots;
    for (const LootDef* item : Loot())
        if (item->SlotID != 0)
            slots.Add(item->SlotID);
    return static_cast<std::int32_t>(slots.Count());
}

bool Hero::IsFullyEquipped() const
{
    return Loot().size() == UserLootHandler::LootSlots;
}

Rarity Hero::GetHeroMinLootRarity() const
{
    Rarity least = Rarity::Legendary;
    for (const LootDef* item : Loot())
        least = std::min(least, item->RarityValue());
    // Until each slot has its item the answer is Trash, however good the items are.
    return IsFullyEquipped() ? least : Rarity::Trash;
}

bool Hero::IsFullyEquippedWithMinimumRarity(Rarity rarity) const
{
    // The first test matters for Rarity::Trash, which a hero with empty slots would meet
    // otherwise.
    return IsFullyEquipped() && GetHeroMinLootRarity() >= rarity;
}

double Hero::AvgILvl() const
{
    double sum = 0;
    for (const LootDef* item : Loot())
        sum += item->Enchant ? *item->Enchant + 1 : 0;
    // The average over the items he has, rounded to the even number at a half: levels 2 and 3 give
    // 2. An item without Enchant counts as 0.
    return Loot().empty() ? 0 : base::RoundEven(sum / static_cast<double>(Loot().size()));
}

std::int32_t Hero::GetAverageILevels() const
{
    double sum = 0;
    for (const LootDef* item : Loot())
        sum += item->Enchant ? *item->Enchant + 1 : 0;
    // Divides by all slots, unlike AvgILvl, so an empty slot lowers the result.
    return base::ToInt32(sum / UserLootHandler::LootSlots);
}

// The average item levels of the heroes of this seat, without those that other rules block.
std::vector<std::int32_t> Hero::GetILevelsInSeat() const
{
    std::vector<std::int32_t> levels;
    const GameRules* rules = campaign ? campaign->CurrentRules() : nullptr;
    if (!rules)
        return levels;
    // The rule by item levels is left out of the blocking, because it would otherwise depend on
    // its own result.
    const Symbol ownRule = "by_i_levels"_sym;
    for (const Hero* hero : rules->GetHeroesUnblockedByOtherRules({&ownRule, 1}))
        if (hero->Owned && hero->def.SeatID == def.SeatID)
            levels.push_back(hero->GetAverageILevels());
    return levels;
}

bool Hero::HasHighestILevelsInSeat() const
{
    const std::vector<std::int32_t> levels = GetILevelsInSeat();
    // A tie counts, so heroes with equal levels are all highest, and lowest as well. With no hero
    // to compare both answers are false.
    return !levels.empty() && GetAverageILevels() >= std::ranges::max(levels);
}

bool Hero::HasLowestILevelsInSeat() const
{
    const std::vector<std::int32_t> levels = GetILevelsInSeat();
    return !levels.empty() && GetAverageILevels() <= std::ranges::min(levels);
}

}
