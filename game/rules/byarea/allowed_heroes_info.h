#pragma once

#include "engine/core/util/utils_comparison.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

enum class AllowedHeroesFlag { Allow, Block };

// Which heroes may be used, or which may not. GameRules::GetAllowInfo makes them.
class AllowedHeroesInfo : public base::Object
{
public:
    AllowedHeroesFlag AllowFlag{};
    Symbol AllowType; // "by_tags" …
    std::optional<std::int32_t> AllowedPortrait; // graphics over the portraits of those who pass, and of the others
    std::optional<std::int32_t> BlockedPortrait;
    Ref<game::SlotTargets> SlotTargets; // none: all slots
    bool CanSwapBlocked = true;
    bool PassAny = false; // one comparison is enough
    Set<std::int32_t> IgnoreHeroIds; // heroes that count as if they were listed
    void Init(AllowedHeroesFlag, Symbol allowType, const Json& options);

    bool IsHeroAvailable(const Hero&, const FormationSlotDef* slot = nullptr) const; // without slot: in general
    virtual bool AllowsHero(const Hero&) const = 0; // whether it speaks of that hero
};

// The rules of a restriction, one for each of its keys.
std::vector<Ref<AllowedHeroesInfo>> ReadAllowedHeroes(const Json& restriction, AllowedHeroesFlag);

class SlotTargets : public base::Object
{
public:
    SlotTargets(Symbol type, std::vector<std::int32_t> data) : Type(type), Data(std::move(data)) { }

    Symbol Type; // "columns", "rows" or "slots"
    std::vector<std::int32_t> Data;
    bool AppliesToSlot(const FormationSlotDef&) const;
};

class StatComparison : public base::Object
{
public:
    explicit StatComparison(const Json&);
    // A hero with several forms is allowed if one form suits, and blocked if all do.
    bool Check(const Hero&, AllowedHeroesFlag) const;

private:
    Symbol stat;
    engine::Utils::ComparisonOp op;
    std::int32_t value;
};

}
