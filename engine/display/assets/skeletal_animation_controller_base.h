#pragma once

#include "base/callback.h"
#include "base/rect.h"
#include "engine/display/forward.h"

namespace engine
{

class SkeletalAnimationSequenceData;

// Shows the frames of a skeletal clip for a node. The node makes each kind of controller once and keeps it; it is
// active from Init to Clear.
class SkeletalAnimationControllerBase : public base::Object
{
public:
    explicit SkeletalAnimationControllerBase(Drawable& owner) : owner(owner) { }

    Drawable& Owner() const { return owner; }
    bool Active() const { return active; }
    SkeletalAnimationClipData* Data() const { return data; }
    SkeletalAnimationSequenceData* CurrentSequence() const { return currentSequence; }
    std::int32_t NumSequences() const;
    std::int32_t GetSequenceLength(std::int32_t sequence) const;

    virtual bool FlipX() const { return flipX; }
    virtual void SetFlipX(bool flip) { flipX = flip; }
    virtual void Init(SkeletalAnimationClipData* clip);
    virtual void InitSequence(std::int32_t, std::int32_t) { }
    virtual bool InitSequence(std::string_view, std::int32_t) { return false; }
    virtual void SetFrame(std::int32_t) { }
    virtual void Clear() { }
    virtual Drawable* GetTopDrawableUnderCoord(std::int32_t, std::int32_t) { return nullptr; }
    // Numbers its pieces from `start` down; the result is what it used.
    virtual std::int32_t AssignGlobalOrderValues(std::int32_t) { return 0; }
    virtual void UpdateAnimatedPieces(float) { }
    virtual std::span<const base::Ref<Drawable>> Pieces() const { return pieces; }
    virtual base::Rect ChildBoundsRect(const base::Matrix&) { return {}; }
    virtual void UpdateInheritableProperties() { }
    std::int32_t GetSequenceLength(std::string_view sequence) const;

    // Pieces of avatars by their keys.
    using IndexedPieces = std::vector<std::pair<std::string, base::Ref<PieceBitmapInfo>>>;
    virtual void ReplaceIndexedPiece(std::string_view, PieceBitmapInfo*) { }
    virtual void SetIndexedPieces(const IndexedPieces&) { }
    virtual void ReplaceIndexedPieces(const IndexedPieces&) { }
    virtual void RemoveReplacedPieces(std::span<const std::string>) { }
    virtual void RemoveReplacedPieces() { }

    bool UsingAnimation = false; // some piece is itself animated

protected:
    Drawable& owner;
    bool flipX = false;
    bool active = false;
    base::Ref<SkeletalAnimationClipData> data;
    base::Ref<SkeletalAnimationSequenceData> currentSequence;
    std::int32_t lastSequence = -1;
    std::int32_t lastFrame = -1;
    std::vector<base::Ref<Drawable>> pieces; // back to front
};

}
