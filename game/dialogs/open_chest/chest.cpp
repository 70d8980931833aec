/*
 * Opens a chest on two tracks that run side by side: one gets the loot and reports it through
 * OnDataAcquired, the other plays the graphic up to the explosion and passes its stages on to the
 * owner. Neither track waits for the other here, so loot and burst may come in either order. An
 * Init has to come first, as it sets where the loot comes from. A graphic that hasn't loaded holds
 * the burst back for the patience time at most; then the explosion runs without it. Moving and
 * closing are separate, each with a single callback slot.
 */
#include "game/dialogs/open_chest/chest.h"

#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/chests/chest_explosion_effects.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr std::int32_t closed = 0, opening = 1; // sequences
// Frames count from 0: a graphic of 24 frames ends on frame 23 and has no burst, which is why the
// checks against TotalFrames() use <=.
constexpr std::int32_t landed = 7, burst = 24, gleaming = 32; // frames of the opening
constexpr float patience = 5; // seconds to wait for the graphic: downloads stand still while the server is away

}

Chest::Chest() : graphic(New<Drawable>()), explosion(New<ChestExplosionEffects>())
{
    SetName("DragChest");
    addChild(graphic);
}

// Clears all sources before an Init sets its own. NumItems and MakeOpenChestCall look at loot
// before type, so a list left from the last chest would hide the new type. The late listener goes
// too, or the new graphic would stand open as soon as it loads.
void Chest::Begin(QuellaneGameInstance* of, ChestTypeDef* ofType, ChestPack* from, std::int32_t count)
{
    party = of;
    type = ofType;
    pack = from;
    loot.reset();
    numToOpen = count;
    graphic->OnGraphicLoaded.Remove(Bind<&Chest::GraphicCameLate>(this));
}

void Chest::Init(QuellaneGameInstance* of, ChestLootList known, std::string_view graphicName, std::int32_t count)
{
    Begin(of, nullptr, nullptr, count);
    loot = std::move(known);
    if (!graphicName.empty())
        graphic->LoadFromGraphicName(graphicName);
}

void Chest::Init(QuellaneGameInstance* of, ChestTypeDef& chestType, std::string_view graphicName, std::int32_t count)
{
    Begin(of, &chestType, nullptr, count);
    if (graphicName.empty())
        graphic->LoadFromGraphicID(chestType.GraphicID);
    else
        graphic->LoadFromGraphicName(graphicName);
}

void Chest::Init(QuellaneGameInstance* of, ChestPack& from, std::string_view graphicName, std::int32_t count)
{
    Init(of, *from.ChestType, graphicName, count);
    // Set only now, because Begin, called within the other Init, has just set it to null.
    pack = &from;
}

std::int32_t Chest::NumItems() const
{
    return loot ? std::int32_t(loot->size()) : type ? type->LootCount : 0;
}

// --- Opening

void Chest::DropAndOpen(Vector2 target)
{
    SetPosition(target);
    StartOpenChest();
}

void Chest::StartOpenChest()
{
    // With known loot, or without a party, OnDataAcquired runs inside this call, before the
    // animation has started.
    MakeOpenChestCall();
    StartOpenAnimation(Drop::Play);
}

void Chest::MakeOpenChestCall()
{
    // The listener gets a copy, so its list stays valid even if it calls Init on this chest, which
    // resets loot.
    if (loot)
        return OnDataAcquired(ChestLootList(*loot));
    if (!type)
        return;
    if (!party)
        return OnDataAcquired({}); // without a party the chest isn't really opened
    UserLootHandler& handler = UserData::Instance().LootHandler();
    // A pack has its type set as well, so the pack must be asked for first.
    if (pack)
        handler.OpenGenericChestPack(*party, *pack, numToOpen, OnDataAcquired);
    else
        handler.OpenGenericChest(*party, *type, numToOpen, OnDataAcquired);
}

void Chest::StartOpenAnimation(Drop drop)
{
    askedDrop = drop;
    if (!graphic->Loaded()) {
        // GraphicLoaded calls this method again with askedDrop. Further calls during the wait
        // change only the drop: they add no second listener and don't restart the timer.
        if (!std::exchange(waitsForGraphic, true)) {
            graphic->OnGraphicLoaded.Add(Bind<&Chest::GraphicLoaded>(this));
            graphic->OnGraphicFailed.Add(Bind<&Chest::GraphicFailed>(this));
            graphicTimer.Start(patience, Bind<&Chest::GraphicFailed>(this));
        }
        return;
    }
    graphic->ClearFrameEvents();
    graphic->SetSequence(opening, 0, true);
    hasBurst = false;
    if (graphic->GetSequence() != opening || graphic->TotalFrames() <= burst)
        return BurstFrameReached(); // the graphic has no burst
    graphic->SetStopAtEnd(true);
    graphic->SetFrameEvent(opening, burst, Bind<&Chest::BurstFrameReached>(this));
    graphic->AnimationCompleted = Bind<&Chest::GleamOn>(this);
    // Skip starts on frame 7, past the drop but before the burst on 24, so the explosion still
    // comes.
    graphic->gotoAndPlay(drop == Drop::Skip ? landed : 0);
}

// Ends both listeners and the timer together, so the first of load, failure and timeout shuts out
// the other two.
void Chest::StopWaiting()
{
    waitsForGraphic = false;
    graphicTimer.Stop();
    graphic->OnGraphicLoaded.Remove(Bind<&Chest::GraphicLoaded>(this));
    graphic->OnGraphicFailed.Remove(Bind<&Chest::GraphicFailed>(this));
}

void Chest::GraphicLoaded()
{
    StopWaiting();
    StartOpenAnimation(askedDrop);
}

