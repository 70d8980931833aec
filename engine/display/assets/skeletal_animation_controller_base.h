#pragma once

#include "base/dictionary.h"
#include "base/rect.h"
#include "engine/display/assets/piece_bitmap_info.h"

namespace engine
{

// Shows the frames of a skeletal clip for a node. The node makes each kind of controller once and keeps it; it is
// active from Init to Clear. Pictures are made when somebody looks: choosing sequences costs next to nothing.
class SkeletalAnimationControllerBase : public base::Object
{
public:
    explicit SkeletalAnimationControllerBase(Drawable& owner) : owner(owner) { }

    Drawable& Owner() const { return owner; }
    bool Active() const { return active; }
    SkeletalAnimationClipData* Data() const { return data; }
    SkeletalAnimationSequenceData* CurrentSequence() const { return currentSequence; }
    std::int32_t NumSequences() const;
    std::int32_t GetSequenceLength(std::int32_t sequence) const; // of the nearest that there is
    std::int32_t GetSequenceLength(std::string_view sequence) const;

    void Init(SkeletalAnimationClipData* clip);
    // False when the clip has no such sequence: the one before goes on.
    bool InitSequence(std::int32_t sequence);
    bool InitSequence(std::string_view sequence);
    // Shows a frame of it, unless nobody could see it. Called for every picture.
    virtual void SetFrame(std::int32_t frame) = 0;
    virtual void Clear();

    bool FlipX() const { return flipX; } // whether it mirrors the pieces, instead of the node
    void SetFlipX(bool flip) { flipX = flip; }
    virtual base::Rect ChildBoundsRect(const base::Matrix& transform) = 0; // of the node's frame
    virtual Drawable* GetTopDrawableUnderCoord(std::int32_t, std::int32_t) { return nullptr; }
    virtual void UpdateInheritableProperties() { }

    // --- Where pieces are nodes of their own

    std::span<const base::Ref<Drawable>> Pieces() const { return pieces; } // that were shown last, back to front
    // Numbers them from `start` down; the result is what it used.
    virtual std::int32_t AssignGlobalOrderValues(std::int32_t) { return 0; }
    bool UsingAnimation() const { return usingAnimation; } // some piece is itself animated
    virtual void UpdateAnimatedPieces(float, bool) { }

    // Other pieces for avatars, by the keys of those they replace; an empty one hides it. They stay, whatever clip
    // comes next. A graphic that they are from counts as shown.
    virtual void ReplaceIndexedPiece(std::string_view, PieceBitmapInfo*) { }
    virtual void ReplaceIndexedPieces(const PieceTable&, GraphicDef*) { }
    virtual void RemoveReplacedPieces(const PieceTable&) { } // those of the table that are worn
    virtual void RemoveReplacedPieces(std::span<const std::string>) { }
    virtual void RemoveReplacedPieces() { }
    virtual PieceBitmapInfo* GetCurrentReplacement(std::string_view) const { return nullptr; }

protected:
    bool Choose(SkeletalAnimationSequenceData* sequence);

    Drawable& owner;
    bool flipX = false;
    bool active = false;
    bool usingAnimation = false;
    base::Ref<SkeletalAnimationClipData> data;
    base::Ref<SkeletalAnimationSequenceData> currentSequence;
    std::int32_t lastFrame = -1; // that was shown of it
    std::vector<base::Ref<Drawable>> pieces;
};

}
