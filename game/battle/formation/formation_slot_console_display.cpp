#include "game/battle/formation/formation_slot_console_display.h"

#include "engine/display/node/drawable.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/hud/monster_health_bar.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

FormationSlotConsoleDisplay::FormationSlotConsoleDisplay(FormationSlot& slot)
    : slot(slot),
      healEffect(New<Drawable>("Effect_Heal")),
      levelUpFront(New<Drawable>("Effect_LevelUpFront")),
      levelUpBack(New<Drawable>("Effect_LevelUpBack")),
      healthBar(New<MonsterHealthBar>())
{
    for (const Ref<Drawable>& glow : {healEffect, levelUpFront, levelUpBack})
        glow->SetStopAtEnd(true);
}

void FormationSlotConsoleDisplay::HeroAdded(Hero& hero)
{
    const float height = slot.HeroGraphic().Height();
    healEffect->SetAlpha(0);
    healEffect->SetPosition({-healEffect->Width() / 2, -height / 2});
    slot.HeroExtrasOver().addChild(healEffect);
    SetLevelUpAlpha(0);
    levelUpFront->SetY(30);
    levelUpBack->SetY(30);
    slot.SlotExtrasOver().addChild(levelUpFront);
    slot.SlotExtrasUnder().addChild(levelUpBack);

    lastMaxHealth = hero.MaxHealth();
    healthBar->Init(nullptr, lastMaxHealth);
    healthBar->SetX(-healthBar->BarWidth() / 2);
    slot.SlotExtrasOver().addChild(healthBar);
    healthBar->SetMaxHealth(lastMaxHealth, hero.Health());
    UserData::Instance().EventDispatcher().HeroLeveled.Add(Bind<&FormationSlotConsoleDisplay::HeroLeveled>(this));
}

void FormationSlotConsoleDisplay::HeroRemoved()
{
    UserData::Instance().EventDispatcher().HeroLeveled.Remove(Bind<&FormationSlotConsoleDisplay::HeroLeveled>(this));
    fadeLevelUp.Stop();
    for (Drawable* node : std::initializer_list<Drawable*>{healEffect, levelUpFront, levelUpBack, healthBar})
        node->RemoveFromParent();
}

void FormationSlotConsoleDisplay::HealthChanged(const Hero& hero)
{
    if (!healthBar->HasParent()) // the slot's effects reach him before he is shown
        return;
    if (const auto before = std::exchange(lastMaxHealth, hero.MaxHealth()); before != lastMaxHealth)
        healthBar->SetMaxHealth(lastMaxHealth, hero.Health());
    else
        healthBar->SetHealth(hero.Health(), true, true);
}

void FormationSlotConsoleDisplay::ShowHealth(const Hero& hero)
{
    healthBar->SetHealth(hero.Health(), false, false);
    healthBar->Hide();
}

void FormationSlotConsoleDisplay::HideHealth()
{
    healthBar->Hide();
}

void FormationSlotConsoleDisplay::ShowHeal(const Hero& hero)
{
    if (hero.Health() >= hero.MaxHealth())
        return;
    healEffect->SetAlpha(1);
    healEffect->AnimationCompleted = Bind(healEffect, [](Drawable& effect) { effect.SetAlpha(0); });
    healEffect->gotoAndPlay(0);
}

void FormationSlotConsoleDisplay::SetLevelUpAlpha(float alpha)
{
    levelUpFront->SetAlpha(alpha);
    levelUpBack->SetAlpha(alpha);
}

void FormationSlotConsoleDisplay::HeroLeveled(Hero& hero)
{
    if (&hero != slot.GetHero())
        return;
    fadeLevelUp.Init(Bind<&FormationSlotConsoleDisplay::SetLevelUpAlpha>(this), engine::SimpleTween::EaseLinear,
        levelUpFront->Alpha(), 1, 0.15f);
    levelUpFront->AnimationCompleted = Bind(this, [this] {
        fadeLevelUp.Stop();
        SetLevelUpAlpha(0);
    });
    levelUpFront->gotoAndPlay(0);
    levelUpBack->gotoAndPlay(0);
}

}
