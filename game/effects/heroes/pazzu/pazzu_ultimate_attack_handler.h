#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

class PazzuRing;

// Pazzu's ultimate is a game: a ring fills, and each use at the right moment shoots and makes the next moment shorter.
// The last one hurts all monsters.
class PazzuUltimateAttackHandler : public BaseActiveEffectKeyHandler
{
public:
    PazzuUltimateAttackHandler();
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&);
    void BeginGame();
    void FillRing();
    void SetFilled(float);
    void SetTarget(float);
    void TooEarlyOrLate();
    void EndGame();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);

    void GainPoints();
    void TellUsed();
    void CoolUltimate(float part = 1);
    void Gesture(void (PazzuUltimateAttackHandler::*then)());
    Quad Damage(Symbol multiplier) const;
    void Shoot();
    void ReleaseWave();

    engine::SimpleTween filling; // while the game is on
    engine::SimpleTimer gesture; // until its shot or wave
    engine::SimpleTimer ending; // of the game
    float filled = 0;
    float target = 0; // part of the ring, at its end
    std::int32_t uses = 0; // in this game
    std::int32_t gained = 0; // ki points, in this game
    Ref<Effect> form;
    Ref<PazzuRing> ring; // none in headless parties
    Ref<Shockwave> wave; // none in headless parties
};

}
