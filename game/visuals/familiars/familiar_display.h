#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class FamiliarPlacementType { Hotkey, Drag, PlacementMode };

// AssignmentType is in familiar_def.h.
enum class FamiliarPlacementTarget { MainUI, PotionDialog };

// The party's familiars and where they sit. Owned by the controller.
class FamiliarDisplay : public engine::Drawable
{
public:
    explicit FamiliarDisplay(OstvarsGameController&);

    const std::vector<FamiliarSlot*>& AllSlots() const;
    void AddSlot(FamiliarSlot&);
    FamiliarSlot* GetFamiliarSlotByAssignment(AssignmentType, std::int32_t slot) const;
    std::vector<FamiliarSlot*> GetAllFamiliarSlotsByType(AssignmentType) const; // by number
    const std::vector<Ref<Familiar>>& GetAllFamiliars() const;
    Familiar* GetFamiliarByID(std::int32_t) const;
    Familiar* GetAssignedFamiliar(AssignmentType, std::int32_t slot) const;
    Familiar* GetNextFamiliar() const; // a free one
    std::int32_t NumClickers() const;
    bool PlaceInEmptySlot(Familiar&);
    bool PlaceInEmptySlot(FamiliarDef&, bool addToInstanceIfNecessary);
    bool SetAssignment(FamiliarDef&, AssignmentType, std::int32_t slot);
    bool SetAssignmentFromLoad(FamiliarDef&, AssignmentType, std::int32_t slot);
    void AssignFamiliarToSlot(FamiliarSlot*, Familiar*);
    void AssignDisabledUltFamiliar(FamiliarDef&, FamiliarSlot& ultSlot);
    void RemoveAllFamiliars(bool fromDisplay);
    void FireAllSeatFamiliars(std::int32_t count, Dictionary<std::int32_t, std::int32_t>& slotsLeveled);
    void ShowDragLocations(FamiliarPlacementType, bool keep = false);
    void HideDragLocations(FamiliarPlacementType);
    void Close();
    void BeginDrag(FamiliarDef&);
    bool Drop(FamiliarSlot&, Vector2);
    void DrawUltimateSlots();
    bool KeepShowing() const;
    FamiliarPlacementTarget PlacementTarget() const;
    void SetPlacementTarget(FamiliarPlacementTarget to);
    void SetUltimateBarSlots(UltimateBarFamiliarSlots&);
    UltimateBarFamiliarSlots* UltimateSlots() const;
    std::string ShouldBeRemovingReason;
    void FadeIn();
    void FadeOut(Callback<void()> done);
    void LoadFamiliarData();
    void Init(bool atStartTime);
    void Update(float elapsed);
    void Clear(bool clearSlots);
    void ResolutionChanged(std::int32_t width, std::int32_t height);
};

}
