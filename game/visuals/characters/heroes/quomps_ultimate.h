#pragma once

#include "base/subscriptions.h"
#include "engine/core/count_waiter.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// All Quomps jump into their box, it is shaken, and others jump out.
class FormationCharacterAnimationQuompsUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    struct Figure {
        Weak<FormationCharacter> figure; // or none: a companion may leave
        bool jumps = false; // those of the wagon stay
        bool plays = false;
    };

    enum class Way { In, Out };
    void Jump(Way, Callback<void()> then);
    void Landed(std::size_t index);
    void Update();
    void Place(const Figure&, float part) const; // of the way
    void ThrowCaltrops();
    void ShakeTheBox();

    std::vector<Figure> figures;
    Way way{};
    Vector2 box;
    bool shaken = false;
    engine::CountWaiter landed{engine::CountWaiterMode::WaitForGo};
    base::Subscriptions listen;
    base::Subscriptions untilShaken;
};

}
