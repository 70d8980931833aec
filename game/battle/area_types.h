#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

enum class BossChestStates { None, WaitingForBossDefeated, WaitingForLoot, Awarding };

enum class FindMonsterSearch { Frontmost, Backmost };

// With the scenery, drifting left, on the screen.
enum class DoodadPositionType { Fixed, Scrolling, Static };

// The flags of GetFrontMonster in their order, all false; GetNearestMonster heeds the first three and ForDamage.
struct MonsterSearch {
    bool DestructibleOnly = false;
    bool IncludePushBackMonsters = false;
    bool CheckQueuedDamage = false;
    bool IncludeAttacklessMonsters = false;
    bool IncludeStaticMonsters = false;
    bool ForDamage = false;
    bool ClickableOnly = false;
    bool ExcludeZeroDamageMod = false;
    bool IgnoreClickImmune = false;
};

// In the area's order unless said otherwise.
using MonsterList = std::vector<Monster*>;

class DoodadInfo : public base::Object
{
public:
    Ref<engine::Drawable> Graphic;
    Vector2 Base;
    float ZOffset = 0;
    DoodadPositionType PositionType{};
};

}
