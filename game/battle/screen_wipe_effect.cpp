#include "game/battle/screen_wipe_effect.h"

#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

namespace
{

constexpr float pause = 0.1f; // seconds, after each half
constexpr float softEdge = 0.25f; // of the screen's width, on both sides of the box
const Color night = Color::FromHex(0x0F0F0F), clear{night.r, night.g, night.b, 0};

}

ScreenWipeEffect::ScreenWipeEffect(OstvarsGameController& controller)
    : controller(controller),
      box(New<engine::Drawable>()),
      left(New<engine::Drawable>()),
      right(New<engine::Drawable>())
{
    box->addChild(left);
    box->addChild(right);
    box->SetMouseEnabled(false);
    box->SetMouseChildren(false); // what lies below can be clicked meanwhile
    delay.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&controller);
}

void ScreenWipeEffect::Start(float duration, Callback<void()> onHalfway, Callback<void()> onComplete)
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    halfway = std::move(onHalfway);
    complete = std::move(onComplete);
    seconds = duration / 2;
    box->Sprite().SetAsBox(settings.ScreenWidth, settings.ScreenHeight, night);
    const auto edge = std::int32_t(float(settings.ScreenWidth) * softEdge);
    left->Sprite().SetAsBox(edge, settings.ScreenHeight, clear, night, true);
    right->Sprite().SetAsBox(edge, settings.ScreenHeight, night, clear, true);
    right->SetX(float(settings.ScreenWidth));
    Place(float(-settings.ScreenWidth));
    controller.GameScreen().UnscaledUpperUILayer().addChild(box); // above popups that open meanwhile
    MoveTo(0, Bind<&ScreenWipeEffect::Halfway>(this));
}

void ScreenWipeEffect::ContinueWipe()
{
    MoveTo(float(engine::EngineSettings::Instance().ScreenWidth), Bind<&ScreenWipeEffect::Complete>(this));
}

// The soft edges grow from nothing as the box enters, and are gone when it has left.
void ScreenWipeEffect::Place(float x)
{
    const auto width = float(engine::EngineSettings::Instance().ScreenWidth);
    const float edge = width * softEdge;
    box->SetX(x);
    right->SetScaleX(std::clamp((width + x) / edge, 0.f, 1.f));
    const float leftScale = std::clamp((width - x) / edge, 0.f, 1.f);
    left->SetScaleX(leftScale);
    left->SetX(-edge * leftScale);
}

void ScreenWipeEffect::MoveTo(float x, Callback<void()> done)
{
    tween.Init(Bind<&ScreenWipeEffect::Place>(this), engine::SimpleTween::EaseLinear, box->X(), x, seconds, true);
    tween.OnFinish = std::move(done);
}

void ScreenWipeEffect::Halfway()
{
    delay.Start(pause, Bind(this, [this] { halfway.CallOnce(); }), engine::Repeat::Once, engine::FrameTime::Real);
}

void ScreenWipeEffect::Complete()
{
    box->RemoveFromParent();
    delay.Start(pause, Bind(this, [this] { complete.CallOnce(); }), engine::Repeat::Once, engine::FrameTime::Real);
}

void ScreenWipeEffect::Clear()
{
    halfway = {};
    complete = {};
    tween.Stop();
    delay.Stop();
    box->RemoveFromParent();
}

}
