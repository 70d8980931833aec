/*
 * Lets a companion on a formation slot join in when the slot's hero starts an attack that isn't an
 * ultimate. The companion is either added here, if the data names a graphic, or borrowed from the
 * slot. UpdateCompanion settles this at the start and again whenever the slot's hero changes.
 */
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
    // A borrowed companion belongs to the slot and stays; only one that was added here is removed.
    if (former && OwnCompanion())
        slot->RemoveCompanion(*former);
}

std::optional<AttackingCompanionHandler::Look> AttackingCompanionHandler::OwnCompanion() const
{
    const Symbol graphic = "optional_companion_graphic_id"_sym;
    if (!Data().Has(graphic))
        return {};
    return Look{SafeRead::Int(Data(), graphic),
        {SafeRead::Float(Data(), "companion_x"_sym, 45), SafeRead::Float(Data(), "companion_y"_sym, 40)}};
}

// Companions may go with the hero who leaves.
void AttackingCompanionHandler::UpdateCompanion()
{
    // The former companion must go first, or a change of hero would leave two of them on the slot.
    RemoveEffect();
    const std::optional<Look> own = OwnCompanion();
    // The slot may have no companion to lend, which is why HeroAttackStarted checks for one.
    companion = own ? &slot->AddCompanionGraphic(own->Place.x, own->Place.y) : slot->Companion();
    if (own)
        companion->SetHeroGraphicByID(own->GraphicID, true);
}

void AttackingCompanionHandler::HeroAttackStarted(FormationSlot&, HeroAttackInstance& attack)
{
    Hero* const attacker = slot->GetHero();
    AttackDef* const leading = attack.GetAttackDef();
    if (attacker && leading && !leading->IsUltimate() && companion && companion->HasGraphic())
        HeroAttacks(*attacker, *leading);
}

void AttackingCompanionHandler::HeroAttacks(Hero& attacker, AttackDef& leading)
{
    AttackDef* const own = OstvarsGameDataSet::Instance().GetAttackDefByID(SafeRead::Int(Data(), "attack_id"_sym));
    // An attack that starts while the companion is still busy is skipped, not queued.
    if (!own || companion->IsAttacking())
        return;
    // If the hero's attack is worth 1000 and the amount is 30, the companion's attack gets 300.
    const Quad damage = attacker.AttackDamage(leading) * effectKey->GetDefaultComputedAmount() / 100;
    companion->Attack(attacker, *own, false, {}, damage);
}

}
