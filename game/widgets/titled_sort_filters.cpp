/*
 * Decides which heroes pass a chosen filter and in which order they are listed. PassesFilter picks
 * the test for a group, and the helpers before it look up tags, loot or ownership, partly in the
 * player's UserData. SortedHeroes gives indices instead of moving anything, so the templates in
 * the header can reorder lists of other things by their heroes. It sorts downwards, and
 * FilterSortItems reverses the result for an ascending list.
 */
#include "game/widgets/titled_sort_filters.h"

#include "base/sort_key.h"
#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"

#include <numeric>

namespace game::TitledSortFilters
{

const engine::FilterGroups& CommonHeroFilters()
{
    // Built at the first call and shared from then on. Each group begins with its "all_" value,
    // which PassesFilter lets through without a test.
    static const engine::FilterGroups groups = [] {
        engine::FilterGroups all;
        const auto add = [&](Symbol group, std::initializer_list<const char*> values) {
            for (const char* value : values)
                all[group].emplace_back(value);
        };
        add("role"_sym, {"all_roles", "dps", "support", "tanking", "healing", "speed", "gold"});
        add("sort_type_slot"_sym, {"all_slots", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10", "11", "12"});
        add("alignment"_sym,
            {"all_alignments", "lawful_good", "neutral_good", "chaotic_good", "any_good", "lawful_neutral",
                "neutral_neutral", "chaotic_neutral", "any_neutral", "lawful_evil", "neutral_evil", "chaotic_evil",
                "any_evil", "lawful_any", "neutral_any", "chaotic_any"});
        add("gender"_sym, {"all_genders", "male", "female", "non_binary"});
        return all;
    }();
    return groups;
}

const engine::SortKeys& CommonHeroSorts()
{
    static const engine::SortKeys sorts{"sort_type_age"_sym, "name"_sym, "sort_type_slot"_sym};
    return sorts;
}

namespace
{

// "any_good" and "lawful_any" stand for all alignments with that half.
bool HasAlignment(const HeroDef& hero, Symbol value)
{
    const std::string_view text = value.Text();
    const bool second = text.starts_with("any_"), first = !second && text.ends_with("_any");
    if (!first && !second)
        return hero.HasTag(value);
    // Cuts off "any_" or "_any", four characters either way. "any_good" leaves "good" and matches
    // the ends, such as "lawful_good"; "neutral_any" leaves "neutral" and matches the beginnings,
    // such as "neutral_evil" but not "lawful_neutral".
    const std::string_view half = second ? text.substr(4) : text.substr(0, text.size() - 4);
    const std::vector<Symbol>& all = *CommonHeroFilters().Find("alignment"_sym);
    return std::ranges::any_of(all, [&](Symbol alignment) {
        return (second ? alignment.Text().ends_with(half) : alignment.Text().starts_with(half))
            && hero.HasTag(alignment);
    });
}

// "base_12" goes by the ID alone, whatever the tags say. "evergreen" takes all heroes without the
// event tag, and "non_core_evergreen" those of them with an ID above 12. A value not named here
// lets the hero pass.
bool HasOrigin(const HeroDef& hero, Symbol value)
{
    constexpr std::int32_t lastOfFirst = 12;
    const bool isEvent = hero.HasTag("event"_sym);
    if (value == "base_12"_sym)
        return hero.ID <= lastOfFirst;
    if (value == "non_core_evergreen"_sym)
        return !isEvent && hero.ID > lastOfFirst;
    return value == "evergreen"_sym ? !isEvent : value != "event"_sym || isEvent;
}

// Whether the best item of a slot is a legendary one that is improved with this favour.
bool UsesFavor(const HeroDef& hero, std::string_view favor)
{
    std::array<const LootDef*, UserLootHandler::LootSlots> best{};
    for (const LootDef* loot : UserData::Instance().LootHandler().GetLootByHeroID(hero.ID)) {
        if (!loot || loot->SlotID < 1 || loot->SlotID > UserLootHandler::LootSlots)
            continue;
        // Slots count from 1, the array from 0. Of two items with the same rarity the first one
        // stays, and a slot without loot keeps its null, which the search below skips.
        const LootDef*& known = best[std::size_t(loot->SlotID - 1)];
        if (!known || loot->RarityValue() > known->RarityValue())
            known = loot;
    }
    return std::ranges::any_of(best, [&](const LootDef* loot) {
        const ResetCurrencyDef* used = loot && loot->IsLegendary() ? loot->Legendary->GetResetCurrencyDef() : nullptr;
        return used && used->Name == favor;
    });
}

// A hero the player's data doesn't know passes with either status. Every value but
// "status_unowned" asks for an owned hero.
bool HasOwnedStatus(const HeroDef& hero, Symbol value)
{
    const Hero* known = UserData::Instance().HeroHandler().GetHeroByID(hero.ID);
    return !known || known->Owned == (value != "status_unowned"_sym);
}

// Each item counts its enchantment plus one, so enchantments of 4 and 9 give 15. Items without one
// add nothing, and a fraction of the sum is dropped.
double ItemLevel(const HeroDef& hero)
{
    double sum = 0;
    for (const LootDef* loot : UserData::Instance().LootHandler().GetLootByHeroID(hero.ID))
        if (loot && loot->Enchant)
            sum += *loot->Enchant + 1;
    return std::trunc(sum);
}

}

bool PassesFilter(const HeroDef& hero, Symbol group, Symbol value)
{
    // Comes before the groups are told apart, so an "all_" value passes without a warning even in
    // an unknown group.
    if (value.Text().starts_with("all_"))
        return true;
    if (group == "role"_sym || group == "gender"_sym)
        return hero.HasTag(value);
    // The seat is compared as text, since the filter's values are "1" to "12".
    if (group == "sort_type_slot"_sym)
        return base::Concat(hero.SeatID) == value.Text();
    if (group == "alignment"_sym)
        return HasAlignment(hero, value);
    if (group == "hero_origin"_sym)
        return HasOrigin(hero, value);
    if (group == "owned_status"_sym)
        return HasOwnedStatus(hero, value);
    if (group == "reset_currency"_sym)
        return UsesFavor(hero, value.Text());
    // An unknown group leaves the list as it is instead of emptying it.
    base::Log::Warning(base::Concat("Unknown filter '", group.Text(), "'"));
    return true;
}

std::vector<std::size_t> SortedHeroes(std::span<HeroDef* const> heroes, Symbol sort)
{
    // Holds every index exactly once, which the header's sort relies on when it moves the items
    // out one by one. An unknown sort order leaves them as 0, 1, 2 and so on.
    std::vector<std::size_t> order(heroes.size());
    std::iota(order.begin(), order.end(), std::size_t(0));
    const auto by = [&](auto&& valueOf) {
        std::vector<decltype(valueOf(std::declval<const HeroDef&>()))> values;
        // Each value is worked out once, not at every comparison, which matters for item levels
        // and names. A null hero gets an empty value, so that the positions still match the
        // indices.
        for (const HeroDef* hero : heroes)
            values.push_back(hero ? valueOf(*hero) : decltype(valueOf(*hero))());
        // Equal heroes keep their order: seats 3, 7, 3 give the indices 1, 0, 2.
        std::ranges::stable_sort(order, std::greater(), [&](std::size_t index) { return values[index]; });
    };
    if (sort == "sort_type_age"_sym)
        by([](const HeroDef& hero) { return hero.ID; });
    else if (sort == "name"_sym)
        by([](const HeroDef& hero) { return base::SortKey(hero.Name()); });
    else if (sort == "sort_type_slot"_sym)
        by([](const HeroDef& hero) { return hero.SeatID; });
    else if (sort == "ilevel"_sym)
        by(ItemLevel);
    else
        base::Log::Warning(base::Concat("Unknown sort order '", sort.Text(), "'"));
    return order;
}

}
