#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChestCard;

// A loot card that comes with an offer, and a text that says so. Text in braces is highlighted.
// Nothing in the game makes one yet.
class CardOffer : public engine::Drawable
{
public:
    enum class TextAt : std::uint8_t { Below, Left, Right };

    CardOffer();
    void Init(OstvarsGameController* controller, ChestCardDef& card, std::string_view text);
    void Layout(TextAt side);
    float Width() const override;
    float Height() const override;

private:
    Ref<engine::Drawable> frame;
    Ref<ChestCard> card;
    Ref<engine::Drawable> text;
};

}
