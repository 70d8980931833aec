#pragma once

#include "game/battle/area_types.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// An instant action's call: the parameters of its effect string, and the key that contains it. Parameters count from 1.
// A missing or faulty one is a fault of the definition: std::invalid_argument ends the action.
class ActionCall
{
public:
    OstvarsGameController& Controller;
    EffectKeyHandler* Handler; // none for few actions only
    Symbol Key;
    const std::vector<std::string>& Parameters;
    bool IsUserAction;

    bool Has(std::size_t parameter) const { return parameter <= Parameters.size(); }
    const std::string& Text(std::size_t parameter) const;
    std::int32_t Whole(std::size_t parameter) const;
    double Real(std::size_t parameter) const;
    float Real(std::size_t parameter, float fallback) const; // for parameters that may be missing
    std::optional<std::int32_t> Graphic(std::size_t parameter) const;

    Effect& GetEffect() const;
    const Json& Data() const;
    double SampleAmount() const;
    Hero* Owner() const; // of the effect, or none, like all that follow
    IEffectSource* Source() const;
    Hero* SourceHero() const;
    Monster* SourceMonster() const;
    Hero* TargetHero() const; // the effect's default target
    Monster* TargetMonster() const;
    std::vector<IEffectOwner*> Targets() const; // of the key
    MonsterList TargetMonsters() const;
    std::vector<FormationSlot*> TargetSlots() const; // slots that the key's filters allow
    std::vector<FormationSlot*> TargetSlotsWithLivingHeroes() const;

    // Puts an effect on a target, which ends by itself.
    Ref<Effect> Apply(Ref<EffectDef>, IEffectSource*, IEffectOwner* target, Hero* owner, bool userAction = false) const;
};

}
