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
const Color night = Color::FromHex(0x0F0F0F);

}

ScreenWipeEffect::ScreenWipeEffect(OstvarsGameController& controller)
    : controller(controller),
      box(New<engine::Drawable>())
{
    box->SetMouseEnabled(false); // what lies below can be clicked meanwhile
    delay.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&controller);
}

void ScreenWipeEffect::Start(float duration, Callback<void()> onHalfway, Callback<void()> onComplete)
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    halfway = std::move(onHalfway);
    complete = std::move(onComplete);
    seconds = duration / 2;
    box->Sprite().SetAsBox(settings.ScreenWidth, settings.ScreenHeight, night);
    box->SetX(float(-settings.ScreenWidth));
    controller.GameScreen().UnscaledUpperUILayer().addChild(box); // above popups that open meanwhile
    MoveTo(0, Bind<&ScreenWipeEffect::Halfway>(this));
}

void ScreenWipeEffect::ContinueWipe()
{
    MoveTo(float(engine::EngineSettings::Instance().ScreenWidth), Bind<&ScreenWipeEffect::Complete>(this));
}

void ScreenWipeEffect::MoveTo(float x, Callback<void()> done)
{
    tween.Init(Bind<&engine::Drawable::SetX>(box.Get()), engine::SimpleTween::EaseLinear, box->X(), x, seconds, true);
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
