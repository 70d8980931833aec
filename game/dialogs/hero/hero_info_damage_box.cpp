/*
 * Stacks two attack items of equal height and passes each call on to both. Init has to come before
 * AddListeners, because an item without a controller subscribes to nothing.
 */
#include "game/dialogs/hero/hero_info_damage_box.h"

#include "game/battle/heroes/hero.h"
#include "game/dialogs/hero/hero_info_damage_box_item.h"
#include "game/game_text.h"

namespace game
{

HeroInfoDamageBox::HeroInfoDamageBox()
    : primaryAttack(New<HeroInfoDamageBoxItem>()),
      secondaryAttack(New<HeroInfoDamageBoxItem>())
{
    addChild(primaryAttack);
    addChild(secondaryAttack);
}

void HeroInfoDamageBox::Init(OstvarsGameController& controller, Hero& hero)
{
    primaryAttack->Init(controller, hero, hero.BaseAttack(), game::Text("base"_sym, "Base"));
    // A hero may have no ultimate; the item takes the null and shows a lock.
    secondaryAttack->Init(controller, hero, hero.UltimateAttack(), game::Text("ULTIMATE_TEXT"_sym, "Ultimate"));
}

void HeroInfoDamageBox::Layout(std::int32_t width, std::int32_t height)
{
    constexpr std::int32_t gap = 8;
    // A height of 372 gives (372 - 8) / 2 = 182 for each, with the second starting at 190. An odd
    // rest is dropped at the bottom.
    const std::int32_t each = (height - gap) / 2;
    primaryAttack->Layout(width, each);
    secondaryAttack->Layout(width, each);
    secondaryAttack->SetY(float(each + gap));
}

void HeroInfoDamageBox::AddListeners()
{
    primaryAttack->AddListeners();
    secondaryAttack->AddListeners();
}

void HeroInfoDamageBox::RemoveListeners()
{
    primaryAttack->RemoveListeners();
    secondaryAttack->RemoveListeners();
}

}
