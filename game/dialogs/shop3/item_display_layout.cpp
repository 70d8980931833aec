/*
 * Places the parts of an item's card: what buys it on top, then the line and title, then the texts
 * with the price. Layout divides the height and runs LayoutTop before LayoutTexts, because the
 * texts start from topHeight; both run again when the texts lack room. PlaceTitle sets what
 * depends on the title's height between restingTitleY and liftedTitleY, so LayoutTop has to set
 * these two first. With DynamicHeight it goes the other way round, and the parts decide how high
 * the box is.
 */
#include "engine/display/sprite/simple_sprite.h"
#include "game/dialogs/shop3/abilities_attacks_display.h"
#include "game/dialogs/shop3/claim_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/decor/percent_off_display.h"
#include "game/dialogs/shop3/decor/pity_timer_display.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/dialogs/shop3/decor/remaining_stock_display.h"
#include "game/dialogs/shop3/graphics/graphic_display.h"
#include "game/dialogs/shop3/graphics/multi_hero_display.h"
#include "game/dialogs/shop3/item_display.h"
#include "game/dialogs/shop3/purchase_display.h"
#include "game/user/account/shop_display_item_def.h"

namespace game
{

namespace
{

constexpr float lineHeight = 6; // between picture and title
const Color coverColor = Color::FromHex(0x2f2347);

// Sizes are cut to whole numbers, so 147.9 becomes 147, and a negative height counts as 0.
void Fill(engine::Drawable& node, float width, float height, const Color& color = Color::White)
{
    node.Sprite().SetAsBox(std::int32_t(width), std::int32_t(std::max(0.f, height)), color);
}

}

void ItemDisplay::Layout(float toWidth, float toHeight, float toScale)
{
    const Vector2 usual = shown ? shown->GetSize() * toScale : Vector2();
    width = toWidth > 0 ? toWidth : usual.x;
    height = toHeight > 0 ? toHeight : usual.y;
    scale = toScale;
    Box::Layout(width, height, scale);
    if (!shown || !shown->Item)
        return;
    margin = gap = 8 * scale;
    innerWidth = ContentWidth - 2 * margin;
    const float innerHeight = ContentHeight - 2 * margin;
    titleHeight = line->Visible() ? lineHeight * scale : 0;
    if (title) {
        title->Layout(ContentWidth, scale);
        titleHeight += title->Height();
    }
    // The side with a height of its own keeps it and the other takes the rest. At scale 1, with a
    // ContentHeight of 300, a title of 36 and a BottomHeight of 100, the top gets 300 - 16 - 36 -
    // 100 = 148.
    if (shown->BottomHeight > 0) {
        bottomHeight = float(shown->BottomHeight) * scale;
        topHeight = innerHeight - titleHeight - bottomHeight;
    } else if (shown->TopHeight > 0) {
        topHeight = float(shown->TopHeight) * scale;
        bottomHeight = innerHeight - titleHeight - topHeight;
    }
    LayoutTop();
    // The top gives up what the texts miss, but never goes below 0. Both passes run again since
    // title and texts hang on topHeight. A preview with its own resting place keeps that; only its
    // lifted title goes higher.
    if (const float missing = LayoutTexts(); missing > 0) {
        topHeight = std::max(0.f, topHeight - missing);
        LayoutTop();
        LayoutTexts();
    }
    // height - ContentHeight is what the box adds around its contents: with 400 and 392, parts of
    // 306 make a box of 314.
    if (shown->DynamicHeight)
        Box::Layout(width, topHeight + titleHeight + bottomHeight + height - ContentHeight, scale);
    fadeDown->Sprite().SetAsBox(std::int32_t(ContentWidth), std::int32_t(ContentHeight), Color::White, {1, 1, 1, 0});
}

// --- Above the title

void ItemDisplay::LayoutTop()
{
    float y = margin;
    for (const Ref<PurchaseDisplay>& purchase : purchases) {
        if (y > margin)
            y += gap;
        purchase->Layout(innerWidth, scale);
        purchase->SetPosition({margin, y});
        y += purchase->Height();
    }
    if (shown->DynamicHeight)
        topHeight = y + margin;
    restingTitleY = liftedTitleY = topHeight;
    // A closed preview leaves just ClosedBottomHeight and the margins below its title. With 40,
    // the card from Layout's example rests at 300 - 16 - 40 - 36 = 208 and lifts to 148.
    if (shown->IsPreview && shown->ClosedBottomHeight > 0)
        restingTitleY = ContentHeight - 2 * margin - float(shown->ClosedBottomHeight) * scale - titleHeight;
    PlaceTitle();
    LayoutCorners();
}

// All that follows the title when it is lifted.
void ItemDisplay::PlaceTitle()
{
    const float y = std::lerp(restingTitleY, liftedTitleY, std::clamp(lifted, 0.f, 1.f));
    Fill(*mask, ContentWidth, y);
    fadeUp->Sprite().SetAsBox(std::int32_t(ContentWidth), std::int32_t(std::max(0.f, y)), {1, 1, 1, 0}, Color::White);
    if (background)
        background->Layout(ContentWidth, restingTitleY, scale);
    if (graphic) {
        // A centred picture follows the title; the others follow zoomed, and only half as far:
        // from 208 to 178 if the title rises to 148.
        const std::string position = ShopDisplayItemDef::GetPositionStyle(shown->GraphicStyle);
        const float area
            = position == "center" ? y : std::lerp(restingTitleY, (restingTitleY + liftedTitleY) / 2, zoomed);
        graphic->Layout(ContentWidth, area, scale, restingTitleY, 1 + 0.1f * zoomed);
    }
    if (claim) {
        claim->Layout(ClaimDisplay::BaseHeight * scale, scale);
        claim->SetPosition({(ContentWidth - claim->Width()) / 2, y - gap - claim->Height()});
    }
    // The texts are placed for the lifted title, so the cover must reach down to the title's lower
    // end to hide those behind a resting one.
    Fill(*cover, ContentWidth, y + titleHeight, coverColor);
    // Hidden only while a title that can rise is at rest: between 208 and 148, y = 208 hides them
    // and 202 shows them.
    details->SetVisible(y < restingTitleY || restingTitleY <= liftedTitleY);
    if (heroes) { // heroes stand above the cover
        heroes->SetAlpha(shown->IsPreview ? lifted : 1);
        heroes->SetVisible(heroes->Alpha() > 0);
    }
    line->SetY(y);
    Fill(*line, ContentWidth, lineHeight * scale);
    if (title)
        title->SetY(y + (line->Visible() ? lineHeight * scale : 0));
}

void ItemDisplay::LayoutCorners()
{
    float y = margin;
    // Without a banner the limited time moves up to the margin.
    if (banner) {
        banner->Layout(scale);
        banner->SetPosition({0, y});
        y += banner->Height() + gap;
    }
    if (limitedTime) {
        const float size = shown->LimitedTimeScale * scale;
        limitedTime->Layout(LimitedTimeDisplay::BaseHeight * size, size);
        limitedTime->SetPosition({margin, y});
    }
    if (cornerGraphic) {
        cornerGraphic->SetScale(scale);
        cornerGraphic->SetPosition({ContentWidth - margin - cornerGraphic->Width(), margin});
    }
    if (percentOff) {
        percentOff->Layout(scale);
        percentOff->SetPosition({ContentWidth - percentOff->Width(), 0});
    }
}

// --- Below the title

float ItemDisplay::LayoutTexts()
{
    const float top = topHeight + titleHeight + gap / 2;
    float y = top;
    const auto place = [&](engine::Drawable& part, float x) {
        if (y > top)
            y += gap;
        part.SetPosition({x, y});
        y += part.Height();
    };
    if (description) {
        description->Layout(innerWidth, scale);
        place(*description, margin);
    }
    if (tags) {
        tags->Layout(innerWidth, scale);
        place(*tags, margin);
    }
    if (heroInfo) {
        heroInfo->Layout(innerWidth, scale);
        place(*heroInfo, margin);
    }
    if (heroes) {
        heroes->Layout(MultiHeroDisplay::BaseItemSize * scale, scale, ContentWidth - margin / 2);
        place(*heroes, (ContentWidth - heroes->Width()) / 2);
    }
    if (pityTimer) {
        pityTimer->Layout(innerWidth, scale);
        place(*pityTimer, margin);
    }
    if (abilities) {
        abilities->Layout(innerWidth, MultiHeroDisplay::BaseItemSize * scale, scale);
        place(*abilities, margin);
    }
    // On a card of fixed height the price stands at the bottom, whether the title is lifted or not.
    float end = ContentHeight - gap;
    // Stacks upwards from the bottom, so purchased lands above price if both are there.
    const auto placePrice = [&](engine::Drawable& part) {
        const float x = (ContentWidth - part.Width()) / 2;
        if (shown->DynamicHeight) {
            place(part, x);
            return;
        }
        end -= part.Height();
        part.SetPosition({x, end});
    };
    if (price) {
        price->Layout(scale);
        placePrice(*price);
    }
    if (remainingStock) {
        remainingStock->Layout(innerWidth, scale);
        place(*remainingStock, margin);
    }
    if (purchased) {
        purchased->Layout(scale);
        placePrice(*purchased);
    }
    if (shown->DynamicHeight)
        bottomHeight = y > top ? y + 2 * margin - top : 0;
    // Positive if the texts and half a gap reach past the top of the price: 270 + 4 - 262 = 12 are
    // missing. A dynamic card grows instead.
    return !shown->DynamicHeight && y > top ? y + gap / 2 - end : 0;
}

}
