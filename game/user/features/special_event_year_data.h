/*
 * Holds what a special event offers in one year, plus the small records for its spotlight and
 * buff.
 */
#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

struct SpecialEventSpotlightData {
    std::string URL;
    std::string GraphicURL;
    std::int32_t GraphicID = 0;
    bool ShowHeroName = false;
};

// Without a BuffID the event's effects are applied to its heroes directly instead of through a
// buff.
struct PromoBuffInfo {
    std::optional<std::int32_t> BuffID;
    std::string Title;
    std::string Desc;
};

// The offers of one year of a special event. Owned by its SpecialEventHandler.
class SpecialEventYearData : public base::Object
{
public:
    explicit SpecialEventYearData(std::int32_t year) : Year(year) { }
    void ReadData(const Json& record);

    std::int32_t Year; // from 1
    bool Unlocked = false;
    // −1 if the record names none.
    std::int32_t PremiumChestTypeID = -1;
    std::string ShopDesc;
    std::vector<std::int32_t> TabGraphics;
    SpecialEventSpotlightData SpotlightData;
    // Plain pointers into the game's data set, not owned here. Unknown ids are left out, so the
    // list may be empty.
    std::vector<HeroDef*> Heroes; // the year's hero first
    std::vector<ChestTypeDef*> Chests;
    std::vector<AdventureDef*> Objectives;
    std::vector<AchievementDef*> Achievements;
    std::vector<AchievementDef*> HeroAchievements;
    // Only for display
    std::vector<LootDef*> Equipment;
    std::vector<UpgradeDef*> Specializations;
    std::vector<Ref<UpgradeDef>> Upgrades;
};

}
