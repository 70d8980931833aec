#pragma once

#include "engine/display/assets/skeletal_animation_sequence_data.h"

namespace engine
{

// An animation of an avatar, and the graphic whose file contains it.
class AnimationSequence : public base::Object
{
public:
    AnimationSequence(std::string name, GraphicDef& source) : Name(std::move(name)), Source(source) { }

    std::string Name;
    GraphicDef& Source; // owned by the graphic factory, which also owns this
    base::Ref<SkeletalAnimationSequenceData> Sequence; // null until it is loaded
};

}
