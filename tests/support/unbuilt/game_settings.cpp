/*
 * Answers settings queries with fixed values: never an admin, and English as language.
 */
#include "game/app/game_settings.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT bool GameSettings::ADMIN() const
{
    return false;
}

UNBUILT GameLanguage GameSettings::Language() const
{
    return GameLanguage::English;
}

}
