#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

struct SlotEscort {
    std::int32_t SlotID = 0;
    std::int32_t HP = 0;
    std::int32_t OffsetX = 0;
    std::int32_t OffsetY = 0;
    std::int32_t IgnoreSeat = -1;
    std::optional<std::int32_t> Graphic;
    std::optional<std::int32_t> HeroID;
    std::optional<std::int32_t> AttackID;
    std::optional<std::int32_t> Seed;
    std::optional<std::int32_t> ChangeAt;
    std::string Name;
    Symbol Target;
    Symbol Tag;
    float Scale = 0;
    FormationSlotSorting Sort{};
    Ref<AnimationSequencesDef> Sequences;
    std::vector<Ref<EffectDef>> EscortEffects;
    bool RandomFrameOnIdle = false;
    bool InheritHeroTags = false;
};

class EscortInfo : public MinAreaChange
{
public:
    std::vector<SlotEscort> Escorts;
    void UpdateEscortSlots(ActiveCampaignData&); // a value
};

}
