#include "engine/display/assets/skeletal_animation_controller.h"

#include "engine/display/drawable_settings.h"
#include "engine/display/node/bounds.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

void SkeletalAnimationController::Init(SkeletalAnimationClipData* clip)
{
    SkeletalAnimationControllerBase::Init(clip);
    cache.clear();
}

void SkeletalAnimationController::InitSequence(std::int32_t sequence, std::int32_t frame)
{
    if (!data || sequence < 0 || std::size_t(sequence) >= data->Sequences().size() || sequence == lastSequence)
        return;
    StartSequence(data->Sequences()[std::size_t(sequence)], frame);
    lastSequence = sequence;
}

bool SkeletalAnimationController::InitSequence(std::string_view sequence, std::int32_t frame)
{
    if (!data)
        return false;
    if (!lastNamedSequence.empty() && sequence == lastNamedSequence)
        return true;
    SkeletalAnimationSequenceData* named = data->GetSequence(sequence);
    if (!named)
        return false;
    StartSequence(named, frame);
    lastNamedSequence = sequence;
    return true;
}

void SkeletalAnimationController::StartSequence(SkeletalAnimationSequenceData* sequence, std::int32_t frame)
{
    ClearSequence();
    currentSequence = sequence;
    GeneratePieces();
    SetFrame(frame);
}

void SkeletalAnimationController::ClearSequence()
{
    UsingAnimation = false;
    lastNamedSequence.clear();
    currentSequence = nullptr;
    lastSequence = lastFrame = -1;
    for (const base::Ref<Drawable>& node : std::exchange(pieces, {}))
        owner.ClearChildRelationship(*node);
    shown.clear();
    for (CachedPiece& cached : cache)
        cached.inUse = false;
    owner.SetLively();
}

void SkeletalAnimationController::Clear()
{
    active = false;
    ClearSequence();
    data = nullptr;
    cache.clear();
    Drawable::OrderChanged();
}

void SkeletalAnimationController::SetFrame(std::int32_t frame)
{
    if (!currentSequence || currentSequence->Length <= 0)
        return;
    frame = std::clamp(frame, 0, currentSequence->Length - 1);
    if (std::exchange(lastFrame, frame) != frame || piecesMissing)
        UpdatePieces();
}

// --- Nodes for the pieces

void SkeletalAnimationController::GeneratePieces()
{
    piecesMissing = owner.Settings().FastRenderMode;
    if (piecesMissing)
        return;
    for (const SkeletalAnimationPieceSequenceData& piece : currentSequence->Pieces) {
        PieceBitmapInfo* bitmap = piece.Piece.GetBitmapInfo(*this);
        if (piece.Piece.IsAvatarPiece())
            if (const auto* replacement = replacements.Find(piece.Piece.Key))
                bitmap = *replacement;
        if (!bitmap || bitmap->Type == PieceType::Empty)
            continue;
        Drawable& node = NodeFor(*bitmap);
        node.SetName(piece.Piece.Key);
        pieces.emplace_back(&node);
        shown.push_back({&node, &piece});
        owner.UpdateChildRelationship(node);
        if (node.HasSkelAnim()) {
            UsingAnimation = true;
            node.gotoAndPlay(0);
        }
    }
    owner.SetLively();
    Drawable::OrderChanged();
}

Drawable& SkeletalAnimationController::NodeFor(PieceBitmapInfo& bitmap)
{
    for (CachedPiece& cached : cache)
        if (cached.bitmap == &bitmap && !cached.inUse) {
            cached.inUse = true;
            return *cached.node;
        }
    const auto node = base::New<Drawable>();
    ShowBitmap(*node, bitmap);
    cache.push_back({node, &bitmap, true});
    return *node;
}

// A mirrored character has mirrored pictures, since its pieces keep their own scale.
void SkeletalAnimationController::ShowBitmap(Drawable& node, PieceBitmapInfo& bitmap) const
{
    if (bitmap.Type == PieceType::Animated) {
        node.LoadSkeletalAnimation(*bitmap.AnimatedData, 0);
        return;
    }
    const float width = float(bitmap.Width);
    const base::Rect& uv = bitmap.UV;
    if (flipX)
        node.Sprite().SetSimpleBox({bitmap.Center.x - width, -bitmap.Center.y, width, float(bitmap.Height)},
            bitmap.TextureID, {uv.Right(), uv.y, -uv.width, uv.height});
    else
        node.Sprite().SetSimpleBox(
            {-bitmap.Center.x, -bitmap.Center.y, width, float(bitmap.Height)}, bitmap.TextureID, uv);
}

void SkeletalAnimationController::SetFlipX(bool flip)
{
    if (std::exchange(flipX, flip) == flip)
        return;
    for (const CachedPiece& cached : cache)
        if (cached.bitmap->Type == PieceType::Static)
            ShowBitmap(*cached.node, *cached.bitmap);
    if (currentSequence && lastFrame >= 0)
        UpdatePieces();
}

