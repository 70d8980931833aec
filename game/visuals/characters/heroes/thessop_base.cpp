#include "game/visuals/characters/heroes/thessop_base.h"

namespace game
{

// The seconds count also while the party stands still.
void FormationCharacterAnimationThessopBase::AddFrameEvent(const AttackFrameSequence* frames, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    if (!AddProjectileEvent(OnProjectileDamage, frame, callback, prefix))
        FormationCharacterAnimationAttack::AddFrameEvent(frames, sequence, frame, std::move(callback), prefix);
}

}
