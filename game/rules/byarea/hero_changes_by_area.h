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

// Rules for heroes and slots. Those marked  are a MinAreaChange.
struct BlockedSlotInfo {
    explicit BlockedSlotInfo(const Json& = {}); // a value, how a blocked hero is shown
    std::optional<std::int32_t> EffectGraphic;
    std::optional<std::int32_t> FormationReplaceGraphic;
    std::optional<std::int32_t> PortraitReplaceGraphic;
    std::optional<std::int32_t> BlockedPortraitGraphic;
    bool GreyscaleBlocked = false;
};

// Nobody else reads it.
class HeroesByArea : public MinAreaChange
{
public:
};

class AreaHeroesBlocked : public ChangeByArea<HeroesByArea>
{
public:
    bool HeroBlockedAtArea(OstvarsGameController&, Hero&);
    BlockedSlotInfo BlockInfo;
    bool CanFieldBlockedOstvars = true;
    std::vector<std::int32_t> BlockedHeroEffects; // effect ids
};

class ForceUseHeroes : public ChangeByArea<ForcedSlots>
{
public:
    std::vector<std::int32_t> GetHeroIDs(QuellaneGameInstance*) const;
    std::vector<std::int32_t> StartLevels;
    void AddOverrideHero(std::int32_t heroID, std::int32_t slotID, bool forceSlot);
};

class TryUseHeroes : public base::Object
{
public:
    struct Info {
        std::int32_t HeroId = 0;
        std::int32_t SlotId = 0;
    };
    std::vector<Info> HeroInfo() const;
};

class SlotOffsetData : public MinAreaChange
{
public:
    Dictionary<std::int32_t, Vector2> Offsets; // slot id
};

class HeroDeathWipeData : public MinAreaChange
{
public:
    std::vector<std::int32_t> SlotIDs;
    game::OverlayDef OverlayDef;
};

class SlotFormationAbilities : public base::Object
{
public:
    std::int32_t FormationAbilityID = 0;
    std::vector<std::int32_t> SlotIDs;
    bool IsUserActionEffect = false;
};

class HeroEffects : public MinAreaChange
{
public:
    Dictionary<std::int32_t, std::vector<std::int32_t>> EffectsBySeat;
    Dictionary<std::int32_t, std::vector<std::int32_t>> EffectsByHero; // effect ids
};

class HeroEffectsByArea : public ChangeByArea<HeroEffects>
{
public:
    std::string FromName;
    bool PortraitOverlay = false;
    bool OwnedByHero = false;
};

}
