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
    using Distances = Dictionary<FormationSlotDef*, std::int32_t>;

    void ReadData(const Json& record) override;

    std::string Name = "Unknown Formation";
    std::vector<Ref<FormationSlotDef>> Slots;
    FormationSlotDef* SlotByID(std::int32_t) const; // or none
    Dictionary<std::int32_t, std::vector<FormationSlotDef*>> Columns; // each by y
    Dictionary<std::int32_t, std::pair<std::int32_t, std::int32_t>> ColumnYEdges; // slot ids: least and greatest y
    std::int32_t HighestColumn = 0;
    std::int32_t LowestColumn = 0;
    std::int32_t TopRow = 0; // the greatest
    std::int32_t BottomRow = 0;
    Rect FormationBounds; // on the battlefield

    const Distances& GetSlotDistances(FormationSlotDef&) const; // steps, unreachable ones absent
    const Distances& GetSlotDirectDistances(FormationSlotDef&) const; // all slots, at most 10
    bool IsSlotOnPath(std::int32_t start, std::int32_t end, std::int32_t slot) const; // slot ids, on a shortest path

    // Names of targets
    static bool IsFormationTarget(Symbol);
    static bool NeedsBaseSlot(Symbol target);
    static bool BaseSlotIsOK(const FormationSlotDef*, Symbol target);
    static bool BaseSlotIsOK(const FormationSlot*, Symbol target);
    static const Set<Symbol>& NoBaseSlotRequirements();
    // Only Formation::ProcessTargetsFromKey calls it, everybody else calls that.
    std::vector<FormationSlotDef*> ProcessTargetsFromKey(
        Formation&, Symbol key, FormationSlotDef* baseSlot, const Json& parameters);

private:
    const Distances& Known(std::vector<Distances>& known, FormationSlotDef& from,
        void (FormationDef::*measure)(FormationSlotDef&, Distances&) const) const;
    void MeasureSteps(FormationSlotDef& from, Distances&) const;
    void MeasureDirectly(FormationSlotDef& from, Distances&) const;

    // By slot id. The last one is for slots that aren't the formation's.
    mutable std::vector<Distances> steps;
    mutable std::vector<Distances> directly;
};

}
