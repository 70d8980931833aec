#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/battle/overlay_def.h"
#include "game/names.h"
#include "game/rules/byarea/forced_slots.h"
#include "game/rules/change_by_area.h"

namespace game
{

// The look of a blocked hero. Without data: as always.
struct BlockedSlotInfo {
    explicit BlockedSlotInfo(const Json& = {});
    std::optional<std::int32_t> EffectGraphic; // over the hero
    std::optional<std::int32_t> FormationReplaceGraphic; // in the hero's place
    std::optional<std::int32_t> PortraitReplaceGraphic;
    std::optional<std::int32_t> BlockedPortraitGraphic; // over the portrait
    bool GreyscaleBlocked = false;
};

class HeroesByArea : public MinAreaChange
{
public:
    explicit HeroesByArea(const Json&);

    std::vector<std::int32_t> Seats;
};

// Heroes that can't be used in some areas: those of certain seats, or all but one of each seat, drawn by lot.
class AreaHeroesBlocked : public ChangeByArea<HeroesByArea>
{
public:
    explicit AreaHeroesBlocked(const Json&);

    bool HeroBlockedAtArea(OstvarsGameController&, const Hero&);
    BlockedSlotInfo BlockInfo;
    bool CanFieldBlockedOstvars = true; // blocked heroes may stay in the formation
    std::vector<std::int32_t> BlockedHeroEffects; // effect ids

private:
    void DrawHeroes(OstvarsGameController&);

    bool random = false;
    std::int32_t levelsPerDraw = 0;
    std::vector<Set<std::int32_t>> drawnHeroes; // ids, for so many levels each
};

// Heroes that the adventure puts into the party.
class ForceUseHeroes : public ChangeByArea<ForcedSlots>
{
public:
    explicit ForceUseHeroes(const Json&);

    std::vector<std::int32_t> GetHeroIDs(QuellaneGameInstance*); // a saved key hero takes the places of all
    std::vector<std::int32_t> StartLevels;
    void AddOverrideHero(std::int32_t heroID, std::int32_t slotID, bool forceSlot);

private:
    void OverwriteForced(std::int32_t heroID);

    std::vector<std::int32_t> heroIDs;
    bool overrideHeroes = false;
};

// Heroes that join the party at its start if they are free.
class TryUseHeroes : public base::Object
{
public:
    struct Info {
        std::int32_t HeroId = 0;
        std::int32_t SlotId = 0;
    };
    explicit TryUseHeroes(const Json&);

    const std::vector<Info>& HeroInfo() const { return heroes; }

private:
    std::vector<Info> heroes;
};

class SlotOffsetData : public MinAreaChange
{
public:
    explicit SlotOffsetData(const Json&);

    void AddData(const Json&);
    Dictionary<std::int32_t, Vector2> Offsets; // by slot id
};

// Offsets of slots from their usual place.
class SlotOffsetSet : public ChangeByArea<SlotOffsetData>
{
public:
    void AddData(const Json&); // all data without an area share one entry

private:
    Weak<SlotOffsetData> offsetsForAllAreas;
};

// Slots whose hero mustn't die.
class HeroDeathWipeData : public MinAreaChange
{
public:
    explicit HeroDeathWipeData(const Json&);

    std::vector<std::int32_t> SlotIDs;
    game::OverlayDef OverlayDef;
};

class SlotFormationAbilities : public base::Object
{
public:
    explicit SlotFormationAbilities(const Json&);

    std::int32_t FormationAbilityID = 0;
    std::vector<std::int32_t> SlotIDs;
    bool IsUserActionEffect = false;
};

class HeroEffects : public MinAreaChange
{
public:
    explicit HeroEffects(const Json&);

    Dictionary<std::int32_t, std::vector<std::int32_t>> EffectsBySeat; // effect ids
    Dictionary<std::int32_t, std::vector<std::int32_t>> EffectsByHero;
};

class HeroEffectsByArea : public ChangeByArea<HeroEffects>
{
public:
    HeroEffectsByArea(const Json&, bool recheckEveryArea); // false: as the data say

    std::string FromName; // named as the source of the effects; may be empty
    bool PortraitOverlay = false;
    bool OwnedByHero = true;
};

}
