/*
 * Shows an icon that grows and shakes, rests, and starts over. StartAnimation runs both tweens,
 * the end of the scaling calls Rest, and its timer calls StartAnimation again. Each round checks
 * the player's option and the parent first, so the star hides itself when either is gone. Stop
 * only halts the movement, while Hide also removes the star and calls back.
 */
#include "game/widgets/star_item.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "game/user/account/user_options.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float wiggleTime = 0.3f, pauseTime = 0.75f, widestAngle = 20;
// Two full turns of the sine, so the icon ends upright and Rest has only the scale to reset.
constexpr float twoWaves = 4 * std::numbers::pi_v<float>;

bool AreWanted()
{
    return UserOptions::Instance().StarNotifcations;
}

}

StarItem::StarItem(bool enableMouseEvents) : icon(New<Drawable>("NewIconLarge"))
{
    addChild(icon);
    if (enableMouseEvents)
        icon->Events().MouseDown.Add(Bind<&StarItem::Hide>(this));
    else
        icon->SetMouseEnabled(false);
}

void StarItem::Show(Drawable& parent, Callback<void()> hidden)
{
    // Replaces the earlier callback even if the star is already shown. If stars are switched off,
    // nothing is shown and nothing is called.
    whenHidden = std::move(hidden);
    if (active || !AreWanted())
        return;
    active = true;
    parent.addChild(this);
    StartAnimation();
}

void StarItem::Hide()
{
    // Cleared first, so the callback runs once for each showing, and a Hide from inside it returns
    // at once.
    if (!std::exchange(active, false))
        return;
    RemoveFromParent();
    Stop();
    whenHidden();
}

void StarItem::StartAnimation()
{
    if (!AreWanted() || !HasParent())
        return Hide();
    scaleTween.Init(Bind<&Drawable::SetScale>(icon), engine::SimpleTween::EaseLinear, 1, 1.5f, wiggleTime);
    scaleTween.OnFinish = Bind<&StarItem::Rest>(this);
    shakeTween.Init(Bind<&StarItem::Wiggle>(this), engine::SimpleTween::EaseLinear, 0, twoWaves, wiggleTime);
}

void StarItem::Wiggle(float angle)
{
    icon->SetRotation(widestAngle * std::sin(angle));
}

void StarItem::Rest()
{
    icon->SetScale(1);
    pause.Start(pauseTime, Bind<&StarItem::StartAnimation>(this));
}

void StarItem::Stop()
{
    scaleTween.Stop();
    shakeTween.Stop();
    pause.Stop();
}

}
