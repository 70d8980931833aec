#pragma once

#include "engine/display/assets/piece_bitmap_info.h"
#include "engine/display/quad_buffer_builder.h"

namespace engine
{

// Pose of a piece in a frame. As in the files, y points down and rotation is clockwise, in radians.
struct SkeletalAnimationFrameData {
    std::int32_t Depth = 0; // greater is nearer
    double Rotation = 0;
    double ScaleX = 1;
    double ScaleY = 1;
    double X = 0;
    double Y = 0;

    base::Vector2 Position() const { return {static_cast<float>(X), static_cast<float>(Y)}; }
};

// The image of a piece: its own, or the one that the avatar's graphic has for a key.
struct SkeletalAnimationPieceData {
    base::Ref<PieceBitmapInfo> Bitmap;
    std::string Key;

    bool IsAvatarPiece() const { return !Bitmap; }
    PieceBitmapInfo* GetBitmapInfo(const SkeletalAnimationControllerBase& controller) const;
};

// The poses of a piece in a sequence. The piece is hidden in frames without pose.
struct SkeletalAnimationPieceSequenceData {
    SkeletalAnimationPieceData Piece;
    std::vector<std::optional<SkeletalAnimationFrameData>> Frames;
    std::int32_t FirstFrame = 0; // first frame with a pose
};

class SkeletalAnimationSequenceData : public base::Object
{
public:
    explicit SkeletalAnimationSequenceData(std::string key, std::int32_t length)
        : Length(length),
          SequenceKey(std::move(key))
    {
    }

    std::int32_t Length;
    std::string SequenceKey;
    std::vector<SkeletalAnimationPieceSequenceData> Pieces; // back to front
    std::vector<base::Ref<QuadBufferBuilder>> FrameBuffers; // created on first use

    // Ignored if the number of poses differs from the sequence's number of frames.
    void AddPiece(SkeletalAnimationPieceData piece, std::vector<std::optional<SkeletalAnimationFrameData>> frames);
    void AllPiecesAdded(); // sorts the pieces by depth
    // A frame's pieces as one mesh; only for clips with a single texture. Uses the nearest existing frame; empty if
    // there is none.
    QuadBufferBuilder& GetFrameBuffer(std::int32_t frame);
    const SkeletalAnimationPieceSequenceData* GetLowestYValuePiece() const; // the highest one on the screen
};

}
