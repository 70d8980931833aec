#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/formation/i_arrow_endpoint.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/effects/pop_text.h"
#include "game/visuals/forward.h"

namespace game
{

struct HeroHit {
    bool PopDamage = true;
    Projectile* Shot = nullptr;
    bool HeroPopDamage = false; // the hero shows the damage, not the slot
    bool PlayHit = true;
    const CritInstance* Crit = nullptr;
};

// One place of a party, with the hero on it and all that is drawn there. The formation owns it for the whole run. The
// slot owns its hero only if that is an escort.
//
// A party that isn't drawn has figures, since they attack, but neither the hero's displays nor bubbles or overlays.
//
// Its sources are split: formation_slot.cpp (hero, pass, areas), _attackers, _graphics (places, visibility, figures),
// _overlays (overlays, clips, bubbles) and _pointer.
class FormationSlot : public base::Object, public IEffectOwner, public IArrowEndpoint, public IPopTextSource
{
public:
    FormationSlot(Formation&, bool isRealSlot); // one that isn't real shows a hero, and nothing else

    std::int32_t SlotID() const { return slotID; } // −1 until InitFormation
    std::int32_t Column() const; // 0 is the front
    FormationSlotDef* SlotDef() const { return slotDef; }
    Formation& ParentFormation() const { return parentFormation; }
    bool IsRealSlot() const { return isRealSlot; }
    std::vector<FormationSlot*> Neighbors() const;

    // Its hero
    Hero* GetHero() const { return hero; } // or none
    bool HasHero() const { return hero != nullptr; }
    bool Open() const { return !hero; } // no hero
    HeroDef* GetHeroDef() const; // or none
    void Init(Hero*); // none empties it; the former hero goes to the bench
    bool SwapIn(FormationSlot&); // exchanges both heroes; false for itself
    Event<void(FormationSlot&)> OnSlotHeroChange;
    void FireSlotHeroChanged(); // waits while the formation blocks its events
    void ForceFireSlotHeroChanged() { OnSlotHeroChange(*this); }

    EffectKeyCollection& EffectKeys() override { return *effects; } // the keys of the slot, which its hero sees too
    EffectKeyCollection& GetEffectCollectionLeaf(); // the hero's, or its own when empty

    bool Locked() const { return !locks.IsEmpty(); } // by any key
    void SetLock(Symbol key, bool);
    void SetLocked(bool locked) { SetLock("_internal"_sym, locked); }
    std::uint32_t LastAttackedTime() const { return lastAttackedTime; } // in whole seconds of play, from 1; 0: never

    // Monsters that attack it
    double DamageHero(double, IEffectSource*, HeroDamageType, const HeroHit& = {}); // the result was dealt
    bool Attackable() const; // the hero isn't away for an attack
    bool ContainsTargetableHero() const;
    bool Targetable = true; // false: monsters don't choose it
    std::int32_t AttackX() const; // the x that monsters aim at
    std::int32_t AttackY() const;
    void AddAttacker(Monster&);
    void AddRangedAttacker(MonsterTarget&, double seconds);
    void RemoveAttacker(Monster&);
    void AddHolder(); // a special attack holds the hero; counts as one attacker
    void RemoveHolder();
    bool IsMonsterAttacking(const Monster&) const;
    std::int32_t NumAttackers() const; // melee and ranged, each monster once
    std::int32_t NumAttackingMonstersReached() const; // melee
    std::int32_t NumRangedAttackingMonsters() const;
    std::int32_t GetNumAttackingMonstersWithStacks() const; // some attackers count several times
    bool HaveAttackingMonstersReached() const;
    void AddAttackersTo(Set<Monster*>&) const;
    Event<void(FormationSlot&, AttackingMonsterChangeType)> OnAttackingMonstersChanged;
    void AddParry(ParryDamageHandler&);
    void RemoveParry(ParryDamageHandler&);
    bool DamageIsParried() const;
    void UpdateOverwhelmedDebuff();
    static std::int32_t BaseOverwhelmCount();

    double HealHero(double, Effect* from = nullptr); // with graphic and text
    void KillHero(bool canReviveIfDead);
    void RestoreHeroHealth(bool areaTransitionHeal);

    Event<void(FormationSlot&, HeroAttackInstance&)> OnHeroAttackStarted;
    Event<void(FormationSlot&, HeroAttackInstance&)> OnHeroAttackEnded;

