#pragma once

#include "base/slab_vector.h"
#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/foundation/key_counter.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/visuals/forward.h"

namespace game
{

using Slots = std::span<FormationSlot* const>;

// Something to play before a transition goes on. It calls what it is given once it is done.
using TransitionOverride = Callback<void(Callback<void()> done)>;

// A drag that the tutorial demands: no other hero may be dragged, and nowhere else.
struct ForcedDrag {
    std::int32_t HeroID = 0;
    std::int32_t ToSlotID = 0;
};

// The places of a party and the heroes on them. The party's controller owns it for the whole run; it owns the slots,
// which stay the same objects when another formation is set up.
//
// Its sources are split: formation.cpp (slots, heroes, pass), _targets, _requirements, _transitions, _drag, _display
// and _arrows.
class Formation : public base::Object
{
public:
    explicit Formation(OstvarsGameController&);

    OstvarsGameController& GameController() const { return controller; }
    ActiveCampaignData& ActiveCampaign() const;
    FormationDef* Def() const { return definition; } // none before the first Init and after Clear

    // Slots
    const std::vector<FormationSlot*>& Slots() const { return slots; } // the index is the slot's id
    std::int32_t ColumnCount() const { return static_cast<std::int32_t>(slotsByColumn.size()); }
    const std::vector<FormationSlot*>& GetSlotsForColumn(std::int32_t) const; // 0 is the front
    FormationSlot& GetSlotFromDef(const FormationSlotDef&) const;
    FormationSlot* GetSlotByHeroID(std::int32_t) const; // or none, like all that search
    FormationSlot* GetRandomSlotWithHero(bool aliveOnly) const;
    FormationSlot* GetSlotPointedAt(Vector2 pointer) const; // whose hero stands there, else the closest one
    FormationSlot* GetClosestSlot(
        Vector2 pointer, Vector2 centerOffset, bool allowEmpty, float* distance = nullptr) const;

    // Heroes on them
    std::vector<Hero*> GetHeroes() const;
    std::vector<Hero*> GetNonEscortHeroes() const;
    std::vector<std::int32_t> GetHeroIDs() const; // without escorts
    Hero* GetHeroBySlotID(std::int32_t) const;
    Hero* GetRandomHeroInSlot(bool aliveOnly) const;
    std::int32_t NumAliveHeroes() const { return numAliveHeroes; } // without invincible escorts
    bool IsFull() const;
    bool IsFullHeroesOnly() const; // no escort among the heroes
    void PlaceInAvailableSlot(Hero&); // does nothing if no slot takes the hero
    void PlaceInSlotByIndex(Hero&, std::int32_t index);
    void RestoreHeroHealth(bool areaTransitionHeal);
    // While true, slots hold back OnSlotHeroChange. Reset it by a scope guard.
    bool TempBlockFormationEvents() const { return blocksEvents; }
    void SetTempBlockFormationEvents(bool);
    Callbacks<void()> OnUnblockFormationEvents;
    std::vector<std::int32_t> GetFormationHeroesForDebug() const; // for each slot: hero id, −1 empty, −2 escort

    // Things that heroes have in common; kept until a hero or a tag changes
    Dictionary<Symbol, std::int32_t> GetTagCounts() const;
    Dictionary<AffiliationDef*, std::int32_t> GetAffiliationCounts() const;
    const engine::KeyCounter<AffiliationDef*>& GetAffiliationCountsByDef() const;
    const engine::KeyCounter<Symbol>& GetRaceCountsByTag() const;
    const engine::KeyCounter<Symbol>& GetClassCountsByTag() const;
    bool IsMostCommonAffiliation(AffiliationDef&) const;
    bool IsMostCommonRace(Symbol) const;
    bool IsMostCommonClass(Symbol) const;

    // Place on the battlefield. The party looks to the right: its right edge is the front.
    Rect FormationBounds() const { return formationBounds; }
    Vector2 FormationCenter() const;
    void UpdateSlotPositions();
    static constexpr float FORMATION_SCALE = 6.25f; // spreads the definition's coordinates
    static constexpr float FORMATION_SLOT_OFFSET_X = 145;
    static constexpr float FORMATION_SLOT_OFFSET_Y = 395;

