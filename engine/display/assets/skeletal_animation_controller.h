#pragma once

#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"

namespace engine
{

// Shows each piece of a character as its own display node, so that pieces can be replaced, followed or animated. These
// nodes are attached to the owner, but aren't in its list of children.
class SkeletalAnimationController : public SkeletalAnimationControllerBase
{
public:
    using SkeletalAnimationControllerBase::SkeletalAnimationControllerBase;

    void SetFrame(std::int32_t frame) override;
    void Clear() override;
    base::Rect ChildBoundsRect(const base::Matrix& transform) override;
    Drawable* GetTopDrawableUnderCoord(std::int32_t x, std::int32_t y) override;
    void UpdateInheritableProperties() override { looksStale = true; }

    std::int32_t AssignGlobalOrderValues(std::int32_t start) override;
    void UpdateAnimatedPieces(float time, bool draws) override;

    void ReplaceIndexedPiece(std::string_view piece, PieceBitmapInfo* bitmap) override;
    void ReplaceIndexedPieces(const PieceTable& more, GraphicDef* from) override;
    void RemoveReplacedPieces(const PieceTable& worn) override;
    void RemoveReplacedPieces(std::span<const std::string> keys) override;
    void RemoveReplacedPieces() override;
    PieceBitmapInfo* GetCurrentReplacement(std::string_view piece) const override;

private:
    // A node is reused for the bitmap it was made for.
    struct CachedPiece {
        base::Ref<Drawable> node;
        base::Ref<PieceBitmapInfo> bitmap;
        bool inUse;
    };
    struct Replacement {
        Replacement() = default;
        Replacement(PieceBitmapInfo* bitmap, GraphicDef* from);
        Replacement(const Replacement& other) : Replacement(other.bitmap, other.from) { }
        Replacement& operator=(Replacement other);
        ~Replacement();

        base::Ref<PieceBitmapInfo> bitmap;
        base::Ref<GraphicDef> from; // keeps its textures loaded
    };
    struct ShownPiece {
        Drawable* node; // one of `pieces`
        const SkeletalAnimationPieceSequenceData* piece;

        const std::optional<SkeletalAnimationFrameData>& Pose(std::int32_t frame) const
        {
            return piece->Frames[std::size_t(frame)];
        }
    };

    PieceBitmapInfo* BitmapOf(const SkeletalAnimationPieceData& piece) const;
    Drawable& NodeFor(PieceBitmapInfo& bitmap);
    void ShowBitmap(Drawable& node, PieceBitmapInfo& bitmap) const;
    void MirrorPictures();
    void PlacePieces(std::int32_t frame);
    void GeneratePieces();
    void UpdatePieces();
    void SortPieces();

    std::vector<CachedPiece> cache;
    std::vector<ShownPiece> shown; // back to front, like `pieces`
    base::Ref<SkeletalAnimationSequenceData>
        shownSequence; // the sequence of `shown`; null if the pieces must be selected again
    bool mirrored = false; // whether the images are mirrored
    bool looksStale = false; // the owner's colours have changed
    float timeToUse = 0; // time that animated pieces missed while they were invisible
    base::Dictionary<std::string, Replacement> replacements;
};

}
