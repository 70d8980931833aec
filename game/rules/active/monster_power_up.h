/*
 * Declares a rule that pairs a list of power-up definitions with the effects now growing on
 * monsters. Each running effect has its own amount and its own countdown, so several can grow on
 * one monster at different speeds.
 */
#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Effects on monsters that grow step by step as long as the monster lives.
class MonsterPowerUp : public base::Object, public IActiveGameChange
{
public:
    explicit MonsterPowerUp(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    struct PowerUp {
        Ref<game::EffectDef> EffectDef;
        float Interval = 1; // seconds
        double Amount = 0; // of each step
        std::optional<double> Max;
        std::optional<std::vector<std::int32_t>> MonsterIds; // none: all
        std::optional<std::string> Tags;
        bool SuitsTo(const MonsterDef&) const;
    };
    struct Growing {
        // A plain pointer that owns nothing: the PowerUp must keep its address while this entry
        // lives, so the vector that holds it mustn't be resized meanwhile.
        const PowerUp* From;
        Ref<game::Effect> Effect;
        double Amount;
        float TimeLeft;
    };

    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void Update(float elapsed);

    std::vector<PowerUp> powerUps;
    // The weak keys don't keep a monster alive.
    Dictionary<Weak<Monster>, std::vector<Growing>> growing;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
