#pragma once

#include "base/dictionary.h"
#include "base/rect.h"
#include "engine/display/assets/piece_bitmap_info.h"

namespace engine
{

// Shows the frames of a skeletal clip on a node. The node makes each kind of controller once and keeps it; it is active
// from Init to Clear. Selecting sequences is cheap: meshes and images are only updated when they are drawn.
class SkeletalAnimationControllerBase : public base::Object
{
public:
    explicit SkeletalAnimationControllerBase(Drawable& owner) : owner(owner) { }

    Drawable& Owner() const { return owner; }
    bool Active() const { return active; }
    SkeletalAnimationClipData* Data() const { return data; }
    SkeletalAnimationSequenceData* CurrentSequence() const { return currentSequence; }
    std::int32_t NumSequences() const;
    std::int32_t GetSequenceLength(std::int32_t sequence) const; // of the nearest existing sequence
    std::int32_t GetSequenceLength(std::string_view sequence) const;

    void Init(SkeletalAnimationClipData* clip);
    // Returns false and keeps the current sequence if the clip doesn't have this one.
    bool InitSequence(std::int32_t sequence);
    bool InitSequence(std::string_view sequence);
    // Shows a frame, unless it is invisible. Called for every drawn frame.
    virtual void SetFrame(std::int32_t frame) = 0;
    virtual void Clear();

    bool FlipX() const { return flipX; } // true if the pieces are mirrored instead of the node
    void SetFlipX(bool flip) { flipX = flip; }
    virtual base::Rect ChildBoundsRect(const base::Matrix& transform) = 0; // in the node's coordinates
    virtual Drawable* GetTopDrawableUnderCoord(std::int32_t, std::int32_t) { return nullptr; }
    virtual void UpdateInheritableProperties() { }

    // --- Only for pieces with their own nodes

    std::span<const base::Ref<Drawable>> Pieces() const { return pieces; } // the visible ones, back to front
    // Gives the pieces draw order values from `start` downward; returns how many were used.
    virtual std::int32_t AssignGlobalOrderValues(std::int32_t) { return 0; }
    bool UsingAnimation() const { return usingAnimation; } // whether some piece is animated itself
    virtual void UpdateAnimatedPieces(float, bool) { }

    // Replaces the image of an avatar's piece, by key; an empty image hides it. Stays in force when the clip changes.
    // The graphic that the image belongs to stays loaded.
    virtual void ReplaceIndexedPiece(std::string_view, PieceBitmapInfo*) { }
    virtual void ReplaceIndexedPieces(const PieceTable&, GraphicDef*) { }
    virtual void RemoveReplacedPieces(const PieceTable&) { } // only those that are in use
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
    std::int32_t lastFrame = -1; // last frame shown of the sequence
    std::vector<base::Ref<Drawable>> pieces;
};

}
