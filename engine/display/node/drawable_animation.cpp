#include "base/log.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/display/assets/skeletal_animation_controller.h"
#include "engine/display/assets/skeletal_animation_controller_simple.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

// A named sequence that the avatar still has to load.
struct Drawable::AvatarRequest : base::Object {
    std::string name;
    std::int32_t frame;
    bool playing;
};

// --- The graphic

void Drawable::SetGraphicDef(GraphicDef* to, std::int32_t width, std::int32_t height, bool useLoadQueue)
{
    LeaveLoadQueue();
    if (useLoadQueue && to && !to->IsLoaded()) {
        usingLoadQueue = true;
        frameToCome = {};
        DisplayTree::Instance().loadQueue.push_back({this, to, width, height});
        return;
    }
    if (to != graphic)
        frameToCome = {};
    ChangeGraphic(to, width, height);
}

void Drawable::ChangeGraphic(GraphicDef* to, std::int32_t width, std::int32_t height)
{
    requestedWidth = width;
    requestedHeight = height;
    if (to == graphic) {
        if (to && to->IsLoaded())
            OnGraphicReady(*this);
        return;
    }
    ReleaseGraphic();
    loadingPieces.clear();
    graphic = to;
    if (!graphic) {
        graphicWasLoaded = false;
        ShowGraphic();
        return;
    }
    graphic->OnChange.Add(base::Bind<&Drawable::GraphicDefChanged>(this));
    graphic->SetDrawableRefCount(graphic->DrawableRefCount() + 1);
    graphicWasLoaded = graphic->IsLoaded();
    ShowGraphic();
    if (graphic == to && to->LoadStatus == GraphicDef::LoadState::None)
        GraphicFactory::Instance().LoadGraphicDef(*to);
}

void Drawable::LeaveLoadQueue()
{
    if (std::exchange(usingLoadQueue, false))
        std::erase_if(DisplayTree::Instance().loadQueue,
            [this](const DisplayTree::LoadData& waiting) { return waiting.node == this; });
}

void Drawable::ReleaseGraphic()
{
    graphicName.clear();
    graphicID = 0;
    if (!graphic)
        return;
    graphic->OnChange.Remove(base::Bind<&Drawable::GraphicDefChanged>(this));
    graphic->SetDrawableRefCount(graphic->DrawableRefCount() - 1);
    graphic = nullptr;
}

void Drawable::LoadFromGraphicName(std::string_view wanted, std::int32_t width, std::int32_t height, bool useLoadQueue)
{
    SetGraphicDef(
        GraphicFactory::Instance().GetSizedGraphicDefByName(wanted, width, height), width, height, useLoadQueue);
    if (usingLoadQueue)
        graphicName = wanted;
}

void Drawable::LoadFromGraphicID(std::int32_t id, std::int32_t width, std::int32_t height, bool useLoadQueue)
{
    SetGraphicDef(GraphicFactory::Instance().GetSizedGraphicDefByID(id, width, height), width, height, useLoadQueue);
    if (usingLoadQueue)
        graphicID = id;
}

// Its definition loaded, failed or was unloaded, or the real one came for one that only stood for it.
void Drawable::GraphicDefChanged(GraphicDef& changed)
{
    if (&changed == graphic)
        ShowGraphic();
    else
        ChangeGraphic(&changed, requestedWidth, requestedHeight);
}

namespace
{

// The variant of a graphic that suits the size. Not every graphic has an id, or even a name.
GraphicDef* InSize(GraphicDef& graphic, std::int32_t width, std::int32_t height)
{
    GraphicFactory& factory = GraphicFactory::Instance();
    if (graphic.ID > 0)
        return factory.GetSizedGraphicDefByID(graphic.ID, width, height);
    return graphic.Name().empty() ? &graphic : factory.GetSizedGraphicDefByName(graphic.Name(), width, height);
}

}

