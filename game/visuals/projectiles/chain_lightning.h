#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/lingering_bolts.h"

namespace game
{

// Jumps from monster to monster, or forks from a hero to others. It goes out after the bolts that it has fired.
class ChainLightning : public LightningBolt
{
public:
    ChainLightning();
    void SetDetails(const Json&) override;

protected:
    float ComputeTimeToTarget(Vector2 start, Vector2 end) override;
    void Show() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    Ref<ParticleSystem> MakeTrail() const override;
    Vector2 HitPlace() const override;

private:
    bool Flies() const; // as a ball; otherwise it is a line
    float Depth() const;
    void JumpToMonster();
    void ForkToHeroes(const CharacterTarget& struck);
    void FireBolt(Target&, const Json&);
    void BoltEnded();
    void GoOut(float fadeTime, float seconds);

    std::int32_t boltsLeft = 0; // bolts on their way
};

}