// The loot comes all the same.
void Chest::GraphicFailed()
{
    StopWaiting();
    // The timer leads here too, and then the graphic may still load. Begin and CloseChest take
    // this listener away again.
    graphic->OnGraphicLoaded.Add(Bind<&Chest::GraphicCameLate>(this));
    Explode();
}

// The chest has burst unseen: now it stands open below its loot.
void Chest::GraphicCameLate()
{
    graphic->OnGraphicLoaded.Remove(Bind<&Chest::GraphicCameLate>(this));
    graphic->SetSequence(opening, 0, true);
    if (graphic->GetSequence() != opening || graphic->TotalFrames() <= gleaming)
        return;
    // Must be set before GleamOn, which does nothing without it. The explosion has already run and
    // isn't repeated.
    hasBurst = true;
    graphic->SetStopAtEnd(true);
    graphic->AnimationCompleted = Bind<&Chest::GleamOn>(this);
    GleamOn();
}

void Chest::BurstFrameReached()
{
    if (!std::exchange(hasBurst, true))
        Explode();
}

// As AnimationCompleted this runs at the end of each pass, so the frames from 32 to the last
// repeat.
void Chest::GleamOn()
{
    if (hasBurst)
        graphic->gotoAndPlay(gleaming);
}

void Chest::Explode()
{
    OnExplosionStarted();
    explosion->Init(*this);
    // The lambda reads OnExplosionMidWay only when it is due, so a callback set after the start
    // still counts.
    explosion->StartExposion(Bind<&Chest::Exploded>(this), Bind(this, [this] { OnExplosionMidWay(); }));
}

void Chest::Exploded()
{
    OnAnimationCompleted();
}

void Chest::CloseChest(Callback<void()> done)
{
    whenClosed = std::move(done);
    graphic->OnGraphicLoaded.Remove(Bind<&Chest::GraphicCameLate>(this));
    // Played backwards, the graphic passes frame 24 again and would meet the burst event, and
    // GleamOn would send it forward to 32; so both go first. It stops at 7 because the frames
    // below would undo the drop.
    graphic->AnimationCompleted = nullptr;
    graphic->ClearFrameEvents();
    if (graphic->GetSequence() != opening || graphic->TotalFrames() <= landed)
        return HasClosed();
    graphic->SetFrameEvent(opening, landed, Bind<&Chest::HasClosed>(this));
    graphic->gotoAndPlay(graphic->TotalFrames() - 1, PlayMode::Backwards);
}

void Chest::HasClosed()
{
    graphic->SetSequence(closed);
    graphic->gotoAndStop(0);
    graphic->ClearFrameEvents();
    // Called last, so that an opening started from the callback isn't undone by the reset above.
    whenClosed.CallOnce();
}

// --- Moving

void Chest::MoveTo(Vector2 to, const Movement& how, Callback<void()> done)
{
    // The done of an ignored call is dropped with it and never runs.
    if (std::exchange(moving, true))
        return;
    constexpr float hop = 50;
    whenMoved = std::move(done);
    const Vector2 from = how.from.value_or(Position());
    SetPosition(from);
    if (how.seconds <= 0) {
        SetPosition(to);
        SetScale(how.scale);
        return Moved();
    }
    movement.Init(Bind<&Chest::Moved>(this));
    // Waits for x and for the second half of y; scaling isn't waited for. From y 0 to 200 in one
    // second, y reaches 150 after 0.66 s and 200 after 0.99 s, while x takes the full second.
    movement.WaitMany(2);
    moveX.Init(Bind<&Drawable::SetX>(this), SimpleTween::QuadEaseOut, from.x, to.x, how.seconds);
    moveX.OnFinish = Bind<&engine::CountWaiter::WaitDone>(&movement);
    moveY.Init(Bind<&Drawable::SetY>(this), how.isDirect ? SimpleTween::EaseLinear : SimpleTween::QuadEaseOut, from.y,
        to.y - hop, 0.66f * how.seconds);
    // Copies the values, as the reference to the Movement may be gone when the first half ends.
    moveY.OnFinish = Bind(this, [this, y = to.y, seconds = 0.33f * how.seconds, isDirect = how.isDirect] {
        HopDown(y, seconds, isDirect ? SimpleTween::EaseLinear : SimpleTween::QuadEaseIn);
    });
    if (ScaleX() != how.scale)
        scaling.Init(Bind<&Drawable::SetScale>(this), SimpleTween::EaseLinear, ScaleX(), how.scale, how.seconds);
}

void Chest::HopDown(float toY, float seconds, SimpleTween::TweenFunction curve)
{
    moveY.Init(Bind<&Drawable::SetY>(this), curve, Y(), toY, seconds);
    moveY.OnFinish = Bind<&engine::CountWaiter::WaitDone>(&movement);
}

void Chest::Moved()
{
    // Slot and flag are cleared before the call, so that done may start the next MoveTo at once.
    const Callback<void()> done = std::exchange(whenMoved, {});
    moving = false;
    done();
}

void Chest::Stop()
{
    // Leaves the node where it is, perhaps between two places or scales. A slide goes on, and so
    // does a graphic that is closing.
    for (SimpleTween* const tween : {&moveX, &moveY, &scaling})
        tween->Stop();
    whenMoved = {};
    whenClosed = {};
    moving = false;
}

// Not guarded by moving, and both slide and moveY set Y, so the two shouldn't run at the same
// time.
void Chest::SlideTo(float y, Callback<void()> done)
{
    slide.Init(Bind<&Drawable::SetY>(this), SimpleTween::EaseLinear, Y(), y, 0.3f);
    slide.OnFinish = std::move(done);
}

}
