/*
 * Stores the poses of a sequence's pieces and builds meshes from them. AddPiece comes first, then
 * AllPiecesAdded sorts the pieces once. GetFrameBuffer builds the mesh of a frame when it is first
 * asked for and returns the same one afterwards, so pieces that change later don't affect it.
 */
#include "engine/display/assets/skeletal_animation_sequence_data.h"

#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/drawable.h"

namespace engine
{

PieceBitmapInfo* SkeletalAnimationPieceData::GetBitmapInfo(const SkeletalAnimationControllerBase& controller) const
{
    if (Bitmap)
        return Bitmap;
    const GraphicDef* graphic = controller.Owner().Graphic();
    const auto* piece = graphic ? graphic->AnimationSetPieces.Find(Key) : nullptr;
    return piece ? piece->Get() : nullptr;
}

void SkeletalAnimationSequenceData::AddPiece(
    SkeletalAnimationPieceData piece, std::vector<std::optional<SkeletalAnimationFrameData>> frames)
{
    if (frames.size() != static_cast<std::size_t>(Length))
        return;
    const auto first = std::find_if(frames.begin(), frames.end(), [](const auto& frame) { return frame.has_value(); });
    // This is 0 if the piece is never shown, so that FirstFrame can still be used as an index when
    // there are frames.
    const auto index = first == frames.end() ? 0 : first - frames.begin();
    Pieces.push_back({std::move(piece), std::move(frames), static_cast<std::int32_t>(index)});
}

void SkeletalAnimationSequenceData::AllPiecesAdded()
{
    const auto depth = [](const SkeletalAnimationPieceSequenceData& piece) {
        const bool shown = !piece.Frames.empty() && piece.Frames[static_cast<std::size_t>(piece.FirstFrame)];
        return shown ? piece.Frames[static_cast<std::size_t>(piece.FirstFrame)]->Depth : 0;
    };
    // Compares the depths in each piece's first visible frame. Equal ones keep the order in which
    // they were added.
    std::stable_sort(Pieces.begin(), Pieces.end(), [&](const auto& a, const auto& b) { return depth(a) < depth(b); });
}

QuadBufferBuilder& SkeletalAnimationSequenceData::GetFrameBuffer(std::int32_t frame)
{
    // With a Length of 10, frame 12 uses 9. A Length of 0 or -1 leads to an empty mesh at 0.
    const auto at = std::size_t(std::clamp(frame, 0, std::max(Length - 1, 0)));
    FrameBuffers.resize(std::size_t(std::max(Length, 1)));
    base::Ref<QuadBufferBuilder>& buffer = FrameBuffers[at];
    if (buffer)
        return *buffer;
    struct Shown {
        const PieceBitmapInfo* bitmap;
        const SkeletalAnimationFrameData* pose;
    };
    std::vector<Shown> shown;
    for (const auto& piece : Pieces)
        if (at < piece.Frames.size() && piece.Frames[at] && piece.Piece.Bitmap)
            shown.push_back({piece.Piece.Bitmap, &*piece.Frames[at]});
    // Depth may change from frame to frame, so the order from AllPiecesAdded only decides between
    // equal depths.
    std::ranges::stable_sort(shown, {}, [](const Shown& one) { return one.pose->Depth; });

    buffer = base::New<QuadBufferBuilder>();
    buffer->Clear(std::int32_t(shown.size()));
    for (const auto& [bitmap, pose] : shown) {
        // Y and rotation are negated because y points up in the mesh. Mirroring one axis reverses
        // the turn again: rotation 0.5 becomes -0.5, but stays 0.5 if only ScaleX is negative.
        const bool mirrored = (pose->ScaleX < 0) != (pose->ScaleY < 0);
        const float turn = mirrored ? float(pose->Rotation) : -float(pose->Rotation);
        const base::Matrix place = base::Matrix::FromTransform(
            {float(pose->X), -float(pose->Y), 0}, turn, {float(pose->ScaleX), float(pose->ScaleY), 1});
        // The offset by Center makes the pose turn and scale the image around that point.
        buffer->AddQuad({-bitmap->Center.x, -bitmap->Center.y, float(bitmap->Width), float(bitmap->Height)}, bitmap->UV,
            place, bitmap->TextureID);
    }
    return *buffer;
}

const SkeletalAnimationPieceSequenceData* SkeletalAnimationSequenceData::GetLowestYValuePiece() const
{
    const SkeletalAnimationPieceSequenceData* lowest = nullptr;
    // Pieces hidden in frame 0 don't count; of equal ones, the first wins.
    for (const auto& piece : Pieces)
        if (!piece.Frames.empty() && piece.Frames[0] && (!lowest || piece.Frames[0]->Y < lowest->Frames[0]->Y))
            lowest = &piece;
    return lowest;
}

}
