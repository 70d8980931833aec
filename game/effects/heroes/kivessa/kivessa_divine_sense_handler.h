#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The party's statistics save these numbers: don't change their order.
enum class KivessaStance {
    Aggressive,
    Wall,
    Deflect,
    LastResort,
    Unknown, // of a broken save: the next one is Wall
    None
};

// Each of Kivessa's ultimates leads her into the next stance, which has an ultimate and keys of its own.
class KivessaDivineSenseHandler : public BaseActiveEffectKeyHandler
{
public:
    // Raised when she takes a stance, also the same again, and when she loses the ability. In any party.
    static Event<void(KivessaDivineSenseHandler&)>& StanceChanged()
    {
        static Event<void(KivessaDivineSenseHandler&)> event;
        return event;
    }
    KivessaStance CurrentStance() const { return stance; } // None without the ability
    KivessaStance PreviousStance() const { return previous; }
    void TakeStance(KivessaStance);
    void RetakeStance(); // also restores her ultimate
    std::string GetCurrentStanceName() const;
    void ShowSmiteReady(); // until the next stance
    void FireDescriptionUpdated();

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool HasDeflect() const; // not in the second version
    KivessaStance NextStance() const;
    std::int32_t Ultimate() const;
    std::vector<EffectKeyHandler*> KeysOf(KivessaStance) const;
    void SwitchKeys();
    void ShowOnBadge(std::int32_t sequence);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);

    KivessaStance stance = KivessaStance::None;
    KivessaStance previous = KivessaStance::None;
    Weak<OverlayGraphic> badge;
    engine::SimpleTimer ultimateDelay;
};

}
