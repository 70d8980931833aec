#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace game
{

// A figure that stands in the formation and is no hero of the player's.
struct SlotEscort {
    std::int32_t SlotID = 0;
    std::int32_t HP = 0;
    std::int32_t OffsetX = 0;
    std::int32_t OffsetY = 0;
    std::int32_t IgnoreSeat = -1;
    std::optional<std::int32_t> Graphic;
    std::optional<std::int32_t> HeroID; // the escort looks like that hero
    std::optional<std::int32_t> AttackID;
    std::optional<std::int32_t> Seed; // of its places
    std::optional<std::int32_t> ChangeAt; // the escort moves each time that so many areas have passed
    std::string Name;
    Symbol Target; // the slot that it moves to
    Symbol Tag;
    float Scale = 1;
    FormationSlotSorting Sort{};
    Json Sequences; // of its graphic, where they differ from the hero's or the usual ones
    std::vector<Ref<EffectDef>> EscortEffects;
    bool RandomFrameOnIdle = false;
    bool InheritHeroTags = false;
};

class EscortInfo : public MinAreaChange
{
public:
    explicit EscortInfo(const Json&); // of one escort ("slot_id") or of several ("slot_ids")

    std::vector<SlotEscort> Escorts;
    void UpdateEscortSlots(ActiveCampaignData&); // back to where they were when the party was saved

private:
    void ReadOne(const Json&);
    void ReadSeveral(const Json&);
};

}
