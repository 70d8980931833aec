#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

enum class TutorialDirection { Up, Left, Down, Right };

// The part in the target's own coordinates.
struct TutorialArrowLook {
    std::optional<Rect> Part;
    bool Circled = false;
    bool OnMiddle = false; // else it stands beside the target
    float OffsetX = 0;
};

// A bouncing arrow on the tutorial's layer. It follows its target in each pass, and the pointer passes through. While
// the pointer is on the target or a neighbour, only the circle stays: the arrow would cover the tooltip. An arrow on
// the middle of a place always stays.
class TutorialArrow : public engine::Drawable
{
public:
    TutorialArrow();
    void Show(TutorialDirection direction, engine::Drawable& target, const TutorialArrowLook& look = {});
    void SetPart(const std::optional<Rect>& part) { look.Part = part; } // of the same target
    void Hide();
    bool Active() const { return active; }
    Rect CurrentClipBounds() const { return bounds; } // of the target, on the screen
    Event<void()> OnArrowPositionSet; // whenever the target has moved

private:
    Rect TargetBounds() const;
    void Place();
    void Bounce(float distance);

    const Ref<engine::Drawable> arrow;
    const Ref<engine::Drawable> circle; // a child while it is wanted
    Weak<engine::Drawable> target;
    TutorialDirection direction{};
    TutorialArrowLook look;
    Rect bounds;
    engine::SimpleTween bounce;
    bool active = false;
};

}
