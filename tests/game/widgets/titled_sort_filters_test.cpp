/*
 * Checks how heroes are filtered by a group and a value, how they are sorted, and which one comes
 * first for the sort that a player picked. Three heroes read from JSON serve all three parts, so
 * their ids, seats and tags are the inputs behind the expected strings. Filtered names and sorted
 * indices are joined into one string, which is compared as a whole, order included.
 */
#include "base/text.h"
#include "engine/ui/lists/single_sort.h"
#include "engine/ui/lists/titled_filter_sort_item.h"
#include "game/defs/heroes/hero_def.h"
#include "game/widgets/titled_sort_filters.h"

#include <gtest/gtest.h>

using namespace game;

TEST(TitledSortFilters, ChooseAndOrderHeroes)
{
    std::vector<Ref<HeroDef>> heroes;
    const auto add = [&](std::string_view record) {
        heroes.push_back(New<HeroDef>());
        heroes.back()->ReadData(*Json::Parse(record));
    };
    add(R"({"id": 3, "name": "Pelle", "seat_id": 2, "tags": ["male", "lawful_evil", "speed"]})");
    add(R"({"id": 13, "name": "ada", "seat_id": 1, "tags": ["female", "neutral_good", "event"]})");
    add(R"({"id": 14, "name": "Greta", "seat_id": 10, "tags": ["female", "lawful_neutral"]})");

    // Joins the names that pass, with a space after each, so the expected strings end in one too.
    const auto left = [&](Symbol group, std::string_view value) {
        // The filter takes plain pointers; the Refs in heroes keep the objects alive.
        std::vector<HeroDef*> all(heroes.begin(), heroes.end());
        std::string names;
        for (const HeroDef* hero : TitledSortFilters::DefaultSingleHeroDefFilterFunc(all, {}, group, Symbol(value)))
            names += hero->Name() + " ";
        return names;
    };
    struct {
        Symbol group;
        const char* value;
        const char* left;
    } const cases[]{
        {"role"_sym, "all_roles", "Pelle ada Greta "},
        {"role"_sym, "speed", "Pelle "},
        {"sort_type_slot"_sym, "1", "ada "},
        {"alignment"_sym, "lawful_any", "Pelle Greta "},
        {"alignment"_sym, "any_good", "ada "},
        {"alignment"_sym, "lawful_evil", "Pelle "},
        {"hero_origin"_sym, "base_12", "Pelle "},
        {"hero_origin"_sym, "non_core_evergreen", "Greta "},
        {"hero_origin"_sym, "event", "ada "},
        {"hero_origin"_sym, "evergreen", "Pelle Greta "},
    };
    for (const auto& c : cases)
        EXPECT_EQ(left(c.group, c.value), c.left) << c.value;

    // Indices are sorted, not heroes, so "210" means that the hero added last comes first.
    const auto ordered = [&](Symbol sort) {
        std::vector<std::size_t> indices{0, 1, 2};
        const auto toHero = Bind(heroes[0], [&](const std::size_t& index) { return heroes[index].Get(); });
        std::string all;
        for (const std::size_t index : TitledSortFilters::DefaultHeroDefSortFunc(indices, toHero, sort))
            all += base::Concat(index);
        return all;
    };
    EXPECT_EQ(ordered("sort_type_age"_sym), "210");
    // Descending without regard to case: Pelle, Greta, ada. By character codes the small a would
    // come first.
    EXPECT_EQ(ordered("name"_sym), "021");
    // Seats 10, 2 and 1 compared as numbers; as text, 2 would stand before 10.
    EXPECT_EQ(ordered("sort_type_slot"_sym), "201");

    // As a player has chosen. The direction that isn't selected begins with the smallest.
    const auto chosen = New<engine::SingleSort>(engine::SortKeys{"sort_type_age"_sym}, nullptr);
    const auto first = [&] {
        return TitledSortFilters::FilterSortFromFilterDisplayItem(
            std::vector<HeroDef*>(heroes.begin(), heroes.end()), *chosen)[0]
            ->Name();
    };
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    EXPECT_EQ(first(), "Pelle");
    chosen->SortItem().SetSelected(true);
    EXPECT_EQ(first(), "Greta");
}
