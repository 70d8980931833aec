/*
 * Three ways to harm heroes: a disabling effect on a random one, death for the targets, and a
 * repeated loss of health. The first holds an effect that must be undone at the end, the second
 * acts once after the effect is placed, and the third runs on a timer until it is removed.
 */
#include "game/effects/generic/hero_mishap_handlers.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void StunRandomValdrunHandler::AddEffect()
{
    const FormationSlot* const slot = formation->GetRandomSlotWithHero(false);
    // In an empty formation stun stays null, which RemoveEffect accepts.
    if (!slot)
        return;
    Json data;
    data.Set("active_graphic_id"_sym, 1509);
    data.Set("active_graphic_y"_sym, -100);
    stun = New<Effect>(controller, EffectSource(),
        EffectDef::GetEffectDefFromString("disable_hero_properties,0,0,0,1", data), slot->GetHero());
    stun->CheckRequirementsAndApply();
}

void StunRandomValdrunHandler::RemoveEffect()
{
    if (const Ref<Effect> ended = std::exchange(stun, nullptr))
        ended->UnApplyDestroy();
}

void KillTargetHeroHandler::AddEffect()
{
    // The effect is still being placed on its targets.
    effect->CallbackOnApplyEffects(Bind<&KillTargetHeroHandler::KillTargets>(this));
}

void KillTargetHeroHandler::KillTargets()
{
    // A target that merely leads to a hero, such as his slot, isn't enough; it must be the hero
    // himself.
    for (IEffectOwner* const target : EffectTargets())
        if (Hero* const killed = target->AsHero(); killed && target == static_cast<IEffectOwner*>(killed))
            killed->KillHero(true);
}

void TanksALotHandler::AddEffect()
{
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    timer.Start(5, Bind<&TanksALotHandler::Tick>(this), engine::Repeat::Loop);
}

void TanksALotHandler::Tick()
{
    // The share of a hero's full health at his level that one tick takes. An amount of 2 in area
    // 10 gives 2 / 100 * 10 = 0.2, a fifth; in area 50 it is all of it.
    const double part
        = static_cast<double>(effectKey->GetDefaultComputedAmount()) / 100 * activeCampaign->CurrentAreaID();
    for (IEffectOwner* const target : EffectTargets()) {
        FormationSlot* const slot = target->AsFormationSlot();
        // Here only slots count, and an empty one is passed over.
        const Hero* const struck = slot && target == static_cast<IEffectOwner*>(slot) ? slot->GetHero() : nullptr;
        if (struck)
            slot->DamageHero(part * struck->Def().GetHealthAtLevel(struck->Level()), EffectSource(),
                HeroDamageType::Other, {.HeroPopDamage = true});
    }
}

}
