#pragma once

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
class FormationSlot : public base::Object, public IEffectOwner, public IArrowEndpoint, public IPopTextSource
{
public:
    FormationSlot(Formation&, bool isRealSlot); // one that isn't real shows a hero, and nothing else

    std::int32_t SlotID() const; // −1 until InitFormation
    std::int32_t Column() const; // 0 is the front
    FormationSlotDef* SlotDef() const;
    Formation& ParentFormation() const;
    std::vector<FormationSlot*> Neighbors() const;

    // Its hero
    Hero* GetHero() const; // or none
    bool HasHero() const;
    bool Open() const; // no hero
    HeroDef* GetHeroDef() const; // or none
    void Init(Hero*); // none empties it; the former hero goes to the bench
    bool SwapIn(FormationSlot&); // exchanges both heroes; false for itself
    Event<void(FormationSlot&)> OnSlotHeroChange;
    void FireSlotHeroChanged(); // waits while the formation blocks its events
    void ForceFireSlotHeroChanged();

    EffectKeyCollection& EffectKeys() override; // those of the place; its hero sees them too
    EffectKeyCollection& GetEffectCollectionLeaf(); // the hero's, or its own when empty

    bool Locked() const; // by any key
    void SetLock(Symbol key, bool);
    void SetLocked(bool); // by the key "_internal"
    std::uint32_t LastAttackedTime() const; // when its hero attacked last: wall clock, seconds

    // Monsters that attack it
    double DamageHero(double, IEffectSource*, HeroDamageType, const HeroHit& = {}); // the result was dealt
    bool Attackable() const; // its hero isn't away for an attack
    bool ContainsTargetableHero() const;
    bool Targetable = true; // false: monsters don't choose it
    std::int32_t AttackX() const; // where monsters aim
    std::int32_t AttackY() const;
    void AddAttacker(Monster&);
    void AddRangedAttacker(MonsterTarget&, double seconds);
    void RemoveAttacker(Monster&);
    bool IsMonsterAttacking(const Monster&) const;
    std::int32_t NumAttackers() const; // melee and ranged, each monster once
    std::int32_t NumAttackingMonstersReached() const; // melee
    std::int32_t NumRangedAttackingMonsters() const;
    std::int32_t GetNumAttackingMonstersWithStacks() const; // some count several times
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
    FormationCharacter& HeroGraphic() const;
    Vector2 HeroGraphicOffset() const;
    void SetHeroGraphicOffset(Vector2);
    FormationCharacter* Companion() const; // the first, or none
    FormationCharacter* GetCompanion(std::int32_t index) const; // or none
    const std::vector<Ref<FormationCharacter>>& CompanionGraphics() const;
    FormationCharacter& AddCompanionGraphic(float x = 45, float y = 40, float depth = 0);
    void RemoveCompanion(FormationCharacter&);
    void SetHeroCompanionGraphics(const std::vector<std::int32_t>& graphicIDs);
    FormationCharacter& CreateFakeFormationCharacter(); // hidden; show and place it yourself
    void DeleteFakeCharacter(FormationCharacter&);
    void ShowHero();
    void HideHero();
    void SetHeroAlpha(std::optional<float> = {}); // none: the hero's usual one
    void LockHeroAlpha(bool); // SetHeroAlpha does nothing
    bool HeroAlphaLocked() const;
    void SetNormalGraphicState(bool keepHitAnimation);
    void StartHopAnimation();
    void StopHop();
    void RestoreAnimation();
    void UpdateClipsVisibility();
    void UpdateCharacterHeroShown(FormationCharacter&);

    // Where it is. All its graphics move with it.
    Vector2 SlotPosition() const;
    Vector2 SlotBasePosition() const; // where it returns to
    void SetBasePosition(Vector2);
    void MoveSlot(Vector2);
    Vector2 GetHeroGlobalPosition() const;
    void OverrideClipOffset(engine::Drawable& clip, Vector2);
    float CalculateClipZ(const engine::Drawable& clip, float baseY) const;
    FormationSlotSorting Sort{}; // in front of all slots, or behind them
    static inline float SlotSize = 64;

    // Graphics on it. Overlays are counted: one goes when it was removed as often as it was added.
    Overlay* GetOverlay(const OverlayDef&, bool createIfNotFound = false); // or none
    Overlay& AddOverlay(const OverlayDef&, Callback<void(Overlay&)> done = {});
    void RemoveOverlay(const OverlayDef&, bool removeAll = false);
    void PlayOneTimeClip(std::int32_t graphicID, float x, float y, bool followsHero);
    void PopSlotText(const PopTextInfo&);
    engine::Drawable& HeroExtrasOver() const; // parents for nodes of your own; this one follows the hero
    engine::Drawable& SlotExtrasOver() const;
    engine::Drawable& SlotExtrasUnder() const;
    engine::Drawable& SelectUnder() const;
    void AddFormationAbilityEffect(EffectKeyHandler&); // the bubble of an ability that reaches it
    void RemoveFormationAbilityEffectBubble(EffectKeyHandler&);

    ActiveHeroUIOverlay& HeroUIOverlay() const; // health, attack and damage of the hero
    void ShowHeroUIDisplays();
    void ShowUI(bool fade);
    void HideUI(bool fade);
    void HideLayers(bool);
    void ShowDPS(bool);
    void SetDPSMode(DPSDisplayMode);
    void UpdateDPSText();
    void DoLevelUpFlare();
    void UpdateHeroUpgradeGlow(Quad gold);
    void ShowBlockedGraphic(bool);
    void ShowFormationCircle(bool, Hero* dragged = nullptr, bool stickUntilDraggedInto = false);
    FormationSlotArrowGenerator& FormationAbilityArrows();
    FormationSlot* GetArrowsBaseSlot() const; // while its hero is dragged, the slot below the pointer

    // Pointer and drag
    bool Dragable() const;
    bool IsDragging() const;
    engine::Drawable& DragClip() const; // what follows the pointer
    FormationSlot* DraggingOverSlot() const; // that would take the hero, or none
    void SetDraggingOverSlot(FormationSlot*);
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

    base::Object& AsObject() override { return *this; }
    FormationSlot* AsFormationSlot() override { return this; }
    Hero* AsHero() override { return GetHero(); }
};

}
