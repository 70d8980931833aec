#pragma once

#include "game/app/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class TrabaskinBountyHunterHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDiscoveredFavoredFoes(Hero*);
    static std::string GetUndiscoveredFavoredFoes(Hero*);
    static std::int32_t GetFavoredFoeCount(Hero*); // 0 without the ability
    static std::uint64_t GetCurrentFavoredFoes(QuellaneGameInstance&); // packed tags

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
