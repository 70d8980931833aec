#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Made and held by the widget it belongs to, then AddSlot.
class FamiliarSlot : public engine::Drawable
{
public:
    explicit FamiliarSlot(FamiliarDisplay&);
    // What its familiar does; true: it acted.
    void SetAssignment(AssignmentType, std::int32_t slot, Callback<bool()> clickFunction = {});
    Familiar* GetFamiliar() const;
    bool IsEmpty() const;
    AssignmentType GetAssignmentType() const;
    std::int32_t AssignmentSlot() const;
    Hero* GetAssignedHero() const;
    engine::Drawable& CutoutBox() const;
    engine::Drawable& ClickRegion() const;
    std::int32_t SlotSize() const;
    bool IsDragging() const;
    bool Dropable = true;
    bool IsClickDamage = false;
    FamiliarPlacementTarget DropTarget{};
    Callbacks<void(Familiar*)> OnFamiliarChanged;
    void SetAsHideSlot();
    void SaveTrueBounds(std::int32_t width, std::int32_t height);
    bool CallClickFunction() const;
    void Swap(FamiliarSlot& source);
    void Init(Familiar*, bool fireChangedEvent);
    void UpdateFamiliarPosition(Vector2 base);
    void SlideTo(Vector2, float speed, Callback<void()> done);
    bool Moving() const;
    void ResetFacingDirection();
    static float DefaultFamiliarClickTime(AssignmentType); // seconds
    static void AddFamiliarMoveLog(std::string_view);
    static void ReportFamiliarsDebug();
};

}
