/*
 * Moves itself to a piece of another node after the tree was updated. Init registers
 * PostFrameUpdate, which gets the piece from the finder and converts its position through global
 * coordinates, as the two nodes may have different parents. This goes on until Clear, which is
 * also called once the target no longer exists.
 */
#include "engine/display/assets/skeletal_animation_piece_follower.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/assets/skeletal_animation_controller_base.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/display_tree.h"

namespace engine
{

void SkeletalAnimationPieceFollower::Init(Drawable* newTarget, PieceFinder* newFinder)
{
    target = newTarget;
    finder = newFinder;
    // Forces a new search, as the finder may be another one.
    lastSequence = nullptr;
    EnterFrameManager::Instance().AddPostFrame(
        this, base::Bind<&SkeletalAnimationPieceFollower::PostFrameUpdate>(this));
}

void SkeletalAnimationPieceFollower::Clear()
{
    target = nullptr;
    finder = nullptr;
    lastSequence = nullptr;
    EnterFrameManager::Instance().RemovePostFrame(this);
}

void SkeletalAnimationPieceFollower::PostFrameUpdate()
{
    Drawable* followed = target;
    if (!followed)
        return Clear();
    const SkeletalAnimationControllerBase* skel = followed->GetSkelAnim();
    if (!skel || !skel->CurrentSequence()) {
        lastSequence = nullptr;
        return;
    }
    if (!finder || !AttachedToRoot() || !DisplayTree::Instance().drawn)
        return;
    const std::int32_t frame = followed->CurrentFrame();
    // Holding the sequence keeps `piece` valid until the next search.
    if (skel->CurrentSequence() != lastSequence || followed->Graphic() != lastGraphic || frame != lastFrame) {
        lastSequence = skel->CurrentSequence();
        lastGraphic = followed->Graphic();
        lastFrame = frame;
        piece = finder->FindPiece(*skel, frame);
    }
    if (!piece)
        return;
    // FindPiece must only return pieces that have a pose in this frame.
    const base::Vector2 place = piece->Frames[std::size_t(frame)]->Position();
    // Mirrored pieces leave the node itself unflipped, so (12, -30) has to become (-12, -30) here.
    const base::Vector2 global = followed->LocalToGlobal({skel->FlipX() ? -place.x : place.x, place.y});
    const base::Vector2 here = Parent()->GlobalToLocal(global);
    SetXYUnrounded(here.x, here.y);
    ManualAnimationUpdate(); // the tree was updated already
}

}
