/*
 * Makes a static, indestructible monster in the place of a hero's double. The def is filled in
 * first and then given to Summon, and the finished monster gets its overlay. The result is null if
 * there is no def or the summoning fails.
 */
#include "game/battle/monsters/specials/doppelganger_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/summoning.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"

namespace game
{

Monster* CreateDoppelganger(Monster& by, const Hero& hero, const DoppelgangerLook& look)
{
    const Ref<MonsterDef> def = MonsterForThisLevel(by.Controller(), 1137);
    if (!def)
        return nullptr;
    def->StaticMonster = true;
    def->StaticPosition = look.Place;
    def->HealthBarOffsetX = look.HealthBarOffsetX;
    def->Indestructible = true;
    def->DamageMod = look.DamageMod;
    def->Scale = 1;
    def->UnlockHealthBarWhenStatic = true;
    // Only a def with a special ability can be told whom to copy. A dead hero has to be allowed as
    // a target explicitly.
    if (def->SpecialAbility.AsDictionary()) {
        def->SpecialAbility.Set("copy_target_id"_sym, hero.Def().ID);
        if (look.OfDeadHero)
            def->SpecialAbility.Set("can_target_dead_heroes"_sym, true);
    }
    // Each attack gets the same cooldown of 1, whatever the def had.
    for (const Ref<MonsterAttack>& attack : def->AvailableAttacks())
        attack->GetAttackDef().SetCooldownTime(1);
    Monster* const made = Summon(by, def, look.Place);
    if (!made)
        return nullptr;
    // The monster is made at its final place, so it has no way to walk and its transition ends at
    // once.
    made->DoneTransitioning();
    OverlayDef overlay;
    overlay.GraphicID = 14449;
    overlay.OffsetX = look.OverlayOffsetX;
    overlay.OffsetY = -150;
    made->AddOverlay(overlay);
    return made;
}

}
