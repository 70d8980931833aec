/*
 * Shows one graphic as its definition and count demand. Graphic() gives the node in use, either
 * its own or one supplied from outside, and the rest of the code works on that node. UpdateGraphic
 * carries Def and Count over to it: it loads the picture, places and tints it, and then chooses
 * sequence, frame and play mode, at once or when loading is done. Changes of the effect stacks
 * come in through StacksUpdated and take the same path. Clear undoes all this before the object is
 * used again.
 */
#include "game/battle/heroes/overlay.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_options.h"

namespace game
{

Overlay::Overlay() : own(New<engine::Drawable>())
{
    addChild(own);
}

engine::Drawable& Overlay::Graphic() const
{
    return manual ? *manual : *own;
}

void Overlay::SetManualGraphic(engine::Drawable& graphic)
{
    if (manual)
        manual->RemoveFromParent();
    own->RemoveFromParent();
    manual = &graphic;
    addChild(manual);
    UpdateGraphic();
}

void Overlay::RemoveManualGraphic()
{
    if (!manual)
        return;
    // The field is emptied first, so that Graphic() means the own node again when UpdateGraphic
    // runs below.
    std::exchange(manual, nullptr)->RemoveFromParent();
    addChild(own);
    UpdateGraphic();
}

void Overlay::SetEffectStacks(EffectStacks& to)
{
    // The first stacks stay until Clear; a later call changes nothing, and so the handler isn't
    // added twice.
    if (stacks)
        return;
    stacks = &to;
    Def.MaxCount = to.MaxStacks();
    to.OnStacksUpdated.Add(Bind<&Overlay::StacksUpdated>(this));
    // The event only tells of later changes, so the present count is fetched here.
    StacksUpdated();
}

void Overlay::StacksUpdated()
{
    Count = stacks ? stacks->StackCount() : 0;
    UpdateGraphic();
}

void Overlay::UpdateGraphic()
{
    engine::Drawable& graphic = Graphic();
    // The same graphic isn't loaded again, as this also runs when nothing but the count has
    // changed.
    if (Def.GraphicID > 0 && Def.GraphicID != graphic.GraphicID())
        graphic.LoadFromGraphicID(Def.GraphicID);
    if (!Def.GraphicName.empty() && Def.GraphicName != graphic.GraphicName())
        graphic.LoadFromGraphicName(Def.GraphicName);
    graphic.SetAdditive(Def.Additive);
    graphic.SetPosition({static_cast<float>(Def.OffsetX), static_cast<float>(Def.OffsetY)});
    // The depth follows the vertical offset: OffsetY 10 with SortOffset 5 gives 15.
    graphic.SetZ(static_cast<float>(Def.OffsetY + Def.SortOffset));
    const Vector2 scale = Def.Scale.value_or(Vector2{1, 1});
    graphic.SetScaleX(scale.x);
    graphic.SetScaleY(scale.y);
    if (Def.SortOffset != 0 && graphic.Parent())
        graphic.Parent()->SortChildren([](const engine::Drawable& a, const engine::Drawable& b) {
            return a.Z() < b.Z() ? -1 : a.Z() > b.Z() ? 1 : 0;
        });
    // Removed before it may be added again, so that several updates during one loading leave a
    // single handler.
    graphic.OnGraphicReady.Remove(Bind<&Overlay::GraphicReady>(this));
    if (graphic.Loaded())
        SetSequenceAndFrame();
    else
        graphic.OnGraphicReady.Add(Bind<&Overlay::GraphicReady>(this));
    if (Def.StackPercent && Def.AlphaFromStackPercent)
        graphic.SetAlpha(static_cast<float>(*Def.StackPercent));
    graphic.SetFlattenedAlpha(graphic.Alpha() < 1);
    // The tint follows the filled part: a Count of 3 with MaxCount 4 asks for 0.75. A missing or
    // zero maximum counts as 1, which avoids a division by zero.
    if (Def.TintFromCount)
        graphic.SetTint(Def.TintFromCount->Get(
            static_cast<float>(Count) / static_cast<float>(std::max<std::int64_t>(1, Def.MaxCount.value_or(1)))));
}

void Overlay::GraphicReady()
{
    Graphic().OnGraphicReady.Remove(Bind<&Overlay::GraphicReady>(this));
    SetSequenceAndFrame();
}

// The first rule that is set wins: fixed number, then percentage, then count. With 5 sequences,
// 0.5 gives 0.5 * 4 = 2. A Count of 3 gives index 2, and both 0 and 1 give index 0. No value means
// that the definition leaves the choice open.
std::optional<std::int32_t> Overlay::ChooseSequence(std::int32_t count) const
{
    if (Def.Sequence)
        return std::max(0, *Def.Sequence);
    if (Def.SequencePercent)
        return static_cast<std::int32_t>(std::clamp(*Def.SequencePercent, 0., 1.) * (count - 1));
    if (Def.SequenceFromCount)
        return static_cast<std::int32_t>(std::max<std::int64_t>(0, Count - 1));
    return {};
}

void Overlay::ShowAmount(double part)
{
    amount = std::clamp(part, 0., 1.);
    SetSequenceAndFrame();
}

// An amount from ShowAmount goes before the definition. With 10 frames, 0.5 gives frame 5, and 1
// would give 10 and is held at 9. FramePercent spreads over the last index instead, so 0.5 gives
// 4.5 and thus frame 4. The stack count isn't limited here; the caller does that.
std::optional<std::int32_t> Overlay::ChooseFrame(std::int32_t count) const
{
    if (amount)
        return std::min(count - 1, static_cast<std::int32_t>(*amount * count));
    if (Def.Frame)
        return std::clamp(*Def.Frame, 0, count - 1);
    if (Def.FramePercent)
        return static_cast<std::int32_t>(std::clamp(*Def.FramePercent, 0., 1.) * (count - 1));
    if (Def.UseStackAsFrame)
        return static_cast<std::int32_t>(Count + Def.StackAsFrameOffset);
    return {};
}

// Some graphics have a single picture in each sequence, others have all variants as frames of one sequence.
void Overlay::SetSequenceAndFrame(std::int32_t overrideSequence, std::int32_t overrideFrame)
{
    engine::Drawable& graphic = Graphic();
    const bool single = graphic.LooksLikeSingleSequence(), asFrames = graphic.LooksLikeSequenceFrames();
    // If the graphic looks like a single sequence, its frames stand in for sequences. At least 1
    // keeps the range of the clamp below valid.
    const std::int32_t sequences = std::max(1, single ? graphic.TotalFrames() : graphic.NumSequences());
    std::optional<std::int32_t> sequence = ChooseSequence(sequences);
    if (overrideSequence >= 0)
        sequence = overrideSequence;
    if (sequence) {
        // The offset is applied before the limit, so it can't lead past the last sequence; it also
        // shifts a sequence given by the caller.
        const std::int32_t shown = std::clamp(*sequence + Def.SequenceOffset, 0, sequences - 1);
        if (single)
            graphic.gotoAndStop(shown);
        else
            graphic.SetSequence(shown);
    }
    const std::int32_t frames = std::max(1, asFrames ? graphic.NumSequences() : graphic.TotalFrames());
    std::optional<std::int32_t> frame = ChooseFrame(frames);
    if (overrideFrame >= 0)
        frame = overrideFrame;
    if (frame) {
        const std::int32_t shown = std::clamp(*frame, 0, frames - 1);
        if (asFrames)
            graphic.SetSequence(shown);
        else
            graphic.gotoAndStop(shown);
    }
    // With neither chosen, the graphic simply runs from its start.
    if (!sequence && !frame)
        graphic.gotoAndPlay(0);

    const bool playsOnce = Def.PlayMode == OverlayPlayMode::PlayOnce;
    // StopAtEnd also marks that the single run has begun. Without this check, each update of the
    // overlay would start the animation over.
    if (playsOnce && !graphic.StopAtEnd()) {
        graphic.SetStopAtEnd(true);
        graphic.AnimationCompleted = Bind<&Overlay::Played>(this);
        graphic.gotoAndPlay(0);
    }
    // The play mode comes after the choice of frame, since the gotoAnd calls above start or stop
    // the graphic themselves.
    if (Def.PlayMode == OverlayPlayMode::Stopped)
        graphic.stop();
    if (Def.PlayMode == OverlayPlayMode::PlayAlways)
        graphic.play();
    if (!UserOptions::Instance().DisableFlashingEffects)
        return;
    // A single run is hidden rather than stopped, so that it can still reach its end and report it
    // through RemoveCallback.
    if (playsOnce)
        graphic.SetAlpha(0);
    else
        graphic.stop();
}

void Overlay::Played(engine::Drawable&)
{
    Graphic().SetStopAtEnd(false); // it begins again if it was asked for more than once
    RemoveCallback(*this);
}

void Overlay::Clear()
{
    Count = 0;
    amount = {};
    // Unsubscribes while the stacks are still known; otherwise they would go on changing the count
    // of an overlay in its next use.
    if (stacks)
        stacks->OnStacksUpdated.Remove(Bind<&Overlay::StacksUpdated>(this));
    stacks = nullptr;
    if (manual)
        std::exchange(manual, nullptr)->RemoveFromParent();
    // The own node is missing here if a manual one had taken its place.
    if (own->Parent() != this)
        addChild(own);
    own->OnGraphicReady.Remove(Bind<&Overlay::GraphicReady>(this));
    own->AnimationCompleted = nullptr;
    own->SetStopAtEnd(false);
    own->SetSequence(0); // the next graphic would begin with the one that was shown last
    own->stop();
    own->SetTint(Color::White);
    own->SetAlpha(1);
    own->SetMouseEnabled(false);
    own->ClearSprite();
    RemoveCallback = nullptr;
    // Clear doesn't call UpdateGraphic, so the node stays empty until the next user has filled in
    // Def and asks for an update.
    Def.Clear();
}

}
