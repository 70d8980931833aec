#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Blocks its key while its "active_condition" doesn't hold. An unknown condition never holds.
class ActiveConditionHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    // Asked at each hit, with the monster that is hit; may spend points.
    bool CheckCondition(Monster* target = nullptr);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::optional<std::int32_t> CountForCondition();
    std::int32_t CountSlots(const std::function<bool(Hero&)>&) const;
    std::int32_t CountUltimatesOnCooldown();
    bool AreAllMarkedForDeath() const;
    bool IsAskedOnlyAtHits() const;
    UpgradeDef* GetUpgrade() const; // upgrade whose keys include this one, or none

    void UpdateBlocked();
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroSlotChanged();
    void AtonementPointsChanged(ActiveCampaignData&);

    Weak<EffectKey> effectKey;
    Json details;
    Symbol condition;
    engine::SimpleTimer recheckTimer; // until the last ultimate is ready again; starts anew if it isn't by then
};

}
