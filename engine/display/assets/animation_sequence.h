#pragma once

#include "engine/display/assets/skeletal_animation_sequence_data.h"

namespace engine
{

// An animation of an avatar, and the graphic whose file contains it.
class AnimationSequence : public base::Object
{
public:
    AnimationSequence(std::string name, base::Ref<GraphicDef> source) : Name(std::move(name)), Source(std::move(source))
    {
    }

    std::string Name;
    base::Ref<GraphicDef> Source; // the factory forgets later versions of a graphic that it knows
    base::Ref<SkeletalAnimationSequenceData> Sequence; // null until it is loaded
};

}
