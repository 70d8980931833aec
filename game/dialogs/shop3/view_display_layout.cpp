/*
 * Places and scales the parts of the shop view for a given width and height. Layout stores the
 * size and scale first, because LayoutCorners and LayoutCards read them as members. It then works
 * from the top edge down: the chest line, the corner parts, the row of cards, and after them the
 * piles and figures that stand on or near the ground. The order matters where one part is measured
 * to place another, so a part is laid out before its height or width is read.
 */
#include "game/dialogs/shop/shop2_chest_drop_display.h"
#include "game/dialogs/shop3/currency_display.h"
#include "game/dialogs/shop3/decor/add_chests_display.h"
#include "game/dialogs/shop3/decor/available_packs_display.h"
#include "game/dialogs/shop3/decor/corner_display.h"
#include "game/dialogs/shop3/decor/event_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/decor/more_chests_display.h"
#include "game/dialogs/shop3/decor/shiny_display.h"
#include "game/dialogs/shop3/decor/spotlight_display.h"
#include "game/dialogs/shop3/graphics/hero_skin_view_display.h"
#include "game/dialogs/shop3/season_pass_display.h"
#include "game/dialogs/shop3/view_display.h"
#include "game/dialogs/shop3/wild_offer_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/chest_card.h"

namespace game
{

// Visibility decides here which parts take up room, so parts have to be shown or hidden before
// this runs.
void ViewDisplay::Layout(float width, float height, float toScale)
{
    size = {width, height};
    scale = toScale;
    ScaleGround();
    // The ground lies two margins above the lower edge: at scale 1 and height 1080 the margin is
    // 32 and groundY is 1016.
    const float margin = 32 * scale, groundY = height - 2 * margin;
    ground->SetPosition({width / 2, groundY});
    float cardsY = margin;
    if (moreChests->Visible()) {
        // The width has to be set before Height() is read below. With a height of 60 at scale 1,
        // cardsY becomes 2 * 32 + 60 = 124 instead of 32.
        moreChests->LayoutWidth(width - 2 * margin, scale);
        moreChests->SetPosition({margin, margin});
        cardsY = 2 * margin + moreChests->Height();
    }
    // The corners go first, because LayoutCards reads where the banners end.
    LayoutCorners(cardsY);
    LayoutCards(cardsY);

    const bool several = piles[1]->Visible();
    // Indexed by pile when several are shown, so each pile needs an entry here. A single pile
    // stays at the origin.
    constexpr Vector2 offsets[]{{150, -50}, {-150, -50}, {0, 0}};
    for (std::size_t i = 0; i < piles.size(); ++i) {
        if (!piles[i]->Visible())
            continue;
        // Hides the member size inside this loop: four items are drawn at 2 * scale, three at 3 *
        // scale.
        const float size = piles[i]->Count() > 3 ? 2 : 3; // a few are seen better
        piles[i]->Layout(width, hero->Visible() ? height - margin : height + margin, size * scale);
        piles[i]->SetPosition(several ? offsets[i] * scale : Vector2());
    }
    if (bigCard->Visible()) {
        bigCard->SetCardScale(2 * scale);
        bigCard->Layout();
        bigCard->SetPosition({width / 2, height / 2});
        bigCard->StartFloat(1);
    }
    pedestal->SetScale(scale);
    pedestal->SetPosition({width / 2, groundY});
    familiar->SetScale(4 * scale);
    familiar->SetPosition({width / 2, groundY - 200 * scale});
    hero->SetScale(4 * scale);
    hero->SetPosition({width / 2, groundY});
    // The sparks come from a box of 300 by 600 around the figure, centred across the view and
    // ending at the ground. At width 1000 and scale 1 it reaches from x 350 to 650.
    const Vector2 figure = Vector2{300, 600} * scale;
    for (const Ref<ParticleSystem>& system : sparks)
        system->SpawnShape
            = ParticleSystem::GetBoxSpawnShape({(width - figure.x) / 2, groundY - figure.y, figure.x, figure.y});
    skin->Layout(width, scale);
    if (seasonPass->Visible())
        seasonPass->Layout(width, scale);
    if (wildOffer->Visible())
        wildOffer->Layout(width, scale);
    for (std::size_t i = 0; i < added.size(); ++i) {
        added[i]->LayoutLine(width - 2 * margin, scale, 1, "center");
        // Measured after LayoutLine, as the lines stand two line heights apart. With height 1000
        // and lines of 40 they start at 480 and 560, or from 576 when several piles are shown.
        const float line = added[i]->TextHeight();
        added[i]->SetPosition({margin, (height - line) * (several ? 0.6f : 0.5f) + line * float(i) * 2});
    }
}

void ViewDisplay::LayoutCards(float y)
{
    // The shiny cards count as one group, however many they are.
    const std::size_t groups = cardCount + (shinyCards->Visible() ? 1 : 0);
    const float gap = 32 * scale;
    // Up to three groups keep the full 1.2, and each further one shrinks the cards by a fifth:
    // four give 0.96, five 0.768. Taking the maximum first keeps the unsigned subtraction from
    // wrapping below three.
    const float cardScale = 1.2f * scale * std::pow(0.8f, float(std::max<std::size_t>(groups, 3) - 3));
    shinyCards->Layout(cardScale);
    const float shinyWidth = shinyCards->Visible() ? shinyCards->Width() + gap : 0;
    // Each group brings its own gap and the last one is taken off again. Three cards at scale 1
    // without shiny ones make 3 * (240 + 32) - 32 = 784.
    const float cardWidth = 200 * cardScale, row = shinyWidth + float(cardCount) * (cardWidth + gap) - gap;
    // Three cards and more would run into the banners beside them.
    for (const engine::Drawable* const corner :
        std::initializer_list<const engine::Drawable*>{limitedTime, message, percentOff})
        if (groups >= 3 && corner->Visible())
            y = std::max(y, corner->Y() + corner->Height() + gap);
    // Cards are placed by their middle, so x starts half a card inside the row: for a view 1280
    // wide and a row of 784 that is 368, with the row's edge at 248.
    float x = (size.x - row + cardWidth) / 2;
    shinyCards->SetPosition({x, y + 140 * cardScale});
    x += shinyWidth;
    for (std::size_t i = 0; i < cardCount; ++i) {
        cards[i]->SetCardScale(cardScale);
        cards[i]->Layout();
        cards[i]->SetPosition({x, y + 140 * cardScale});
        cards[i]->StartFloat(1);
        x += cardWidth + gap;
    }
}

void ViewDisplay::LayoutCorners(float top)
{
    const float margin = 32 * scale, right = size.x - margin;
    if (limitedTime->Visible()) {
        // The height and the scale passed on both contain the factor from the shown item, so they
        // grow together.
        const float timeScale = 1.6f * scale * shown->ViewLimitedTimeScale;
        limitedTime->Layout(LimitedTimeDisplay::BaseHeight * timeScale, timeScale);
        limitedTime->SetPosition({margin / 2, top});
    }
    float y = margin;
    // Stacks parts down the right edge. A part must be laid out before it comes here, since its
    // width and height are read; hidden parts are not passed and so leave no hole. At scale 1 a
    // first part 100 high puts the next at 32 + 100 + 8 = 140.
    const auto place = [&](engine::Drawable& part) {
        part.SetPosition({right - part.Width(), y});
        y += part.Height() + margin / 4;
    };
    for (BannerDisplay* const banner : {message.Get(), percentOff.Get()})
        if (banner->Visible()) {
            banner->Layout(1.15f * scale);
            place(*banner);
        }
    const Vector2 box = Vector2{200, 100} * scale;
    for (Box* const part : std::initializer_list<Box*>{nextEvent, spotlight, cornerGraphic})
        if (part->Visible()) {
            part->Layout(box.x, box.y, scale);
            place(*part);
        }
    if (corruptedGems->Visible()) {
        corruptedGems->Layout(48 * scale, scale);
        place(*corruptedGems);
    }
    // Stands alone in the lower right corner, outside the stack above, one margin from both edges.
    morePacks->Layout(box.x, box.y, scale);
    morePacks->SetPosition({right - box.x, size.y - margin - box.y});
}

}
