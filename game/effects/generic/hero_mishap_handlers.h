#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

// Handlers of keys by which adventures harm heroes.
namespace game
{

// One hero of the formation, chosen by chance, can do nothing while the effect lasts.
class StunRandomValdrunHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Ref<Effect> stun;
};

// The heroes on whom the effect is placed die.
class KillTargetHeroHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { }

private:
    void KillTargets();
};

// Every few seconds the heroes on its slots lose health, the more the higher the area is.
class TanksALotHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { timer.Stop(); }

private:
    void Tick();

    engine::SimpleTimer timer;
};

}
