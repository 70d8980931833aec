#pragma once

#include "base/callback.h"
#include "base/json.h"
#include "engine/display/assets/animation_sequence.h"
#include "engine/display/assets/skeletal_animation_clip_data.h"

namespace engine
{

// A skeleton that characters share: named animations that move named pieces. What the pieces look like is the
// character's graphic. Animations load when somebody first wants them. Owned by the graphic factory.
class AnimationAvatar : public base::Object
{
public:
    using SequenceCallback = base::Callback<void(SkeletalAnimationSequenceData*)>;

    explicit AnimationAvatar(std::string name);

    const std::string& Name() const { return name; }
    SkeletalAnimationClipData& ClipData() const { return *clipData; } // with what is loaded
    const base::Json& Properties() const { return properties; }
    std::vector<std::string> AllAnimations() const;
    std::string GetDefaultAnimationName() const; // "Idle", else the first

    void AddProperties(const base::Json& more); // those that it has stay
    void AddSequence(const std::string& animation, GraphicDef& source); // the first of a name stays
    AnimationSequence* GetSequence(std::string_view animation) const;
    bool HasAnimation(std::string_view animation) const { return animations.Contains(animation); }
    // False when there is no such animation. Otherwise the callback gets it, at once or when it is loaded.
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
