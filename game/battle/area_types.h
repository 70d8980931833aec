#pragma once

#include "base/slab_vector.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

enum class BossChestStates { None, WaitingForBossDefeated, WaitingForLoot, Awarding };

enum class FindMonsterSearch { Frontmost, Backmost };

enum class DoodadPositionType {
    Fixed, // to a part of the background
    Scrolling, // with the background
    Static // on the screen
};

// The search of Area::GetFrontMonster. GetNearestMonster heeds only the first three and ForDamage.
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

// Options of Area::DeactivateMonster.
struct MonsterRemoval {
    bool ClearEffectKeys = true;
    bool PerformKillPass = false; // counts it as killed, unless it was before
    bool CheckNewSpawns = true; // others may come at once
};

// In the order in which they came, unless said otherwise.
using MonsterList = base::SlabVector<Monster*>;

// A piece of scenery that the area owns.
class DoodadInfo : public base::Object
{
public:
    Ref<engine::Drawable> Graphic;
    Vector2 Base;
    float ZOffset = 0;
    DoodadPositionType PositionType{};
    float ScrollRest = 0; // of a pixel, not yet scrolled
};

}
