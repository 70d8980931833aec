#pragma once

#include "engine/display/assets/skeletal_animation_clip_data.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"

namespace engine
{

// Shows each piece of a character as a display node of its own, so that pieces can be replaced, followed and be
// animated themselves. The piece nodes hang under the owner, but aren't among its children.
class SkeletalAnimationController : public SkeletalAnimationControllerBase
{
public:
    using SkeletalAnimationControllerBase::SkeletalAnimationControllerBase;

    void SetFlipX(bool flip) override;
    void Init(SkeletalAnimationClipData* clip) override;
    void InitSequence(std::int32_t sequence, std::int32_t frame) override;
    bool InitSequence(std::string_view sequence, std::int32_t frame) override;
    void SetFrame(std::int32_t frame) override;
    void Clear() override;
    Drawable* GetTopDrawableUnderCoord(std::int32_t x, std::int32_t y) override;
    std::int32_t AssignGlobalOrderValues(std::int32_t start) override;
    void UpdateAnimatedPieces(float time) override;
    base::Rect ChildBoundsRect(const base::Matrix& transform) override;
    void UpdateInheritableProperties() override;

    void ReplaceIndexedPiece(std::string_view piece, PieceBitmapInfo* bitmap) override;
    void SetIndexedPieces(const IndexedPieces& replacements) override;
    void ReplaceIndexedPieces(const IndexedPieces& replacements) override;
    void RemoveReplacedPieces(std::span<const std::string> keys) override;
    void RemoveReplacedPieces() override;

private:
    // A node that was made for a bitmap is used again for it.
    struct CachedPiece {
        base::Ref<Drawable> node;
        base::Ref<PieceBitmapInfo> bitmap;
        bool inUse;
    };
    struct ShownPiece {
        base::Ref<Drawable> node;
        const SkeletalAnimationPieceSequenceData* piece;

        const std::optional<SkeletalAnimationFrameData>& Pose(std::int32_t frame) const
        {
            return piece->Frames[std::size_t(frame)];
        }
    };

    void StartSequence(SkeletalAnimationSequenceData* sequence, std::int32_t frame);
    void ClearSequence();
    void GeneratePieces();
    void UpdatePieces();
    void UpdateSequencePieces();
    Drawable& NodeFor(PieceBitmapInfo& bitmap);
    void ShowBitmap(Drawable& node, PieceBitmapInfo& bitmap) const;

    std::vector<ShownPiece> shown; // back to front, as `pieces`
    std::vector<CachedPiece> cache;
    std::string lastNamedSequence;
    bool piecesMissing = false; // nobody saw the character when its sequence began
    base::Dictionary<std::string, base::Ref<PieceBitmapInfo>> replacements;
};

}
