/*
 * Carries one drop from its appearance to its collection, and is then lent out again with new
 * data. Init prepares it, ComeOut moves it onto the ground, Pickup or a click collects it, and
 * Finish lets it fly, fade or open before Complete returns it to the manager. Its state goes from
 * Waiting through Spawning and Lying to Collecting, and Pickup takes it only in the middle two.
 * The phases share the tweens and the delay timer, so a phase that takes over a tween must also
 * replace or clear its OnFinish. A headless game skips the pickup effects and completes at once.
 */
#include "game/visuals/drops/goober.h"

#include "engine/core/sound_player.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/graphic_def.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "game/visuals/drops/goober_data.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/drops/goober_payload.h"
#include "game/visuals/effects/float_text.h"

namespace game
{

namespace
{

using engine::LooksPart;
using engine::SimpleTween;

constexpr std::int32_t PopSound = 25;
constexpr float RiseOnPickup = 50;
constexpr std::int32_t FlashSize = 48;
constexpr std::int32_t ManyEffects = 50; // from so many on, new texts and flashes are thinned out
constexpr std::int32_t ThinningStep = 25;

// Texts and flashes of all drops that show now.
class ShownEffects : public base::Object, public base::Singleton<ShownEffects>
{
public:
    std::int32_t Texts = 0;
    std::int32_t Flashes = 0;

