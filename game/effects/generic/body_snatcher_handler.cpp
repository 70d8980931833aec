/*
 * Gives the monster its mimic ability, and takes the hero it imitates out of his formation slot
 * until the effect ends. Take empties the slot, blocks the hero and locks him against swaps;
 * GiveBack undoes this and puts him back if his place is still his.
 */
#include "game/effects/generic/body_snatcher_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/specials/monster_mimic_valdrun_ability_handler.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void BodySnatcherHandler::AddEffect()
{
    monster = OstvarsObjects::GetThisAs<Monster>(effectKey->Target());
    mimicry = dynamic_cast<MonsterMimicValdrunAbilityHandler*>(monster->AddSpecialAbility("mimic_valdrun"_sym));
    const HeroDef* const model = mimicry ? mimicry->Mimic() : nullptr;
    // If there is nobody to imitate, or he isn't in the formation, no hero is taken.
    if (FormationSlot* const slot = model ? formation->GetSlotByHeroID(model->ID) : nullptr)
        Take(*slot);
}

void BodySnatcherHandler::RemoveEffect()
{
    GiveBack();
    if (MonsterMimicValdrunAbilityHandler* const ended = std::exchange(mimicry, nullptr))
        ended->Deactivate();
    // This also clears locks that GiveBack didn't reach because the hero no longer exists.
    gameInstance->HeroHandler().RemoveAllHeroSwapLocksWithKey("mimic_valdrun"_sym);
}

void BodySnatcherHandler::Take(FormationSlot& slot)
{
    place = &slot;
    // The hero has to be noted before the slot is emptied, since the slot is where he is found.
    taken = slot.GetHero();
    slot.Init(nullptr);
    SetBlocked(true);
    gameInstance->HeroHandler().AddHeroSwapLock(*taken, "mimic_valdrun"_sym);
}

void BodySnatcherHandler::GiveBack()
{
    // Clearing the place first makes a second call do nothing.
    FormationSlot* const slot = std::exchange(place, nullptr);
    if (!slot || !taken)
        return;
    Hero& returned = *taken;
    // SetBlocked works on the taken hero, so he is forgotten only after it.
    SetBlocked(false);
    taken = nullptr;
    UserInstanceHeroHandler& heroes = gameInstance->HeroHandler();
    heroes.RemoveHeroSwapLock(returned, "mimic_valdrun"_sym);
    // If somebody else stands there now, or the hero has left the campaign, he is merely freed.
    if (slot->HasHero() || !returned.ActiveCampaign())
        return;
    if (!SafeRead::Bool(Data(), "return_alive"_sym))
        returned.KillHero(true, monster);
    // The seat may have been given to another hero meanwhile; then the slot stays empty.
    if (heroes.GetHeroInSeat(returned.Def().SeatID) != &returned)
        return;
    slot->Init(&returned);
    returned.SlotUpdated(slot);
}

void BodySnatcherHandler::SetBlocked(bool to) const
{
    BlockedSlotInfo look;
    look.GreyscaleBlocked = true;
    taken->UpdateBlocked(gameInstance, "body_snatcher"_sym, to, &look, false);
}

}