    // Its figures: the hero's own, which stays the same object for every hero, and companions that effects add
    FormationCharacter& HeroGraphic() const { return *heroGraphic; }
    Vector2 HeroGraphicOffset() const { return heroGraphicOffset; }
    void SetHeroGraphicOffset(Vector2);
    FormationCharacter* Companion() const; // the first, or none
    FormationCharacter* GetCompanion(std::int32_t index) const; // or none
    const std::vector<Ref<FormationCharacter>>& CompanionGraphics() const { return companionGraphics; }
    FormationCharacter& AddCompanionGraphic(float x = 45, float y = 40, float depth = 0);
    void RemoveCompanion(FormationCharacter&);
    void SetHeroCompanionGraphics(const std::vector<std::int32_t>& graphicIDs);
    FormationCharacter& CreateFakeFormationCharacter(); // hidden; show and place it yourself
    void DeleteFakeCharacter(FormationCharacter&);
    void ShowHero();
    void HideHero();
    void SetHeroAlpha(std::optional<float> = {}); // none: the hero's usual one
    void LockHeroAlpha(bool locked) { heroAlphaLocked = locked; } // SetHeroAlpha does nothing
    bool HeroAlphaLocked() const { return heroAlphaLocked; }
    void SetNormalGraphicState(bool keepHitAnimation);
    void StartHopAnimation();
    void StopHop();
    void RestoreAnimation();
    void UpdateClipsVisibility();
    void UpdateCharacterHeroShown(FormationCharacter&);

    // Its position. All its graphics move with it.
    Vector2 SlotPosition() const { return slotPosition; }
    Vector2 SlotBasePosition() const { return slotBasePosition; } // the position that it returns to
    void SetBasePosition(Vector2);
    void MoveSlot(Vector2);
    Vector2 GetHeroGlobalPosition() const;
    void OverrideClipOffset(engine::Drawable& clip, Vector2);
    float CalculateClipZ(const engine::Drawable& clip, float baseY) const;
    FormationSlotSorting Sort{}; // in front of all slots, or behind them
    static constexpr float SlotSize = 64;

    // Graphics on it. Overlays are counted: one goes when it was removed as often as it was added.
    Overlay* GetOverlay(const OverlayDef&, bool createIfNotFound = false); // or none
    Overlay& AddOverlay(const OverlayDef&, Callback<void(Overlay&)> done = {});
    void RemoveOverlay(const OverlayDef&, bool removeAll = false);
    void PlayOneTimeClip(std::int32_t graphicID, float x, float y, bool followsHero);
    void PopSlotText(const PopTextInfo&);
    engine::Drawable& HeroExtrasOver() const
    {
        return *heroExtrasOver;
    } // parents for nodes of your own; this one follows the hero
    engine::Drawable& SlotExtrasOver() const { return *slotExtrasOver; }
    engine::Drawable& SlotExtrasUnder() const { return *slotExtrasUnder; }
    engine::Drawable& SelectUnder() const { return *selectUnder; }
    void AddFormationAbilityEffect(EffectKeyHandler&); // the bubble of an ability that reaches it
    void RemoveFormationAbilityEffectBubble(EffectKeyHandler&);

    ActiveHeroUIOverlay& HeroUIOverlay(); // health, attack and damage of the hero
    void ShowHeroUIDisplays();
    void ShowUI(bool fade) { FadeUI(true, fade); }
    void HideUI(bool fade) { FadeUI(false, fade); }
    void HideLayers(bool);
    void ShowDPS(bool show) { FadeUI(show, true); }
    void SetDPSMode(DPSDisplayMode);
    void UpdateDPSText();
    void DoLevelUpFlare();
    void UpdateHeroUpgradeGlow(Quad gold);
    void ShowBlockedGraphic(bool);
    void ShowFormationCircle(bool, Hero* dragged = nullptr, bool stickUntilDraggedInto = false);
    void ForceShowFormationCircle(); // for any dragged hero
    FormationSlotArrowGenerator& FormationAbilityArrows() const { return *formationAbilityArrows; }
    void ShowFadeSlotArrow(); // shows them for a moment
    FormationSlot* GetArrowsBaseSlot() const; // while its hero is dragged, the slot below the pointer

    // Pointer and drag
    bool Dragable() const;
    bool IsDragging() const { return isDragging; }
    engine::Drawable& DragClip() const { return *dragClip; } // what follows the pointer
    void ShowDragBlocked(bool); // a cross on it
    engine::Drawable& FormationCircle() const { return *formationCircle; }
    FormationSlot* DraggingOverSlot() const { return draggingOverSlot; } // the slot for the dragged hero
    void SetDraggingOverSlot(FormationSlot* to) { draggingOverSlot = to; }
    void StopDragging(bool completeDrag);
    Callback<void(FormationSlot&, Vector2)> OnDragging; // a drag starts
    Callback<void(FormationSlot&, Vector2, bool completed)> OnDragged;
    void MouseEnter();
    void MouseExit();
    void MouseDown();
    void MouseClicked();
    void ConsoleDragInitiated();
    void ConsoleStopDragging();
    bool OnGamepadSelectionChanged(bool selected);

