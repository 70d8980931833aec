/*
 * Puts no limits on a party: heroes and upgrades can always be bought, and heroes fit in each
 * slot. Entering a new area restores the formation's health.
 */
#include "game/user/party/user_instance_hero_handler.h"

#include "game/battle/formation/formation.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT const std::vector<Hero*>& UserInstanceHeroHandler::HeroesInInstance() const
{
    // The user's whole list, not filtered by party or by ownership.
    return UserData::Instance().HeroHandler().Heroes();
}
UNBUILT bool UserInstanceHeroHandler::CanPurchaseHero(std::int32_t, bool) const
{
    return true;
}
UNBUILT bool UserInstanceHeroHandler::CanPurchaseUpgrade(std::int32_t) const
{
    return true;
}
UNBUILT void UserInstanceHeroHandler::SetNewArea(AreaLevel&, OstvarsGameController& controller)
{
    controller.GetFormation().RestoreHeroHealth(true);
}
// True even for a null hero or a slot already taken.
UNBUILT bool UserInstanceHeroHandler::SlotCanPutHero(FormationSlot&, Hero*)
{
    return true;
}
UNBUILT bool UserInstanceHeroHandler::HeroCanPutInSlot(Hero*)
{
    return true;
}

}