void SkeletalAnimationController::UpdatePieces()
{
    if (piecesMissing && !owner.Settings().FastRenderMode)
        GeneratePieces();
    for (const ShownPiece& one : shown) {
        Drawable& node = *one.node;
        const auto& pose = one.Pose(lastFrame);
        if (node.Visible() != pose.has_value())
            node.SetVisible(pose.has_value());
        if (!pose)
            continue;
        constexpr float degrees = 180 / 3.1415927f;
        const bool mirrored = (pose->ScaleX < 0) != (pose->ScaleY < 0);
        const float turn = (mirrored ? float(pose->Rotation) : -float(pose->Rotation)) * degrees;
        node.SetRotation(flipX ? -turn : turn);
        node.SetScaleX(flipX && node.HasSkelAnim() ? -float(pose->ScaleX) : float(pose->ScaleX));
        node.SetScaleY(float(pose->ScaleY));
        node.SetXYUnrounded(flipX ? -float(pose->X) : float(pose->X), float(pose->Y));
        node.MatchToSprite(true);
    }

    // Sorted by depth; what isn't shown in this frame keeps its place.
    bool moved = false;
    for (std::size_t i = 1; i < shown.size(); ++i) {
        if (!shown[i].Pose(lastFrame))
            continue;
        const ShownPiece one = shown[i];
        const std::int32_t depth = one.Pose(lastFrame)->Depth;
        std::size_t gap = i;
        for (std::size_t before = i; before-- > 0;) {
            const auto& pose = shown[before].Pose(lastFrame);
            if (!pose)
                continue;
            if (pose->Depth <= depth)
                break;
            shown[gap] = shown[before];
            gap = before;
        }
        moved |= gap != i;
        shown[gap] = one;
    }
    if (!moved)
        return;
    for (std::size_t i = 0; i < shown.size(); ++i)
        pieces[i] = shown[i].node;
    Drawable::OrderChanged();
}

// --- What the node asks for

Drawable* SkeletalAnimationController::GetTopDrawableUnderCoord(std::int32_t x, std::int32_t y)
{
    for (std::size_t i = pieces.size(); i-- > 0;)
        if (Drawable* hit = pieces[i]->GetTopDrawableUnderCoord(x, y, true))
            return hit;
    return nullptr;
}

std::int32_t SkeletalAnimationController::AssignGlobalOrderValues(std::int32_t start)
{
    std::int32_t next = start;
    for (const base::Ref<Drawable>& node : pieces)
        next = node->AssignOrder(next);
    return start - next;
}

void SkeletalAnimationController::UpdateAnimatedPieces(float time)
{
    for (const base::Ref<Drawable>& node : pieces)
        if (node->HasSkelAnim())
            node->Update({time, time, true, true});
}

base::Rect SkeletalAnimationController::ChildBoundsRect(const base::Matrix& transform)
{
    base::Rect bounds;
    for (const base::Ref<Drawable>& node : pieces)
        if (node->Visible())
            bounds = Merged(bounds, node->ChildBoundsRect(transform * node->SceneObj().Local(), true));
    return bounds;
}

void SkeletalAnimationController::UpdateInheritableProperties()
{
    for (const base::Ref<Drawable>& node : pieces) {
        node->Inherited().RedoSubtree(&owner);
        node->MatchToSprite(true);
    }
}

// --- Replacements

void SkeletalAnimationController::UpdateSequencePieces()
{
    if (!currentSequence)
        return;
    for (const base::Ref<Drawable>& node : std::exchange(pieces, {}))
        owner.ClearChildRelationship(*node);
    shown.clear();
    for (CachedPiece& cached : cache)
        cached.inUse = false;
    GeneratePieces();
    if (lastFrame >= 0)
        UpdatePieces();
}

void SkeletalAnimationController::ReplaceIndexedPiece(std::string_view piece, PieceBitmapInfo* bitmap)
{
    replacements[std::string(piece)] = bitmap;
    UpdateSequencePieces();
}

void SkeletalAnimationController::SetIndexedPieces(const IndexedPieces& wanted)
{
    replacements.Clear();
    ReplaceIndexedPieces(wanted);
}

void SkeletalAnimationController::ReplaceIndexedPieces(const IndexedPieces& more)
{
    for (const auto& [key, bitmap] : more)
        replacements[key] = bitmap;
    UpdateSequencePieces();
}

void SkeletalAnimationController::RemoveReplacedPieces(std::span<const std::string> keys)
{
    for (const std::string& key : keys)
        replacements.Remove(key);
    UpdateSequencePieces();
}

void SkeletalAnimationController::RemoveReplacedPieces()
{
    replacements.Clear();
    UpdateSequencePieces();
}

}
