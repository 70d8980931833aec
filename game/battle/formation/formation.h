#pragma once

#include "base/object.h"
#include "engine/foundation/key_counter.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

using Slots = std::span<FormationSlot* const>;

// Calls its Callback<void()> once.
using TransitionOverride = Callback<void(Callback<void()>)>;

// Of a party; its controller owns it for the whole run (controller.GetFormation()).
class Formation : public base::Object
{
public:
    explicit Formation(OstvarsGameController&);
    void Init(FormationDef*);
    void Clear();
    void Update(float elapsed);
    OstvarsGameController& GameController() const;
    ActiveCampaignData& ActiveCampaign() const;
    FormationDef* Def() const;

    // --- Slots and heroes

    const std::vector<FormationSlot*>& Slots() const; // index = slot id
    std::int32_t ColumnCount() const;
    const std::vector<FormationSlot*>& GetSlotsForColumn(std::int32_t) const; // 0: the front
    FormationSlot& GetSlotFromDef(FormationSlotDef&);
    FormationSlot* GetSlotByHeroID(std::int32_t) const;
    Hero* GetHeroBySlotID(std::int32_t) const;
    FormationSlot* GetRandomSlotWithHero(bool aliveOnly) const;
    Hero* GetRandomHeroInSlot(bool aliveOnly) const;
    FormationSlot* GetClosestSlot(
        Vector2 pointer, Vector2 centerOffset, bool allowEmpty, float* distance = nullptr) const;
    std::vector<Hero*> GetHeroes() const;
    std::vector<Hero*> GetNonEscortHeroes() const;
    std::vector<std::int32_t> GetHeroIDs() const; // no escorts
    std::vector<std::int32_t> GetFormationHeroesForDebug() const;
    bool IsFull() const;
    bool IsFullHeroesOnly() const;
    std::int32_t NumAliveHeroes() const;
    Dictionary<Symbol, std::int32_t> GetTagCounts() const;
    Dictionary<AffiliationDef*, std::int32_t> GetAffiliationCounts() const;
    const engine::KeyCounter<AffiliationDef*>& GetAffiliationCountsByDef() const;
    const engine::KeyCounter<Symbol>& GetRaceCountsByTag() const;
    const engine::KeyCounter<Symbol>& GetClassCountsByTag() const;
    bool IsMostCommonAffiliation(AffiliationDef&) const;
    bool IsMostCommonRace(Symbol) const;
    bool IsMostCommonClass(Symbol) const;
    Rect FormationBounds() const; // right edge = the front
    Vector2 FormationCenter() const;
    static inline float FORMATION_SCALE = 6.25f;
    static inline float FORMATION_SLOT_OFFSET_X = 145;
    static inline float FORMATION_SLOT_OFFSET_Y = 395;

    // --- Targets and requirements

    // "adj", "next_col" …; inversion included.
    std::vector<FormationSlot*> ProcessTargetsFromKey(Effect* source, Symbol target, FormationSlot* base,
        const Json& parameters = {}, bool includeEmpty = false, bool includeEscorts = false);
    bool CheckFormationRequirement(Effect*, EffectRequirement&, FormationSlot* base);
    std::vector<FormationSlot*> GetFormationRequirementSlots(Effect*, EffectRequirement&, FormationSlot* base) const;
    static const Set<Symbol>& FormationRequirementStrings(); // need a base slot
    FormationSlot* GetAttackTarget(
        AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    std::vector<FormationSlot*> GetAttackTargets(
        AttackDef&, AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    std::optional<std::int32_t> GetFrontmostTargetableColumn() const;
    std::int32_t NumAttackingMonstersReached() const;
    std::int32_t NumRangedAttackingMonsters() const;
    bool AttackingMonstersReached() const;
    Event<void(std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged)>
        OnAttackingMonstersChanged;

    // --- Areas and transitions

    void SetNewArea(AreaLevel&);
    void AreaActivated();
    bool FormationCanWalk = true;
    void RestoreHeroHealth(bool areaTransitionHeal);
    void UpdateSlotPositions();
    void PlaceInAvailableSlot(Hero&);
    void PlaceInSlotByIndex(Hero&, std::int32_t index); // nothing when no slot accepts it
    void Transition(TransitionDirection, Callback<void()>);
    void DoStaticTransitionOverrides(StaticTransitionType, Callback<void()>);
    void TransitionSlots(Callback<void()>);
    void AreaTransitionStart();
    void MidTransition();
    void AreaTransitionDone();
    bool InAreaTransition() const;
    void AddTransitionOverride(TransitionDirection, TransitionOverride);
    void RemoveTransitionOverride(TransitionDirection, TransitionOverride);
    void ClearTransitionOverrides(TransitionDirection); // all slots stay while a direction has one
    void AddStaticTransitionOverride(StaticTransitionType, TransitionOverride);
    void RemoveStaticTransitionOverride(StaticTransitionType, TransitionOverride);
    void ClearStaticTransitionOverride(StaticTransitionType);
    Callback<void()> MidTransitionOverride; // instead of hiding the heroes
    std::vector<Hero*> SkipTransitionHeroes;

    // --- Drag and drop

    void StartDragSlot(Hero&); // from a list
    FormationSlot* DraggingSlot() const;
    bool IsDragging() const;
    bool IsStartDragAllowed(FormationSlot&) const;
    bool IsEndDragAllowed(FormationSlot&, Hero&) const;
    bool SlotCanDropHero(FormationSlot&, Hero*);
    bool CanDropMoreOstvars() const;
    void SetForcedDrag(std::int32_t heroID, std::int32_t toSlotID);
    void ClearForcedDrag();
    void DoFingerDragAnimation(std::int32_t fromSlot, std::int32_t toSlot); // does nothing
    // True holds the slots' hero changes back; reset it by a scope guard.
    bool TempBlockFormationEvents() const;
    void SetTempBlockFormationEvents(bool to);
    Callbacks<void()> OnUnblockFormationEvents;

    // --- Display

    void SetOverlayTint(base::Object& source, double alpha); // 0 ends
    void SetOverlayCutoutSlots(game::Slots, std::string_view graphic, bool flicker, Vector2 offset, Vector2 scale);
    void CheckUpdateTintCutouts();
    void ActivateWipeAll(Hero& wiper, const OverlayDef&);
    bool AllWiped() const;
    bool ReadyToTransitionAfterWipe() const;
    Callbacks<void()> OnReadyToTransitionAfterWipe;
    DPSDisplayMode CurrentDPSDisplayMode() const;
    void ToggleDPSMode();
    void ShowDPS(bool);
    void ShowFormationCircles(bool);
    void HideFormationOverlays(bool); // behind menus
    void ShowHeroUIDisplays();
    void StartFadeSlotsTimer();
    void FormationCinematic();
    void FormationCheer();
    void SetHeadlessGameMode();
    void ClearHeadlessGameMode();
    void ShowFormationAbilityArrows(ArrowGenerator&); // in place of all others
    void ClearFormationArrows(ArrowGenerator&); // only if its own show
    void FadeFormationArrows();
    FormationTimedActionHandler& TimedActions();
    FormationTargetInversionHandler& InversionHandler();
};

}
