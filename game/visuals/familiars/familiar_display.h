#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/visuals/forward.h"

namespace game
{

enum class FamiliarPlacementType { Hotkey, Drag, PlacementMode };

// AssignmentType is in familiar_def.h.
enum class FamiliarPlacementTarget { MainUI, PotionDialog };

// The party's familiars and where they sit. Owned by the controller.
//
// The interface brings most slots and gives them to AddSlot; a party in the background has no interface and makes them
// itself. Its sources are split: familiar_display.cpp (familiars and slots) and familiar_actions.cpp (what they do).
// How the player moves them is in FamiliarPlacementMode.
class FamiliarDisplay : public engine::Drawable
{
public:
    explicit FamiliarDisplay(OstvarsGameController&);

    const std::vector<FamiliarSlot*>& AllSlots() const { return slots; }
    void AddSlot(FamiliarSlot&);
    FamiliarSlot* GetFamiliarSlotByAssignment(AssignmentType, std::int32_t slot) const;
    std::vector<FamiliarSlot*> GetAllFamiliarSlotsByType(AssignmentType) const; // by number
    const std::vector<Ref<Familiar>>& GetAllFamiliars() const { return familiars; }
    Familiar* GetFamiliarByID(std::int32_t) const;
    Familiar* GetAssignedFamiliar(AssignmentType, std::int32_t slot) const;
    Familiar* GetNextFamiliar() const; // a free one
    FamiliarSlot* GetSlot(const Familiar&) const;
    std::int32_t NumClickers() const;
    float GetBGFamiliarRateMultiplier(AssignmentType) const; // how much faster they act in the background

    // False means not moved.
    bool PlaceInEmptySlot(Familiar&);
    bool PlaceInEmptySlot(FamiliarDef&, bool addToInstanceIfNecessary);
    bool SetAssignment(FamiliarDef&, AssignmentType, std::int32_t slot);
    bool SetAssignmentFromLoad(FamiliarDef&, AssignmentType, std::int32_t slot);
    void AssignFamiliarToSlot(FamiliarSlot*, Familiar*);
    void AssignDisabledUltFamiliar(FamiliarDef&, FamiliarSlot& ultSlot);
    void SetSkin(FamiliarDef&, FamiliarSkinDef*); // none: its own looks
    void MatchFamiliarToSlot(FamiliarSlot&); // takes the one that is assigned there
    void RemoveAllFamiliars(bool fromDisplay); // true: of the slots that show
    std::string ShouldBeRemovingReason; // for the log of moves

    // Lets all familiars at seats act this often, for the catch-up.
    void FireAllSeatFamiliars(std::int32_t count, Dictionary<std::int32_t, std::int32_t>& slotsLeveled);

    // The player moves them
    void ShowDragLocations(FamiliarPlacementType, bool keep = false);
    void HideDragLocations(FamiliarPlacementType);
    void Close();
    void BeginDrag(FamiliarDef&);
    bool Drop(FamiliarSlot&, Vector2);
    void DrawUltimateSlots();
    void LiftFamiliar(FamiliarSlot&); // above the darkened screen
    void SetDragSlot(FamiliarSlot*);
    bool KeepShowing() const;
    bool HotKeyShowing() const;
    FamiliarPlacementTarget PlacementTarget() const;
    void SetPlacementTarget(FamiliarPlacementTarget to);
    engine::Drawable& DragLayer() const;
    void ShowFamiliarTip(FamiliarSlot&, std::int32_t count);
    void HideFamiliarTip();
    void UpdateFamiliarTip(FamiliarSlot&, std::int32_t count);

    void SetUltimateBarSlots(UltimateBarFamiliarSlots& to) { ultimateSlots = &to; }
    UltimateBarFamiliarSlots* UltimateSlots() const { return ultimateSlots; }
    void FadeIn();
    void FadeOut(Callback<void()> done);

    OstvarsGameController& GameController() const { return controller; }
    QuellaneGameInstance& Party() const;
    UserData& GetUserData() const;

    // For the controller
    void LoadFamiliarData();
    void Init(bool atStartTime);
    void Update(float elapsed);
    void Clear(bool clearSlots);
    void ResolutionChanged(std::int32_t width, std::int32_t height);

private:
    using ClickFunction = bool (FamiliarDisplay::*)(std::int32_t slot, Familiar&);

    Familiar& AddFamiliar(FamiliarDef&);
    void EnsureSlot(AssignmentType, std::int32_t number, ClickFunction);
    void EnsureBackgroundSlots(bool atStartTime);
    void EnsurePotionSlots();
    void PlaceFamiliarsInSlots();
    void PositionClickerSlots();
    void ReadRateMultipliers();
    void FamiliarUnlocked();
    void AreaChanged();
    void Fade(float alpha) { SetAlpha(alpha); }
    bool MoveTo(FamiliarSlot*, Familiar*);

    // Actions of the familiars (familiar_actions.cpp)
    bool LevelUpHero(std::int32_t seat, Familiar&);
    bool LevelUpClick(std::int32_t, Familiar&);
    bool FireUltimate(std::int32_t seat, Familiar&);
    bool GoToRandomUltimate(std::int32_t, Familiar&);
    bool FireRandomUltimate(std::int32_t, Familiar&);
    void Wander(Familiar&, ClickFunction then);
    bool ClickAnyBuffType(std::int32_t group, Familiar&);
    bool ClickBuffDef(std::int32_t buffID, Familiar&);
    std::int32_t LevelAt(const FamiliarSlot&) const;
    void UpdateFamiliarUltsDroppableOffline();
    void RecreateOfflineUltSpecificFamiliars();
    Dictionary<std::int32_t, std::int32_t> UltimateFamiliarsOfCore() const;

    OstvarsGameController& controller;
    const Ref<engine::Drawable> slotLayer;
    const Ref<FamiliarPlacementMode> placement;
    std::vector<FamiliarSlot*> slots; // in the order in which they came
    std::vector<Ref<FamiliarSlot>> ownSlots; // of the collection and the clickers
    std::vector<Ref<FamiliarSlot>>
        spareSlots; // for what has none in the interface; among the slots while they are used
    std::vector<FamiliarSlot*> clickerSlots;
    std::int32_t collectionSize = 20; // slots for familiars without work
    std::vector<Ref<Familiar>> familiars;
    UltimateBarFamiliarSlots* ultimateSlots = nullptr;
    Dictionary<AssignmentType, float> rateMultipliers;
    Dictionary<std::int32_t, std::int32_t> ultimatesAtStart; // familiars by seat, in the background
    engine::SimpleTween fadeTween;
    bool inited = false;
    bool listens = false;
};

}
