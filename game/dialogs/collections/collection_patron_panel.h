#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ListFrame;
class PatronShopItem;
class PatronSummaryHandler;
class ProgressBarListBox;
class ProgressRings;

// A patron's adventures by campaign, and what his shop sells only once.
class CollectionPatronPanel : public engine::Drawable
{
public:
    explicit CollectionPatronPanel(const PatronSummaryHandler& patron); // its owner
    void ShowProgress();
    void Layout(std::int32_t width, std::int32_t height);

    // The rings of what the shops sell once: for gems of the patron, and for money.
    static void ShowPurchases(ProgressRings& rings, const DataSummaryHandler& category);

private:
    using Item = std::pair<PatronShopItemDef*, bool>;
    void FillRow(PatronShopItem& row, const Item& item) const;

    const PatronSummaryHandler& patron;
    Ref<ProgressRings> rings;
    Ref<engine::Drawable> title;
    Ref<engine::ConsoleScrollWindow<Item, PatronShopItem>> list;
    Ref<ListFrame> frame;
    Ref<ProgressBarListBox> campaigns;
    Vector2 rowSize;
};

}
