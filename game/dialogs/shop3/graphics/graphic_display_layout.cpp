/*
 * Places the pictures of a shop item inside the area it was given. Layout stores the area and the
 * scales; if something is shown, Place turns the item's styles into an Anchor, which the fans then
 * shrink or shift. PlaceWithCompanions reads the result and places the main picture and those
 * beside it. The chest count and the pedestal come last, since they follow positions and scales
 * that have just been set.
 */
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/scaling_text.h"
#include "game/dialogs/shop3/graphics/familiar_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/graphic_display.h"
#include "game/dialogs/shop3/graphics/hero_chest_arc_graphic_display.h"
#include "game/dialogs/shop3/graphics/item_arc_graphic_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/widgets/chest_card.h"

namespace game
{

namespace
{

// The defaults are neutral: a style without a row, such as "square", gets scale 1 and no offset.
struct StyleSize {
    std::string_view style;
    float scale = 1;
    float offsetY = 0; // in pixels of the graphic
};

// The first three are sizes of cards.
constexpr StyleSize styleSizes[] = {{"square_big", 1.2f}, {"short", 0.8f}, {"tall", 2.4f}, {"chest", 1.2f, 20},
    {"hero", 1.8f, 20}, {"familiar", 2.4f, -10}, {"click_skin", 1.8f, -40}, {"card", 0.8f}, {"tikkor_core", 2, 26},
    {"card_and_hero", 1, -35}, {"buff", 0.7f, 20}};
// Equal to the rows of the same kinds above, for pictures that are placed by their kind and not by
// the main style. Change both together, or a companion no longer matches its size as a main
// picture.
constexpr float heroScale = 1.8f, chestScale = 1.2f, familiarScale = 2.4f, cardScale = 0.8f;

StyleSize SizeOf(std::string_view style)
{
    const auto* const found = std::ranges::find(styleSizes, style, &StyleSize::style);
    return found == std::end(styleSizes) ? StyleSize() : *found;
}

void Put(engine::Drawable& picture, float scale, Vector2 at)
{
    picture.SetScale(scale);
    picture.SetPosition(at);
}

}

void GraphicDisplay::Layout(float toWidth, float toHeight, float toScale, float restingHeight, float toZoom)
{
    width = toWidth;
    height = toHeight;
    scale = toScale;
    zoom = toZoom;
    if (!shown)
        return;
    // Zoom enlarges the pictures, while width and height are used as passed.
    Place(scale * zoom);
    if (restingHeight > 0)
        TryFindColors();
}

// A picture without companions ends at mainScale * scale: with a graphic scale of 1, the chest
// style's 1.2 on a card of scale 0.5 gives 0.6, and its offset of 20 becomes 12.
struct GraphicDisplay::Anchor {
    Vector2 at; // where the style stands
    Vector2 pivot; // which part of an icon stands there: (0, 0) its upper left corner, (1, 1) its lower right one
    float scale; // for the pictures, without that of the main one
    float mainScale; // of the main one's style
    Vector2 offset;
};

void GraphicDisplay::Place(float atScale)
{
    // This style decides position and size; the arrangement of companions goes by mainStyle even
    // when the item names a style of its own.
    const std::string& style = shown->GraphicStyle.empty() ? mainStyle : shown->GraphicStyle;
    // The size style reaches the fans and companions too, the style of the graphic just the main
    // picture.
    atScale *= SizeOf(shown->SizeStyle).scale;
    Anchor anchor{{}, {}, atScale, shown->GraphicScale * SizeOf(style).scale, shown->GraphicOffset};
    anchor.offset.y += SizeOf(style).offsetY;
    // Another position leaves the anchor at the upper left corner of the area, with the same
    // corner of an icon on it.
    const std::string position = ShopDisplayItemDef::GetPositionStyle(style);
    if (position == "full" && main) {
        // The area is scaled already.
        const float fit = engine::Utils::FindScaleToFit(main->BaseWidth(), main->BaseHeight(), width, height);
        // Dividing by atScale cancels the anchor.scale that is multiplied in later. With fit 0.5,
        // zoom 1.1 and atScale 2 this is 0.275, and without a fan the picture ends at 0.55, which
        // is fit * zoom.
        anchor.mainScale = fit * zoom / atScale;
        anchor.at = {width / 2, height / 2};
        anchor.pivot = {0.5f, 0.5f};
    } else if (position == "center") {
        anchor.at = {width / 2, height / 2};
        anchor.pivot = {0.5f, 0.5f};
    } else if (position == "bottom") {
        anchor.at = {width / 2, height};
        anchor.pivot = {0.5f, 1};
    }
    const std::int32_t fanned = itemFan ? itemFan->Count() : 0;
    if (itemFan) {
        // The main picture and its companions give way to the item fan; some main pictures also
        // move down. This must happen before PlaceWithCompanions reads the anchor.
        anchor.scale *= 0.9f;
        if (mainStyle == "chest")
            anchor.offset.y += 24;
        else if (mainStyle == "hero" && fanned >= 3)
            anchor.offset.y += 16;
    }
    if (heroFan) {
        heroFan->Layout(atScale);
        heroFan->SetPosition({width / 2, height * 0.6f + (itemFan ? 24 * atScale : 0)});
        // The hero fan brings its own chests and counts, so these leave the scene but keep their
        // references. The cast gives the list one pointer type.
        for (engine::Drawable* const hidden :
            {main.Get(), chest.Get(), static_cast<engine::Drawable*>(chestCount.Get())})
            if (hidden)
                hidden->RemoveFromParent();
        // Multiplies with the item fan's factor: with both fans, 0.9 * 0.7 = 0.63.
        anchor.scale *= 0.7f;
    }
    if (familiarFan) {
        familiarFan->Layout(atScale);
        familiarFan->SetPosition({width / 2, height * 0.6f});
        anchor.scale *= 0.7f;
        // Up to this limit the familiar fan and the main picture share the area.
        if (familiarFan->Count() > FamiliarArcGraphicDisplay::MostBesideMainGraphic && main)
            main->RemoveFromParent();
    }
    if (main)
        PlaceWithCompanions(anchor);
    if (itemFan) {
        // Three places beside a running countdown stand closer, 16 degrees apart, and further
        // right. On a width of 200 the fan's origin is at 150 for fewer than three places, at 120
        // here and otherwise at 100. A step of 0 lets the fan choose.
        const bool wide = fanned == 3 && shown->ShowLimitedTime && shown->Item->TimeRemaining.Active();
        itemFan->Layout(atScale, wide ? 16 : 0);
        itemFan->SetPosition({width * (fanned < 3 ? 0.75f : wide ? 0.6f : 0.5f), height * 0.16f});
    }
    PlaceChestCount();
    if (pedestal && familiar) {
        // The pedestal goes 180 * size below the familiar, which then stands 200 * size above it.
        // At a familiar scale of 2, size is 0.5: the pedestal lies 90 lower and the familiar ends
        // 10 higher than before.
        const float size = familiar->Scale() * 0.25f;
        const Vector2 at{familiar->X(), familiar->Y() + 180 * size};
        Put(*pedestal, size, at);
        familiar->SetPosition({at.x, at.y - 200 * size});
    }
}

void GraphicDisplay::PlaceCard(float toScale, Vector2 at)
{
    card->SetCardScale(toScale);
    card->Layout();
    card->SetPosition(at);
}

// Companions stand beside the main picture, which gives way.
void GraphicDisplay::PlaceWithCompanions(const Anchor& anchor)
{
    const float middle = width / 2, small = anchor.scale * 0.9f;
    // Works out to toScale * (offset + 100): scale 0.5 and offset 64 give 82.
    const auto beside = [](float toScale, float offset) { return toScale * offset + float(200 * toScale) / 2; };
    float mainScale = anchor.mainScale * small;
    Vector2 at{middle, anchor.at.y + anchor.offset.y * mainScale};
    const float lifted = anchor.at.y + (anchor.offset.y - 16) * mainScale;

    // Three pictures are tested before the pairs; otherwise the next branch would match and the
    // card would stay unplaced.
    if (mainStyle == "chest" && hero && card) {
        const float smaller = anchor.scale * 0.8f;
        mainScale = anchor.mainScale * smaller;
        at = {middle - 96 * mainScale, anchor.at.y + mainScale * (anchor.offset.y + 48 * mainScale)};
        const float forSize = shown->SizeStyle == "square" ? 0.9f : shown->SizeStyle == "short" ? 0.8f : 1;
        Put(*hero, smaller * heroScale * 0.8f * forSize, {middle, at.y});
        const float ofCard = smaller * cardScale * 0.8f;
        PlaceCard(ofCard, {middle + beside(ofCard, 64), at.y});
    } else if (mainStyle == "chest" && hero) {
        at = {middle - 64 * mainScale, anchor.at.y + (anchor.offset.y + 16) * mainScale};
        const float forSize = shown->SizeStyle == "square" ? 0.9f : shown->SizeStyle == "short" ? 0.8f : 1;
        // With anchor.scale 1, small is 0.9 and the hero gets 0.9 * 1.8 * 0.9 = 1.458, so it
        // stands about 93 right of the middle and 70 below the chest. On a "square" card it
        // shrinks to about 1.31.
        const float ofHero = small * heroScale * 0.9f * forSize;
        Put(*hero, ofHero, {middle + 64 * ofHero, at.y + 48 * ofHero});
    } else if (mainStyle == "chest" && card) {
        at.x = middle - 64 * mainScale;
        const float ofCard = small * cardScale * 0.9f;
        PlaceCard(ofCard, {middle + beside(ofCard, 48), at.y});
    } else if (mainStyle == "familiar" && chest) {
        at.x = middle - 48 * mainScale;
        const float ofChest = small * chestScale * 0.9f;
        Put(*chest, ofChest, {middle + 80 * ofChest, at.y - 80 * ofChest});
    } else if (mainStyle == "hero" && chest) {
        at = {middle, lifted};
        const float ofChest = small * chestScale * 0.9f;
        const float ofCard = small * cardScale * 0.7f;
        // A familiar takes precedence over a card. With either one the hero keeps the middle; with
        // the chest alone it moves left. The card takes its height from chest->Y(), so the chest
        // is placed first.
        if (familiar) {
            const float ofFamiliar = small * familiarScale * 0.9f;
            Put(*familiar, ofFamiliar, {middle + 64 * ofFamiliar, lifted - 32 * ofFamiliar});
            Put(*chest, ofChest, {middle - 112 * ofChest, lifted - 112 * ofChest});
        } else if (card) {
            Put(*chest, ofChest, {middle - 112 * ofChest, lifted - 112 * ofChest});
            PlaceCard(ofCard, {middle + beside(ofCard, 128), chest->Y()});
        } else {
            at.x = middle - 48 * mainScale;
            Put(*chest, ofChest, {middle + 80 * ofChest, lifted - 112 * ofChest});
        }
    } else if (mainStyle == "hero" && familiar) {
        at = {middle - 48 * mainScale, lifted};
        const float ofFamiliar = small * familiarScale * 0.9f;
        Put(*familiar, ofFamiliar, {middle + 32 * ofFamiliar, lifted - 24 * ofFamiliar});
    } else if (mainStyle == "hero" && card) {
        at = {middle - 50 * mainScale, lifted};
        const float ofCard = small * cardScale * 0.7f;
        PlaceCard(ofCard, {middle + beside(ofCard, 50), lifted - 122 * small});
    } else if (mainStyle == "user_offer") {
        // Needs at least three entries in offer. mainScale already contains small, so the sides
        // get it twice: from a scale of 1 the middle one is at 0.9 and the sides at 0.81.
        at = {middle, height / 2 + 32 * mainScale};
        const float ofSides = small * mainScale;
        Put(*offer[1], ofSides, {middle - 96 * ofSides, height / 2 - 32});
        Put(*offer[2], ofSides, {middle + 96 * ofSides, height / 2 - 32});
    } else if (mainStyle == "tikkor_core" && chest) {
        at.x = middle - 56 * mainScale;
        const float ofChest = small * chestScale * 0.9f;
        Put(*chest, ofChest, {middle + 80 * ofChest, at.y});
    } else if (mainStyle == "card_and_hero" && card) {
        // The hero's scale replaces the one from the anchor here, so the item's graphic scale has
        // no effect.
        mainScale = small * heroScale * 0.9f;
        at = {anchor.at.x + 80 * small, anchor.at.y + anchor.offset.y * small};
        PlaceCard(small * cardScale, {middle - 80 * small, height / 2 + 15 * small});
    } else {
        // Without a matching companion the picture gets the whole scale back, and the horizontal
        // anchor and offset count too.
        mainScale = anchor.mainScale * anchor.scale;
        at = anchor.at + anchor.offset * mainScale;
    }
    // Bounds of 100 by 80 at scale 0.5 with pivot (0.5, 1) move the icon 25 left and 40 up. Other
    // pictures keep their origin on the anchor.
    if (main == generic || main == clickSkin) { // icons, whose origin is their upper left corner
        const Rect bounds = main->GetBounds();
        at.x -= (bounds.x + bounds.width * anchor.pivot.x) * mainScale;
        at.y -= (bounds.y + bounds.height * anchor.pivot.y) * mainScale;
    }
    Put(*main, mainScale, at);
}

void GraphicDisplay::PlaceChestCount()
{
    if (!chestCount || !chest)
        return;
    const float size = chest->Scale();
    // Only a companion chest left of the middle has its count on the left.
    const bool left = mainStyle != "chest" && chest->X() < width / 2;
    chestCount->LayoutLine(0, size, 1, "left");
    // The font alone only grows to its base size; on tall cards chests are larger.
    chestCount->SetScale(size * float(engine::Utils::GetFontLineHeight(ChestCountFont))
        / float(engine::Utils::GetFontLineHeight(chestCount->Font())));
    // On the right the text ends 64 * size from the chest's origin, so its width is subtracted; on
    // the left it begins at that distance.
    const float away = left ? -64 * size : 64 * size - chestCount->TextWidth();
    chestCount->SetPosition({chest->X() + away, chest->Y() + (left ? 24 : 16) * size});
}

}
