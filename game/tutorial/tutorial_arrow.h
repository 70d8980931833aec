#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

enum class TutorialDirection { Up, Left, Down, Right };

// The part in the target's own coordinates.
struct TutorialArrowLook {
    std::optional<Rect> Part;
    bool Circled = false;
    bool OnMiddle = false;
    float OffsetX = 0;
};

// They lie on the tutorial's layer; the pointer passes through. The campaign map has its own.
class TutorialArrow : public engine::Drawable
{
public:
    explicit TutorialArrow(OstvarsGameController* controller);
    void Show(TutorialDirection direction, engine::Drawable& target, const TutorialArrowLook& look = {});
    void Hide();
    bool Active() const;
    Rect CurrentClipBounds() const;
    Event<void()> OnArrowPositionSet;
};

}
