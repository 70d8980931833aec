#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/debug/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The keyboard of the battle screen. Its sources are split: hot_key_manager.cpp (the battle) and hot_key_dialogs.cpp
// (dialogs, and what only developers may do). Owned by the Game.
class HotKeyManager : public base::Object
{
public:
    bool Enabled = false; // clear it while the player types, set it again
    void Init(OstvarsGameController&);
    void Update(float elapsed);
    bool CheckForCloseDialog() const; // Escape: whether the key is used up

private:
    bool KeysAllowed() const;
    void CountPresses();
    bool IsThirdPress(std::int32_t& presses);
    void ToggleCombatLog();
    bool CheckForLevel();
    bool CheckForUltimate() const;
    bool CheckForArea() const;
    bool CheckForFormation() const;
    bool CheckForFamiliar() const;
    bool CheckForOptions() const;
    void CheckForLevelMultiplier();

    // hot_key_dialogs.cpp
    bool CheckForDialog() const;
    bool CheckForEventDialogs() const;
    void CheckForAdmin() const;

    Weak<OstvarsGameController> controller; // of the foreground party; none while the game restarts
    engine::SimpleTimer levelupRepeatTimer;
    bool levelKeyWasDown = false;
    std::int32_t reportPresses = 0;
    std::int32_t logPresses = 0;
    float pressTimeLeft = 0; // seconds that remain for the next press
    Ref<DebugCombatLog> combatLog;
};

}
