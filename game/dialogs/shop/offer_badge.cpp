/*
 * Fills a badge of fixed size with a picture, a count and a caption, and arranges its tooltip. The
 * public Init methods end up in Show, which reads the card field to choose the kind of tooltip:
 * with a card, Describe fills it in; without one, it is plain text. So card has to be set before
 * Show runs.
 */
#include "game/dialogs/shop/offer_badge.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/game_text.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float side = OfferBadge::BoxSize, inset = 4;

}

OfferBadge::OfferBadge()
    : glow(engine::AddGraphic(*this, "RadialGlow", {side / 2, side / 2})),
      box(engine::AddPanel(*this, "UI_EquipmentBox", {0, 0, side, side})),
      picture(engine::AddIcon(*this, "", {side - 2 * inset, side - 2 * inset}, {inset, inset})),
      number(engine::AddLabel(
          *this, "", "Zhavarr22", {.at = {0, 14}, .width = side, .align = "center", .outlined = true})),
      caption(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true})),
      tip(*box)
{
    // The tip hangs on the box, and the picture covers most of it: 48 of 56 units each way.
    // Neither part takes the mouse, so pointing at the picture still reaches the box.
    for (engine::Drawable* const part : {glow.Get(), static_cast<engine::Drawable*>(picture.Get())}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
}

void OfferBadge::Show(std::int32_t graphicID, std::string_view words, std::string_view count)
{
    picture->SetGraphicByID(graphicID);
    engine::ChangeText(*number, count);
    engine::ChangeText(*caption, words);
    // Needs the new text, since it goes by the measured size. A caption 80 wide starts at (56 -
    // 80) / 2 = -12 and so sticks out equally on both sides.
    caption->SetPosition({std::floor((side - caption->TextWidth()) / 2), -caption->TextHeight()});
    tip.HasArrow = !card;
    // Describe dereferences card without a check, so it is bound just when there is one.
    tip.OnShow = card ? Callback<void(ToolTipData&)>(Bind<&OfferBadge::Describe>(this)) : nullptr;
}

void OfferBadge::Describe(ToolTipData& data)
{
    data.InitCard(*card);
}

void OfferBadge::Init(ChestCardDef& shown, std::string_view words)
{
    card = &shown;
    Show(card->CardGraphic, words, "");
}

void OfferBadge::Init(BuffDef& buff)
{
    Init(*buff.GetChestCardDef(), game::Text("FREEBUFFNOTIFICATION_FREE_BUFF_TEXT"_sym, "Free Buff!"));
}

void OfferBadge::InitShinyCards(std::int32_t count)
{
    // The badge may have shown a card before; left in place, it would make Show bind the card's
    // tooltip.
    card = nullptr;
    Show(0, count == 1 ? game::Text("SHINY_TEXT"_sym, "Shiny!") : game::Text("SHINIES_TEXT"_sym, "Shinies!"),
        base::Concat("x", count));
    // Has to follow Show, which sets the picture by ID and would replace this one.
    picture->SetGraphicByName("CardBack");
    tip.SetText(count == 1
            ? game::Text("pack_guaranteed_1_shiny"_sym, "This pack of chests is guaranteed to contain 1 shiny card!")
            : game::Text("pack_guaranteed_amount_shinies"_sym,
                  "This pack of chests is guaranteed to contain $amount shiny cards!", {{"$amount", count}}));
}

}
