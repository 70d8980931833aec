/*
 * Switches a node from one graphic definition to another and builds what it then shows: a plain
 * sprite with sequences, a skeletal figure or a scene made of child nodes. Requests enter through
 * SetGraphicDef, directly or by way of the tree's load queue, and end in ChangeGraphic, which
 * moves the listener and the reference count to the new definition and has it loaded if needed.
 * ShowGraphic then rebuilds the content. A change of the definition leads back there through
 * GraphicDefChanged, so the same code runs before and after loading. The last part swaps single
 * pieces of a skeletal figure.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/assets/skeletal_animation_controller.h"
#include "engine/display/assets/skeletal_animation_controller_simple.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/network/resource_loader.h"

namespace engine
{

// --- The graphic

void Drawable::SetGraphicDef(GraphicDef* to, std::int32_t width, std::int32_t height, bool useLoadQueue)
{
    // A new request replaces one that still waits, even if the new one is null or already loaded.
    LeaveLoadQueue();
    if (useLoadQueue && to && !to->IsLoaded()) {
        usingLoadQueue = true;
        frameToCome = {};
        DisplayTree::Instance().loadQueue.push_back({this, to, width, height});
        return;
    }
    // Asking for the same graphic again keeps a frame that is still to be restored once it has
    // loaded.
    if (to != graphic)
        frameToCome = {};
    ChangeGraphic(to, width, height);
}

void Drawable::ChangeGraphic(GraphicDef* to, std::int32_t width, std::int32_t height)
{
    // Kept because ShowGraphic may be able to choose a size only after loading, and because
    // GraphicDefChanged passes them on to a replacement.
    requestedWidth = width;
    requestedHeight = height;
    // Nothing is rebuilt for the same graphic. Whoever waits for OnGraphicReady is still told, but
    // OnGraphicChanged and OnGraphicLoaded stay silent.
    if (to == graphic) {
        if (to && to->IsLoaded())
            OnGraphicReady(*this);
        return;
    }
    ReleaseGraphic();
    // These pieces were meant for the old figure. AvatarReplacementPiecesLoaded ignores whatever
    // is no longer in the list.
    loadingPieces.clear();
    graphic = to;
    if (!graphic) {
        graphicWasLoaded = false;
        ShowGraphic();
        return;
    }
    // Listener and reference count are taken together here and given back together in
    // ReleaseGraphic.
    graphic->OnChange.Add(base::Bind<&Drawable::GraphicDefChanged>(this));
    graphic->SetDrawableRefCount(graphic->DrawableRefCount() + 1);
    graphicWasLoaded = graphic->IsLoaded();
    ShowGraphic();
    // Listeners called by ShowGraphic may have chosen another graphic already, and then this one
    // isn't loaded. A definition that is loading or has failed isn't requested again here.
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
    // Cleared even without a graphic, because a node that waits in the load queue has a name or id
    // noted already.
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
    // While the request waits, the node keeps its old graphic and ShowGraphic hasn't run. Noting
    // the name here lets GraphicName() answer with the wanted graphic; without the queue,
    // ShowGraphic takes it from the definition.
    if (usingLoadQueue)
        graphicName = wanted;
}

void Drawable::LoadFromGraphicID(std::int32_t id, std::int32_t width, std::int32_t height, bool useLoadQueue)
{
    SetGraphicDef(GraphicFactory::Instance().GetSizedGraphicDefByID(id, width, height), width, height, useLoadQueue);
    if (usingLoadQueue)
        graphicID = id;
}

// The definition was loaded, failed, was unloaded, or replaces a placeholder.
void Drawable::GraphicDefChanged(GraphicDef& changed)
{
    // A different definition is a replacement and is taken with the size of the original request.
    if (&changed == graphic)
        ShowGraphic();
    else
        ChangeGraphic(&changed, requestedWidth, requestedHeight);
}

namespace
{

// The variant of a graphic that fits the size. Some graphics have no id or name.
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
    // A play whose frame events are awaited goes on in another graphic.
    const std::int32_t awaitedSequence = sequence;
    // A frame noted earlier wins, so it survives several changes before something is loaded. For
    // example, a play at frame 12 with an event waiting in its sequence notes 12, and the next
    // loaded graphic goes on from there.
    if (!frameToCome && playing && std::ranges::count(frameEvents, sequence, &FrameEvent::sequence) > 0)
        frameToCome = frame;
    sprite->ClearSequences();
    if (HasSkelAnim()) {
        skelAnim->Clear();
        SetFlipX(); // the next graphic may not mirror itself
    }
    animationAvatar = nullptr;
    dirtyFrame = true;
    // Removes only the children that an earlier scene graphic added; those added by others stay.
    for (const base::Weak<Drawable>& part : std::exchange(sceneParts, {}))
        removeChild(part);
    if (graphic) {
        graphicName = graphic->Name();
        graphicID = graphic->ID;
    } else {
        sprite->ClearCustomSize();
    }

    if (graphic && graphic->IsLoaded()) {
        // The exchange lets this run only when a graphic goes from not loaded to loaded. If 64x64
        // was requested and another variant fits, ChangeGraphic shows that one with the size -1,
        // so the nested ShowGraphic doesn't search again. It has also told the listeners, hence
        // the return.
        if (!std::exchange(graphicWasLoaded, true) && requestedWidth != -1 && requestedHeight != -1) {
            // The available sizes are known only now.
            GraphicDef* sized = InSize(*graphic, requestedWidth, requestedHeight);
            if (sized != graphic) {
                ChangeGraphic(sized, -1, -1);
                return;
            }
        }
        // Keeps the definition alive to the end of this block, even if a call in it gives the node
        // another graphic.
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
            // The name goes before the number, because the same sequence may have another index in
            // this graphic. The number serves if the name is unknown here.
            if (!lastAttemptedSequenceName.empty() && shown->KeySequences.Contains(lastAttemptedSequenceName))
                SetSequence(lastAttemptedSequenceName, 0, true);
            else
                SetSequence(lastAttemptedSequence, 0, true);
        }
        if (const auto wanted = std::exchange(frameToCome, {})) {
            // It reaches them even if this graphic is shorter or lacks the sequence.
            for (FrameEvent& event : frameEvents)
                if (event.sequence == awaitedSequence)
                    event.sequence = sequence;
            MakeRoomForFrameEvents();
            MoveToFrame(*wanted);
        }
        for (const SceneElementData& element : shown->SceneElements) {
            GraphicDef* part = GraphicFactory::Instance().GetGraphicDefByName(element.GraphicName);
            if (ShowsInside(part))
                continue; // a scene that contains itself would never end
            const auto child = base::New<Drawable>();
            child->SetPosition({element.X, element.Y});
            child->SetScaleX(element.ScaleX);
            child->SetScaleY(element.ScaleY);
            child->SetRotation(element.Rotation);
            child->SetName(element.Name);
            // The child must have its parent before it gets its graphic: if that is a loaded
            // scene, it is built at once, and ShowsInside has to find the scenes around it.
            addChild(child);
            child->SetGraphicDef(part);
            sceneParts.emplace_back(child);
            if (element.Type == std::int32_t(GraphicDef::ExportType::SkelAnim))
                child->gotoAndPlay(0);
        }
        dirtyTransform = true;
        // A skeletal figure takes order values of its own in AssignOrder, so new content calls for
        // new numbers.
        OrderChanged();
    } else if (graphic && graphic->LoadStatus == GraphicDef::LoadState::Failed) {
        // The temporary reference keeps the failed definition alive while the fallback releases it
        // from the node.
        GraphicHasFailed(*base::Ref<GraphicDef>(graphic));
    }

    // Also told when nothing is shown yet. Loaded() is asked afresh afterwards, since a listener
    // may have changed the graphic.
    OnGraphicChanged(*this);
    if (Loaded()) {
        OnGraphicLoaded(*this);
        OnGraphicReady(*this);
    }
}

bool Drawable::ShowsInside(const GraphicDef* scene) const
{
    // Walks up through the parents, so it also catches longer circles: if scene A contains B and B
    // contains A, the node showing B finds A at its parent and leaves it out.
    return graphic == scene || (parent && parent->ShowsInside(scene));
}

void Drawable::GraphicHasFailed(GraphicDef& failed)
{
    const bool isKnown = failed.ID > 0 || !failed.Name().empty();
    if (isKnown && !ResourceLoader::Instance().ServerIsAway()) // the loss of the server is in the log already
        base::Log::Warning(base::Concat("Graphic Failed to Load: ", failed.Name(), "(", failed.ID, ") ",
            failed.Size.Default ? "Default Size at " : "Sized ", failed.Size.Width, "x", failed.Size.Height,
            "   (Requested: ", requestedWidth, "x", requestedHeight, ")"));
    // A sized variant that fails gives way to the one for -1x-1. ChangeGraphic then sets the
    // request to -1, so if that one fails too, `normal` is the failed definition itself and
    // OnGraphicFailed ends the chain.
    GraphicDef* normal = requestedWidth == -1 || requestedHeight == -1 ? &failed : InSize(failed, -1, -1);
    if (normal == &failed)
        OnGraphicFailed(*this);
    else
        ChangeGraphic(normal, -1, -1);
}

void Drawable::ClearSprite()
{
    // Unlike ChangeGraphic with null, this runs ShowGraphic even if the node has no graphic.
    requestedWidth = requestedHeight = -1;
    LeaveLoadQueue();
    ReleaseGraphic();
    graphicWasLoaded = false;
    ShowGraphic();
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

// --- Characters

bool Drawable::HasSkelAnim() const
{
    // A controller is kept after its figure has been cleared, so the pointer alone doesn't tell
    // whether a figure is shown.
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
    // The simple controller serves only clips with exactly one texture.
    EnsureSkeletalAnimationController(clip.GetAllTextureIDs().size() == 1);
    skelAnim->Init(&clip);
    SetFlipX();
    SetSequence(startSequence, 0, true);
}

void Drawable::EnsureSkeletalAnimationController(bool simple)
{
    // A reference to the member, so that the assignments below fill the right slot. Each
    // controller is created when first needed and kept for later figures.
    base::Ref<SkeletalAnimationControllerBase>& wanted = simple ? skelSimple : skelNormal;
    // The other controller must give up its figure now, because skelAnim won't lead to it after
    // the switch.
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
    // Asking again before the pieces are loaded must not add a second listener.
    if (std::find(loadingPieces.begin(), loadingPieces.end(), pieces) == loadingPieces.end()) {
        loadingPieces.emplace_back(pieces);
        pieces->OnLoaded.Add(base::Bind<&Drawable::AvatarReplacementPiecesLoaded>(this));
    }
    GraphicFactory::Instance().LoadGraphicDef(*pieces);
}

void Drawable::AvatarReplacementPiecesLoaded(GraphicDef& pieces)
{
    pieces.OnLoaded.Remove(base::Bind<&Drawable::AvatarReplacementPiecesLoaded>(this));
    // ChangeGraphic and RestoreAllAvatarPieces empty the list without removing the listener.
    // Pieces that load after that are no longer found here and are dropped.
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

// Also applies while another graphic is loading.
void Drawable::RestoreAllAvatarPieces()
{
    // Pieces still loading are forgotten too, or they would replace parts again once they arrive.
    loadingPieces.clear();
    // Goes to skelNormal instead of skelAnim, so that replacements are removed even while that
    // controller isn't active.
    if (skelNormal)
        skelNormal->RemoveReplacedPieces();
}

}