    // Below 50 there is room for each. At 50 the divisor is 2 and 50 % 2 is 0, so one more may
    // show, but at 51 there is a remainder and it may not. The divisor is at least 2 here, so it
    // can't be zero.
    static bool HasRoom(std::int32_t count) { return count < ManyEffects || count % (count / ThinningStep) == 0; }
};

}

Goober::Goober()
    : graphic(New<engine::Drawable>()),
      pickupGraphic(New<engine::Drawable>()),
      floatText(New<FloatText>()),
      bounce(New<engine::BounceTween>())
{
    SetName("Goober");
    // Added once for the life of the object, since the same graphic is loaded again for later
    // drops.
    graphic->OnGraphicLoaded.Add(Bind<&Goober::ScaleGraphicToMinimum>(this));
}

bool Goober::IsGold() const
{
    return data->Payload->Type == PayloadType::Gold;
}

bool Goober::IsGems() const
{
    return data->Payload->Type == PayloadType::Ruby;
}

bool Goober::IsDrop() const
{
    return data->Animation == AnimationType::Drop;
}

// Needs the manager, so it may be asked only after Init has set it.
bool Goober::IsHeadless() const
{
    return manager->Controller().GameInstance().IsHeadless();
}

// --- Appearing

void Goober::Init(GooberManager& by, Ref<GooberData> of, Vector2 place, float delay)
{
    // Ends what the last use left running. It must come before active is set, because Clear resets
    // that, and it uses neither manager nor data, which are still unset the first time.
    Clear();
    manager = &by;
    data = std::move(of);
    active = true;
    state = State::Waiting;
    shown = true;
    hiddenFrom = nullptr;
    movedGround = 0;
    // Scatters the height a little: a part of 0 puts the drop 20 above the place, a part of 1 puts
    // it 40 below.
    SetXYUnrounded(place.x, place.y + LooksPart() * 60 - 20);
    const bool headless = IsHeadless();
    if (!headless) {
        SetScale(1);
        SetAlpha(1);
        pickupGraphic->RemoveFromParent();
        LoadGraphics();
        addChild(graphic);
        graphic->gotoAndPlay(1);
        const bool clickable = data->ActivationType == ActivateType::Click;
        SetMouseEnabled(clickable);
        SetMouseChildren(clickable);
        // Removed even if the new drop can't be clicked, since a last use that ended by Pickup
        // leaves the handler in place.
        graphic->Events().MouseDown.Remove(Bind<&Goober::OnClick>(this));
        if (clickable)
            graphic->Events().MouseDown.Add(Bind<&Goober::OnClick>(this));
    }
    if (delay > 0) {
        delayTimer.Start(delay, Bind<&Goober::ComeOut>(this));
        return;
    }
    if (headless) {
        // Pickup refuses a waiting drop, so the state is moved on first. Without a pause, the drop
        // is collected and back with the manager before Init returns.
        state = State::Lying;
        Pickup(0);
    } else
        ComeOut();
}

void Goober::LoadGraphics()
{
    if (graphic->GraphicID() != data->DropGraphicID || graphic->OriginalWidth() != float(data->InitWidth))
        graphic->LoadFromGraphicID(data->DropGraphicID, data->InitWidth, data->InitHeight);
    // Doubles only real sizes: 32 becomes 64, while zero and negative values are passed on as they
    // are.
    const auto twice = [](std::int32_t size) { return size > 0 ? 2 * size : size; };
    if (pickupGraphic->GraphicID() != data->PickupGraphicID)
        pickupGraphic->LoadFromGraphicID(data->PickupGraphicID, twice(data->InitWidth), twice(data->InitHeight));
}

// Enlarges a picture only if both its sides are smaller than InitHeight, and keeps its
// proportions. With an InitHeight of 60, a picture of 20 by 40 is scaled by min(3, 1.5) = 1.5 to
// 30 by 60. A larger picture, or one without a size, keeps the scale 1.
void Goober::ScaleGraphicToMinimum()
{
    const float width = graphic->OriginalWidth();
    const float height = graphic->OriginalHeight();
    const float least = data ? float(data->InitHeight) : 0;
    const bool tooSmall = width > 0 && height > 0 && width < least && height < least;
    graphic->SetScale(tooSmall ? std::min(least / width, least / height) : 1);
    graphic->gotoAndStop(0);
}

void Goober::ComeOut()
{
    if (shown)
        MoveTo(manager->GroundLayer());
    state = State::Spawning;
    // Spreads the drop evenly to both sides: with an XRange of 30, a part of 0 gives -30, a half
    // gives 0 and 1 gives 30.
    const float toSide = -float(data->XRange) + LooksPart() * 2 * float(data->XRange);
    switch (data->Animation) {
    case AnimationType::PopOut:
        if (manager->Controller().GameInstance().IsForgroundInstance())
            engine::SoundPlayer::Instance().PlaySound(PopSound, 0.5f);
        tweenX.Init(Bind<&Goober::MoveX>(this), SimpleTween::QuadEaseOut, X(), X() + toSide, data->PopTime);
        PopOut();
        break;
    case AnimationType::Drop:
        tweenX.Init(Bind<&Goober::MoveX>(this), SimpleTween::EaseLinear, X(), X() + toSide, data->DropTime);
        tweenY.Init(Bind<&Goober::MoveY>(this), SimpleTween::QuadEaseOut, -20, Y(), data->DropTime);
        tweenY.OnFinish = Bind<&Goober::Land>(this);
        // Puts the drop at the top at once, so it doesn't show on the ground before the tween's
        // first step. It must follow the Init above, which reads Y() as the end of the fall.
        MoveY(-20);
        break;
    case AnimationType::Hop:
        bounce->Init(this, Position(), {float(data->FlyX), float(data->FlyY)}, engine::BounceTween::move_speed,
            engine::BounceTween::bounce_decay, {}, Bind(this, [this, of = Weak<GooberData>(data)](Drawable&) {
                // Clear doesn't stop the bounce, so it may end after the drop was completed or
                // even lent out with other data. The weak reference tells the two uses apart.
                if (!active || of != data)
                    return;
                PointToGoober();
                if (state == State::Spawning)
                    state = State::Lying; // until it is clicked, also in the tutorial
            }));
        break;
    case AnimationType::None:
        Land();
        break;
    }
}

void Goober::PopOut()
{
    // Between 50 and YRange, in whole pixels: with a range of 120, a part of 0 gives 50, a half
    // gives 85 and 1 gives 120.
    const float height = std::trunc(LooksPart() * float(data->YRange - 50) + 50);
    const float ground = Y();
    tweenY.Init(Bind<&Goober::MoveY>(this), SimpleTween::QuadEaseOut, ground, ground - height, data->PopTime / 2);
    // Rise and fall each take half of PopTime, so the drop lands as its sideways move ends. The
    // ground is captured because Y() is at the top of the arc by then.
    tweenY.OnFinish = Bind(this, [this, ground, height] {
        tweenY.Init(Bind<&Goober::MoveY>(this), SimpleTween::QuadEaseIn, ground - height, ground, data->PopTime / 2);
        tweenY.OnFinish = Bind<&Goober::Land>(this);
    });
}

void Goober::Land()
{
    OstvarsGameController& controller = manager->Controller();
    if (data->Payload->Type == PayloadType::Event)
        controller.GetTutorialEvents().FireEventTokenDropped();
    // A pickup with a delay may already have set Collecting while the drop was in the air. Setting
    // Lying then would let it be picked up twice.
    if (state == State::Spawning)
        state = State::Lying;
    TutorialController* const tutorial = controller.GetTutorialController();
    // With this option a landed drop is collected by itself after one second.
    if (controller.TutorialActive() && tutorial && tutorial->Option("short_goobers"_sym))
        delayTimer.Start(1, Bind(this, [this] { Pickup(0); }));
}

void Goober::PointToGoober()
{
    if (!arrow) {
        arrow = New<engine::Drawable>("CampaignDialog_MapIcon_Arrow_Clip");
        arrow->SetName("Goober Arrow");
        arrow->SetRotation(-90);
        arrow->SetMouseEnabled(false);
    }
    addChild(arrow);
    arrow->SetPosition({0, -300});
    // The arrow is a child of the drop, so heights are relative to it. It comes down from 300
    // above and stops one graphic height above the graphic's own position.
    arrowTween.Init(Bind(arrow.Get(), [node = arrow.Get()](float y) { node->SetY(y); }), SimpleTween::QuadEaseOut, -300,
        graphic->Y() - graphic->Height(), 1);
}

void Goober::HideArrow()
{
    arrowTween.Stop();
    if (arrow)
        arrow->RemoveFromParent();
}

// --- Picking up

bool Goober::Pickup(float delay)
{
    if (manager->Controller().Paused() || (state != State::Spawning && state != State::Lying))
        return false;
    // Set before the delay starts, so that a second call in the meantime is refused.
    state = State::Collecting;
    if (delay > 0)
        delayTimer.Start(delay, Bind<&Goober::PickupNow>(this));
    else
        PickupNow();
    return true;
}

void Goober::PickupNow()
{
    delayTimer.Stop();
    HideArrow();
    // Comes before the headless exit, so the manager hears of the pickup in both kinds of game.
    manager->GooberPickedUp(*this);
    if (IsHeadless())
        return Complete();
    if (shown) {
        graphic->RemoveFromParent();
        addChild(pickupGraphic);
    }
    data->Clicked();
    if (shown) {
        if (!data->Text.empty() && ShownEffects::HasRoom(ShownEffects::Instance().Texts))
            ShowText();
        if (data->FlashOnPickup && ShownEffects::HasRoom(ShownEffects::Instance().Flashes))
            Flash();
    }
    // Without a picture, or with one whose loading has already got somewhere, there may be no
    // event left to wait for, so it goes on directly. Otherwise success and failure lead to the
    // same step, and a missing picture can't hold up the drop.
    const engine::GraphicDef* const picture = pickupGraphic->Graphic();
    if (!picture || picture->LoadStatus != engine::GraphicDef::LoadState::None)
        PickupGraphicLoaded(); // also when it has failed
    else {
        pickupGraphic->OnGraphicLoaded.Add(Bind<&Goober::PickupGraphicLoaded>(this));
        pickupGraphic->OnGraphicFailed.Add(Bind<&Goober::PickupGraphicLoaded>(this));
    }
}

void Goober::ShowText()
{
    const Vector2 place{std::trunc(X()), std::trunc(Y())};
    const PayloadType type = data->Payload->Type;
    const bool addsUp = type == PayloadType::Gold || type == PayloadType::Ruby || type == PayloadType::TimeGate;
    // Amounts of these types join a text that already floats nearby instead of showing a new one,
    // and the count of texts stays as it is.
    if (addsUp)
        if (FloatText* near = manager->GetNearbyFloatText(place))
            return near->AddAmount(data->Payload->Amount);
    ++ShownEffects::Instance().Texts;
    // Bound to the shared counter and not to the drop, which may long be lent out anew when the
    // text ends.
    const auto done = Bind(&ShownEffects::Instance(), [] { --ShownEffects::Instance().Texts; });
    if (addsUp)
        floatText->Play(data->Payload->Amount, data->Text, data->TextColor, place, done, manager->FlyLayer());
    else
        floatText->Play(data->Text, data->TextColor, place, done, manager->FlyLayer());
}

void Goober::Flash()
{
    if (!flash) {
        flash = New<engine::Drawable>();
        flash->SetAdditive(true);
        flash->SetMouseEnabled(false);
    }
    flash->LoadFromGraphicID(data->PickupGraphicID, FlashSize, FlashSize);
    addChild(flash);
    // A restarted flash counts once only, since the new OnFinish replaces the one that would have
    // lowered the count for the old flash.
    if (!flashTween.Active())
        ++ShownEffects::Instance().Flashes;
    flashTween.Init(Bind(flash.Get(), [node = flash.Get()](float alpha) { node->SetAlpha(alpha); }),
        SimpleTween::QuadEaseOut, 0, 1, 0.5f);
    flashTween.ForceUpdateCall(); // the last flash has left it bright
    flashTween.OnFinish = Bind(flash.Get(), [node = flash.Get()] {
        node->RemoveFromParent();
        --ShownEffects::Instance().Flashes;
    });
}

void Goober::PickupGraphicLoaded()
{
    // Both are removed whichever came, so that a later load of the same graphic doesn't start the
    // pickup again.
    pickupGraphic->OnGraphicLoaded.Remove(Bind<&Goober::PickupGraphicLoaded>(this));
    pickupGraphic->OnGraphicFailed.Remove(Bind<&Goober::PickupGraphicLoaded>(this));
    // A picture with several frames plays through once and then finishes. The others turn, pop and
    // rise instead, and finish when the turning ends.
    if (data->PickupAnimationOnGooberGraphic && pickupGraphic->TotalFrames() > 1) {
        pickupGraphic->SetStopAtEnd(true);
        pickupGraphic->AnimationCompleted = Bind<&Goober::Finish>(this);
        pickupGraphic->gotoAndPlay(0);
        return;
    }
    constexpr float fullTurn = 6.2831853f;
    popScale = data->PickupPopScaleStart;
    turnTween.Init(Bind<&Goober::Turn>(this), SimpleTween::EaseLinear, 0, data->FlipCount * fullTurn, data->FlipTime);
    turnTween.ForceUpdateCall();
    turnTween.OnFinish = Bind<&Goober::Finish>(this);
    scaleTween.Init(Bind(this, [this](float to) { popScale = to; }), SimpleTween::QuadEaseOut,
        data->PickupPopScaleStart, data->PickupPopScaleEnd, data->FlipTime / 2);
    // Takes the tween over from a fall or pop that may still be under way, so the drop rises from
    // wherever it is now.
    tweenY.Init(Bind<&Goober::MoveY>(this), SimpleTween::QuadEaseOut, Y(), Y() - RiseOnPickup, data->FlipTime);
    tweenY.OnFinish = nullptr; // it doesn't land again
}

// Looks like a spinning coin: the width follows the cosine, so it is full at 0, nothing after a
// quarter turn and mirrored after a half. At a popScale of 1.5, half a turn gives -1.5 by 1.5.
void Goober::Turn(float angle)
{
    SetScaleX(popScale * std::cos(angle));
    SetScaleY(popScale);
}

// A click takes a shorter way than Pickup: no GooberPickedUp, no text, no flash and no pickup
// graphic. Only a drop that lies still reacts, not one in the air.
void Goober::OnClick()
{
    if (!active || manager->Controller().Paused() || state != State::Lying)
        return;
    state = State::Collecting;
    HideArrow();
    graphic->Events().MouseDown.Remove(Bind<&Goober::OnClick>(this));
    data->Clicked();
    Finish();
}

// --- Leaving

void Goober::Finish()
{
    // Cleared first, so that the end of the picture's animation can't call Finish a second time.
    pickupGraphic->AnimationCompleted = {};
    switch (data->FinishAnimation) {
    case FinishAnimationType::Fly:
        return Fly();
    case FinishAnimationType::Fade:
        if (shown)
            MoveTo(manager->FlyLayer());
        tweenY.Init(Bind<&Goober::Fade>(this), SimpleTween::QuadEaseOut, 1, 0, 2);
        tweenY.OnFinish = Bind<&Goober::Complete>(this);
        break;
    case FinishAnimationType::OpenFrameFade:
        Open();
        break;
    }
}

void Goober::Fly()
{
    state = State::Collecting;
    delayTimer.Stop();
    // Turning and flying both set the scale, so the turn has to stop first.
    turnTween.Stop();
    if (shown)
        MoveTo(manager->FlyLayer());
    if (data->GooberFlyLocation) {
        // The place is asked for at takeoff and brought into the layer's scale: 600 at a scale of
        // 0.5 becomes 1200. The lower limit of 0.01 avoids a division by zero.
        const Vector2 target = data->GooberFlyLocation() / std::max(0.01f, manager->FlyLayer().ScaleX());
        data->FlyX = std::int32_t(target.x);
        data->FlyY = std::int32_t(target.y);
    }
    tweenX.Init(Bind<&Goober::MoveX>(this), SimpleTween::QuadEaseOut, X(), float(data->FlyX), data->FlyTime);
    tweenY.Init(Bind<&Goober::MoveY>(this), SimpleTween::QuadEaseOut, Y(), float(data->FlyY), data->FlyTime);
    // An OnFinish from an earlier phase, such as Land, must not run at the end of the flight. Only
    // tweenX completes the drop, so that happens once.
    tweenY.OnFinish = nullptr;
    scaleTween.Init(Bind(this, [this](float to) { SetScale(to); }), SimpleTween::QuadEaseOut, 1, 0.7f, data->FlyTime);
    tweenX.OnFinish = Bind<&Goober::Complete>(this);
}

// The content of a sack spills at once. What stays, open, and fades is a picture of it, since the drop is lent anew.
void Goober::Open()
{
    // A hidden drop has no layer to leave the picture in, so it is just completed.
    if (engine::Drawable* layer = shown ? Parent() : nullptr) {
        const auto open = New<engine::Drawable>();
        open->LoadFromGraphicID(data->DropGraphicID, data->InitWidth, data->InitHeight);
        open->SetSequence(1);
        open->gotoAndPlay(0);
        open->SetPosition(Position());
        open->SetMouseEnabled(false);
        open->SetMouseChildren(false);
        layer->addChild(open);
        const auto fade = New<SimpleTween>();
        // The value runs from 2 to 0 but is capped at 1, so the open sack stays fully visible for
        // a while before it fades.
        fade->Init(Bind(open.Get(), [node = open.Get()](float alpha) { node->SetAlpha(std::min(1.0f, alpha)); }),
            SimpleTween::QuadEaseOut, 2, 0, 2);
        fade->OnFinish = Bind(open.Get(), [node = open.Get()] { node->RemoveFromParent(); });
    }
    Complete();
}

void Goober::Complete()
{
    // Clears before handing back, so that a manager that lends the drop out again straight away
    // doesn't have the new use wiped.
    Clear();
    manager->GooberComplete(*this);
}

void Goober::Clear()
{
    // The flash tween isn't among these: its OnFinish lowers the count of flashes, which would
    // stay too high if it were stopped.
    for (SimpleTween* tween : {&tweenX, &tweenY, &turnTween, &scaleTween})
        tween->Stop();
    delayTimer.Stop();
    HideArrow();
    active = false;
    graphic->stop();
    pickupGraphic->stop();
    pickupGraphic->AnimationCompleted = {};
    pickupGraphic->OnGraphicLoaded.Remove(Bind<&Goober::PickupGraphicLoaded>(this));
    pickupGraphic->OnGraphicFailed.Remove(Bind<&Goober::PickupGraphicLoaded>(this));
    RemoveFromParent();
}

// --- Lying on the ground

void Goober::Update(float elapsed, float groundSpeed)
{
    if (data->ActivationType == ActivateType::MouseOver) {
        // Moves left with the ground in whole pixels and keeps the rest for later: 2.4 moves it by
        // 2 and carries 0.4 over.
        movedGround += elapsed * groundSpeed;
        if (const float pixels = std::floor(movedGround); pixels >= 1) {
            movedGround -= pixels;
            SetXYUnrounded(X() - pixels, Y());
        }
    }
    // The time to live runs only while the ground stands still.
    if (groundSpeed != 0)
        return;
    data->TTL -= elapsed;
    if (data->TTL <= 0) {
        // Shown again first, so that the pickup is visible. If Pickup refuses, say during a pause,
        // the time stays used up and the next update tries again.
        ShowOnScreen(true);
        Pickup(0);
    }
}

// Hiding and showing must handle the picture that belongs to the state, since PickupNow swaps the
// two.
engine::Drawable& Goober::ShownGraphic() const
{
    return state == State::Collecting ? *pickupGraphic : *graphic;
}

void Goober::ShowOnScreen(bool to)
{
    if (shown == to)
        return;
    shown = to;
    if (shown) {
        addChild(&ShownGraphic());
        if (engine::Drawable* layer = hiddenFrom)
            layer->addChild(this);
        hiddenFrom = nullptr;
    } else {
        ShownGraphic().RemoveFromParent();
        // The layer has to be noted before the removal, after which there is no parent to come
        // back to. The tweens go on while the drop is hidden.
        hiddenFrom = Parent();
        RemoveFromParent();
    }
}

void Goober::MoveTo(engine::Drawable& layer)
{
    if (Parent() != &layer)
        layer.addChild(this);
}

// Null once the text has ended or if this drop never showed one, for instance because its amount
// joined another text.
FloatText* Goober::RunningText() const
{
    return floatText->Active() ? floatText.Get() : nullptr;
}

}
