/*
 * Judges heroes, formation slots, upgrades, attacks and effect sources, with a word table and a
 * PassesFilter overload for each. The tables lead into one another: buffed_by takes a hero to the
 * sources of his effect keys, a source can lead to an upgrade, and an upgrade back to its hero.
 * Each such step uses up a word and passes on what follows, so the text gets shorter and the chain
 * comes to an end. A null object fails whatever the filter says, which lets the words pass on the
 * result of a lookup without testing it.
 */
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/rarity.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/stats/filters/challenge_filters.h"
#include "game/user/stats/filters/filter_words.h"

namespace game
{

namespace
{

using Text = std::string_view;

bool HasKeyFrom(const EffectKeyCollection& keys, Text source)
{
    // A key counts when its source passes the filter, so "upgrade,id,5" looks for a key that comes
    // from upgrade 5. Keys of parent collections are not searched.
    return keys.FindEffectKey(ParentMode::DontIncludeParents, [&](const EffectKey& key) {
        return PassesFilter(key.Source(), source);
    }) != nullptr;
}

bool IsBuffedBy(Hero& hero, Text source)
{
    // An effect may lie on the hero or on the slot he stands in, so both are searched. Without a
    // slot only his own keys can match.
    return HasKeyFrom(hero.EffectKeys(), source) || (hero.Slot() && HasKeyFrom(hero.Slot()->EffectKeys(), source));
}

bool HasNeighbor(const Hero& hero, Text filter)
{
    // A slot next to him may be empty. PassesFilter turns down the null hero, so such a slot is no
    // neighbor even for an empty filter.
    return std::ranges::any_of(
        hero.AdjSlots(), [&](const FormationSlot* slot) { return PassesFilter(slot->GetHero(), filter); });
}

bool IsInColumn(const Hero& hero, Text column)
{
    const FormationSlot* const slot = hero.Slot();
    // Columns are numbered from 0, so with four of them "back" means 3. Any other text is read as
    // a column number, and a hero without a slot is in no column.
    return slot
        && (column == "back" ? slot->Column() == slot->ParentFormation().ColumnCount() - 1
                             : IsID(slot->Column(), column));
}

// An upgrade's id, maybe the index of its effect, an operator and a number.
bool ComparesUpgradeStacks(const Hero& hero, Text text)
{
    const FilterParameters given(text);
    // The second word decides the form. In "13240,lt,5" it is no number, so index 0 is used and
    // the comparison starts at word 1; in "13240,1,lt,5" the index is 1 and the comparison starts
    // at word 2.
    const std::optional<std::int32_t> id = given.Int(0), index = given.Int(1);
    const EffectKeyHandler* const handler = id ? hero.GetUpgradeEffectKeyHandler(*id, index.value_or(0)) : nullptr;
    // With no handler for the upgrade the term fails, even where a count of zero would have passed
    // the comparison.
    return handler && Compares(handler->GetStackCount(), given.From(index ? 2 : 1));
}

bool ComparesAbilityScore(const Hero& hero, Text text)
{
    const FilterParameters given(text);
    return given.HasAtLeast(3, "HeroParseFunctions->ability_score")
        && Compares(hero.StatFromString(Symbol(given[0])), given.From(1));
}

bool ComparesCooldown(const Hero& hero, Text text)
{
    const FilterParameters given(text);
    if (!given.HasAtLeast(3, "HeroParseFunctions->attack_cooldown"))
        return false;
    // Any word but "ultimate" means the base attack. A hero who lacks the chosen attack fails.
    const AttackDef* const attack = given[0] == "ultimate" ? hero.UltimateAttack() : hero.BaseAttack();
    return attack && Compares(attack->CooldownTime(), given.From(1));
}

// Both adjacent_hero and not_adjacent_hero ask for a slot first, so a hero outside the formation
// fails both, and the one is not simply the opposite of the other.
constexpr FilterWord<Hero> heroWords[] = {
    {"id", [](Hero& hero, Text text) { return IsID(hero.Def().ID, text); }},
    {"ids", [](Hero& hero, Text text) { return IsOneOf(hero.Def().ID, text); }},
    {"tag", [](Hero& hero, Text text) { return hero.ParseTagExpression(text, false, false); }},
    {"has_upgrade",
        [](Hero& hero, Text text) {
            // The purchased upgrades are asked for by game instance, which is reached through the
            // controller, so a hero without one fails. One upgrade that passes the rest of the
            // text is enough.
            return hero.Controller()
                && std::ranges::any_of(hero.GetPurchasedUpgrades(hero.Controller()->GameInstance()),
                    [text](UpgradeDef* upgrade) { return PassesFilter(upgrade, text); });
        }},
    {"buffed_by", [](Hero& hero, Text text) { return IsBuffedBy(hero, text); }},
    {"adjacent_hero", [](Hero& hero, Text text) { return hero.Slot() && HasNeighbor(hero, text); }},
    {"not_adjacent_hero", [](Hero& hero, Text text) { return hero.Slot() && !HasNeighbor(hero, text); }},
    {"col", [](Hero& hero, Text text) { return IsInColumn(hero, text); }},
    {"using_skin", [](Hero& hero, Text) { return hero.Slot() && hero.IsUsingSkin(); }},
    {"upgrade_stacks_compare", [](Hero& hero, Text text) { return ComparesUpgradeStacks(hero, text); }},
    {"min_gear_rarity",
        [](Hero& hero, Text text) {
            // The rarity is compared as a number, so the filter has to give an operator and a
            // number and not the name of a rarity.
            return Compares(std::int32_t(hero.GetHeroMinLootRarity()), text, "HeroParseFunctions->min_gear_rarity");
        }},
    {"loot_equipped",
        [](Hero& hero, Text text) {
            return Compares(hero.CountEquipSlotsFull(), text, "HeroParseFunctions->loot_equipped");
        }},
    {"ability_score", [](Hero& hero, Text text) { return ComparesAbilityScore(hero, text); }},
    {"slot", [](Hero& hero, Text text) { return PassesFilter(hero.Slot(), text); }},
    {"attack_cooldown", [](Hero& hero, Text text) { return ComparesCooldown(hero, text); }},
};

constexpr FilterWord<FormationSlot> slotWords[] = {
    {"has_effect",
        [](FormationSlot& slot, Text text) {
            // The whole rest of the term is taken as one effect name, commas included.
            return slot.EffectKeys().HasEffect(Symbol(text), ParentMode::DontIncludeParents);
        }},
};

constexpr FilterWord<UpgradeDef> upgradeWords[] = {
    {"id", [](UpgradeDef& upgrade, Text text) { return IsID(upgrade.ID, text); }},
    {"hero",
        [](UpgradeDef& upgrade, Text text) {
            // The upgrade holds only the id of its hero, so he is looked up among the user's
            // heroes. If that gives null, the word fails.
            return PassesFilter(UserData::Instance().HeroHandler().GetHeroByID(upgrade.HeroID), text);
        }},
};

// For an attack exactly one of base and ultimate holds, and both ignore their parameters. Unlike
// the hero word attack_cooldown, cooldown_compare fails without a line in the log when a parameter
// is missing.
constexpr FilterWord<AttackDef> attackWords[] = {
    {"id", [](AttackDef& attack, Text text) { return IsID(attack.ID, text); }},
    {"base", [](AttackDef& attack, Text) { return !attack.IsUltimate(); }},
    {"ultimate", [](AttackDef& attack, Text) { return attack.IsUltimate(); }},
    {"cooldown_compare", [](AttackDef& attack, Text text) { return Compares(attack.CooldownTime(), text); }},
    {"tag", [](AttackDef& attack, Text text) { return attack.HasTag(Symbol(text)); }},
    {"damage_type", [](AttackDef& attack, Text text) { return attack.DamageTypes.Contains(Symbol(text)); }},
};

// Each word asks the source for itself as one kind of object and filters that. Where the answer is
// null the word fails, so the name of the kind alone, with no filter behind it, tests what the
// source is.
constexpr FilterWord<IEffectSource> sourceWords[] = {
    {"hero", [](IEffectSource& source, Text text) { return PassesFilter(source.AsHero(), text); }},
    {"monster", [](IEffectSource& source, Text text) { return PassesFilter(source.AsMonster(), text); }},
    {"attack", [](IEffectSource& source, Text text) { return PassesFilter(source.AsAttackDef(), text); }},
    {"upgrade", [](IEffectSource& source, Text text) { return PassesFilter(source.AsUpgradeDef(), text); }},
};

}

bool PassesFilter(Hero* hero, std::string_view filter)
{
    return hero && PassesWords(*hero, filter, heroWords);
}

bool PassesFilter(FormationSlot* slot, std::string_view filter)
{
    return slot && PassesWords(*slot, filter, slotWords);
}

bool PassesFilter(UpgradeDef* upgrade, std::string_view filter)
{
    return upgrade && PassesWords(*upgrade, filter, upgradeWords);
}

bool PassesFilter(AttackDef* attack, std::string_view filter)
{
    return attack && PassesWords(*attack, filter, attackWords);
}

bool PassesFilter(IEffectSource* source, std::string_view filter)
{
    return source && PassesWords(*source, filter, sourceWords);
}

}
