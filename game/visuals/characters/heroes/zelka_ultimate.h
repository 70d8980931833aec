#pragma once

#include "engine/core/count_waiter.h"
#include "engine/display/forward.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// Hovers while a great sword flies before the party, sends arcs over the battlefield with each swing, and returns.
class FormationCharacterAnimationZelkaUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    const Json& Data() const;
    virtual Quad GetBonus() const; // added to the damage; 1 doubles it

private:
    void PlayHero(std::int32_t from, std::optional<std::int32_t> to, Callback<void()> then);
    void Hover(std::int32_t from);
    using Step = void (FormationCharacterAnimationZelkaUltimate::*)();
    void SendSword();
    void MoveSword(Vector2 to, Callback<void()> arrived);
    void EndFloating(Step then);
    void Swing();
    void SendArc();
    void ReturnSword();
    void SwordIsBack();
    Vector2 BeforeFront() const;

    Ref<engine::Drawable> sword; // none before it comes
    LineMovement way;
    Vector2 swordStart;
    std::int32_t swingsLeft = 0;
    bool hovers = false;
    engine::CountWaiter settled{engine::CountWaiterMode::WaitForGo};
};

// Sweeps to the right and grows. It strikes each monster that it passes, if that was there when it began.
class ZelkaSwordArc : public Aftermath
{
public:
    ZelkaSwordArc(HeroAttackInstance&, Vector2 start, Quad damage);

protected:
    void Update(float elapsed) override;

private:
    const Vector2 start;
    const Quad damage;
    const Json data;
    float passed = 0;
    std::vector<Weak<Monster>> ahead;
    Ref<engine::Drawable> node; // none in headless parties
};

}
