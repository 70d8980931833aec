/*
 * Draws a bar of five coloured stages and two pointers that mark an average rarity on it.
 * SetRarity turns the average into a share of the bar, and Layout sizes the stages. Both end in
 * PlacePointers, so they may be called in either order.
 */
#include "game/dialogs/collections/multi_stage_fire_bar.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t inset = 5;
constexpr std::array stageEnds{0.25f, 0.5f, 0.74f, 0.98f, 1.f}; // only the best average is legendary
constexpr float fullHeight = 32, pointerDepth = 9; // how far its tip reaches into a bar of that height

}

MultiStageFireBar::MultiStageFireBar() : frame(New<SimpleSquare>())
{
    addChild(frame);
    frame->SetFillColour(CollectionColors::Ink);
    for (Ref<engine::Drawable>& stage : stages)
        stage = engine::AddBox(*this, {}, Color::White);
    // Added after the stages, to lighten their upper part, and before the pointers, which stay on
    // top.
    light = engine::AddBox(*this, {}, Color::White);
    light->SetAlpha(0.28f);
    upperPointer = engine::AddGraphic(*this, "Collections_BarPointer");
    lowerPointer = engine::AddGraphic(*this, "Collections_BarPointer");
}

void MultiStageFireBar::SetRarity(float average)
{
    constexpr auto least = float(Rarity::Common), most = float(Rarity::Legendary);
    // An average of 3.5 becomes 2.5 / 4 = 0.625, in the third stage. 4.9 becomes 0.975, still
    // short of the last one at 0.98.
    value = std::clamp((average - least) / (most - least), 0.f, 1.f);
    PlacePointers();
}

void MultiStageFireBar::Layout(std::int32_t width, std::int32_t height)
{
    frame->SetSize(width, height);
    const std::int32_t inner = width - 2 * inset, stageHeight = height - 2 * inset;
    std::int32_t left = 0;
    for (std::size_t i = 0; i < stages.size(); ++i) {
        // Each end is rounded from the whole width and is the next start, so no gaps or overlaps
        // arise. An inner width of 200 gives ends at 50, 100, 148, 196 and 200.
        const auto right = std::int32_t(std::round(float(inner) * stageEnds[i]));
        const Color color = UIConstants::RarityColors::GetRarityColor(std::int32_t(i) + 1);
        stages[i]->Sprite().SetAsBox(right - left, stageHeight, color);
        stages[i]->SetPosition({float(inset + left), float(inset)});
        left = right;
    }
    light->Sprite().SetAsBox(inner, stageHeight * 2 / 5, Color::White);
    light->SetPosition({float(inset), float(inset)});
    PlacePointers();
}

void MultiStageFireBar::PlacePointers()
{
    // Reads the frame's size, so Layout sets that first. Bars below 32 shrink the pointers, to
    // 0.75 at a height of 24, but higher ones don't enlarge them.
    const float x = inset + value * (Width() - 2 * inset), scale = std::min(Height() / fullHeight, 1.f);
    upperPointer->SetScale(scale);
    upperPointer->SetPosition({x, pointerDepth * scale});
    lowerPointer->SetScaleX(scale);
    // The negative scale turns the same graphic upside down, to point up from the lower edge.
    lowerPointer->SetScaleY(-scale);
    lowerPointer->SetPosition({x, Height() - pointerDepth * scale});
}

float MultiStageFireBar::Width() const
{
    return frame->Width();
}

float MultiStageFireBar::Height() const
{
    return frame->Height();
}

}
