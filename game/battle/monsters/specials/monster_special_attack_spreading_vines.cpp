/*
 * Plays the attack pose, gives the vines effect to the target and, if he is already disabled, to
 * the heroes in adjacent slots, then reports done within the same call, even when he resists.
 */
#include "game/battle/monsters/specials/monster_special_attack_spreading_vines.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

bool MonsterSpecialAttackSpreadingVines::ActivateMelee(const Json& details)
{
    source->SetAnimation("attack"_sym);
    EffectDef* const vines = OstvarsGameDataSet::Instance().GetEffectDefByID(1117);
    if (vines && HasFighters() && !TargetResists(details)) { // a fatal hit may end with the pose
        std::vector<Hero*> entangled;
        // Tested before any vines are applied, so this attack's own effect can't cause the spread.
        // With two occupied neighbouring slots, three heroes are entangled, the target last.
        if (target->CheckHasEffect("disable_hero_properties"_sym, true))
            for (const FormationSlot* const slot : target->AdjSlots())
                if (slot->HasHero())
                    entangled.push_back(slot->GetHero());
        entangled.push_back(target);
        for (Hero* const hero : entangled) {
            const auto effect = New<Effect>(controller, source.Get(), vines, hero);
            effect->RemoveOnFinish(); // the effect has no other owner
            effect->CheckRequirementsAndApply();
        }
    }
    CallOnDone();
    return true;
}

}
