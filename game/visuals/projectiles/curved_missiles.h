#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/tinted_missile.h"

namespace game
{

// Flies in a bow, each to the other side than the last of its kind.
class CurvedMissile : public TintedMissile
{
protected:
    explicit CurvedMissile(bool& side) : side(side) { }
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void UpdateMove(float val) override;

    bool pulses = true;
    bool turnsTrail = true;

private:
    Vector2 PointAt(float part) const;

    bool& side; // of the next of its kind
    float bulge = 0; // downwards, in the middle of the way
    float lookAhead = 0; // part of the way by which its direction is found
};

// A magic missile. Its colour and that of its trail may follow Merovin's anger.
class MagicMissile : public CurvedMissile
{
public:
    MagicMissile();
    void SetDetails(const Json&) override;
};

// Goes through all colours on its way.
class RainbowMissile : public MagicMissile
{
protected:
    void UpdateMove(float val) override;
};

// With snowflakes.
class Frostbite : public CurvedMissile
{
public:
    Frostbite();

protected:
    Ref<ParticleSystem> MakeTrail() const override;
};

class ScorchingRay : public CurvedMissile
{
public:
    ScorchingRay();
    void SetDetails(const Json&) override;

protected:
    ScorchingRay(bool& side, std::string_view graphic, std::string_view impact);
    Ref<ParticleSystem> MakeTrail() const override;

private:
    const std::string_view graphic;
    const std::string_view impact;
};

class ScorchingRayVyndra : public ScorchingRay
{
public:
    ScorchingRayVyndra();
};

}
