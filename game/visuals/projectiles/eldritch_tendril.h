#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/projectile.h"
#include "game/visuals/projectiles/swinging_path.h"

namespace game
{

// Grows from its hero to the target, and holds on to both. It stays where it was fired itself.
class EldritchTendril : public Projectile
{
public:
    EldritchTendril();
    void SetDetails(const Json&) override;

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    float ComputeTimeToTarget(Vector2 start, Vector2 end) override;
    void Show() override;
    void Hide() override;
    void UpdateMove(float val) override;

private:
    Vector2 Root() const;

    SwingingPath path;
    Vector2 shootOffset;
    Ref<DrawablePath> tendril; // none in headless parties
    std::int32_t grown = 0; // steps
};

}
