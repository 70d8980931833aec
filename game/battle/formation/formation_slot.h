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
    bool HeroPopDamage = false;
    bool PlayHit = true;
    const CritInstance* Crit = nullptr;
};

// One place of a party and whoever stands there (held by Ref). The formation owns and reuses it.
class FormationSlot : public base::Object, public IEffectOwner, public IArrowEndpoint, public IPopTextSource
{
public:
    FormationSlot(Formation&, bool isRealSlot); // not real: shows a hero and binds nothing
    void InitFormation(FormationSlotDef&);
    void Clear();
    std::int32_t SlotID() const;
    std::int32_t Column() const;
    FormationSlotDef* SlotDef() const;
    Formation& ParentFormation() const;
    std::vector<FormationSlot*> Neighbors() const;
    Hero* GetHero() const;
    bool HasHero() const;
    bool Open() const;
    HeroDef* GetHeroDef() const;
    void Init(Hero*); // puts it there, or empties; the old one goes to the bench
    bool SwapIn(FormationSlot&); // exchanges both
    EffectKeyCollection& EffectKeys(); // the place's own, parent of its hero's
    EffectKeyCollection& GetEffectCollectionLeaf(); // its hero's, or its own
    void SetLock(Symbol key, bool);
    bool Locked() const;
    void SetLocked(bool); // key "_internal"
    bool Targetable = true;
    FormationSlotSorting Sort{};
    std::uint32_t LastAttackedTime() const;

    // --- Under attack

    void AddAttacker(Monster&);
    void AddRangedAttacker(MonsterTarget&, double seconds);
    void RemoveAttacker(Monster&);
    bool IsMonsterAttacking(Monster&) const;
    std::int32_t NumAttackers() const; // both kinds, each once
    std::int32_t NumAttackingMonstersReached() const; // melee
    std::int32_t NumRangedAttackingMonsters() const;
    std::int32_t GetNumAttackingMonstersWithStacks() const;
    bool HaveAttackingMonstersReached() const;
    void AddAttackersTo(Set<Monster*>&);
    bool Attackable() const; // its hero isn't away attacking
    bool ContainsTargetableHero() const;
    std::int32_t AttackX() const;
    std::int32_t AttackY() const; // where monsters aim
    // Dealt; 0 when empty, dead, invincible or in a transition.
    double DamageHero(double, IEffectSource*, HeroDamageType, const HeroHit& = {});
    double HealHero(double, Effect* from = nullptr); // graphic and text
    void KillHero(bool canReviveIfDead);
    void RestoreHeroHealth(bool areaTransitionHeal);
    void AddParry(ParryDamageHandler&);
    void RemoveParry(ParryDamageHandler&);
    bool DamageIsParried() const;
    void UpdateOverwhelmedDebuff();
    static std::int32_t BaseOverwhelmCount();

    // --- Figures

    FormationCharacter& HeroGraphic(); // always the same; its drawable is HeroGraphic().HeroGraphic()
    Vector2 HeroGraphicOffset() const;
    void SetHeroGraphicOffset(Vector2 to);
    FormationCharacter* Companion() const; // the first
    FormationCharacter* GetCompanion(std::int32_t index) const;
    const std::vector<Ref<FormationCharacter>>& CompanionGraphics() const;
    FormationCharacter& AddCompanionGraphic(float x = 45, float y = 40, float depth = 0);
    void RemoveCompanion(FormationCharacter&);
    void SetHeroCompanionGraphics(const std::vector<std::int32_t>&);
    FormationCharacter& CreateFakeFormationCharacter(); // hidden, place it yourself
    void DeleteFakeCharacter(FormationCharacter&); // at any time
    void SetHeroAlpha(std::optional<float> = {}); // none: its usual one
    void LockHeroAlpha(bool);
    bool HeroAlphaLocked() const;
    void ShowHero();
    void HideHero();
    void UpdateClipsVisibility();
    void UpdateCharacterHeroShown(FormationCharacter&);
    void SetNormalGraphicState(bool keepHitAnimation);
    void StartHopAnimation();
    void StopHop();
    void RestoreAnimation();
    Vector2 SlotBasePosition() const; // home
    Vector2 SlotPosition() const;
    void SetBasePosition(Vector2);
    void MoveSlot(Vector2); // all its clips
    float CalculateClipZ(engine::Drawable& clip, float baseY);
    void OverrideClipOffset(engine::Drawable& clip, Vector2);
    Vector2 GetHeroGlobalPosition() const;
    static inline float SlotSize = 64;

