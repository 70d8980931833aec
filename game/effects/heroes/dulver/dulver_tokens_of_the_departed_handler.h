#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Dulver's account remembers for each campaign how far bosses were killed. He has as many stacks as that is together.
class DulverTokensOfTheDepartedHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void UpdateStacks();
};

}
