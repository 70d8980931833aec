#pragma once

#include "engine/core/spline_path.h"
#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"

namespace game
{

// Flies a loop through its target and back, and hits each monster near it once.
class VessikUlt : public Projectile
{
public:
    VessikUlt();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;
    void ImpactComplete() override { } // the projectile flies on

private:
    Vector2 PlaceAt(float part) const;
    void StrikeAround(Vector2 place);
    void DrawStreak(float val);

    std::vector<Vector2> loop;
    std::vector<Ref<MonsterTarget>> struck;
    float struckUntil = 0; // part of its way
    float spin = 0; // degrees in the whole flight; 0: it faces its way
    float radius = 100;
    Ref<DrawablePath> streak; // none in headless parties
};

// Five beams that sweep over the formation. They hurt all heroes, and cost the monster its life.
class ZhavarrSpecial : public Projectile
{
public:
    ZhavarrSpecial();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;
    void MoveComplete() override;

private:
    struct ShownBeam {
        Ref<BeamLine> line;
        Vector2 start;
    };

    void FindWay();
    void SweepComplete();

    Ref<MonsterTarget> attacker; // this life of it; none if another source fired it
    engine::SplinePath way{3}; // through all slots
    std::vector<ShownBeam> beams; // none in headless parties
    Ref<engine::Drawable> flames; // at the ends of the beams; none in headless parties
    bool sweeps = false;
    double temporaryHealthShare = 1;
    double healthShare = 0.9; // of those without temporary health
};

}
