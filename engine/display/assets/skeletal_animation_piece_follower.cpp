#include "engine/display/assets/skeletal_animation_piece_follower.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/assets/skeletal_animation_sequence_data.h"

namespace engine
{

void SkeletalAnimationPieceFollower::Init(Drawable* newTarget, PieceFinder* newFinder)
{
    target = newTarget;
    finder = newFinder;
    piece = nullptr;
    lastFrame = lastSeq = -1;
    EnterFrameManager::Instance().AddPostFrame(
        this, base::Bind<&SkeletalAnimationPieceFollower::PostFrameUpdate>(this));
}

void SkeletalAnimationPieceFollower::Clear()
{
    target = nullptr;
    finder = nullptr;
    piece = nullptr;
    EnterFrameManager::Instance().RemovePostFrame(this);
}

void SkeletalAnimationPieceFollower::PostFrameUpdate(float)
{
    Drawable* followed = target;
    if (!followed)
        return Clear();
    const SkeletalAnimationControllerBase* skel = followed->GetSkelAnim();
    if (!Parent() || !AttachedToRoot() || !skel || !finder)
        return;
    const std::int32_t frame = followed->CurrentFrame(), sequence = followed->GetSequence();
    if (!piece || frame != lastFrame || sequence != lastSeq)
        piece = finder->FindPiece(*skel, frame);
    lastFrame = frame;
    lastSeq = sequence;
    if (!piece)
        return;
    const base::Vector2 place = piece->Frames[std::size_t(frame)]->Position();
    const base::Vector2 global = followed->LocalToGlobal({skel->FlipX() ? -place.x : place.x, place.y});
    const base::Vector2 here = Parent()->GlobalToLocal(global);
    SetXYUnrounded(here.x, here.y);
}

}
