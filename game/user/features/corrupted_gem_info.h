#pragma once

#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CorruptedGemInfo : public base::Object
{
public:
    // The record without an event, kept by UserSpecialEvents; also for whoever only wants name, count or graphics.
    static CorruptedGemInfo& EventIndependent();
    SpecialEventHandler* FromEvent = nullptr;
    std::string Name;
    std::string NamePlural;
    Symbol MonsterDropTag;
    Quad InventoryCount() const;
    std::int32_t GraphicID = 0;
    std::int32_t DoodadGraphicID = 0;
    std::int32_t InventoryGraphicID = 0;
    std::int32_t PileGraphicID = 0;
    std::int32_t MerchantGraphicID = 0;
    std::int32_t GetAmountForDrop() const;
    void ConfirmDroppedAmount(std::int32_t);
    std::int32_t CorruptedGemsEarnedFromThisEvent = 0;
    float CurrentEligibleForAmount = 0; // as of the last GetAmountForDrop
    std::int32_t TotalExpectedEventGems = 0;
    std::int32_t EndEarlyBySeconds = 0;
    void ReadAction(const Json& action);
};

}