void Drawable::ShowGraphic()
{
    sprite->ClearSequences();
    if (HasSkelAnim())
        skelAnim->Clear();
    animationAvatar = nullptr;
    dirtyFrame = true;
    for (const base::Weak<Drawable>& part : std::exchange(sceneParts, {}))
        removeChild(part);
    if (graphic) {
        graphicName = graphic->Name();
        graphicID = graphic->ID;
    } else {
        sprite->ClearCustomSize();
    }

    if (graphic && graphic->IsLoaded()) {
        if (!std::exchange(graphicWasLoaded, true) && requestedWidth != -1 && requestedHeight != -1) {
            // Only now is it known in which sizes there is one.
            GraphicDef* sized = InSize(*graphic, requestedWidth, requestedHeight);
            if (sized != graphic) {
                ChangeGraphic(sized, -1, -1);
                return;
            }
        }
        const base::Ref<GraphicDef> shown = graphic;
        if (shown->SkelAnim) {
            LoadSkeletalAnimation(*shown->SkelAnim, lastAttemptedSequence);
        } else if (!shown->AnimationSetPieces.IsEmpty() && !shown->AvatarName.empty()) {
            EnsureSkeletalAnimationController(false);
            animationAvatar = GraphicFactory::Instance().GetAnimationAvatar(shown->AvatarName, true);
            skelAnim->Init(&animationAvatar->ClipData());
            SetFlipX();
            SetSequence(lastAttemptedSequenceName.empty() ? animationAvatar->GetDefaultAnimationName()
                                                          : lastAttemptedSequenceName,
                0, true);
        } else {
            sprite->SetSequences(shown->Sequences);
            sprite->SetKeySequences(shown->KeySequences);
            sprite->SetSequence(0, 0);
            if (shown->KeySequences.Contains(lastAttemptedSequenceName))
                SetSequence(lastAttemptedSequenceName, 0, true);
            else
                SetSequence(lastAttemptedSequence, 0, true);
        }
        if (const auto wanted = std::exchange(frameToCome, {}))
            MoveToFrame(*wanted);
        for (const SceneElementData& element : shown->SceneElements) {
            GraphicDef* part = GraphicFactory::Instance().GetGraphicDefByName(element.GraphicName);
            if (ShowsInside(part))
                continue; // a scene in itself would have no end
            const auto child = base::New<Drawable>();
            child->SetPosition({element.X, element.Y});
            child->SetScaleX(element.ScaleX);
            child->SetScaleY(element.ScaleY);
            child->SetRotation(element.Rotation);
            child->SetName(element.Name);
            addChild(child);
            child->SetGraphicDef(part);
            sceneParts.emplace_back(child);
            if (element.Type == std::int32_t(GraphicDef::ExportType::SkelAnim))
                child->gotoAndPlay(0);
        }
        dirtyTransform = true;
        OrderChanged();
    } else if (graphic && graphic->LoadStatus == GraphicDef::LoadState::Failed) {
        GraphicHasFailed(*base::Ref<GraphicDef>(graphic));
    }

    OnGraphicChanged(*this);
    if (Loaded()) {
        OnGraphicLoaded(*this);
        OnGraphicReady(*this);
    }
}

bool Drawable::ShowsInside(const GraphicDef* scene) const
{
    return graphic == scene || (parent && parent->ShowsInside(scene));
}

void Drawable::GraphicHasFailed(GraphicDef& failed)
{
    if (failed.ID > 0 || !failed.Name().empty())
        base::Log::Warning(base::Concat("Graphic Failed to Load: ", failed.Name(), "(", failed.ID, ") ",
            failed.Size.Default ? "Default Size at " : "Sized ", failed.Size.Width, "x", failed.Size.Height,
            "   (Requested: ", requestedWidth, "x", requestedHeight, ")"));
    GraphicDef* normal = requestedWidth == -1 || requestedHeight == -1 ? &failed : InSize(failed, -1, -1);
    if (normal == &failed)
        OnGraphicFailed(*this);
    else
        ChangeGraphic(normal, -1, -1);
}

