#include "game/dialogs/shop/shop2_chest_drop_display.h"
#include "game/dialogs/shop3/decor/add_chests_display.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/dialogs/shop3/decor/limited_time_display.h"
#include "game/dialogs/shop3/graphics/hero_skin_view_display.h"
#include "game/dialogs/shop3/view_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/widgets/chest_card.h"

namespace game
{

void ViewDisplay::Layout(float width, float height, float toScale)
{
    size = {width, height};
    scale = toScale;
    ScaleGround();
    const float margin = 32 * scale, groundY = height - 2 * margin;
    ground->SetPosition({width / 2, groundY});
    LayoutCorners();
    LayoutCards(margin);

    const bool several = piles.back()->Visible();
    constexpr Vector2 offsets[]{{150, -50}, {-150, -50}, {0, 0}};
    for (std::size_t i = 0; i < piles.size(); ++i) {
        if (!piles[i]->Visible())
            continue;
        piles[i]->Layout(width, hero->Visible() ? height - margin : height + margin, 2 * scale);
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
    skin->Layout(width, scale);
    for (std::size_t i = 0; i < added.size(); ++i) {
        added[i]->LayoutLine(width - 2 * margin, scale, 1, "center");
        const float line = added[i]->TextHeight();
        added[i]->SetPosition({margin, (height - line) * (several ? 0.6f : 0.5f) + line * float(i) * 2});
    }
}

void ViewDisplay::LayoutCards(float y)
{
    if (cardCount == 0)
        return;
    const float gap = 32 * scale;
    const float cardScale = 1.2f * scale * std::pow(0.8f, float(std::max<std::size_t>(cardCount, 3) - 3));
    const float cardWidth = 200 * cardScale, row = float(cardCount) * (cardWidth + gap) - gap;
    float x = (size.x - row + cardWidth) / 2;
    for (std::size_t i = 0; i < cardCount; ++i) {
        cards[i]->SetCardScale(cardScale);
        cards[i]->Layout();
        cards[i]->SetPosition({x, y + 140 * cardScale});
        cards[i]->StartFloat(1);
        x += cardWidth + gap;
    }
}

void ViewDisplay::LayoutCorners()
{
    const float margin = 32 * scale, right = size.x - margin;
    if (limitedTime->Visible()) {
        const float timeScale = 1.6f * scale * shown->ViewLimitedTimeScale;
        limitedTime->Layout(LimitedTimeDisplay::BaseHeight * timeScale, timeScale);
        limitedTime->SetPosition({margin / 2, margin});
    }
    float y = margin;
    for (BannerDisplay* const banner : {message.Get(), percentOff.Get()}) {
        if (!banner->Visible())
            continue;
        banner->Layout(1.15f * scale);
        banner->SetPosition({right - banner->Width(), y});
        y += banner->Height() + margin / 4;
    }
}

}
