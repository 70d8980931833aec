/*
 * Shows a character as child nodes of the owner, one for each piece of the sequence that has an
 * image, and poses them for a frame. PlacePieces does the work, but only as far as something
 * changed since its last call. Other methods request work through shared state: a null
 * shownSequence asks for new nodes, a lastFrame of -1 for new poses. The cache keeps nodes with
 * their bitmaps for later use, and replacements override the bitmaps of avatar pieces. The lists
 * pieces and shown hold the same nodes in the same order.
 */
#include "engine/display/assets/skeletal_animation_controller.h"

#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/bounds.h"
#include "engine/display/node/drawable.h"
#include "engine/display/sprite/inherited_property.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

void SkeletalAnimationController::SetFrame(std::int32_t frame)
{
    if (!owner.Settings().FastRenderMode)
        PlacePieces(frame);
}

void SkeletalAnimationController::PlacePieces(std::int32_t frame)
{
    if (!currentSequence)
        return;
    // Mirroring comes before GeneratePieces, which creates nodes according to mirrored. Both reset
    // lastFrame, so the poses follow below.
    if (mirrored != flipX)
        MirrorPictures();
    if (shownSequence != currentSequence)
        GeneratePieces();
    // With a length of 10, frame 12 becomes 9. The result is never negative, so it always differs
    // from a lastFrame of -1.
    frame = std::clamp(frame, 0, std::max(currentSequence->Length - 1, 0));
    // Stores the frame before the call, because UpdatePieces reads it from lastFrame.
    if (std::exchange(lastFrame, frame) != frame)
        UpdatePieces();
    if (!std::exchange(looksStale, false))
        return;
    for (const base::Ref<Drawable>& node : pieces) {
        node->Inherited().RedoSubtree(&owner);
        node->MatchToSprite(true);
    }
}

void SkeletalAnimationController::Clear()
{
    SkeletalAnimationControllerBase::Clear();
    // Finds the nodes to detach by going through the cache, so the cache must be emptied
    // afterwards.
    GeneratePieces();
    cache.clear();
}

// --- Nodes for the pieces

void SkeletalAnimationController::GeneratePieces()
{
    shownSequence = currentSequence;
    lastFrame = -1;
    pieces.clear();
    shown.clear();
    usingAnimation = false;
    // Releases all nodes; NodeFor claims those that fit again, and the rest are detached below.
    for (CachedPiece& cached : cache)
        cached.inUse = false;
    if (shownSequence && shownSequence->Length > 0)
        for (const SkeletalAnimationPieceSequenceData& piece : shownSequence->Pieces) {
            // A replacement without an image hides the piece: it gets no node.
            PieceBitmapInfo* bitmap = BitmapOf(piece.Piece);
            if (!bitmap || bitmap->Type == PieceType::Empty)
                continue;
            Drawable& node = NodeFor(*bitmap);
            node.SetName(piece.Piece.Key);
            pieces.emplace_back(&node);
            shown.push_back({&node, &piece});
            if (node.Parent() != &owner)
                owner.UpdateChildRelationship(node);
            if (node.HasSkelAnim()) {
                usingAnimation = true;
                // Starts the clip again at each rebuild, also in a node from the cache.
                node.gotoAndPlay(0);
            }
        }
    for (const CachedPiece& cached : cache)
        if (!cached.inUse && cached.node->Parent() == &owner)
            owner.ClearChildRelationship(*cached.node);
    owner.SetLively();
    Drawable::OrderChanged();
}

PieceBitmapInfo* SkeletalAnimationController::BitmapOf(const SkeletalAnimationPieceData& piece) const
{
    // Pieces that do not belong to an avatar keep their own image, even if a replacement has the
    // same key.
    const auto* replacement = piece.IsAvatarPiece() ? replacements.Find(piece.Key) : nullptr;
    return replacement ? replacement->bitmap.Get() : piece.GetBitmapInfo(*this);
}

