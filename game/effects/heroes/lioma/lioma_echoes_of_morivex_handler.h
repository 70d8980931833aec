#pragma once

#include "engine/core/simple_tween.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Somebody's gaze wanders over the formation and meets everybody once. When it comes back to Lioma, the second key of
// the effect gets a stack for each whom it has met.
class LiomaEchoesOfMorivexHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    IEffectOwner* NewGazeTarget() const; // or none
    std::int32_t GetCurrentGazeStacks() const { return static_cast<std::int32_t>(met.Count()); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class Ray;

    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void UpdateBuff() const;
    void HeroMoved(ActiveCampaignData&, Hero&);
    void MoveOn();
    Hero* ChooseNext() const; // or none
    void Stop();
    float SecondsToMove() const;
    void HeroesLeave() const;
    void HeroesArrive() const;
    void Turn(); // the ray towards the hero
    void HideRay(); // until it turns from one hero to another
    void ShowRay(float part);

    Set<std::int32_t> met; // ids of heroes, since it was last on Lioma
    Hero* gazed = nullptr; // or none
    engine::SimpleTimer rest;
    engine::SimpleTween turning;
    Ref<Ray> ray; // none in headless parties
    Vector2 from;
    Vector2 rayEnd;
};

}
