#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A key whose targets can't be used. All such effects on a hero are one: the first that ends frees him.
class BlockHeroHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey&) override;

protected:
    void AddEffect() override { }
    void RemoveEffect() override;

private:
    void SetBlocked(Hero*, bool) const;

    Dictionary<EffectKey*, Weak<Hero>> blocked;
};

}
