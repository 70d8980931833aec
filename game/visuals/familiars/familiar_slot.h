#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// A place where a familiar may sit, and what it does there on a timer: clicks, levels a hero, fires an ultimate. Made
// and held by the widget it belongs to, then given to FamiliarDisplay::AddSlot.
class FamiliarSlot : public engine::Drawable
{
public:
    explicit FamiliarSlot(FamiliarDisplay&);
    // Sets the task of its familiar. clickFunction returns true if the familiar acted.
    void SetAssignment(AssignmentType, std::int32_t slot, Callback<bool()> clickFunction = {});
    Familiar* GetFamiliar() const { return familiar; }
    bool IsEmpty() const { return !familiar; }
    AssignmentType GetAssignmentType() const { return type; }
    std::int32_t AssignmentSlot() const { return number; }
    Hero* GetAssignedHero() const; // of a seat's slot, or none
    engine::Drawable& CutoutBox() const { return *cutoutBox; } // its area; a hole while familiars are moved
    engine::Drawable& ClickRegion() const { return *clickRegion; }
    engine::Drawable& Border() const { return *border; }
    std::int32_t SlotSize() const { return Size; }
    Vector2 TrueSize() const { return trueSize; } // as its widget laid it out
    bool IsDragging() const { return dragging; }
    bool Dropable = true;
    bool IsClickDamage = false;
    FamiliarPlacementTarget DropTarget;
    Callbacks<void(Familiar*)> OnFamiliarChanged;
    void SetAsHideSlot() { isHideSlot = true; } // takes familiars off
    void SaveTrueBounds(std::int32_t width, std::int32_t height); // call it when its frame has got its size

    bool CallClickFunction() const;
    void Swap(FamiliarSlot& source);
    void Init(Familiar*, bool fireChangedEvent); // none empties it
    void UpdateFamiliarPosition(Vector2 base);
    void SlideTo(Vector2, float speed, Callback<void()> done);
    bool Moving() const { return slideTween.Active(); }
    void ResetFacingDirection();
    static float DefaultFamiliarClickTime(AssignmentType); // seconds

    // A log of the moves of familiars, for a report to the developers.
    static void AddFamiliarMoveLog(std::string_view);
    static void ReportFamiliarsDebug();

    // For the display
    void Update(float elapsed);
    void AreaChanged() { actionsInArea = 0; }
    void EnlargeClickRegion();
    void CropClickRegion();
    void SetClickRegionSize(float width, float height);
    bool OverClickRegion(Vector2 onScreen) const;
    void BeginDrag();
    void EndDrag(Vector2);

private:
    static constexpr std::int32_t Size = 64;

    void ResetClickTimer();
    void Act();
    void ClickFrontMonster(Familiar&);
    void PlaceClickRegion();
    void LogMove(const Familiar* to) const;
    void AssignmentChanged(FamiliarDef&);
    void MouseDown();
    void MouseOver();
    void MouseOff();
    void DragMove(Vector2);
    void Slide(float part);

    FamiliarDisplay& display; // outlives its slots
    const Ref<engine::Drawable> clickRegion;
    const Ref<engine::Drawable> cutoutBox;
    const Ref<engine::Drawable> border;
    Familiar* familiar = nullptr; // the display owns it
    AssignmentType type{};
    std::int32_t number = -1;
    Callback<bool()> clickFunction;
    float clickTimer = 0;
    std::int32_t actionsInArea = 0;
    Vector2 trueSize;
    float familiarScale = 1;
    bool isHideSlot = false;
    bool dragging = false;
    engine::SimpleTween slideTween;
    Vector2 slideStart;
    Vector2 slideWay;
};

}
