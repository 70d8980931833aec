#pragma once

#include "engine/display/assets/piece_finder.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"
#include "engine/display/node/drawable.h"

namespace engine
{

// Follows one piece of an animated character, such as a hand. It, or what shall follow, may be anywhere in the tree. It
// moves once per drawn frame. Call Clear when it is no longer needed.
class SkeletalAnimationPieceFollower : public Drawable
{
public:
    void Init(Drawable* target, PieceFinder* finder);
    void Clear();

private:
    void PostFrameUpdate();

    base::Weak<Drawable> target;
    base::Ref<PieceFinder> finder;
    // The sequence in which the piece was found; it owns the piece.
    base::Ref<SkeletalAnimationSequenceData> lastSequence;
    base::Weak<GraphicDef> lastGraphic;
    std::int32_t lastFrame = -1;
    const SkeletalAnimationPieceSequenceData* piece = nullptr;
};

}