    // --- Graphics on it

    Overlay* GetOverlay(const OverlayDef&, bool createIfNotFound = false) const;
    Overlay& AddOverlay(const OverlayDef&, Callback<void(Overlay&)> done = {}); // counts up
    void RemoveOverlay(const OverlayDef&, bool removeAll = false);
    engine::Drawable& SlotExtrasOver() const;
    engine::Drawable& HeroExtrasOver() const; // follows the hero
    engine::Drawable& SlotExtrasUnder() const;
    engine::Drawable& SelectUnder() const;
    void PlayOneTimeClip(std::int32_t graphicID, float x, float y, bool followsHero);
    void PopSlotText(const PopTextInfo&);
    void DoLevelUpFlare();
    void UpdateHeroUpgradeGlow(Quad gold);
    ActiveHeroUIOverlay& HeroUIOverlay();
    void ShowHeroUIDisplays();
    void ShowUI(bool fade);
    void HideUI(bool fade);
    void ShowDPS(bool);
    void SetDPSMode(DPSDisplayMode);
    void UpdateDPSText();
    void HideLayers(bool);
    void ShowBlockedGraphic(bool);
    void ShowFormationCircle(bool, Hero* dragged = nullptr, bool stickUntilDraggedInto = false);
    void AddFormationAbilityEffect(EffectKeyHandler&);
    void RemoveFormationAbilityEffectBubble(EffectKeyHandler&); // the bubble of an ability that reaches it

    // --- Pointer and drag

    bool Dragable() const;
    bool IsDragging() const;
    engine::Drawable& DragClip() const;
    FormationSlot* DraggingOverSlot() const;
    void SetDraggingOverSlot(FormationSlot*);
    void StopDragging(bool completeDrag);
    void ConsoleDragInitiated();
    void ConsoleStopDragging();
    void MouseEnter();
    void MouseExit();
    void MouseDown();
    void MouseClicked();
    bool OnGamepadSelectionChanged(bool);
    FormationSlotArrowGenerator& FormationAbilityArrows();
    FormationSlot* GetArrowsBaseSlot() const; // while dragged the slot below

    // --- Told by the formation

    bool Update(float elapsed, bool attackAllowed); // true: its hero started an attack
    void StartingAreaTransition();
    void AreaTransitionDone();
    void AreaActivated();
    void RunHero(TransitionDirection, Callback<void()>);
    void SetHeadlessGameMode();
    void ClearHeadlessGameMode();

    // --- Events

    Event<void(FormationSlot&)> OnSlotHeroChange;
    void FireSlotHeroChanged(); // once after the formation's events are free again
    void ForceFireSlotHeroChanged(); // at once
    Event<void(FormationSlot&, AttackingMonsterChangeType)> OnAttackingMonstersChanged;
    Event<void(FormationSlot&, HeroAttackInstance&)> OnHeroAttackStarted;
    Event<void(FormationSlot&, HeroAttackInstance&)> OnHeroAttackEnded;
    Callback<void(FormationSlot&, Vector2)> OnDragging;
    Callback<void(FormationSlot&, Vector2, bool completed)> OnDragged;

    base::Object& AsObject() override { return *this; }
    FormationSlot* AsFormationSlot() override { return this; }
};

}
