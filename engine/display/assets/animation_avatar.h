#pragma once

#include "base/callback.h"
#include "base/json.h"
#include "engine/display/assets/animation_sequence.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"

namespace engine
{

// A skeleton shared by many characters: named animations that move named pieces. The images of the pieces belong to
// each character's graphic. Animations are loaded on first use. Owned by the graphic factory.
class AnimationAvatar : public base::Object
{
public:
    using SequenceCallback = base::Callback<void(SkeletalAnimationSequenceData*)>;

    explicit AnimationAvatar(std::string name);

    const std::string& Name() const { return name; }
    SkeletalAnimationClipData& ClipData() const { return *clipData; } // contains the animations loaded so far
    const base::Json& Properties() const { return properties; }
    std::vector<std::string> AllAnimations() const;
    std::string GetDefaultAnimationName() const; // "Idle", else the first

    void AddProperties(const base::Json& more); // keeps existing values
    void AddSequence(const std::string& animation, GraphicDef& source); // ignored if the name exists
    AnimationSequence* GetSequence(std::string_view animation) const;
    bool HasAnimation(std::string_view animation) const { return animations.Contains(animation); }
    // Returns false if the animation doesn't exist. Otherwise calls back at once, or when it is loaded.
    bool GetAnimation(std::string_view animation, SequenceCallback callback);

    // For the loader.
    AnimationSequence* SequenceLoaded(std::string_view animation, SkeletalAnimationSequenceData* sequence);
    base::Callback<void(SkeletalAnimationSequenceData&)> OnSequenceAdded;

private:
    void SourceChanged(GraphicDef& source);

    std::string name;
    base::Ref<SkeletalAnimationClipData> clipData;
    base::Dictionary<std::string, base::Ref<AnimationSequence>> animations;
    base::Json properties;
    struct Waiting {
        AnimationSequence* sequence;
        SequenceCallback callback;
    };
    std::vector<Waiting> waiting;
};

}
