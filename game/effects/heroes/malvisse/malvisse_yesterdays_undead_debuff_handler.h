#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// Gives its monster a pallor and more tags.
class MalvisseYesterdaysUndeadDebuffHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Weak<Monster> monster;
    Ref<FlashEffect> pallor;
};

}
