#pragma once

#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/forward.h"

namespace game
{

// The mode in which the player moves familiars: the screen is darkened, each slot that takes one is a framed hole in
// it, and the familiars lie above. It shows while a key is held, while one is dragged, or until the player leaves it.
// Only for the party on the screen, and not on consoles. FamiliarDisplay owns it.
class FamiliarPlacementMode : public base::Object
{
public:
    explicit FamiliarPlacementMode(FamiliarDisplay&);

    void Show(FamiliarPlacementType, bool keep);
    void Hide(FamiliarPlacementType);
    void Close(); // the player leaves it
    bool Showing() const { return showing; }
    bool KeepShowing() const { return keepShowing; }
    bool HotKeyShowing() const { return reasons.Contains(FamiliarPlacementType::Hotkey); }
    FamiliarPlacementTarget Target() const { return target; }
    void SetTarget(FamiliarPlacementTarget to) { target = to; }
    void ResolutionChanged() { isMisplaced = true; }
    void Update(); // keeps lifted familiars at their slots

    engine::Drawable& DragLayer() const { return *dragLayer; }
    void BeginDrag(FamiliarDef&);
    void SetDragSlot(FamiliarSlot* to) { dragSlot = to; }
    bool Drop(FamiliarSlot&, Vector2); // false: back to where it was
    void LiftFamiliar(FamiliarSlot&);
    void DrawUltimateSlots();

    void ShowTip(FamiliarSlot&, std::int32_t count);
    void HideTip();
    void UpdateTip(FamiliarSlot&, std::int32_t count);

private:
    // The places of the leave button and of the slot that takes familiars off.
    struct Places {
        Rect leave;
        FamiliarSlot* hideSlot = nullptr;
        Rect hide;
    };

    bool IsAllowed() const;
    Places GetPlaces() const;
    void Build();
    void TakeDown();
    void TakeDownAtOnce();
    void ShowSlot(FamiliarSlot&, float left, float right);
    void ShowHideSlot(const Places&);
    void ShowLeaveButton(const Rect&);
    void ShowUltimates();
    bool IsInReach(const FamiliarSlot& slot) const;
    void CutOut(engine::Drawable& hole);
    void Frame(FamiliarSlot&, Vector2 at);
    void ForceDrop();
    void Rebuild();
    void HeroesChanged();
    void DialogOpenOrClosed(engine::Dialog&);
    std::optional<std::pair<float, float>> PanelSpan() const; // of the hero panel, on the screen

    FamiliarDisplay& display; // owner of this mode
    const Ref<engine::Drawable> dragLayer;
    const Ref<engine::DialogBlocker> darkness;
    const Ref<engine::DrawableButton> leaveButton;
    const Ref<engine::Drawable> leaveFrame;
    const Ref<engine::Drawable> leaveText;
    const Ref<engine::Drawable> hideGround; // behind the text
    const Ref<engine::Drawable> hideText;
    Ref<FamiliarTip> tip; // made when first shown
    Set<FamiliarPlacementType> reasons;
    bool isMisplaced = false; // after a resize, until the next update: what it frames is laid out only then
    Weak<FamiliarSlot> hideSlot;
    Weak<FamiliarSlot> dragSlot;
    FamiliarPlacementTarget target = FamiliarPlacementTarget::MainUI;
    bool showing = false;
    bool keepShowing = false;
    bool forceDrop = false;
    bool listens = false;
};

}
