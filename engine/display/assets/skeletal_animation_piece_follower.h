#pragma once

#include "engine/display/assets/piece_finder.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Stays on one piece of an animated character, such as a hand: put it, or what shall follow, anywhere in the tree. Call
// Clear when it is no longer wanted.
class SkeletalAnimationPieceFollower : public Drawable
{
public:
    void Init(Drawable* target, PieceFinder* finder);
    void Clear();

private:
    void PostFrameUpdate(float timeElapsed);

    base::Weak<Drawable> target;
    base::Ref<PieceFinder> finder;
    const SkeletalAnimationPieceSequenceData* piece = nullptr; // of the frame that was seen last
    std::int32_t lastFrame = -1;
    std::int32_t lastSeq = -1;
};

}
