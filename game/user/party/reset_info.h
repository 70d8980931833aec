#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A run's figures at its reset; the handler and its displays hold it by Ref, since the server corrects
// ResetCurrency later.
class ResetInfo : public base::Object
{
public:
    QuellaneGameInstance* GameInstance = nullptr;
    AdventureDef* AdventureBeforeReset = nullptr;
    Quad GoldEarned;
    Quad ResetCurrency;
    Quad ResetCurrencyPercentBonus; // a fraction
    Quad DamageDealt;
    Quad HighestDamageDealt;
    Quad HighestBaseDamageDealt;
    Quad ResetCurrencyAmountBonus() const; // currency × fraction, rounded up
    std::int32_t MonstersKilled = 0;
    std::int32_t BossesKilled = 0;
    std::int32_t DistractionsClicked = 0;
    std::int32_t SilverChestsFound = 0;
    std::int32_t GoldChestsFound = 0;
    std::int32_t GemsEarned = 0;
    std::int32_t HighestDamageDealtHeroID = 0;
    std::int32_t HighestBaseDamageDealtHeroID = 0; // 0 for none
    double TimeSinceReset = 0; // seconds
    double DamageTaken = 0;
    double DamageHealed = 0;
    bool BonusAdWatched = false;
    bool IsRetry = false; // the reset of this run has failed before
};

}
