/*
 * Moves a dark box across the screen in two halves, with a stop in between for the caller's work.
 * Start slides it from the left edge until it covers everything, and after a short pause the
 * halfway callback runs. The box then stays until ContinueWipe sends it out to the right, where it
 * is removed, and the complete callback follows after another pause. Each step of the movement
 * also checks that the box still lies on top of the right layer.
 */
#include "game/battle/screen_wipe_effect.h"

#include "engine/display/node/drawable.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/hud/notification_manager.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_controller.h"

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
    // On a screen 1920 wide the box goes from -1920 to 0, and ContinueWipe takes it on to 1920.
    box->SetX(float(-settings.ScreenWidth));
    PutOnTop();
    // Drops the subscription of an earlier wipe that had not finished, so PutOnTop is not bound
    // twice.
    dialogs.Clear();
    dialogs(engine::DialogManager::Instance().ActiveDialogsChanged, Bind<&ScreenWipeEffect::PutOnTop>(this));
    MoveTo(0, Bind<&ScreenWipeEffect::Halfway>(this));
}

void ScreenWipeEffect::ContinueWipe()
{
    MoveTo(float(engine::EngineSettings::Instance().ScreenWidth), Bind<&ScreenWipeEffect::Complete>(this));
}

// Notices and tooltips would stand alone on the dark, so it covers them, too, but nothing that the player reads or
// answers.
engine::Drawable& ScreenWipeEffect::Layer() const
{
    const engine::DialogManager& manager = engine::DialogManager::Instance();
    const UIController* const ui = controller.GameScreen().GetUIController();
    const TutorialController* const tutorial = controller.GetTutorialController();
    const bool isSeen = controller.GameInstance().IsForgroundInstance();
    const bool reads = manager.ActiveDialogCount() > 0 || (tutorial && tutorial->HasDialogOpen())
        || (ui && ui->GetNotificationManager().GetWelcomeBackNotification());
    // A party that is not in the foreground keeps the box in its own screen, so it cannot darken
    // the one being played.
    return reads || !isSeen ? controller.GameScreen().UnscaledUpperUILayer() : *manager.DialogOverLayer();
}

void ScreenWipeEffect::PutOnTop()
{
    engine::Drawable& layer = Layer();
    // Runs at every step, so the box is moved only if its layer has changed or something was added
    // above it.
    if (box->Parent() != &layer || layer.getChildIndex(box) != layer.NumChildren() - 1) // popups open meanwhile
        layer.addChildAt(box, -1);
    if (UIController* const ui = controller.GameScreen().GetUIController())
        ui->GetNotificationManager().SetOverDark(&layer != engine::DialogManager::Instance().DialogOverLayer());
}

void ScreenWipeEffect::TakeAway()
{
    dialogs.Clear();
    box->RemoveFromParent();
    if (UIController* const ui = controller.GameScreen().GetUIController())
        ui->GetNotificationManager().SetOverDark(false);
}

void ScreenWipeEffect::Move(float x)
{
    box->SetX(x);
    PutOnTop();
}

void ScreenWipeEffect::MoveTo(float x, Callback<void()> done)
{
    tween.Init(Bind<&ScreenWipeEffect::Move>(this), engine::SimpleTween::EaseLinear, box->X(), x, seconds, true);
    tween.OnFinish = std::move(done);
}

void ScreenWipeEffect::Halfway()
{
    // Runs in real time, so the speed of the game does not stretch the pause.
    delay.Start(pause, Bind(this, [this] { halfway.CallOnce(); }), engine::Repeat::Once, engine::FrameTime::Real);
}

void ScreenWipeEffect::Complete()
{
    // The box goes before the pause, so complete is called with the screen already clear.
    TakeAway();
    delay.Start(pause, Bind(this, [this] { complete.CallOnce(); }), engine::Repeat::Once, engine::FrameTime::Real);
}

void ScreenWipeEffect::Clear()
{
    // With the callbacks emptied and both clocks stopped, an abandoned wipe calls neither of them
    // later.
    halfway = {};
    complete = {};
    tween.Stop();
    delay.Stop();
    TakeAway();
}

}