    // The slots that an effect's target key ("adj", "next_col" …) means, seen from a slot
    std::vector<FormationSlot*> ProcessTargetsFromKey(Effect* source, Symbol target, FormationSlot* base,
        const Json& parameters = {}, bool includeEmpty = false, bool includeEscorts = false) const;
    bool CheckFormationRequirement(Effect*, EffectRequirement&, FormationSlot* base) const;
    std::vector<FormationSlot*> GetFormationRequirementSlots(Effect*, EffectRequirement&, FormationSlot* base) const;
    static const Set<Symbol>& FormationRequirementStrings(); // requirements that need a base slot
    FormationTargetInversionHandler& InversionHandler() const { return *inversionHandler; }
    FormationTimedActionHandler& TimedActions() const { return *timedActions; }

    // Whom monsters attack. `possible` limits the choice.
    FormationSlot* GetAttackTarget(
        AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    base::SlabVector<FormationSlot*> GetAttackTargets(
        AttackDef&, AttackTarget, game::Slots except = {}, std::optional<game::Slots> possible = {}) const;
    std::optional<std::int32_t> GetFrontmostTargetableColumn() const;
    bool AttackingMonstersReached() const { return numAttackingMonstersReached > 0; } // some stand before their slot
    std::int32_t NumAttackingMonstersReached() const { return numAttackingMonstersReached; }
    std::int32_t NumRangedAttackingMonsters() const { return numRangedAttackingMonsters; }
    Event<void(std::int32_t reached, std::int32_t ranged, std::int32_t oldReached, std::int32_t oldRanged)>
        OnAttackingMonstersChanged;

    // The way from one area to the next
    bool InAreaTransition() const { return inAreaTransition; }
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
    std::vector<Hero*> SkipTransitionHeroes; // heroes who stay where they are
    bool FormationCanWalk = true; // false: heroes stand while the background scrolls

    // Drag and drop
    bool IsDragging() const { return draggingSlot != nullptr; }
    FormationSlot* DraggingSlot() const { return draggingSlot; } // or none
    void StartDragSlot(Hero&); // from the list of heroes
    bool IsStartDragAllowed(const FormationSlot&) const;
    bool IsEndDragAllowed(const FormationSlot&, const Hero&) const;
    bool IsOnBottomBar(Vector2 at) const; // where heroes are dropped to leave
    bool SlotCanDropHero(const FormationSlot&, const Hero*) const;
    bool CanDropMoreOstvars() const;
    bool CheckMatchingTags(const Hero* removed, const Hero* added) const; // the balance that the rules demand
    void SetForcedDrag(std::int32_t heroID, std::int32_t toSlotID); // no other drag is possible until Clear
    void ClearForcedDrag();
    void DoFingerDragAnimation(std::int32_t, std::int32_t) { }

    // Display
    void SetOverlayTint(base::Object& source, double alpha); // darkens the battlefield; 0 ends it
    void SetOverlayCutoutSlots(game::Slots, std::string_view graphic, bool flicker, Vector2 offset, Vector2 scale);
    void CheckUpdateTintCutouts();
    void ActivateWipeAll(Hero& wiper, const OverlayDef&); // kills all heroes, with a graphic on each
    bool AllWiped() const { return allWiped; }
    bool ReadyToTransitionAfterWipe() const { return wipeAllGraphics.IsEmpty(); }
    Callbacks<void()> OnReadyToTransitionAfterWipe;
    DPSDisplayMode CurrentDPSDisplayMode() const { return dpsDisplayMode; }
    void ToggleDPSMode();
    void ShowDPS(bool);
    void ShowFormationCircles(bool);
    void HideFormationOverlays(bool); // behind menus
    void ShowHeroUIDisplays();
    void StartFadeSlotsTimer();
    void ShowFormationAbilityArrows(ArrowGenerator&); // in place of all others
    void ClearFormationArrows(ArrowGenerator&); // does nothing if others show
    void FadeFormationArrows();
    ArrowGenerator* ShownArrows() const { return arrowGenerator; } // or none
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

    // For its slots
    double PlayedSeconds() const { return playedSeconds; }
    Ref<FormationCharacter> LendCharacter(FormationSlot&); // companions and fake characters
    void ReturnCharacter(FormationCharacter&);
    Ref<FormationSlotEffectIndicator> LendBubble();
    void ReturnBubble(FormationSlotEffectIndicator&);
    void PointerReleased();
    void UpdateSlotTintCutout(const FormationSlot&);

private:
    // formation.cpp
    void SetupSlots(FormationDef&);
    void ShowSlotNumbers();
    void HideSlotNumbers();
    void LockSlots();
    void SortByAttackOrder();
    void UpdateSlots(float elapsed);
    void UpdateHover();
    void PointAt(FormationSlot*); // shows whom the pointer means, or that it means nobody
    FormationSlot* SlotUnderPointer() const;
    void ResizeFormation();
    void InvalidateCountCaches();
    void SlotChanged();
    void CountAliveHeroes();
    void HeroKilled();
    void HeroChanged();

    // formation_targets.cpp
    std::optional<std::int32_t> GetBackmostTargetableColumn(
        game::Slots except, const std::optional<game::Slots>& possible) const;
    FormationSlot* GetPrioritySlot(
        game::Slots among, game::Slots except, const std::optional<game::Slots>& possible) const;
    FormationSlot* GetLowestHealthHeroSlot() const;
    base::SlabVector<FormationSlot*> GetColumns(std::int32_t from, std::int32_t to, const AttackDef&) const;

    // formation_requirements.cpp
    std::optional<std::vector<FormationSlot*>> RequirementSlots(
        Effect*, const EffectRequirement&, FormationSlot* base) const;
    std::optional<std::vector<FormationSlot*>> SelectSlots(
        Effect*, const EffectRequirement&, FormationSlot* base) const;
    std::vector<FormationSlot*> SlotsOfTarget(Effect*, const Json& target, FormationSlot* base) const;
    bool SelectionSuits(
        const EffectRequirement&, const std::vector<FormationSlot*>& found, const FormationSlot* base) const;
    static std::optional<std::vector<std::int32_t>> ListedHeroes(const Json& requirement);
    bool CheckUpgradeStacks(const Json& requirement) const;
    bool IsYembraTiger() const;

    // formation_transitions.cpp
    void ForceHeroes();
    void PlaceEscorts(std::int32_t level);
    Ref<Hero> MakeEscort(const SlotEscort&) const;
    std::int32_t PlaceOf(const SlotEscort&, std::int32_t level, std::vector<std::int32_t>& seeded) const;
    std::int32_t SeededSlot(const SlotEscort&, std::int32_t level, std::int32_t offset) const;
    std::int32_t TargetSlot(Symbol target, std::int32_t current, std::int32_t ignoreSeat) const;
    bool EscortMoves(std::int32_t changeAt, std::int32_t level) const;
    std::optional<std::int32_t> GetEscortValue(std::string_view name) const; // saved with the party
    void SaveEscortValue(std::string_view name, std::int32_t) const;
    static void RemoveFirst(std::vector<TransitionOverride>&, const TransitionOverride&);
    void RunOverrides(const std::vector<TransitionOverride>&, Callback<void()> done);
    void StaggerHero(FormationSlot&);
    void TransitionDone();
    void InterruptAreaTransition();
    void ResumedWalking();

    // formation_drag.cpp
    void MouseDown(Vector2);
    void MouseClick(Vector2);
    void PressSlot(FormationSlot&);
    void StartHeldDrag();
    void SlotDragging(FormationSlot&);
    void SlotDragged(FormationSlot&, Vector2, bool completed);
    FormationSlot* Drop(FormationSlot& dragged, Vector2);
    UIController* Hud() const; // of the party on the screen, or none
    std::int32_t CountHeroes(std::string_view tags) const;
    void ClearMouseOverSlot();
    bool HeroCanDrop(const Hero*) const;
    bool HeroCanRemove(const Hero&) const;
    bool CheckMaxActiveByTag(const Hero* removed, const Hero* added) const;
    bool CheckUniqueStats(const Hero* removed, const Hero* added) const;

    // formation_display.cpp
    void AttackingMonstersChanged();
    void UpdateTintOverlay();
    void StartFlickerTimer();
    void DoFlicker();
    void DoneWipeGraphic(Overlay&);
    void HideFormationCirclesChanged(bool hide);
    void FadeAllSlots();
    void UpdateSlotsDPSDisplay();

    // formation_arrows.cpp
    void ApplyFormationArrowSlotEffects();
    void ClearFormationArrows();
    void ClearArrowUpdating();
    void RemoveArrows();
    void UpdateArrows();

    OstvarsGameController& controller;
    FormationDef* definition = nullptr;
    std::vector<Ref<FormationSlot>> slotCache; // all that were ever made, by the index of their definitions
    std::vector<FormationSlot*> slots; // those in use: the first of the cache
    std::vector<FormationSlot*> byAttackOrder; // sorted anew in each pass
    std::vector<std::vector<FormationSlot*>> slotsByColumn;
    Rect formationBounds;
    Rect slotBounds; // around their places
    double playedSeconds = 0;
    bool hasListeners = false;
    std::int32_t numAliveHeroes = 0;
    std::int32_t numFilledSlots = 0;
    bool blocksEvents = false;

    struct Counts {
        engine::KeyCounter<AffiliationDef*> affiliations;
        engine::KeyCounter<Symbol> races;
        engine::KeyCounter<Symbol> classes;
    };
    const Counts& GetCounts() const;
    mutable std::optional<Counts> counts;

    Ref<FormationStuckHeroAttackHandler> stuckHeroAttackHandler; // ends attacks that never finish
    const Ref<FormationTargetInversionHandler> inversionHandler;
    const Ref<FormationTimedActionHandler> timedActions;
    engine::ObjectPool<FormationCharacter, OstvarsGameController&> characters;
    engine::ObjectPool<FormationBubbleInCircle, OstvarsGameController&> bubbles;

    std::int32_t numAttackingMonstersReached = 0;
    std::int32_t numRangedAttackingMonsters = 0;

    // The way from one area to the next
    TransitionDirection transitionDirection{};
    Callback<void()> transitionComplete;
    bool inAreaTransition = false;
    std::array<std::vector<TransitionOverride>, 4> transitionOverrides;
    std::array<std::vector<TransitionOverride>, 2> staticTransitionOverrides;
    engine::CountWaiter overridesWaiter;
    engine::CountWaiter slotsWaiter{engine::CountWaiterMode::WaitForGo};
    std::vector<Ref<engine::SimpleTimer>> transitionTimers; // each hero starts a little later or earlier

    // Pointer and drag
    FormationSlot* mouseOverSlot = nullptr;
    Weak<Hero> mouseOverHero; // in it; another one may take his place
    FormationSlot* mouseDownSlot = nullptr;
    FormationSlot* draggingSlot = nullptr;
    Ref<FormationSlot> heroListDragSlot; // for heroes from the list; shows them only
    Ref<FormationSlotDef> heroListDragSlotDef;
    engine::SimpleTimer holdToDragTimer;
    const Ref<FormationSlotArrowGenerator> dragArrows;
    std::optional<ForcedDrag> forcedDrag;

    // Display
    struct Cutout {
        Ref<engine::Drawable> node;
        Vector2 offset;
        Vector2 scale;
    };
    DPSDisplayMode dpsDisplayMode{};
    std::vector<Ref<engine::Drawable>> slotNumbers;
    engine::SimpleTimer fadeAllSlotsTimer;
    Set<Ref<Overlay>> wipeAllGraphics; // graphics that still play
    bool allWiped = false;
    Dictionary<Weak<base::Object>, double> tintOverlays;
    const Ref<engine::Drawable> overlayTintHolder;
    const Ref<engine::Drawable> overlayTint;
    const Ref<engine::Drawable> overlayTintMask; // holds the cut-outs
    Dictionary<const FormationSlot*, Cutout> cutouts;
    engine::SimpleTimer flickerTimer;

    // Arrows of abilities
    Ref<ArrowContainer> arrowContainer; // none before the first arrow
    Ref<ArrowGenerator> arrowGenerator;
    engine::SimpleTween arrowsFadeTween;
};

}
