#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/attack_animation_table.h"
#include "game/visuals/forward.h"

namespace game
{

// Figure of a hero or companion. The slot owns it; companions come from the party's pool.
//
// The figure strikes a pose or lets one animation drive it; a new animation stops the old one.
class FormationCharacter : public engine::Drawable
{
public:
    explicit FormationCharacter(OstvarsGameController&);
    OstvarsGameController& GameController() const { return controller; }
    Area* GetArea() const;
    engine::Drawable* CharacterLayer() const; // where effects and projectiles go
    FormationSlot* ParentSlot() const { return parentSlot; } // or none
    void SetParentSlot(FormationSlot* to) { parentSlot = to; }

    engine::Drawable& HeroGraphic() const { return *heroGraphic; } // the animated node, frame events go there
    bool HasGraphic() const { return hasGraphic; }
    void SetHeroGraphicByID(std::int32_t, bool defaultVisible);
    void ClearGraphic();
    const AnimationSequencesDef& AniFrames() const { return *aniFrames; }
    void SetAnimationFrames(const AnimationSequencesDef&); // keeps it
    Rect PointerArea() const; // where the pointer finds the figure, in its own coordinates
    bool ShouldBeVisible() const { return shouldBeVisible; }
    void SetShouldBeVisible(bool to);
    bool DefaultVisible = true; // false: hidden again after an attack
    void StartGrey(); // drawn in grey until each start has its end
    void EndGrey();

    // Poses. None is taken while the hero's animations are locked.
    void Idle(bool randomFrame = false);
    void Walk(bool randomFrame = false);
    void Hit();
    void Evade();
    void KOed();
    void SetNormalGraphicState(); // what its hero does now, unless he attacks
    void SetNormalCompanionState(); // idle or walk
    bool RandomFrameOnIdle = false;

    Vector2 DefaultPosition;
    float DefaultDepth = 0;
    void SetHeroPos(Vector2, bool updateDepth);
    void RestoreDefaultPosition(); // depth and facing too
    void RestoreDefaultDepth();
    void SetBaseScale(std::optional<float> x, std::optional<float> y); // negative x mirrors
    // Without a time it takes a second for each unit of change.
    void SetScaleMod(float, bool instant = false, float seconds = -1, Callback<void()> done = {});

    // False: couldn't start, the callback was told. Any definition will do, the hero's copy plays.
    bool Attack(Hero&, AttackDef&, bool isRegularHeroAttack = false, AttackCallback = {},
        std::optional<Quad> damage = {}, TargetsCallback = {}, bool isAsyncAttack = false);
    bool IsAttacking() const;
    // For those who move it without an attack animation: it counts as attacking until the token comes back.
    std::int32_t StartIsAttackingManually();
    void StopIsAttackingManually(std::int32_t token) { isAttackingTokens.Remove(token); }
    void ClearIsAttackingManually() { isAttackingTokens.Clear(); }

    FormationCharacterAnimation* ActiveAnimation() const { return activeAnimation; } // or none
    void SetAnimation(FormationCharacterAnimation*); // stops the old one
    void StopAnimation();
    bool EndsAnimation() const { return endsAnimation; } // listeners of an attack's end can't begin another
    void PauseAnimation(); // of the picture: HeroGraphic().PauseAnimation()
    void RestoreAnimation();
    Event<void()> OnAnimationChanged;
    // One for each class and figure, owned by it and reused.
    template <class T>
    T* GetAnimation(bool createIfNotFound = true)
    {
        return static_cast<T*>(GetAnimation(&Make<T>, createIfNotFound));
    }
    FormationCharacterAnimation* GetAnimation(AnimationMaker, bool createIfNotFound = true);
    void StartAttackAnimation(AnimationMaker, const AttackRun&); // shows the figure, then starts it
    void StartHopAnimation();
    void StopHop();

private:
    Hero* SlotHero() const;
    bool AnimationsLocked() const;
    bool PartyWalks() const;
    void Strike(std::int32_t sequence, bool stopAtEnd);
    void PlayFrames(bool forcePlay, bool randomFrame);
    bool AreDefaultAnimationsStopped() const;
    void ReturnToNormalAtEnd();
    void EndAnimation();
    void ForgetAnimation();
    void AttackDone(bool finished);
    void ScaleFinished();
    void UpdateScale(float part);

    OstvarsGameController& controller;
    FormationSlot* parentSlot = nullptr;
    const Ref<engine::Drawable> heroGraphic;
    Ref<const AnimationSequencesDef> aniFrames;
    bool hasGraphic = false;
    mutable Rect standing; // bounds of the graphic in a pose of rest; empty: not measured yet
    bool shouldBeVisible = true;
    std::int32_t greyStarts = 0; // without an end

    std::vector<std::pair<AnimationMaker, Ref<FormationCharacterAnimation>>> cachedAnimations;
    Ref<FormationCharacterAnimation> activeAnimation;
    bool endsAnimation = false;
    std::int32_t nextAttackingToken = 0;
    Set<std::int32_t> isAttackingTokens;

    Vector2 baseScale = {1, 1};
    engine::SimpleTween scaleTween;
    float fromScaleMod = 1;
    float toScaleMod = 1;
    float scalePart = 1; // of the way between them
    Callback<void()> onScaled;
};

}
