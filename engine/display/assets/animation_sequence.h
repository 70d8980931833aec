#pragma once

#include "engine/display/assets/skeletal_animation_sequence_data.h"

namespace engine
{

// One animation of an avatar, and the graphic whose file brings it.
class AnimationSequence : public base::Object
{
public:
    AnimationSequence(std::string name, GraphicDef& source) : Name(std::move(name)), Source(source) { }

    std::string Name;
    GraphicDef& Source; // belongs to the graphic factory, which keeps this too
    base::Ref<SkeletalAnimationSequenceData> Sequence; // none until it is loaded
};

}
