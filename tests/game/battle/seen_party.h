/*
 * Sets up a watched battle whose interface tests can reach through Ui(): the layers are set before
 * Begin, the size after it, because the screen is asked of a party that has begun.
 */
#pragma once

#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_screen.h"
#include "tests/game/battle/battle_party.h"

// A party with its whole interface, on a screen of 1920x1080.
class SeenParty : public BattleParty
{
protected:
    void BeginSeen(Start start)
    {
        Logs = false;
        engine::DialogManager::Instance().SetTooltipLayer(*root);
        engine::DialogManager::Instance().SetOverLayer(*root);
        start.watched = true;
        Begin(start);
        Party().Screen()->Resize(1920, 1080);
    }
    game::UIController& Ui() const { return *Party().Screen()->GetUIController(); }
};
