/*
 * Listens for killed monsters and, outside boss areas, takes a percentage of maximum health from
 * each living hero in the formation. An effect key on the hero can reduce the loss.
 */
#include "game/rules/active/monster_kills_damage_heroes.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"

namespace game
{

MonsterKillsDamageHeroes::MonsterKillsDamageHeroes(const Json& details)
    : damagePercent(SafeRead::Double(details, "percent"_sym))
{
}

void MonsterKillsDamageHeroes::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    listen(to.ActiveCampaign().EventDispatcher().MonsterKilled, Bind<&MonsterKillsDamageHeroes::MonsterKilled>(this));
}

void MonsterKillsDamageHeroes::RemoveEffects()
{
    listen.Clear();
}

void MonsterKillsDamageHeroes::MonsterKilled()
{
    if (const AreaLevel* const area = controller->GetArea().GetAreaLevel(); area && area->IsBossArea())
        return;
    for (const FormationSlot* const slot : controller->GetFormation().Slots()) {
        Hero* const hero = slot->GetHero();
        // Empty slots, occupants of another type and dead heroes are passed over.
        if (!hero || hero->Type() != HeroType::Hero || !hero->Alive())
            continue;
        const Quad blocked = hero->EffectKeys().GetEffectKeyValue("block_monster_killed_hero_damage"_sym, {}, 0,
            EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
        // Blocking is capped at 100 percent, so damage cannot turn into healing. With 250 maximum
        // health, 5 percent damage and 50 percent blocked, 12.5 becomes 6.25 and is rounded up to
        // 7; a hero with 4 health left loses just 4.
        const double taken = 1 - std::min(static_cast<double>(blocked), 100.0) / 100;
        // In this order 7% of 100 are 7, not a little more, which would be rounded up to 8.
        const double damage = std::min(hero->Health(), std::ceil(hero->MaxHealth() * damagePercent / 100 * taken));
        // Full blocking gives 0, and then no health change is made.
        if (damage > 0)
            hero->ChangeHealthBy(-damage, true, nullptr, true);
    }
}

}
