#pragma once

#include "engine/display/node/drawable.h"
#include "game/visuals/characters/heroes/partner_ultimate.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// Weffel leaps out of the picture, and Mirrick strikes all targets at once.
class FormationCharacterAnimationWeffelUltimate : public FormationCharacterAnimationPartnerUltimate
{
public:
    explicit FormationCharacterAnimationWeffelUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void PartnerStrikes() override;
    void Deactivate(bool finished) override;

private:
    void ChangePlaces();
    void FireBlast(bool goRight);
};

// Flies to one side, shrinks, and leaves by itself.
class ArcaneBlast : public engine::Drawable
{
public:
    ArcaneBlast(const Json& data, Vector2 from, bool goRight);
    void Go();

private:
    void Move();

    const Vector2 from;
    const float way; // negative to the left
    const float speed;
    const float maxScale;
    const float minScale;
    LineMovement mover;
};

}
