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
constexpr std::int32_t softEdge = 240;
const Color night = Color::FromHex(0x2a1a38);

}

ScreenWipeEffect::ScreenWipeEffect(OstvarsGameController& controller)
    : controller(controller),
      box(New<engine::Drawable>())
{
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
    box->RemoveAllChildren();
    for (const bool right : {false, true}) {
        const auto edge = New<engine::Drawable>();
        const Color clear{night.r, night.g, night.b, 0};
        edge->Sprite().SetAsBox(softEdge, settings.ScreenHeight, right ? night : clear, right ? clear : night, true);
        edge->SetX(float(right ? settings.ScreenWidth : -softEdge));
        box->addChild(edge);
    }
    box->SetX(float(-settings.ScreenWidth - softEdge));
    controller.GameScreen().UILayer().addChild(box);
    MoveTo(0, Bind<&ScreenWipeEffect::Halfway>(this));
}

void ScreenWipeEffect::ContinueWipe()
{
    MoveTo(float(engine::EngineSettings::Instance().ScreenWidth + softEdge), Bind<&ScreenWipeEffect::Complete>(this));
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
