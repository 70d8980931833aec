/*
 * Arranges up to three chests in a group below the texts that it inherits. The centre icon is made
 * last and so is drawn over the other two.
 */
#include "game/dialogs/promo/triple_chest_display.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"

namespace game
{

namespace
{

constexpr float side = 96;

}

TripleChestDisplay::TripleChestDisplay()
    : chestLeft(engine::AddIcon(*this, "", {side, side})),
      chestRight(engine::AddIcon(*this, "", {side, side})),
      chestCenter(engine::AddIcon(*this, "", {side, side}))
{
}

void TripleChestDisplay::Init(
    std::string_view description, std::span<ChestTypeDef* const> chests, std::string_view newTitle)
{
    SetTexts(description, newTitle);
    std::size_t i = 0;
    // The centre is filled first, then left, then right: two chests leave the right one hidden.
    for (const Ref<engine::UniformScaledGraphic>& graphic : {chestCenter, chestLeft, chestRight}) {
        graphic->SetVisible(i < chests.size());
        if (i < chests.size())
            graphic->SetGraphicByID(chests[i]->GraphicID);
        ++i;
    }
}

void TripleChestDisplay::Layout(float width, float height)
{
    constexpr float apart = 64, behind = 32;
    LayoutTexts(width, height, 67);
    // In a width of 232 the centre chest starts at 68 and the others at 4 and 132, so all fit.
    const Vector2 middle{(width - side) / 2, (height + explanation->TextHeight()) / 2 + 32 - side / 2};
    chestCenter->SetPosition(middle);
    chestLeft->SetPosition(middle + Vector2{-apart, -behind});
    chestRight->SetPosition(middle + Vector2{apart, -behind});
}

}
