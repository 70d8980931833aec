/*
 * Shows small framed pictures in a row and sets them floating. Add makes an item but gives it no
 * place; Layout positions the items and starts their motion, so it must follow the additions.
 * Clear ends the motion and empties the row.
 */
#include "game/dialogs/shop/floating_items.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_card_def.h"
#include "game/widgets/chest_item.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float side = 48, edge = 4, gap = 10;

}

class FloatingItems::Item : public ChestItem
{
public:
    Item(std::int32_t graphicID, ChestCardDef* card)
        : face(engine::AddPanel(*this, "ContainerBox1", {0, 0, side, side})),
          picture(engine::AddIcon(*this, "", {side - 2 * edge, side - 2 * edge}, {edge, edge})),
          card(card),
          tip(*face)
    {
        picture->SetGraphicByID(graphicID);
        picture->SetMouseEnabled(false);
        picture->SetMouseChildren(false);
        // Describe dereferences the card, so an item made from a bare graphic gets no tooltip
        // handler.
        if (card)
            tip.OnShow = Bind<&Item::Describe>(this);
    }

private:
    void Describe(ToolTipData& data) { data.InitCard(*card); }

    Ref<engine::Drawable> face;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<ChestCardDef> card;
    // Declared after face, because its constructor takes the finished face.
    HoverTip tip;
};

void FloatingItems::Add(std::int32_t graphicID)
{
    addChild(items.emplace_back(New<Item>(graphicID, nullptr)));
}

void FloatingItems::Add(ChestCardDef& card)
{
    addChild(items.emplace_back(New<Item>(card.CardGraphic, &card)));
}

void FloatingItems::Layout(float scale)
{
    float x = 0;
    for (const Ref<Item>& item : items) {
        item->SetScale(scale);
        item->SetPosition({x, 0});
        // The float strength follows the scale but stops growing at 1.
        item->StartFloat(std::min(scale, 1.f));
        // At scale 0.5 the step is 58 * 0.5, so items stand at 0, 29 and 58.
        x += (side + gap) * scale;
    }
}

void FloatingItems::Clear()
{
    // The list is emptied first, and the loop runs over the items taken out of it.
    for (const Ref<Item>& item : std::exchange(items, {})) {
        item->EndFloat();
        item->RemoveFromParent();
    }
}

}
