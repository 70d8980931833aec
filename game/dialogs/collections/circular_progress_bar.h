#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A ring that fills from the top, with its percentage, its numbers and a caption.
class CircularProgressBar : public engine::Drawable
{
public:
    CircularProgressBar();
    void SetLabel(std::string_view caption);
    void Update(const CompletionSummaryData& stat, float labelWidth = 1); // as part of the ring's width
    void Layout(std::int32_t labelWidth = 0); // 0: as wide as the ring
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    // Side by side across the top of a page; returns the room for its frame below.
    static Rect PlaceOnPage(
        std::span<const Ref<CircularProgressBar>> rings, std::int32_t pageWidth, std::int32_t pageHeight);

private:
    Ref<engine::Drawable> ring;
    Ref<engine::Drawable> fill;
    Ref<engine::Drawable> fillMask;
    Ref<engine::Drawable> percentText;
    Ref<engine::Drawable> numbers;
    Ref<engine::Drawable> label;
    std::int32_t percent = 0;
    Vector2 size;
};

}