    // For the formation
    void InitFormation(FormationSlotDef&);
    void Clear();
    bool Update(float elapsed, bool attackAllowed); // true if its hero started an attack
    void StartingAreaTransition();
    void AreaTransitionDone();
    void AreaActivated();
    void RunHero(TransitionDirection, Callback<void()> done);
    void SetHeadlessGameMode();
    void ClearHeadlessGameMode();

    Vector2 GetSourceLocationGlobal() const override;
    Vector2 GetTargetLocationGlobal() const override;
    FormationSlot* GetAsSlot() override { return this; }
    Vector2 GetPopTextSourcePosition() const override;
    float GetPopTextSourceZDepth() const override;
    engine::Drawable* GetPopTextParentClip() const override;
    bool IsOnMonsterSide() const override { return false; }

    base::Object& AsObject() override { return *this; }
    FormationSlot* AsFormationSlot() override { return this; }
    Hero* AsHero() override { return GetHero(); }

private:
    enum class ClipState { AlwaysAdded, AddedWithHero, StartRemoved };
    enum class ClipLayer { Battlefield, UI };
    // A node that the slot places.
    struct Clip {
        Ref<engine::Drawable> node;
        ClipState state{};
        float depthOffset = 0;
        std::string_view name; // of the node in the tree, which gets the hero's added; or empty
        ClipLayer layer{};
        Vector2 offset;
        bool enabled = true;
    };

    // formation_slot.cpp
    OstvarsGameController& Controller() const;
    ActiveCampaignData& Campaign() const;
    bool IsHeadless() const { return inHeadlessMode; }
    void HeroAddedToSlot();
    void HeroRemovedFromSlot(bool bench);
    void ClearHero();
    void HeroAttackStarted(HeroAttackInstance&, StartParams&);
    void HeroAttackEnded(HeroAttackInstance&);
    void AreaChanged();
    void GamePaused();
    void GameResumed();
    void BackgroundPaused();
    void BackgroundResumed();
    FormationCharacter& AttackingCharacter(const AttackDef&) const;
    void ReportBlocked(Monster&) const;
    FormationSlotRunHandler& RunHandler();
    void EnsureDisplays();

    // formation_slot_attackers.cpp
    void ExpireRangedAttackers(float elapsed);
    void AttackersChanged(AttackingMonsterChangeType);
    void MakeOverwhelmedDebuff();
    void HealthChanged();
    void TempHPChanged();
    void Killed();
    void Revived();
    void PlayDamagedSound();

    // formation_slot_graphics.cpp
    Clip* FindClip(const engine::Drawable&);
    const Clip* FindClip(const engine::Drawable&) const;
    void RegisterClip(Clip);
    void RemoveClip(engine::Drawable&);
    void AddClip(engine::Drawable&);
    void UpdateClipName(const Clip&);
    void UpdateFormationSlotClips();
    void EnableClips(bool);
    void PlaceClip(const Clip&, Vector2 base);
    void UpdateClipPosition(engine::Drawable&, Vector2 base);
    static void RememberPlace(engine::Drawable&);
    void SetGraphic();
    void SetHeroGraphic();
    void ClearGraphic();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    void ReturnCharacter(FormationCharacter&);
    void ClearCompanions();
    void ClearFakeCharacters();
    void SetUIAlpha(float);
    void FadeUI(bool show, bool fade);

    // formation_slot_overlays.cpp
    void AddToOverlay(Overlay&);
    void RemoveOverlay(Overlay&, bool removeAll);
    void SynchronizeOverlay(Overlay&);
    void StopSynchronizing(Overlay&);
    void OverlayDone(Overlay&);
    void RemoveOverlays();
    bool OverlayDefOf(const OverlayGraphic&, OverlayDef&) const; // false: it doesn't show here
    void AddHeroOverlayGraphic(OverlayGraphic&);
    void UpdateOverlayGraphicFrame(OverlayGraphic&);
    void RemoveHeroOverlayGraphic(OverlayGraphic&);
    void CheckAddPermanentEffectOverlay(EffectKeyCollection&, EffectKey&);
    void CheckRemovePermanentEffectOverlay(EffectKeyCollection&, EffectKey&);
    void GraphicAlphaChanged(float);
    void GraphicXChanged(float);
    void GraphicYChanged(float);
    void GraphicScaleXChanged(float);
    void GraphicScaleYChanged(float);
    void GraphicSequenceChanged(std::int32_t);
    void GraphicFrameChanged(std::int32_t);
    void AddEffectBubble(Effect*);
    void RemoveEffectBubble(Effect*);
    void TryAddEffectToBubble(EffectKeyHandler&);
    bool ShowsBubbleOf(const Effect&) const;
    FormationSlotEffectIndicator* GetBubble(Effect&, bool create);
    void RemoveBubbleIfUnused(Effect&);
    void ClearBubbles();
    void ShowBubbles();

