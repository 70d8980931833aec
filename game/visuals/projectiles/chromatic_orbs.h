#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/projectiles/simple_projectiles.h"

namespace game
{

// An orb of one of three colours, which grows on its way. This is how monsters copy it.
class MonsterChromaticOrbs : public SimpleProjectile
{
public:
    MonsterChromaticOrbs();

protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void SetColor(std::size_t);
};

// The hero's. With his ability, several of one colour in a row do more damage each, and he glows.
class RandomChromaticOrbs : public MonsterChromaticOrbs
{
protected:
    void GoToTarget(engine::SimpleTween::TweenFunction) override;
    void Show() override;
    void Hide() override;
    void Impact() override;

private:
    EffectKey* StreakKey() const; // or none
    std::size_t ChooseColor(const EffectKey*) const;
    void CountStreak(EffectKey&);
    void ShowStreak(Hero&) const;
    void Launch();

    std::size_t color = 0;
    std::int32_t streak = 0; // orbs of this colour before it
    float multiplier = 1; // of its damage
    engine::SimpleTimer casting;
    Ref<engine::Drawable> flash; // none in headless parties
};

}
