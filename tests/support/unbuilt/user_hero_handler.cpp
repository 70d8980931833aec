/*
 * Finds heroes in the hero list of the shared account.
 */
#include "game/user/features/user_hero_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "tests/support/unbuilt/account.h"

namespace game
{

UNBUILT const std::vector<Hero*>& UserHeroHandler::Heroes() const
{
    return UnbuiltAccount::Instance().HeroList;
}

UNBUILT void UserHeroHandler::MarkAsDirty() { }

// Searches from the front, so the first match wins; an unknown id gives null.
UNBUILT Hero* UserHeroHandler::GetHeroByID(std::int32_t id) const
{
    for (Hero* hero : Heroes())
        if (hero->Def().ID == id)
            return hero;
    return nullptr;
}

}
