#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

class ShopCategoryDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string IconName;
    std::string TitleString;
    std::string FilterTitleString;
    std::string SortTitleString;
    std::int32_t Order = 0;
    std::vector<std::vector<Symbol>> Filters;
    std::vector<Symbol> Sorts;
    Symbol DefaultSortName;
    bool DefaultSortAscend = false;
    bool ShowEmergenceDisplay = false;
    bool HideIfNoItems = false;
    bool AutoClickSingleItem = false;
    Vector2 PanelSize; // in items
    Vector2 PanelOffset;
    Color GetColor() const;
    bool HasOrdering() const;
    Vector2 GetSizeForShopPanel() const; // pixels
    void FillDynamic();
};

}
