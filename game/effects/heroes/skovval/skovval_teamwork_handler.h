#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class SkovvalKobold {
    Benched = -1,
    All,
    Vlorp,
    Tribb,
    Ozzel,
    PleaseStandByVlorp,
    PleaseStandByTribb,
    PleaseStandByOzzel
};

class SkovvalTeamworkHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t GetAdjacentValdruns() const;
    Quad GetCarefullyBalancedBuffAmount() const;
    std::string GetStyledTopKoboldName() const;
    std::int32_t GetValdrunCountForHelloFellowHumans() const;
    static std::int32_t GetBackColumns(const Formation&);
    static std::int32_t GetFrontColumns(const Formation&);
    static std::int32_t GetMiddleColumns(const Formation&);
    static std::int32_t GetLawfulValdrunsCount(const Formation&);
    static std::int32_t GetUnaffiliatedValdrunsCount(const Formation&);
    static std::pair<Symbol, std::int32_t> GetMostPopulousRace(
        const Formation&); // "none" without heroes; and its count
    static std::string IsInactive(IEffectSource*, OstvarsGameController*, SkovvalKobold); // empty while active

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