void Drawable::ClearSprite()
{
    requestedWidth = requestedHeight = -1;
    LeaveLoadQueue();
    ReleaseGraphic();
    graphicWasLoaded = false;
    ShowGraphic();
}

GraphicDef* Drawable::Graphic() const
{
    return graphic;
}

const std::string& Drawable::GraphicName() const
{
    return graphicName;
}

std::int32_t Drawable::GraphicID() const
{
    return graphicID;
}

bool Drawable::Loaded() const
{
    return graphic && graphic->IsLoaded();
}

// --- Sequences

std::int32_t Drawable::NumSequences() const
{
    if (HasSkelAnim())
        return skelAnim->NumSequences();
    return Loaded() ? sprite->NumSequences() : 1;
}

std::int32_t Drawable::GetSequenceLength(std::int32_t wanted) const
{
    wanted = std::clamp(wanted, 0, std::max(NumSequences() - 1, 0));
    return HasSkelAnim() ? skelAnim->GetSequenceLength(wanted) : sprite->GetSequenceLength(wanted);
}

std::int32_t Drawable::GetSequenceLength(std::string_view wanted) const
{
    return HasSkelAnim() ? skelAnim->GetSequenceLength(wanted) : sprite->GetSequenceLength(wanted);
}

void Drawable::StoreFrame(std::int32_t to)
{
    if (std::exchange(frame, to) != to)
        OnFrameChanged(to);
}

void Drawable::StoreSequence(std::int32_t to)
{
    if (std::exchange(sequence, to) != to)
        OnSequenceChanged(to);
}

// Of the new sequence; a negative one counts from its end.
void Drawable::StartFrame(std::int32_t wanted, std::int32_t length)
{
    sequenceFrames = length;
    if (GraphicIsComing())
        frameToCome = wanted;
    if (wanted < 0)
        wanted += length;
    StoreFrame(std::clamp(wanted, 0, std::max(length - 1, 0)));
    dirtyFrame = sprite->FrameDirty = true;
}

void Drawable::SetSequence(std::int32_t wanted, std::int32_t startFrame, bool force)
{
    wanted = std::max(wanted, 0);
    if (wanted == lastAttemptedSequence && !force)
        return;
    avatarRequest = nullptr;
    lastAttemptedSequence = wanted;
    lastAttemptedSequenceName.clear();
    sequenceName.clear();
    const std::int32_t shown = std::max(std::min(NumSequences() - 1, wanted), 0);
    StoreSequence(shown);
    if (HasSkelAnim())
        skelAnim->InitSequence(shown);
    StartFrame(startFrame, GetSequenceLength(shown));
}

Drawable::SetNamedSequenceResult Drawable::SetSequence(std::string_view wanted, std::int32_t startFrame, bool force)
{
    if (wanted == lastAttemptedSequenceName && !force)
        return SetNamedSequenceResult::Success;
    avatarRequest = nullptr;
    const std::string named(wanted); // it may be one of these
    lastAttemptedSequence = -1;
    lastAttemptedSequenceName = sequenceName = named;
    StoreSequence(-1);
    if (!HasSkelAnim() || skelAnim->InitSequence(named)) {
        StartFrame(startFrame, GetSequenceLength(named));
        return SetNamedSequenceResult::Success;
    }

    const bool wasPlaying = playing;
    SetPlaying(false);
    if (!animationAvatar || !animationAvatar->HasAnimation(named))
        return SetNamedSequenceResult::Failed;
    const auto waiting = base::New<AvatarRequest>();
    waiting->name = named;
    waiting->frame = startFrame;
    waiting->playing = wasPlaying;
    avatarRequest = waiting;
    const bool known = animationAvatar->GetAnimation(named,
        base::Bind(
            this, [this, waiting](SkeletalAnimationSequenceData* loaded) { AvatarAnimationLoaded(loaded, *waiting); }));
    return known ? SetNamedSequenceResult::Loading : SetNamedSequenceResult::Failed;
}

