#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

enum class AllowedHeroesFlag { Allow, Block };

class AllowedHeroesInfo : public base::Object
{
public:
    AllowedHeroesFlag AllowFlag{};
    Symbol AllowType; // "by_tags" …
    std::optional<std::int32_t> AllowedPortrait;
    std::optional<std::int32_t> BlockedPortrait;
    Ref<game::SlotTargets> SlotTargets;
    bool CanSwapBlocked = true;
    bool PassAny = false;
    Set<std::int32_t> IgnoreHeroIds;
    virtual bool IsHeroAvailable(Hero&, FormationSlotDef* slot = nullptr) const; // without slot: in general
    virtual bool AllowsHero(Hero&);
};

class SlotTargets : public base::Object
{
public:
    Symbol Type;
    std::vector<std::int32_t> Data;
    bool AppliesToSlot(FormationSlotDef&);
};

class StatComparison : public base::Object
{
public:
    explicit StatComparison(const Json&);
    bool Check(Hero&, AllowedHeroesFlag);
};

}
