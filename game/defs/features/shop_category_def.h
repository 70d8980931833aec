#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ShopCategoryDef : public engine::DataDef
{
public:
    ShopCategoryDef();

    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    std::string Name;
    std::string IconName;
    std::string TitleString;
    std::string FilterTitleString;
    std::string SortTitleString;
    std::int32_t Order = 0;
    std::vector<std::vector<Symbol>> Filters; // groups of tags
    std::vector<Symbol> Sorts;
    Symbol DefaultSortName;
    bool DefaultSortAscend = false;
    bool ShowEmergenceDisplay = false;
    bool HideIfNoItems = false;
    bool AutoClickSingleItem = false;
    Vector2 PanelSize{4, 2}; // in items
    Vector2 PanelOffset;
    Color GetColor() const { return color; }
    bool HasOrdering() const; // whether it can be sorted or filtered
    Vector2 GetSizeForShopPanel() const; // pixels
    void FillDynamic(); // replaces "dynamic_races" and "dynamic_classes" in the filters by those of the heroes on sale

private:
    void ReadDetails(const Json& details);

    Symbol titleKey;
    Symbol filterTitleKey = "shop_filter_title"_sym;
    Symbol sortTitleKey = "shop_sort_title"_sym;
    Color color;
};

}
