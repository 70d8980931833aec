#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class VarrathonPerfectImitationHandler;

// Base of the abilities that go with his imitations. Each acts on the effect's key "buff_upgrade".
class VarrathonImitationAbility : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override; // call it last: it tells of an imitation that is there
    virtual void Imitates(const std::optional<std::string>& monster) = 0; // none: it has ended
    EffectKeyHandler* Buff() const; // may be none, like Stacks()
    EffectStacks* Stacks() const;
    void SetStacks(std::int32_t) const;
    void AddStack() const;

private:
    void Changed(VarrathonPerfectImitationHandler&);
};

}
