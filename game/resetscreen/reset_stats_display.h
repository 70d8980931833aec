/*
 * Declares a drawable whose contents come in stages: Init hides everything, FadeIn brings in the
 * frame, and RevealLines shows the label and value pairs before it reports through its callback.
 * ShowAll is the short cut.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The results of an adventure, in numbers that appear one after another.
class ResetStatsDisplay : public engine::Drawable
{
public:
    ResetStatsDisplay();
    void Init(const ResetInfo& info); // everything hidden
    void FadeIn(); // the frame only
    void RevealLines(Callback<void()> done);
    void ShowAll();
    // Answers from the stored size and doesn't measure the children, so hidden lines need no
    // special care.
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    struct Line {
        Ref<engine::Drawable> label;
        Ref<engine::Drawable> value;
    };

    void SetFrameAlpha(float to);
    void RevealNext();

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    std::vector<Line> lines;
    std::size_t linesShown = 0;
    Vector2 size;
    engine::SimpleTween fade;
    engine::SimpleTimer nextLine;
    Callback<void()> onDone;
};

}
