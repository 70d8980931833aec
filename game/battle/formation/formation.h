#pragma once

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

// Something to play before a transition goes on. It calls what it is given once it is done.
using TransitionOverride = Callback<void(Callback<void()> done)>;

// The places of a party and the heroes on them. The party's controller owns it for the whole run; it owns the slots,
// which stay the same objects when another formation is set up.
class Formation : public base::Object
{
public:
    explicit Formation(OstvarsGameController&);

    OstvarsGameController& GameController() const;
    ActiveCampaignData& ActiveCampaign() const;
    FormationDef* Def() const; // none before the first Init

    // Slots
    const std::vector<FormationSlot*>& Slots() const; // the index is the slot's id
    std::int32_t ColumnCount() const;
    const std::vector<FormationSlot*>& GetSlotsForColumn(std::int32_t) const; // 0 is the front
    FormationSlot& GetSlotFromDef(const FormationSlotDef&) const;
    FormationSlot* GetSlotByHeroID(std::int32_t) const; // or none, like all that search
    FormationSlot* GetRandomSlotWithHero(bool aliveOnly) const;
    FormationSlot* GetClosestSlot(
        Vector2 pointer, Vector2 centerOffset, bool allowEmpty, float* distance = nullptr) const;

    // Heroes on them
    std::vector<Hero*> GetHeroes() const;
    std::vector<Hero*> GetNonEscortHeroes() const;
    std::vector<std::int32_t> GetHeroIDs() const; // without escorts
    Hero* GetHeroBySlotID(std::int32_t) const;
    Hero* GetRandomHeroInSlot(bool aliveOnly) const;
    std::int32_t NumAliveHeroes() const; // without invincible escorts
    bool IsFull() const;
    bool IsFullHeroesOnly() const; // and no escort among them
    void PlaceInAvailableSlot(Hero&); // does nothing if no slot takes the hero
    void PlaceInSlotByIndex(Hero&, std::int32_t index);
    void RestoreHeroHealth(bool areaTransitionHeal);
    // While true, slots hold back OnSlotHeroChange. Reset it by a scope guard.
    bool TempBlockFormationEvents() const;
    void SetTempBlockFormationEvents(bool);
    Callbacks<void()> OnUnblockFormationEvents;
    std::vector<std::int32_t> GetFormationHeroesForDebug() const; // for each slot: hero id, −1 empty, −2 escort

    // What they have in common; kept until a hero or a tag changes
    Dictionary<Symbol, std::int32_t> GetTagCounts() const;
    Dictionary<AffiliationDef*, std::int32_t> GetAffiliationCounts() const;
    const engine::KeyCounter<AffiliationDef*>& GetAffiliationCountsByDef() const;
    const engine::KeyCounter<Symbol>& GetRaceCountsByTag() const;
    const engine::KeyCounter<Symbol>& GetClassCountsByTag() const;
    bool IsMostCommonAffiliation(AffiliationDef&) const;
    bool IsMostCommonRace(Symbol) const;
    bool IsMostCommonClass(Symbol) const;

    // Place on the battlefield. The party looks to the right: its right edge is the front.
    Rect FormationBounds() const;
    Vector2 FormationCenter() const;
    void UpdateSlotPositions();
    static inline float FORMATION_SCALE = 6.25f; // spreads the definition's coordinates
    static inline float FORMATION_SLOT_OFFSET_X = 145;
    static inline float FORMATION_SLOT_OFFSET_Y = 395;

    // The slots that an effect's target key ("adj", "next_col" …) means, seen from a slot
    std::vector<FormationSlot*> ProcessTargetsFromKey(Effect* source, Symbol target, FormationSlot* base,
        const Json& parameters = {}, bool includeEmpty = false, bool includeEscorts = false) const;
    bool CheckFormationRequirement(Effect*, EffectRequirement&, FormationSlot* base) const;
    std::vector<FormationSlot*> GetFormationRequirementSlots(Effect*, EffectRequirement&, FormationSlot* base) const;
    static const Set<Symbol>& FormationRequirementStrings(); // requirements that need a base slot
    FormationTargetInversionHandler& InversionHandler();
    FormationTimedActionHandler& TimedActions();

    // Whom monsters attack. `possible` limits the choice.
    FormationSlot* GetAttackTarget(
        AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    std::vector<FormationSlot*> GetAttackTargets(
        AttackDef&, AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    std::optional<std::int32_t> GetFrontmostTargetableColumn() const;
    bool AttackingMonstersReached() const; // some stand before their slot
    std::int32_t NumAttackingMonstersReached() const;
    std::int32_t NumRangedAttackingMonsters() const;
    Event<void(std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged)>
        OnAttackingMonstersChanged;

    // The way from one area to the next
    bool InAreaTransition() const;
    void Transition(TransitionDirection, Callback<void()> done); // heroes run off or on the screen
    void TransitionSlots(Callback<void()> done);
    void AddTransitionOverride(TransitionDirection, TransitionOverride); // while there is one, the heroes stay
    void RemoveTransitionOverride(TransitionDirection, const TransitionOverride&);
    void ClearTransitionOverrides(TransitionDirection);
    void DoStaticTransitionOverrides(StaticTransitionType, Callback<void()> done);
    void AddStaticTransitionOverride(StaticTransitionType, TransitionOverride);
    void RemoveStaticTransitionOverride(StaticTransitionType, const TransitionOverride&);
    void ClearStaticTransitionOverride(StaticTransitionType);
    Callback<void()> MidTransitionOverride; // called instead of hiding the heroes
    std::vector<Hero*> SkipTransitionHeroes; // they stay where they are
    bool FormationCanWalk = true; // false: heroes stand while the background scrolls

    // Drag and drop
    bool IsDragging() const;
    FormationSlot* DraggingSlot() const; // or none
    void StartDragSlot(Hero&); // from the list of heroes
    bool IsStartDragAllowed(const FormationSlot&) const;
    bool IsEndDragAllowed(const FormationSlot&, const Hero&) const;
    bool SlotCanDropHero(const FormationSlot&, const Hero*) const;
    bool CanDropMoreOstvars() const;
    void SetForcedDrag(std::int32_t heroID, std::int32_t toSlotID); // no other drag is possible until Clear
    void ClearForcedDrag();
    void DoFingerDragAnimation(std::int32_t fromSlot, std::int32_t toSlot); // does nothing

    // Display
    void SetOverlayTint(base::Object& source, double alpha); // darkens the battlefield; 0 ends it
    void SetOverlayCutoutSlots(game::Slots, std::string_view graphic, bool flicker, Vector2 offset, Vector2 scale);
    void CheckUpdateTintCutouts();
    void ActivateWipeAll(Hero& wiper, const OverlayDef&); // kills all heroes, with a graphic on each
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
    void ShowFormationAbilityArrows(ArrowGenerator&); // in place of all others
    void ClearFormationArrows(ArrowGenerator&); // does nothing if others show
    void FadeFormationArrows();
    void FormationCheer();
    void FormationCinematic();

    // For the controller
    void Init(FormationDef*);
    void Clear();
    void Update(float elapsed);
    void SetNewArea(AreaLevel&);
    void AreaActivated();
    void AreaTransitionStart();
    void MidTransition();
    void AreaTransitionDone();
    void SetHeadlessGameMode();
    void ClearHeadlessGameMode();
};

}
