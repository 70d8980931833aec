#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Effects on the whole party that compete: when the event of one happens, it grows, and all others shrink. Their
// amounts are saved with the party.
class PersistentBalancedGlobalEffects : public base::Object, public IActiveGameChange
{
public:
    explicit PersistentBalancedGlobalEffects(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    struct BalancedEffect {
        Ref<EffectDef> Def;
        Ref<game::Effect> Effect; // none until applied
        Symbol Event; // "monster_killed"
        std::optional<std::string> MonsterTags; // for that event
        double Increment;
        double Amount;
        double Min;
        double Max;
        Json BuffDetails; // nothing: no box
        Weak<ActiveBuffBox> BuffBox;
    };

    void RestoreAmounts();
    void SaveAmounts();
    void ShowBuffBoxes();
    void UpdateBuffBox(const BalancedEffect&) const;
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void Raise(const BalancedEffect&);

    std::vector<BalancedEffect> effects;
    Ref<SimpleEffectSource> source;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
