#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/shop3/lent.h"
#include "game/user/forward.h"

namespace engine
{
class GraphicStackDisplay;
}

namespace game
{

class ChestCard;
class ItemArcGraphicDisplay;

// The contents of a wild offer: the one or two best things large, the chests beside a single one or alone, all else as
// a fan above.
class WildOfferDisplay : public engine::Drawable
{
public:
    WildOfferDisplay();
    void Init(const PremiumItemDef& pack);
    void Layout(float width, float scale);
    void Clear();

private:
    void ShowLarge(ChestLootDetails& loot);
    void ShowFigure(std::int32_t graphicID, std::int32_t sequence);
    void LayoutChests(float x, float scale);

    LentList<ChestCard> cards;
    std::vector<Ref<engine::Drawable>> figures; // heroes and skins
    Ref<engine::Drawable> pedestal;
    Ref<engine::Drawable> familiar;
    Ref<engine::GraphicStackDisplay> chests;
    Ref<ItemArcGraphicDisplay> fan;
};

}
