#include "game/effects/generic/attacking_companion_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void AttackingCompanionHandler::AddEffect()
{
    slot = OstvarsObjects::GetThisAs<FormationSlot>(effectKey->Target());
    UpdateCompanion();
    listen(slot->OnSlotHeroChange, Bind<&AttackingCompanionHandler::UpdateCompanion>(this));
    listen(slot->OnHeroAttackStarted, Bind<&AttackingCompanionHandler::HeroAttackStarted>(this));
}

void AttackingCompanionHandler::RemoveEffect()
{
    FormationCharacter* const former = std::exchange(companion, nullptr);
    if (former && Data().Has("optional_companion_graphic_id"_sym))
        slot->RemoveCompanion(*former);
}

// Companions may go with the hero who leaves.
void AttackingCompanionHandler::UpdateCompanion()
{
    RemoveEffect();
    if (!Data().Has("optional_companion_graphic_id"_sym)) {
        companion = slot->Companion();
        return;
    }
    companion = &slot->AddCompanionGraphic(
        SafeRead::Float(Data(), "companion_x"_sym, 45), SafeRead::Float(Data(), "companion_y"_sym, 40));
    companion->SetHeroGraphicByID(SafeRead::Int(Data(), "optional_companion_graphic_id"_sym), true);
}

void AttackingCompanionHandler::HeroAttackStarted(FormationSlot&, HeroAttackInstance& attack)
{
    Hero* const attacker = slot->GetHero();
    AttackDef* const leading = attack.GetAttackDef();
    AttackDef* const own = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
    if (!attacker || !leading || leading->IsUltimate() || !own || !companion || !companion->HasGraphic()
        || companion->IsAttacking())
        return;
    const Quad damage = attacker->AttackDamage(*leading) * effectKey->GetDefaultComputedAmount() / 100;
    companion->Attack(*attacker, *own, false, {}, damage);
}

}
