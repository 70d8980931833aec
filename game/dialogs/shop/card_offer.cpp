/*
 * Shows a card and a text in one frame, with the text below, left or right of the card. Init fills
 * both, and Layout then measures them, sizes the frame and places the card, so Init comes first
 * and a changed text needs a new Layout. The frame's size serves as the size of the whole.
 */
#include "game/dialogs/shop/card_offer.h"

#include "engine/core/text_defines.h"
#include "engine/ui/kit.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/ui_constants.h"

namespace game
{

CardOffer::CardOffer()
    : frame(engine::AddPanel(*this, "BGThick")),
      card(New<ChestCard>()),
      text(engine::AddLabel(*this, "", "Zhavarr16", {.width = 200, .align = "center"}))
{
    addChild(card);
}

void CardOffer::Init(OstvarsGameController* controller, ChestCardDef& shown, std::string_view words)
{
    card->Init(controller, shown, true);
    const engine::TextMark gift("FREE Golden Card", "{FREE Golden Card}");
    text->SetTextWithHighlightFormating(
        engine::FillMarks(words, {&gift, 1}), UIConstants::LightYellow, "Zhavarr16", "center");
}

void CardOffer::Layout(TextAt side)
{
    constexpr float edge = 15;
    const Vector2 cardSize{float(card->FullWidth()), float(card->FullHeight())};
    const engine::Arrangement room = engine::Space(cardSize); // a card's position is its middle
    std::vector<engine::Arrangement> parts{room, text};
    // A row follows the order of its parts, so reversing them puts the text before the space kept
    // for the card.
    if (side == TextAt::Left)
        std::ranges::reverse(parts);
    const engine::Arrangement all = engine::Framed(frame, edge,
        side == TextAt::Below ? engine::Column(edge, parts, engine::Across::Middle) : engine::Row(edge, parts));
    const Vector2 size = all.PlaceAt({});
    // The card is placed by hand in the middle of its reserved space. With a height of 140 and the
    // text below, its y is 15 + 70 = 85.
    card->SetPosition(side == TextAt::Below ? Vector2{size.x / 2, edge + cardSize.y / 2}
            : side == TextAt::Right         ? Vector2{edge + cardSize.x / 2, size.y / 2}
                                            : Vector2{size.x - edge - cardSize.x / 2, size.y / 2});
}

float CardOffer::Width() const
{
    return frame->Width();
}

float CardOffer::Height() const
{
    return frame->Height();
}

}