Drawable& SkeletalAnimationController::NodeFor(PieceBitmapInfo& bitmap)
{
    // Two pieces may share a bitmap but need a node each, so a node already in use is passed over.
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

// Mirrors the images of a mirrored character, since the pieces keep their own scale.
void SkeletalAnimationController::ShowBitmap(Drawable& node, PieceBitmapInfo& bitmap) const
{
    if (bitmap.Type == PieceType::Animated) {
        node.LoadSkeletalAnimation(*bitmap.AnimatedData, 0);
        return;
    }
    const float width = float(bitmap.Width);
    const base::Rect& uv = bitmap.UV;
    // With width 40 and center 10, the box from -10 to 30 becomes -30 to 10. The negative uv
    // width, starting at the right edge, turns the image around.
    if (mirrored)
        node.Sprite().SetSimpleBox({bitmap.Center.x - width, -bitmap.Center.y, width, float(bitmap.Height)},
            bitmap.TextureID, {uv.Right(), uv.y, -uv.width, uv.height});
    else
        node.Sprite().SetSimpleBox(
            {-bitmap.Center.x, -bitmap.Center.y, width, float(bitmap.Height)}, bitmap.TextureID, uv);
}

void SkeletalAnimationController::MirrorPictures()
{
    mirrored = flipX;
    // Includes nodes not in use, so that each fits when it is claimed later. Animated ones are
    // mirrored by their scale in UpdatePieces.
    for (const CachedPiece& cached : cache)
        if (cached.bitmap->Type == PieceType::Static)
            ShowBitmap(*cached.node, *cached.bitmap);
    lastFrame = -1;
}

void SkeletalAnimationController::UpdatePieces()
{
    for (const ShownPiece& one : shown) {
        Drawable& node = *one.node;
        const auto& pose = one.Pose(lastFrame);
        if (node.Visible() != pose.has_value())
            node.SetVisible(pose.has_value());
        if (!pose)
            continue;
        constexpr float degrees = 180 / 3.1415927f;
        // One negative scale reverses the sense of rotation, two cancel out. A quarter turn gives
        // -90 degrees with scales 1 and 1, but 90 with -1 and 1.
        const bool turnsBack = (pose->ScaleX < 0) != (pose->ScaleY < 0);
        const float turn = (turnsBack ? float(pose->Rotation) : -float(pose->Rotation)) * degrees;
        node.SetRotation(mirrored ? -turn : turn);
        // The image of a static piece is mirrored already, so only a nested animation needs the
        // opposite scale.
        node.SetScaleX(mirrored && node.HasSkelAnim() ? -float(pose->ScaleX) : float(pose->ScaleX));
        node.SetScaleY(float(pose->ScaleY));
        node.SetXYUnrounded(mirrored ? -float(pose->X) : float(pose->X), float(pose->Y));
        node.MatchToSprite(true);
    }
    SortPieces();
}

// Sorts by depth. Pieces hidden in this frame keep their place.
void SkeletalAnimationController::SortPieces()
{
    bool moved = false;
    for (std::size_t i = 1; i < shown.size(); ++i) {
        if (!shown[i].Pose(lastFrame))
            continue;
        // A copy, because moving other pieces up overwrites this place.
        const ShownPiece one = shown[i];
        const std::int32_t depth = one.Pose(lastFrame)->Depth;
        std::size_t gap = i;
        // The gap jumps over hidden pieces: depths 5, hidden, 3 become 3, hidden, 5.
        for (std::size_t before = i; before-- > 0;) {
            const auto& pose = shown[before].Pose(lastFrame);
            if (!pose)
                continue;
            // Stopping at an equal depth keeps such pieces in their former order.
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

// --- Called by the node

// Independent of drawing, because the battle may depend on it.
base::Rect SkeletalAnimationController::ChildBoundsRect(const base::Matrix& transform)
{
    // Calls PlacePieces directly, since SetFrame does nothing in fast render mode.
    PlacePieces(owner.CurrentFrame());
    base::Rect bounds;
    for (const base::Ref<Drawable>& node : pieces)
        if (node->Visible())
            bounds = Merged(bounds, node->ChildBoundsRect(transform * node->SceneObj().Local(), true));
    return bounds;
}

Drawable* SkeletalAnimationController::GetTopDrawableUnderCoord(std::int32_t x, std::int32_t y)
{
    // Goes backwards, because later pieces lie above earlier ones.
    for (std::size_t i = pieces.size(); i-- > 0;)
        if (Drawable* hit = pieces[i]->GetTopDrawableUnderCoord(x, y, true))
            return hit;
    return nullptr;
}

std::int32_t SkeletalAnimationController::AssignGlobalOrderValues(std::int32_t start)
{
    std::int32_t next = start;
    // Each node starts with the number that the one before it returned.
    for (const base::Ref<Drawable>& node : pieces)
        next = node->AssignOrder(next);
    return start - next;
}

void SkeletalAnimationController::UpdateAnimatedPieces(float time, bool draws)
{
    // Time without drawing is saved up: 0.02 and 0.02 not drawn, then 0.01 drawn, advance the
    // clips by 0.05.
    timeToUse += time;
    if (!draws)
        return;
    time = std::exchange(timeToUse, 0.f);
    for (const base::Ref<Drawable>& node : pieces)
        if (node->HasSkelAnim())
            node->Update({time, time, true, true});
}

// --- Replacements

SkeletalAnimationController::Replacement::Replacement(PieceBitmapInfo* bitmap, GraphicDef* from)
    : bitmap(bitmap),
      from(from)
{
    // Counts as a user of the graphic for as long as the replacement exists.
    if (from)
        from->SetDrawableRefCount(from->DrawableRefCount() + 1);
}

SkeletalAnimationController::Replacement::~Replacement()
{
    if (from)
        from->SetDrawableRefCount(from->DrawableRefCount() - 1);
}

// The parameter takes the old values and releases their graphic when it is destroyed. The new one
// is counted before that, so assigning the same graphic again takes a count of 1 to 2 and back,
// never to 0.
SkeletalAnimationController::Replacement& SkeletalAnimationController::Replacement::operator=(Replacement other)
{
    std::swap(bitmap, other.bitmap);
    std::swap(from, other.from);
    return *this;
}

void SkeletalAnimationController::ReplaceIndexedPiece(std::string_view piece, PieceBitmapInfo* bitmap)
{
    replacements[std::string(piece)] = {bitmap, nullptr};
    // Makes the next PlacePieces choose the bitmaps again.
    shownSequence = nullptr;
}

void SkeletalAnimationController::ReplaceIndexedPieces(const PieceTable& more, GraphicDef* from)
{
    // Each key counts separately: three pieces raise the graphic's count by three.
    for (const auto& [key, bitmap] : more)
        replacements[key] = {bitmap, from};
    shownSequence = nullptr;
}

void SkeletalAnimationController::RemoveReplacedPieces(const PieceTable& worn)
{
    // A piece that has been given another bitmap since then keeps it.
    for (const auto& [key, bitmap] : worn)
        if (GetCurrentReplacement(key) == bitmap)
            replacements.Remove(key);
    shownSequence = nullptr;
}

void SkeletalAnimationController::RemoveReplacedPieces(std::span<const std::string> keys)
{
    for (const std::string& key : keys)
        replacements.Remove(key);
    shownSequence = nullptr;
}

void SkeletalAnimationController::RemoveReplacedPieces()
{
    replacements.Clear();
    shownSequence = nullptr;
}

PieceBitmapInfo* SkeletalAnimationController::GetCurrentReplacement(std::string_view piece) const
{
    const auto* replacement = replacements.Find(piece);
    // Null can also mean a replacement that has no bitmap.
    return replacement ? replacement->bitmap.Get() : nullptr;
}

}
