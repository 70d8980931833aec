#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of both versions of Wizzik's spirit: he lies as if dead and is strengthened by two upgrades, until his ultimate
// is nearly ready again.
class WizzikSpiritForm : public BaseActiveEffectKeyHandler
{
protected:
    struct Upgrade {
        std::int32_t ID;
        std::int32_t Effect; // on him while he has the upgrade
    };
    struct Version {
        std::int32_t Ultimate;
        std::int32_t Graphic; // unless his skin has another
        std::int32_t SecondsLeft; // of the ultimate's cooldown, at its end
        Upgrade PackTactics;
        Upgrade CentipedeNet;
    };

    void AddEffect() override;
    void RemoveEffect() override;
    virtual Version GetVersion() const = 0;
    virtual void GoOn() { } // each pass
    Effect* CentipedeNet() const { return centipedeNet.given; } // or none

private:
    struct Buff {
        Ref<UpgradeEffectWatcher> watcher;
        Ref<Effect> given;
    };

    void EndOtherSpirits();
    void ChangeGraphic(const Version&);
    void UpdateBuffs();
    void UpdateBuff(Buff&, const Upgrade&);
    void Update();

    Buff packTactics, centipedeNet;
};

}
