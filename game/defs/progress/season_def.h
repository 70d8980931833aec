/*
 * Holds what the client shows of a season, along with the ids that link it to its challenge set
 * and its favor. ReadData fills the fields, including the two countdowns, and the layouts stay
 * private behind a lookup by hero.
 */
#pragma once

#include "engine/core/simple_time_remaining.h"
#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The place of a featured hero in the season's dialogs and in the shop.
struct SeasonLayoutData {
    Vector2 Offset;
    // One by one leaves the size unchanged; a zero default would make a hero without a given scale
    // vanish.
    Vector2 Scale{1, 1};
    std::int32_t DialogOrder = 0;
    std::int32_t ShopDisplayOrder = 0;
};

class SeasonDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string BlogLink;
    std::int32_t ChallengeSetID = 0;
    std::int32_t ResetCurrencyID = 0;
    // Zero holds only until ReadData runs, which puts 1 for a missing key, except for
    // SeasonPassAdGraphicID.
    std::int32_t CurrencyGraphicID = 0;
    std::int32_t LargeCurrencyGraphicID = 0;
    std::int32_t BuffBoxGraphicID = 0;
    std::int32_t IconGraphicID = 0;
    std::int32_t LargeIconGraphicID = 0;
    std::int32_t SeasonPassAdGraphicID = 0;
    std::int32_t ConsoleGraphicID = 0;
    std::int32_t BannerGraphicID = 0;
    std::int32_t BlankBannerGraphicID = 0;
    std::int32_t SeasonalQuestsGraphicID = 0;
    std::int32_t BlogGraphicID = 0;
    std::int32_t BlogQRCodeGraphicID = 0;
    std::int32_t SummaryGraphicID = 0; // behind these pages of its dialog
    std::int32_t RewardsGraphicID = 0;
    std::vector<std::int32_t> KeyValdrunIDs;
    SeasonLayoutData GetValdrunLayoutData(std::int32_t hero) const;
    engine::SimpleTimeRemaining TimeUntilStart;
    engine::SimpleTimeRemaining TimeUntilEnd;

private:
    // KeyValdrunIDs is read from a separate key, so a hero listed there may have no entry here.
    Dictionary<std::int32_t, SeasonLayoutData> layouts; // by hero
};

}
