#pragma once

#include "engine/display/assets/piece_finder.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Stays on one piece of an animated character, such as a hand: put it, or what shall follow, anywhere in the tree. It
// moves for every picture, not in the passes between. Call Clear when it is no longer wanted.
class SkeletalAnimationPieceFollower : public Drawable
{
public:
    void Init(Drawable* target, PieceFinder* finder);
    void Clear();

private:
    void PostFrameUpdate();

    base::Weak<Drawable> target;
    base::Ref<PieceFinder> finder;
    // Where the piece was found. The sequence owns it.
    base::Ref<SkeletalAnimationSequenceData> lastSequence;
    base::Weak<GraphicDef> lastGraphic;
    std::int32_t lastFrame = -1;
    const SkeletalAnimationPieceSequenceData* piece = nullptr;
};

}
