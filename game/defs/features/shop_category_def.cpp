/*
 * Turns a JSON record into a shop category and prepares it for display in stages. ReadData stores
 * text keys, filter groups and sorts; AllDataLoaded turns those keys into shown strings, so it has
 * to come after the read. FillDynamic then swaps placeholder tags in the filters for the race and
 * class tags of the heroes that the shop handler lists, which needs the hero items and hero
 * definitions to be there.
 */
#include "game/defs/features/shop_category_def.h"

#include "engine/core/util/utils_text.h"
#include "engine/ui/lists/carousel_scroll.h"
#include "game/defs/field_reader.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/shop_colors.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"

namespace game
{

namespace
{

Color ColorFrom(std::string_view text)
{
    // A name from the ShopColors table wins; other text is taken as a hex colour.
    for (const auto& [name, color] : ShopColors::ByName)
        if (name == text)
            return color;
    return engine::Utils::HexToColor(text);
}

void ReplaceBy(const Set<Symbol>& tags, Symbol placeholder, std::vector<Symbol>& filters)
{
    // The erase count doubles as the test, so a group without the placeholder stays as it is. The
    // tags go to the end of the group: a, placeholder, b with the tags x and y becomes a, b and
    // then x and y.
    if (std::erase(filters, placeholder) > 0)
        for (const Symbol tag : tags)
            filters.push_back(tag);
}

}

ShopCategoryDef::ShopCategoryDef() : color(ShopColors::Red) { }

void ShopCategoryDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Order = SafeRead::Int(record, "order"_sym);
    ReadDetails(record["details"_sym]);
}

void ShopCategoryDef::ReadDetails(const Json& details)
{
    const FieldReader read(details);
    read("title_key"_sym, titleKey);
    read("icon_name"_sym, IconName);
    read("filter_title_key"_sym, filterTitleKey);
    // The groups are appended below, so a repeated read would double them without this.
    Filters.clear();
    for (const std::vector<std::string>& group : SafeRead::ListListString(details, "filters"_sym))
        Filters.emplace_back(group.begin(), group.end());
    read("sort_title_key"_sym, sortTitleKey);
    Sorts = SafeRead::ListSymbol(details, "sorts"_sym);
    for (const Symbol sort : SafeRead::ListSymbol(details, "additional_sorts"_sym))
        Sorts.push_back(sort);
    read("default_sort_name"_sym, DefaultSortName);
    read("default_sort_ascend"_sym, DefaultSortAscend);
    // Without the key the current colour stays, which is the constructor's red on a first read.
    if (details.Has("color"_sym))
        color = ColorFrom(SafeRead::GetString(details, "color"_sym));
    PanelSize = SafeRead::Vector2(details, "panel_size"_sym, {4, 2});
    PanelOffset = SafeRead::Vector2(details, "panel_offset"_sym);
    ShowEmergenceDisplay = SafeRead::Bool(details, "show_emergence_display"_sym);
    HideIfNoItems = SafeRead::Bool(details, "hide_if_no_items"_sym);
    AutoClickSingleItem = SafeRead::Bool(details, "auto_click_single_item"_sym);
}

void ShopCategoryDef::AllDataLoaded()
{
    TitleString = Text(titleKey);
    FilterTitleString = Text(filterTitleKey);
    SortTitleString = Text(sortTitleKey);
}

bool ShopCategoryDef::HasOrdering() const
{
    // A sort counts only if the shop handler knows it, so a category without filters whose sorts
    // are all unknown has no ordering.
    const auto isKnown = [](Symbol sort) { return UserData::Instance().ShopHandler().HasSort(sort.Text()); };
    return !Filters.empty() || std::ranges::any_of(Sorts, isKnown);
}

Vector2 ShopCategoryDef::GetSizeForShopPanel() const
{
    constexpr float gap = engine::CarouselScroll<std::int32_t, engine::Drawable>::BasePadding;
    // On each axis there is one gap more than there are items, as the panel has a gap at both
    // ends: 4 by 2 items take 5 gaps across and 3 down.
    return ShopDisplayItemDef::GetStyleSize("square") * PanelSize + (PanelSize + Vector2{1, 1}) * gap;
}

void ShopCategoryDef::FillDynamic()
{
    Set<Symbol> races;
    Set<Symbol> classes;
    for (const ShopItemDef* item : UserData::Instance().ShopHandler().GetItems("hero")) {
        const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(item->TypeID);
        // An item whose hero has no definition adds no tags.
        if (!hero)
            continue;
        for (const Symbol tag : hero->RaceTags)
            races.Add(tag);
        for (const Symbol tag : hero->ClassTags)
            classes.Add(tag);
    }
    for (std::vector<Symbol>& filters : Filters) {
        ReplaceBy(races, "dynamic_races"_sym, filters);
        ReplaceBy(classes, "dynamic_classes"_sym, filters);
    }
}

}
