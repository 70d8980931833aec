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
    void Layout(); // again once the screen's height has changed
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    Ref<engine::Drawable> ring;
    Ref<engine::Drawable> fill;
    Ref<engine::Drawable> fillMask;
    Ref<engine::Drawable> percentText;
    Ref<engine::Drawable> numbers;
    Ref<engine::Drawable> label;
    float percent = 0;
    float labelShare = 1;
    Vector2 size;
};

}