    // formation_slot_pointer.cpp
    bool MayLeave() const;
    void MouseMove(Vector2);
    void MouseUp(Vector2);
    void DragInitiated();
    void SetDragClipPosition(Vector2);
    void StopFollowingPointer();
    void HideToggledArrows();

    friend class Formation;

    Formation& parentFormation;
    const bool isRealSlot;
    FormationSlotDef* slotDef = nullptr;
    std::int32_t slotID = -1;
    Ref<Hero> hero;
    bool heroAlive = false;
    const Ref<EffectKeyCollection> effects;
    std::vector<Ref<Effect>> additionalEffects; // of the adventure's rules, on the hero in the slot
    Set<Symbol> locks;
    std::uint32_t lastAttackedTime = 0;
    bool needsSlotHeroChangedEvent = false;
    bool inHeadlessMode = false;
    bool hasDisplays = false;

    Set<Monster*> attackingMonsters; // monsters standing before the slot; RemoveAttacker takes them out
    std::int32_t holders = 0;
    Dictionary<Ref<MonsterTarget>, double> attackingRangedMonsters; // with the seconds until they don't count any more
    Set<Weak<ParryDamageHandler>> parryEffects;
    Ref<Effect> overwhelmDebuff; // none without the setting
    Quad perMonsterOverwhelm = 10;
    engine::SimpleTimer painSoundTimer;
    std::int32_t lastPainSoundIndex = -1;

    std::vector<Clip> clips;
    const Ref<FormationCharacter> heroGraphic;
    Vector2 heroGraphicOffset;
    std::vector<Ref<FormationCharacter>> companionGraphics;
    std::vector<Ref<FormationCharacter>> fakeCharacters; // placed by their users
    const Ref<engine::Drawable> slotExtrasOver;
    const Ref<engine::Drawable> slotExtrasOverAlwaysShow;
    const Ref<engine::Drawable> slotExtrasUnder;
    const Ref<engine::Drawable> heroExtrasOver;
    const Ref<engine::Drawable> extrasUnderHeroOverSlot;
    const Ref<engine::Drawable> heroExtrasUnder;
    const Ref<engine::Drawable> selectUnder;
    const Ref<engine::Drawable> formationCircle;
    const Ref<engine::Drawable> blockedGraphic;
    const Ref<engine::Drawable> dragClip;
    Ref<ActiveHeroUIOverlay> heroUIOverlay; // none until it is drawn
    Ref<FormationSlotConsoleDisplay> consoleDisplay; // none on other devices, and until it is drawn
    Ref<FormationSlotRunHandler> runHandler; // none before the first run
    Vector2 slotBasePosition;
    Vector2 slotPosition;
    bool heroShown = false;
    bool formationCircleShown = false;
    bool stickFormationCircleUntilDraggedInto = false;
    bool uiShown = true;
    bool hideLayers = false;
    bool heroAlphaLocked = false;
    engine::SimpleTween uiFadeTween;

    Dictionary<std::string, Ref<Overlay>> overlayGraphics; // by their names
    Set<Ref<Overlay>> overlaysWithCallback; // their callbacks belong to those who added them
    Set<Ref<Overlay>> animationSyncedOverlays; // overlays that copy the animation of the hero's graphic
    Set<Weak<EffectKeyHandler>> formationAbilityEffects; // of heroes whose abilities reach this slot
    Dictionary<Weak<Effect>, Ref<FormationSlotEffectIndicator>> bubblesBySource;
    const Ref<FormationSlotArrowGenerator> formationAbilityArrows;

    bool mouseOver = false;
    bool followsPointer = false;
    bool isDragging = false;
    Vector2 mouseDownAt;
    FormationSlot* draggingOverSlot = nullptr;
    Ref<engine::Drawable> blockBenchIcon;
    engine::SimpleTimer hideToggledArrowsTimer;
};

}
