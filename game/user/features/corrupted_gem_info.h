#pragma once

#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The corrupted gems of an emergence event. How many the account has is a statistic, so all records tell the same, but
// for what was found since the server last spoke.
class CorruptedGemInfo : public base::Object
{
public:
    CorruptedGemInfo(); // without an event
    CorruptedGemInfo(SpecialEventHandler&, const Json& record, const Json& userRecord);

    // The record without an event, kept by UserSpecialEvents; also used for name, count and graphics alone.
    static CorruptedGemInfo& EventIndependent();

    SpecialEventHandler* FromEvent = nullptr;
    std::string Name;
    std::string NamePlural;
    Symbol MonsterDropTag;
    std::int32_t GraphicID = 0;
    std::int32_t DoodadGraphicID = 0;
    std::int32_t InventoryGraphicID = 0;
    std::int32_t PileGraphicID = 0;
    std::int32_t MerchantGraphicID = 0;
    Quad InventoryCount() const;
    Event<void(Quad count)> OnUpdateInventoryCount;

    // Monsters drop them evenly over the event's time.
    std::int32_t GetAmountForDrop();
    void ConfirmDroppedAmount(std::int32_t);
    std::int32_t CorruptedGemsEarnedFromThisEvent = 0;
    float CurrentEligibleForAmount = 0; // as of the last GetAmountForDrop
    std::int32_t TotalExpectedEventGems = 0;
    std::int32_t EndEarlyBySeconds = 900;

    void ReadAction(const Json& action); // the server's word
    void AddSaveData(Json& event);
    void SaveFailed();

private:
    void TellCount();
    void ChallengeCompleted(ChallengeDef&);

    Quad found; // since the server last told how many there are
    std::int32_t earnedWhenSaved = 0; // of this event, as the server has heard
    std::int32_t earnedInSave = 0; // how many of them the last save told it about
    std::int32_t questsCompleted = 0; // since the last save
    std::int32_t questsInSave = 0;
    float dropPercent = 2.5f;
    std::int32_t largestDrop = 5;
};

}
