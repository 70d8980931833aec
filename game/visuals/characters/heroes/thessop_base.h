#pragma once

#include "engine/core/count_waiter.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Thessop shoots, drinks and shoots, or plays a song that flies to several monsters.
class FormationCharacterAnimationThessopBase : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationThessopBase(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void Shoot(TargetList&) override;
    void AttackAnimationSequenceComplete(AttackFrameSequence&) override;
    // Besides the usual keys "projectile+2": so many seconds after the first damage.
    void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {}) override;
    using FormationCharacterAnimationAttack::AddFrameEvent;

    Callbacks<void()> OnProjectileDamage; // once; the notes take them along

private:
    enum class AttackChoice { DO_NOTHING, DRINK, PLAY_MUSIC };

    struct Volley;
    struct Shot;
    void Fire(const Ref<Shot>&);
    void Strike(Shot&, MonsterTarget&, float share, Projectile&, bool dequeue);

    AttackChoice choice{};
    bool hasShot = false;
    engine::CountWaiter figureAndShots;
};

}
