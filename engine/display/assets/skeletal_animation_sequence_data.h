#pragma once

#include "engine/display/assets/piece_bitmap_info.h"
#include "engine/display/quad_buffer_builder.h"

namespace engine
{

// Where a piece stands in one frame: y and the rotation (in radians) as the files have them, downward and clockwise.
struct SkeletalAnimationFrameData {
    std::int32_t Depth = 0; // greater is nearer
    double Rotation = 0;
    double ScaleX = 1;
    double ScaleY = 1;
    double X = 0;
    double Y = 0;

    base::Vector2 Position() const { return {static_cast<float>(X), static_cast<float>(Y)}; }
};

// What is drawn: a picture of its own, or whatever the avatar has under a key.
struct SkeletalAnimationPieceData {
    base::Ref<PieceBitmapInfo> Bitmap;
    std::string Key;

    bool IsAvatarPiece() const { return !Bitmap; }
    PieceBitmapInfo* GetBitmapInfo(const SkeletalAnimationControllerBase& controller) const;
};

// One piece through a sequence. A frame without data doesn't show it.
struct SkeletalAnimationPieceSequenceData {
    SkeletalAnimationPieceData Piece;
    std::vector<std::optional<SkeletalAnimationFrameData>> Frames;
    std::int32_t FirstFrame = 0; // with data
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
    std::vector<base::Ref<QuadBufferBuilder>> FrameBuffers; // those that were asked for

    // Left out when it hasn't a frame for each of the sequence's.
    void AddPiece(SkeletalAnimationPieceData piece, std::vector<std::optional<SkeletalAnimationFrameData>> frames);
    void AllPiecesAdded(); // sorts them by depth
    // All pieces of a frame as one mesh; only where they come from one texture. The nearest frame that there is; of a
    // sequence without any, nothing.
    QuadBufferBuilder& GetFrameBuffer(std::int32_t frame);
    const SkeletalAnimationPieceSequenceData* GetLowestYValuePiece() const; // the topmost on the screen
};

}
