#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class BuffDisplayInfo : public MinAreaChange
{
public:
    explicit BuffDisplayInfo(const Json&);

    bool Present = true;
    Symbol BuffKey;
    std::string Name;
    std::int32_t GraphicID = 0;
    std::string Description;
    std::string Description2;
    Symbol StackedEffectUpdate; // shows how often an effect with this key is stacked
    Symbol UseEffectKeyDesc; // or the description of one with this key
    bool Dynamic = false; // the amount may change
};

// A box among the running buffs that tells of a rule. Only the party on the screen has it.
class BuffDisplayByArea : public ChangeByArea<BuffDisplayInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    void Begin(); // when the interface is ready
    ActiveBuffsBar2* Bar() const; // none without an interface
    void UpdateBox();
    void RemoveBox();
    void ListenTo(const BuffDisplayInfo&);
    std::vector<EffectKey*> DescribedKeys(const BuffDisplayInfo&) const;
    std::string GetSecondDescription(const BuffDisplayInfo&) const;
    void EffectKeyAmountChanged(EffectKeyCollection&, EffectKey&);

    OstvarsGameController* controller = nullptr; // while it is applied
    Weak<ActiveBuffBox> box;
    base::Subscriptions listen;
};

}
