/*
 * Hands out named animations and loads the graphic that contains them on first request.
 * GetAnimation puts callers into `waiting` and starts the load; the loader reports each animation
 * through SequenceLoaded, which serves those waiting for it. SourceChanged then answers whoever is
 * left once the graphic has loaded or failed. Callbacks can therefore run before GetAnimation
 * returns, or much later.
 */
#include "engine/display/assets/animation_avatar.h"

#include "engine/display/graphic_factory.h"
#include "engine/network/resource_loader.h"

namespace engine
{

AnimationAvatar::AnimationAvatar(std::string name)
    : name(std::move(name)),
      clipData(base::New<SkeletalAnimationClipData>(ClipType::Avatar))
{
}

std::vector<std::string> AnimationAvatar::AllAnimations() const
{
    std::vector<std::string> names;
    for (const auto& [animation, sequence] : animations)
        names.push_back(animation);
    return names;
}

std::string AnimationAvatar::GetDefaultAnimationName() const
{
    if (HasAnimation("Idle"))
        return "Idle";
    // The first in the dictionary's order, or an empty name if there are no animations.
    return animations.IsEmpty() ? std::string() : (*animations.begin()).key;
}

void AnimationAvatar::AddProperties(const base::Json& more)
{
    if (const auto* entries = more.AsDictionary())
        for (const auto& [key, value] : *entries)
            if (properties[key.Text()].IsNothing())
                properties.Set(key.Text(), value);
}

void AnimationAvatar::AddSequence(const std::string& animation, GraphicDef& source)
{
    if (!animations.Contains(animation))
        animations.Add(animation, base::New<AnimationSequence>(animation, &source));
}

AnimationSequence* AnimationAvatar::GetSequence(std::string_view animation) const
{
    const auto* known = animations.Find(animation);
    return known ? known->Get() : nullptr;
}

namespace
{

// False while the server is unreachable: the graphic is then loaded later.
bool HasFailed(const GraphicDef& source)
{
    return source.LoadStatus == GraphicDef::LoadState::Failed && !ResourceLoader::Instance().ServerIsAway();
}

}

bool AnimationAvatar::GetAnimation(std::string_view animation, SequenceCallback callback)
{
    AnimationSequence* sequence = GetSequence(animation);
    // The callback gets null here too, so a caller needn't handle the false result separately.
    if (!sequence || HasFailed(*sequence->Source)) {
        callback(nullptr);
        return false;
    }
    // A loaded source without this sequence doesn't contain it: null and false, with no second
    // load.
    if (sequence->Sequence || sequence->Source->IsLoaded()) {
        callback(sequence->Sequence);
        return sequence->Sequence != nullptr;
    }
    // One file can hold several animations, and a single subscription and load serve them all.
    // This has to be worked out before the new entry is added, which would match itself.
    const bool isFirst = std::ranges::none_of(
        waiting, [&](const Waiting& other) { return other.sequence->Source == sequence->Source; });
    // Entered before loading starts, so that a load finishing within the call finds it.
    waiting.push_back({sequence, std::move(callback)});
    if (isFirst) {
        sequence->Source->OnChange.Add(base::Bind<&AnimationAvatar::SourceChanged>(this));
        GraphicFactory::Instance().LoadGraphicDef(*sequence->Source);
    }
    return true;
}

// When the file has loaded or failed, remaining callbacks get null.
void AnimationAvatar::SourceChanged(GraphicDef& source)
{
    // A failure while the server is away still counts as coming, so the callers go on waiting.
    const bool comes = source.LoadStatus == GraphicDef::LoadState::None
        || (source.LoadStatus == GraphicDef::LoadState::Failed && !HasFailed(source));
    if (comes)
        return;
    source.OnChange.Remove(base::Bind<&AnimationAvatar::SourceChanged>(this));
    std::vector<Waiting> left;
    // The list is divided before any callback runs, because a callback may call GetAnimation and
    // add to `waiting`. Entries for other sources go back into it.
    for (Waiting& one : std::exchange(waiting, {}))
        (one.sequence->Source == &source ? left : waiting).push_back(std::move(one));
    for (const Waiting& one : left)
        one.callback(one.sequence->Sequence);
}

AnimationSequence* AnimationAvatar::SequenceLoaded(std::string_view animation, SkeletalAnimationSequenceData* loaded)
{
    AnimationSequence* sequence = GetSequence(animation);
    if (!sequence)
        return nullptr;
    // Set before the callbacks, so that a request made inside one is answered at once.
    sequence->Sequence = loaded;
    clipData->AddSequence(sequence->Name, loaded);
    std::vector<Waiting> served;
    // Those served leave the list here, which keeps SourceChanged from calling them again.
    for (Waiting& one : std::exchange(waiting, {}))
        (one.sequence == sequence ? served : waiting).push_back(std::move(one));
    for (const Waiting& one : served)
        one.callback(loaded);
    OnSequenceAdded(*loaded);
    return sequence;
}

}
