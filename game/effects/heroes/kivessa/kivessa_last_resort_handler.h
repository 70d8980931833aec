#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class KivessaDivineSenseHandler;

// A buff as long as she has no other resort. It wears off meanwhile, and recovers in her other stances.
class KivessaLastResortHandler : public BaseActiveEffectKeyHandler
{
public:
    Quad GetCurrentBuffAmount() const;

protected:
    void AddEffect() override;

private:
    void StanceChanged(KivessaDivineSenseHandler&);
    void Update(const KivessaDivineSenseHandler*);
    void ChangeAmount(Quad by);

    Ref<Effect> buff; // only in that stance
    engine::SimpleTimer change;
};

}
