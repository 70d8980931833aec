#pragma once

#include "game/app/game_manager.h"
#include "game/names.h"

namespace game
{

class LauncherGame;

// A small program before the game: the player logs in, and it fetches and starts the newest game.
class LauncherManager : public GameManager
{
public:
    explicit LauncherManager(std::string server) : server(std::move(server)) { }
    void Awake() override;

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    const std::string server; // instead of the one that the settings name
    Ref<LauncherGame> game;
};

}
