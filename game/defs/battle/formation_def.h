#pragma once

#include "engine/data/data_def.h"
#include "game/battle/formation/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Made by the GameRules, which own it.
class FormationDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::vector<Ref<FormationSlotDef>> Slots;
    FormationSlotDef* SlotByID(std::int32_t);
    Dictionary<std::int32_t, std::vector<FormationSlotDef*>> Columns;
    Dictionary<std::int32_t, std::pair<std::int32_t, std::int32_t>> ColumnYEdges; // slot ids
    std::int32_t HighestColumn = 0;
    std::int32_t LowestColumn = 0;
    std::int32_t TopRow = 0;
    std::int32_t BottomRow = 0;
    Rect FormationBounds;
    // Steps, unreachable ones absent.
    const Dictionary<FormationSlotDef*, std::int32_t>& GetSlotDistances(FormationSlotDef&) const;
    // All slots, at most 10.
    const Dictionary<FormationSlotDef*, std::int32_t>& GetSlotDirectDistances(FormationSlotDef&) const;
    // Slot ids, on a shortest path (one for all parties).
    bool IsSlotOnPath(std::int32_t start, std::int32_t end, std::int32_t slot) const;
    static bool IsFormationTarget(Symbol);
    static bool NeedsBaseSlot(Symbol target);
    static bool BaseSlotIsOK(const FormationSlotDef*, Symbol target);
    static bool BaseSlotIsOK(const FormationSlot*, Symbol target);
    static const Set<Symbol>& NoBaseSlotRequirements();
    // Only Formation::ProcessTargetsFromKey calls it, everybody else calls that.
    std::vector<FormationSlotDef*> ProcessTargetsFromKey(
        Formation&, Symbol key, FormationSlotDef* baseSlot, const Json& parameters);
};

}
