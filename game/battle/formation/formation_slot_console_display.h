#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Parts of a slot in the consoles' layout: a health bar, and glows for healing and new levels. The slot owns it.
class FormationSlotConsoleDisplay : public base::Object
{
public:
    explicit FormationSlotConsoleDisplay(FormationSlot&);
    void HeroAdded(Hero&);
    void HeroRemoved();
    void HealthChanged(const Hero&);
    void ShowHealth(const Hero&); // without moving
    void HideHealth();
    void ShowHeal(const Hero&);

private:
    void HeroLeveled(Hero&);
    void SetLevelUpAlpha(float);

    FormationSlot& slot;
    const Ref<engine::Drawable> healEffect;
    const Ref<engine::Drawable> levelUpFront;
    const Ref<engine::Drawable> levelUpBack;
    const Ref<MonsterHealthBar> healthBar;
    engine::SimpleTween fadeLevelUp;
    double lastMaxHealth = 0;
};

}
