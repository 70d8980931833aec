/*
 * A fixed-size buy button that shows a chest, its count and its price. The constructor builds the
 * parts once; Init then fills them from a pack and may run again for another, so a button can be
 * reused. Contents are centred after their texts change, because the widths depend on them. Pack()
 * reads what Init stored and needs it to have run.
 */
#include "game/dialogs/shop/chest_pack_button.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/cost.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/banner_highlight.h"
#include "game/dialogs/shop/price_range.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/user/account/chest_pack_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 size = ChestPackButton::FixedSize;
constexpr float chestSize = 44, edge = 4;
// Both areas are 128 wide; the chest and counts take heights 4 to 52, the price banner 54 to 84.
constexpr Rect upper{edge, edge, size.x - 2 * edge, 48}, band{edge, 54, size.x - 2 * edge, 30};
constexpr float priceScale = 0.8f;

}

ChestPackButton::ChestPackButton()
    : DrawableButton("Button_SimpleGreen", " "),
      chest(engine::AddIcon(*this, "", {chestSize, chestSize})),
      usualCount(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true, .color = UIConstants::LighterGrey})),
      strike(engine::AddBox(*this, {}, UIConstants::Red)),
      count(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      banner(engine::AddPanel(*this, "Shop2ButtonBanner", band)),
      highlight(New<BannerHighlight>()),
      price(New<PriceDisplay>())
{
    MatchTextSize = false;
    SetDimensions(std::int32_t(size.x), std::int32_t(size.y));
    // These parts lie over the button and must not take the mouse from it.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{chest, strike, banner}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    banner->SetTint(Color::FromHex(0x2f6a1c));
    // Added after the banner, so the shine lies over it, and the price in turn over the shine.
    addChild(highlight);
    highlight->SetPosition(band.Position());
    highlight->Layout(band.width, band.height);
    addChild(price);
}

void ChestPackButton::Init(const ChestPackData& shown, std::int32_t bonusChests)
{
    pack = &shown;
    const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(pack->ChestTypeID);
    // An unknown chest type gives graphic 0, and the button is disabled further down.
    chest->SetGraphicByID(type ? type->GraphicID : 0);
    // With 5 chests and 2 from a sale this reads x7, beside a struck x5; without a bonus the usual
    // count and its line are hidden.
    engine::ChangeText(*count, base::Concat("x", pack->RareChestCount + bonusChests));
    engine::ChangeText(*usualCount, base::Concat("x", pack->RareChestCount));
    usualCount->SetVisible(bonusChests > 0);
    strike->SetVisible(bonusChests > 0);
    const Ref<Cost> cost = PriceOf(*pack);
    price->Init(cost, nullptr, false);
    // Whether the cost is met is asked once, here, so a later change in what the player owns needs
    // another Init to show.
    SetEnabled(type && cost->Met());
    banner->SetGreyscale(!Enabled());
    // The name carries the pack's own count, so a sale doesn't change it.
    SetName(base::Concat("buy ", pack->RareChestCount, " of chest ", pack->ChestTypeID));
    PlaceContents();
}

void ChestPackButton::PlaceContents()
{
    engine::Row(6, {chest, usualCount, count}).PlaceInMiddleOf(upper);
    // The line takes its length and place from the usual count, so it must follow the row that
    // places that label. A text 17 high puts it 8 down.
    strike->Sprite().SetAsBox(std::int32_t(usualCount->TextWidth()), 2, UIConstants::Red);
    strike->SetPosition(usualCount->Position() + Vector2{0, std::floor(usualCount->TextHeight() / 2)});
    // The price is laid out at its scale before it is centred, since centring uses its size.
    price->Layout(priceScale);
    engine::Arrangement(price).PlaceInMiddleOf(band);
}

}
