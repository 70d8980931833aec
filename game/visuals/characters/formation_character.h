#pragma once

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
class FormationCharacter : public engine::Drawable
{
public:
    explicit FormationCharacter(OstvarsGameController&);
    OstvarsGameController& GameController() const;
    Area* GetArea() const;
    engine::Drawable* CharacterLayer() const; // where effects and projectiles go; none without a screen
    FormationSlot* ParentSlot() const;
    void SetParentSlot(FormationSlot* to);
    engine::Drawable& HeroGraphic() const; // the animated node, frame events go there
    bool HasGraphic() const;
    void SetHeroGraphicByID(std::int32_t, bool defaultVisible);
    void ClearGraphic();
    const AnimationSequencesDef& AniFrames() const;
    void SetAnimationFrames(const AnimationSequencesDef&);
    bool ShouldBeVisible() const;
    void SetShouldBeVisible(bool to);
    bool DefaultVisible = false;
    bool RandomFrameOnIdle = false;
    void Idle(bool randomFrame = false);
    void Walk(bool randomFrame = false);
    void Hit();
    void Evade();
    void KOed();
    void SetNormalGraphicState(); // what a hero does now
    void SetNormalCompanionState(); // idle or walk; none of them while animations are locked
    Vector2 DefaultPosition;
    float DefaultDepth = 0;
    void SetHeroPos(Vector2, bool updateDepth);
    void RestoreDefaultPosition(); // depth and facing too
    void RestoreDefaultDepth();
    void SetBaseScale(std::optional<float> x, std::optional<float> y); // negative x mirrors
    void SetScaleMod(float, bool instant = false, float seconds = -1, Callback<void()> = {});
    // False: couldn't start, the callback was told. Any definition will do, the hero's copy plays.
    bool Attack(Hero&, AttackDef&, bool isRegularHeroAttack = false, AttackCallback = {},
        std::optional<Quad> damage = {}, TargetsCallback = {}, bool isAsyncAttack = false);
    bool IsAttacking() const;
    std::int32_t StartIsAttackingManually();
    void StopIsAttackingManually(std::int32_t token);
    void ClearIsAttackingManually();
    FormationCharacterAnimation* ActiveAnimation() const;
    void SetAnimation(FormationCharacterAnimation*); // stops the old one
    void StopAnimation();
    void PauseAnimation();
    void RestoreAnimation(); // (of the picture: HeroGraphic().PauseAnimation())
    Event<void()> OnAnimationChanged;
    // One for each class and figure, owned by it and reused.
    template <class T>
    T* GetAnimation(bool createIfNotFound = true);
    void StartAttackAnimation(AnimationMaker, const AttackRun&); // shows the figure, then starts it
    void StartHopAnimation();
    void StopHop();
};

}