void Drawable::AvatarAnimationLoaded(SkeletalAnimationSequenceData* loaded, AvatarRequest& waiting)
{
    if (!loaded)
        return;
    const bool current = avatarRequest == &waiting;
    if (current) {
        SetPlaying(waiting.playing);
        SetSequence(waiting.name, waiting.frame, true);
    }
    OnNewAnimationLoaded(waiting.name, current);
}

std::int32_t Drawable::GetSequence() const
{
    return sequence;
}

const std::string& Drawable::GetSequenceName() const
{
    return sequenceName;
}

// --- Frames

void Drawable::SetFrame(std::int32_t to)
{
    if (GraphicIsComing())
        frameToCome = to;
    MoveToFrame(to);
}

void Drawable::MoveToFrame(std::int32_t to)
{
    if (sequenceFrames <= 0) {
        StoreFrame(0);
        return;
    }
    to %= sequenceFrames;
    StoreFrame(to < 0 ? to + sequenceFrames : to);
    dirtyFrame = true;
}

void Drawable::SetPlaying(bool to)
{
    playing = to;
    if (avatarRequest)
        avatarRequest->playing = to;
    SetLively();
}

void Drawable::gotoAndPlay(std::int32_t to, PlayMode mode)
{
    SetFrame(to);
    play(mode);
}

void Drawable::gotoAndStop(std::int32_t to)
{
    SetFrame(to);
    stop();
}

void Drawable::play(PlayMode mode)
{
    playMode = mode;
    SetPlaying(true);
}

void Drawable::stop()
{
    SetPlaying(false);
}

bool Drawable::isPlaying() const
{
    return playing;
}

void Drawable::SetFrameByPercentOfSequence(float percent, std::optional<std::int32_t> length)
{
    const std::int32_t last = std::max(0, length.value_or(sequenceFrames) - 1);
    SetFrame(base::ToInt32(base::RoundEven(std::clamp(percent, 0.f, 1.f) * float(last))));
}

void Drawable::gotoAndPlayByPercentOfSequence(float percent, PlayMode mode, std::optional<std::int32_t> length)
{
    SetFrameByPercentOfSequence(percent, length);
    play(mode);
}

void Drawable::gotoAndStopByPercentOfSequence(float percent, std::optional<std::int32_t> length)
{
    SetFrameByPercentOfSequence(percent, length);
    stop();
}

std::int32_t Drawable::CurrentFrame() const
{
    return frame;
}

std::int32_t Drawable::TotalFrames() const
{
    return sequenceFrames;
}

bool Drawable::LooksLikeSequenceFrames() const
{
    if (!Loaded() || NumSequences() < 2)
        return false;
    for (std::int32_t i = 0; i < NumSequences(); ++i)
        if (GetSequenceLength(i) > 1)
            return false;
    return true;
}

bool Drawable::LooksLikeSingleSequence() const
{
    return Loaded() && NumSequences() <= 1 && GetSequenceLength(0) > 1;
}

float Drawable::Framerate() const
{
    return framerate;
}

void Drawable::SetFramerate(float framesPerSecond)
{
    framerate = framesPerSecond;
    frameTime = 1 / framesPerSecond;
}

bool Drawable::StopAtEnd() const
{
    return stopAtEnd;
}

void Drawable::SetStopAtEnd(bool stop)
{
    stopAtEnd = stop;
}

Drawable::FrameEvent* Drawable::FindFrameEvent(std::int32_t inSequence, std::int32_t atFrame)
{
    for (FrameEvent& event : frameEvents)
        if (event.sequence == inSequence && event.frame == atFrame)
            return &event;
    return nullptr;
}

void Drawable::SetFrameEvent(std::int32_t inSequence, std::int32_t atFrame, FrameCallback callback, bool add)
{
    const auto callbacks = base::New<FrameCallbacks>();
    callbacks->newest = std::move(callback);
    FrameEvent* known = FindFrameEvent(inSequence, atFrame);
    if (!known) {
        frameEvents.push_back({inSequence, atFrame, callbacks});
        return;
    }
    if (add)
        callbacks->before = known->callbacks;
    known->callbacks = callbacks;
}

