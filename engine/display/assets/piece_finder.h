#pragma once

#include "base/object.h"
#include "engine/display/forward.h"

namespace engine
{

struct SkeletalAnimationPieceSequenceData;

// Selects a piece of a character among those that the current sequence shows in a frame.
class PieceFinder : public base::Object
{
public:
    virtual const SkeletalAnimationPieceSequenceData* FindPiece(
        const SkeletalAnimationControllerBase& skel, std::int32_t frame) const = 0;
};

// Selects the piece whose image is nearest to a size; of two equal ones the lower. Null if the frame shows no piece.
class FindBySize : public PieceFinder
{
public:
    FindBySize(std::int32_t width, std::int32_t height) : width(width), height(height) { }

    const SkeletalAnimationPieceSequenceData* FindPiece(
        const SkeletalAnimationControllerBase& skel, std::int32_t frame) const override;

private:
    std::int32_t width;
    std::int32_t height;
};

}
