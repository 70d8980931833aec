#pragma once

#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/shop3/option_row.h"

namespace game
{

// A pack as one of several.
class PackRow : public OptionRow
{
public:
    // An empty title stands for the pack's name. 0: no graphic.
    void Init(PremiumItemDef& pack, std::string_view title, std::int32_t graphicID, std::string_view contents);
    using OptionRow::ShowBanner;
    Callback<void(PremiumItemDef&)> OnPackClicked;
    Callback<void(const ChestLootList&)> OnPurchased;
    const PremiumItemDef* Pack() const { return pack; }
    void Clear() override;

private:
    void PurchaseClicked() override;

    PremiumItemDef* pack = nullptr;
};

}
