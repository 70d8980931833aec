#pragma once

#include "base/object.h"
#include "engine/display/forward.h"

namespace engine
{

struct SkeletalAnimationPieceSequenceData;

// Picks one piece of what a character shows, from those that its current sequence has in the frame.
class PieceFinder : public base::Object
{
public:
    virtual const SkeletalAnimationPieceSequenceData* FindPiece(
        const SkeletalAnimationControllerBase& skel, std::int32_t frame) const = 0;
};

// The piece whose picture is nearest to a size, the lower one of two; none where the frame shows none.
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