base::Ref<Drawable::FrameCallbacks> Drawable::Without(const FrameCallback& callback, FrameCallbacks* from)
{
    if (!from)
        return nullptr;
    if (from->newest == callback)
        return from->before ? from->before : base::New<FrameCallbacks>();
    const auto rest = Without(callback, from->before);
    if (rest == from->before)
        return from;
    const auto shorter = base::New<FrameCallbacks>();
    shorter->newest = from->newest;
    shorter->before = rest;
    return shorter;
}

void Drawable::RemoveFrameEvent(std::int32_t inSequence, std::int32_t atFrame, const FrameCallback& callback)
{
    if (FrameEvent* known = FindFrameEvent(inSequence, atFrame))
        known->callbacks = Without(callback, known->callbacks);
}

void Drawable::ClearFrameEvents()
{
    frameEvents.clear();
}

void Drawable::ClearFrameEvents(std::int32_t inSequence)
{
    std::erase_if(frameEvents, [&](const FrameEvent& event) { return event.sequence == inSequence; });
}

void Drawable::PauseAnimation()
{
    animPaused = true;
    for (const auto& child : children)
        child->PauseAnimation();
    for (const auto& piece : Pieces())
        piece->PauseAnimation();
}

void Drawable::ResumeAnimation()
{
    animPaused = false;
    for (const auto& child : children)
        child->ResumeAnimation();
    for (const auto& piece : Pieces())
        piece->ResumeAnimation();
}

bool Drawable::IsAnimPaused() const
{
    return animPaused;
}

// Or to the end, where it may stop; at most a whole round.
std::int32_t Drawable::FramesToNextEvent() const
{
    std::int32_t least = std::max(sequenceFrames, 1);
    const auto consider = [&](std::int32_t at) {
        if (at < 0 || at >= sequenceFrames)
            return;
        const std::int32_t way = playMode == PlayMode::Forwards ? at - frame : frame - at;
        least = std::min(least, way > 0 ? way : way + sequenceFrames);
    };
    for (const FrameEvent& event : frameEvents)
        if (event.sequence == sequence)
            consider(event.frame);
    if (stopAtEnd)
        consider(playMode == PlayMode::Forwards ? sequenceFrames - 1 : 0);
    return least;
}

void Drawable::UpdateAnimation(const Pass& pass)
{
    if (playing && !animPaused) {
        auto& queue = DisplayTree::Instance().queuedFrameEvents;
        timeToUse += UseRealTime ? pass.realTime : pass.time;
        while (timeToUse > frameTime && frameTime > 0) {
            // Frames that nobody hears of are passed over.
            const std::int32_t most = OnFrameChanged.IsEmpty() ? FramesToNextEvent() : 1;
            std::int32_t steps = 0;
            do {
                timeToUse -= frameTime;
                ++steps;
            } while (timeToUse > frameTime && steps < most);
            MoveToFrame(playMode == PlayMode::Forwards ? frame + steps : frame - steps);
            const FrameEvent* event = FindFrameEvent(sequence, frame);
            if (event)
                queue.push_back({this, event->callbacks, GetIdentity()});
            bool ends = event;
            if (stopAtEnd && frame == (playMode == PlayMode::Forwards ? sequenceFrames - 1 : 0)) {
                SetPlaying(false);
                timeToUse = std::fmod(timeToUse, frameTime);
                if (AnimationCompleted)
                    queue.push_back({this, nullptr, GetIdentity()});
                ends = true;
            }
            if (ends)
                break;
        }
        if (Loaded() && sequenceFrames <= 1) {
            // A movement that its avatar still loads will play all the same.
            playing = false;
            SetLively();
        }
    }
    if (HasSkelAnim() && skelAnim->UsingAnimation())
        skelAnim->UpdateAnimatedPieces(pass.time, pass.draws);
}

