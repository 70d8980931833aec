#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ScalingText;
class UniformScaledGraphic;
}

namespace game
{

// A clock with a title and the time that is left.
class LimitedTimeDisplay : public engine::Drawable
{
public:
    enum class Title : bool { Verbatim, Key };
    static constexpr std::int32_t BaseHeight = 40;

    LimitedTimeDisplay();
    void Init(const engine::SimpleTimeRemaining& left, std::string_view title = {}, Title is = Title::Key);
    void Layout(float height, float scale);
    void Clear();
    Callback<void()> OnOver; // the time is up while it is shown
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void ShowTime();

    Ref<engine::Drawable> band; // dark behind the texts
    Ref<engine::Drawable> fade; // its end
    Ref<engine::UniformScaledGraphic> clock;
    Ref<engine::ScalingText> titleText;
    Ref<engine::ScalingText> timeText;
    engine::SimpleTimeRemaining remaining;
    engine::SimpleTimer timer;
    Vector2 size;
};

}
