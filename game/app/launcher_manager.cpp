/*
 * Starts the launcher in place of the game and passes new window sizes on to it.
 */
#include "game/app/launcher_manager.h"

#include "engine/foundation/engine_settings.h"
#include "game/app/launcher_game.h"

namespace game
{

void LauncherManager::Awake()
{
    // Comes before the base's Awake, so that the given server's settings are there first.
    LoadSettings(server);
    GameManager::Awake();
}

void LauncherManager::StartGame()
{
    game = New<LauncherGame>(*rootDrawable);
}

void LauncherManager::ResolutionChanged()
{
    GameManager::ResolutionChanged();
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    if (game)
        game->ResolutionChanged(settings.ScreenWidth, settings.ScreenHeight);
}

}
