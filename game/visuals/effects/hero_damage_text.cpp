/*
 * Takes a number or text through entering, idling and leaving, with one tween each for alpha,
 * scale and height. The end of the height tween moves it on, and between the two moves the idle
 * timer does. Damage added while it idles restarts that timer and swells the text, which stays a
 * little larger each time. At its end the object goes back to its pool, so Play has to set up
 * everything anew.
 */
#include "game/visuals/effects/hero_damage_text.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/utils_number.h"
#include "game/visuals/effects/battle_text.h"

namespace game
{

namespace
{

constexpr const char* Font = "Zhavarr36";
constexpr float MoveTime = 0.3f;
constexpr float BumpTime = 0.2f;
constexpr float IdleTime = 1.4f;
constexpr float ClimbHeight = 60;
constexpr float StartScale = 0.3f;
constexpr float IdleScale = 0.7f;
constexpr float MostScale = 1.4f;
constexpr float ScaleAfterBump = 0.03f;
constexpr float Swelling = 0.2f;

std::string Number(double damage)
{
    return engine::Utils::FormatBigNumber(Quad(damage), true);
}

}

HeroDamageText::HeroDamageText() : holder(New<engine::Drawable>()), text(New<engine::Drawable>())
{
    holder->SetName("HeroDamageText");
    holder->SetMouseEnabled(false);
    holder->SetMouseChildren(false);
    holder->addChild(text);
    BattleText::AddEdge(*text);
}

void HeroDamageText::Play(double newDamage, Color color, Vector2 place, engine::Drawable* parent)
{
    damage = newDamage;
    Play(Number(damage), color, place, parent);
}

void HeroDamageText::Play(std::string_view shown, Color color, Vector2 place, engine::Drawable* parent)
{
    // Without a parent it is back in the pool when Play returns.
    if (!parent)
        return Finished();
    start = place;
    holder->SetPosition(place);
    SetText(shown);
    text->SetTint(color);
    currentScale = 0.5f;
    isBumping = false;
    holder->SetScale(currentScale);
    parent->addChild(holder);
    idleTimer.Stop();

    state = State::Enter;
    alphaTween.Init(Bind<&HeroDamageText::Fade>(this), engine::SimpleTween::EaseLinear, 0, 1, MoveTime);
    alphaTween.ForceUpdateCall();
    scaleTween.Init(
        Bind<&HeroDamageText::Scale>(this), engine::SimpleTween::EaseLinear, StartScale, IdleScale, MoveTime);
    yTween.Init(Bind<&HeroDamageText::Rise>(this), engine::SimpleTween::QuadEaseOut, start.y, start.y - ClimbHeight,
        MoveTime, true);
    yTween.OnFinish = Bind<&HeroDamageText::Idle>(this);
}

void HeroDamageText::Idle()
{
    state = State::Idle;
    // Bumps and the exit go on from the scale that the entrance has reached.
    currentScale = holder->Scale();
    idleTimer.Start(IdleTime, Bind<&HeroDamageText::Exit>(this));
}

void HeroDamageText::Exit()
{
    state = State::Exit;
    const float from = start.y - ClimbHeight;
    alphaTween.Init(Bind<&HeroDamageText::Fade>(this), engine::SimpleTween::EaseLinear, 1, 0, MoveTime);
    scaleTween.Init(
        Bind<&HeroDamageText::Scale>(this), engine::SimpleTween::EaseLinear, currentScale, StartScale, MoveTime);
    yTween.Init(Bind<&HeroDamageText::Rise>(this), engine::SimpleTween::QuadEaseIn, from, from - text->TextHeight(),
        MoveTime, true);
    yTween.OnFinish = Bind<&HeroDamageText::Finished>(this);
}

void HeroDamageText::Finished()
{
    state = State::Inactive;
    holder->RemoveFromParent();
    // Comes last, as the object belongs to the pool from here on.
    ReturnToPool(*this);
}

void HeroDamageText::AddDamage(double more)
{
    damage += more;
    UpdateText(Number(damage));
}

void HeroDamageText::SetText(std::string_view shown)
{
    text->SetText(shown, Font);
    // Centred on the holder's origin, so the text scales from its middle and stays in place when a
    // number gets longer.
    text->SetXYUnrounded(-text->TextWidth() / 2, -text->TextHeight() / 2);
}

void HeroDamageText::UpdateText(std::string_view shown)
{
    SetText(shown);
    // While it enters or leaves only the text changes, as the scale tween is in use for the move.
    if (state != State::Idle)
        return;
    idleTimer.Start(IdleTime, Bind<&HeroDamageText::Exit>(this));
    // A bump cut short doesn't reach Bumped, so its growth is added here. Three quick hits at 0.7
    // lead to 0.73, 0.76 and, when the last bump ends, 0.79.
    if (isBumping)
        GrowScale();
    Bump();
}

void HeroDamageText::Bump()
{
    isBumping = true;
    scaleTween.Init(Bind<&HeroDamageText::Swell>(this), engine::SimpleTween::EaseLinear, 0, 1, BumpTime);
    scaleTween.OnFinish = Bind<&HeroDamageText::Bumped>(this);
}

void HeroDamageText::Bumped()
{
    scaleTween.OnFinish = nullptr; // it would grow again when it leaves, and when it is used anew
    isBumping = false;
    GrowScale();
}

void HeroDamageText::GrowScale()
{
    // The lower limit lifts a scale caught during the entrance. From 0.7 it takes 24 bumps to
    // reach the upper one.
    currentScale = std::clamp(currentScale + ScaleAfterBump, IdleScale, MostScale);
}

void HeroDamageText::Swell(float part)
{
    // Half a wave: about 0.2 above currentScale in the middle, and almost back to it at the end.
    holder->SetScale(currentScale + Swelling * std::sin(part * 3.1115882f));
}

void HeroDamageText::SetPosition(float x, float y, float z)
{
    // A call with an unchanged place returns here, so it doesn't restart the idle time.
    if (state == State::Inactive || (x == start.x && y == start.y))
        return;
    start = {x, y};
    // A climb still running would overwrite the height set below, which is already that of its
    // end.
    yTween.Stop();
    Idle();
    holder->SetPosition({x, y - ClimbHeight});
    holder->SetZ(z);
}

void HeroDamageText::Rise(float y)
{
    holder->SetY(y);
}

void HeroDamageText::Scale(float to)
{
    holder->SetScale(to);
}

void HeroDamageText::Fade(float alpha)
{
    holder->SetAlpha(alpha);
}

}