void Drawable::MatchFrame()
{
    if (HasSkelAnim()) {
        skelAnim->SetFrame(frame);
    } else if (dirtyFrame) {
        if (sequenceName.empty())
            sprite->SetSequence(sequence, frame);
        else
            sprite->SetKeySequence(sequenceName, frame);
    }
    dirtyFrame = false;
}

// --- Characters

bool Drawable::HasSkelAnim() const
{
    return skelAnim && skelAnim->Active();
}

SkeletalAnimationControllerBase* Drawable::GetSkelAnim() const
{
    return HasSkelAnim() ? skelAnim.Get() : nullptr;
}

std::span<const base::Ref<Drawable>> Drawable::Pieces() const
{
    return HasSkelAnim() ? skelAnim->Pieces() : std::span<const base::Ref<Drawable>>();
}

void Drawable::LoadSkeletalAnimation(SkeletalAnimationClipData& clip, std::int32_t startSequence)
{
    EnsureSkeletalAnimationController(clip.GetAllTextureIDs().size() == 1);
    skelAnim->Init(&clip);
    SetFlipX();
    SetSequence(startSequence, 0, true);
}

void Drawable::EnsureSkeletalAnimationController(bool simple)
{
    base::Ref<SkeletalAnimationControllerBase>& wanted = simple ? skelSimple : skelNormal;
    if (HasSkelAnim() && skelAnim != wanted)
        skelAnim->Clear();
    if (!wanted && simple)
        wanted = base::New<SkeletalAnimationControllerSimple>(*this);
    else if (!wanted)
        wanted = base::New<SkeletalAnimationController>(*this);
    skelAnim = wanted;
    SetFlipX();
}

void Drawable::ReplaceAvatarPieces(GraphicDef* pieces)
{
    const auto hasPieces
        = [](GraphicDef* of) { return of && of->AssetType() == GraphicDef::ExportType::AnimationPieces; };
    if (!hasPieces(graphic) || !hasPieces(pieces))
        return;
    if (pieces->IsLoaded()) {
        if (HasSkelAnim())
            skelAnim->ReplaceIndexedPieces(pieces->AnimationSetPieces, pieces);
        return;
    }
    if (std::find(loadingPieces.begin(), loadingPieces.end(), pieces) == loadingPieces.end()) {
        loadingPieces.emplace_back(pieces);
        pieces->OnLoaded.Add(base::Bind<&Drawable::AvatarReplacementPiecesLoaded>(this));
    }
    GraphicFactory::Instance().LoadGraphicDef(*pieces);
}

void Drawable::AvatarReplacementPiecesLoaded(GraphicDef& pieces)
{
    pieces.OnLoaded.Remove(base::Bind<&Drawable::AvatarReplacementPiecesLoaded>(this));
    if (std::erase(loadingPieces, &pieces) > 0)
        ReplaceAvatarPieces(&pieces);
}

void Drawable::ReplaceAvatarPieces(const PieceTable& pieces, bool clearReplacementsFirst)
{
    if (!HasSkelAnim())
        return;
    if (clearReplacementsFirst)
        skelAnim->RemoveReplacedPieces();
    skelAnim->ReplaceIndexedPieces(pieces, nullptr);
}

void Drawable::ReplaceAvatarPiece(std::string_view piece, PieceBitmapInfo* bitmap)
{
    if (HasSkelAnim())
        skelAnim->ReplaceIndexedPiece(piece, bitmap);
}

void Drawable::RestoreAvatarPiecesFrom(GraphicDef* pieces)
{
    if (HasSkelAnim() && pieces)
        skelAnim->RemoveReplacedPieces(pieces->AnimationSetPieces);
}

void Drawable::RestoreAvatarPiecesFrom(std::span<const std::string> pieces)
{
    if (HasSkelAnim())
        skelAnim->RemoveReplacedPieces(pieces);
}

// Also while another graphic is on its way.
void Drawable::RestoreAllAvatarPieces()
{
    loadingPieces.clear();
    if (skelNormal)
        skelNormal->RemoveReplacedPieces();
}

}
