/*
 * Points a swinging arrow, with a circle if wanted, at a drawable that may move, grow or vanish.
 * Show fixes the direction and look, measures the target and starts a looping tween. The tween
 * calls Bounce, which moves the arrow, measures again and calls Place when the bounds differ. Hide
 * stops the tween and must come before a Show for another target.
 */
#include "game/tutorial/tutorial_arrow.h"

#include "engine/display/mouse_updater.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/widgets/counting_text.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float degrees = 180 / std::numbers::pi_v<float>;
constexpr float circleSize = 1.4f; // of the target's, at least
constexpr float besideTarget = 70; // tooltips of the buttons there lie under the arrow, too

// A cosine that starts a quarter turn in, at b + c, and runs between b and b + 2c. With 0 and 40
// it starts at 40, falls to 0, then rises to 80.
float Swing(float t, float b, float c, float d)
{
    return b + c * (1 + std::cos(2 * std::numbers::pi_v<float> * (t / d + 0.25f)));
}

}

TutorialArrow::TutorialArrow()
    : arrow(New<engine::Drawable>("TutorialArrow")),
      circle(New<engine::Drawable>("TutorialCircle"))
{
    addChild(arrow);
    bounce.Loop = true;
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void TutorialArrow::Show(TutorialDirection to, engine::Drawable& node, const TutorialArrowLook& newLook)
{
    // While it is active a second call is ignored, even for another target.
    if (std::exchange(active, true))
        return;
    direction = to;
    target = &node;
    look = newLook;
    arrow->SetRotation(float(direction) * 90);
    if (look.Circled)
        addChildAt(circle, 0);
    engine::DialogManager::Instance().TutorialLayer()->addChild(this);
    bounds = TargetBounds();
    Place();
    bounce.Init(Bind<&TutorialArrow::Bounce>(this), Swing, 0, 40, 1.5f);
    Bounce(40);
}

void TutorialArrow::Hide()
{
    if (!std::exchange(active, false))
        return;
    bounce.Stop();
    target = nullptr;
    RemoveFromParent();
    circle->RemoveFromParent();
}

Rect TutorialArrow::TargetBounds() const
{
    // If the target is gone, the last bounds stand and the arrow stays put.
    if (!target)
        return bounds;
    // A number that is still counting gets wider.
    auto* const counting = dynamic_cast<CountingText*>(target.Get());
    if (counting)
        counting->SetTempFinalValueForSizing();
    const Rect now = look.Part ? target->LocalRectToGlobal(*look.Part) : target->ScreenBounds();
    if (counting)
        counting->RestoreOriginalValue();
    return now;
}

void TutorialArrow::Place()
{
    const Vector2 middle = bounds.Center();
    Vector2 tip = middle;
    if (!look.OnMiddle)
        switch (direction) {
        case TutorialDirection::Up:
            tip.y = bounds.y + bounds.height;
            break;
        case TutorialDirection::Left:
            tip.x = bounds.x + bounds.width;
            break;
        case TutorialDirection::Down:
            tip.y = bounds.y;
            break;
        case TutorialDirection::Right:
            tip.x = bounds.x;
            break;
        }
    SetPosition(tip);
    if (circle->HasParent()) {
        circle->SetPosition(middle - tip);
        float scale = 1;
        const float width = circle->OriginalWidth(), height = circle->OriginalHeight();
        // Doubles until both sides fit: a circle 100 wide on a target 150 wide needs 210, so the
        // scale goes 1, 2, 4. A size of zero would never get there, hence the test.
        while (width > 0 && height > 0
            && (width * scale < circleSize * bounds.width || height * scale < circleSize * bounds.height))
            scale *= 2;
        circle->SetScale(scale);
    }
    OnArrowPositionSet();
}

void TutorialArrow::Bounce(float distance)
{
    // Moves it back from the tip, against its direction: Down is 180 degrees, the cosine is -1,
    // and it swings above the target.
    const float turn = arrow->Rotation() / degrees;
    arrow->SetPosition({std::sin(turn) * distance + look.OffsetX, std::cos(turn) * distance});
    if (const Rect now = TargetBounds(); !(now == bounds)) {
        bounds = now;
        Place();
    }
    const Rect row{bounds.x - besideTarget, bounds.y, bounds.width + 2 * besideTarget, bounds.height};
    const bool atPointer = row.Contains(engine::MouseUpdater::Instance().MousePos);
    arrow->SetVisible(engine::IsConsole() || look.OnMiddle || !atPointer);
}

}
