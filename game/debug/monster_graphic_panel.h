#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Plays a monster's animations. One that shoots does so, at another frame and from another place if these are typed in.
class MonsterGraphicPanel : public engine::Drawable
{
public:
    explicit MonsterGraphicPanel(OstvarsGameController&);
    void Init(const MonsterDef&);
    void Layout(std::int32_t width, std::int32_t height);

private:
    enum class Then : std::uint8_t { Stop, Repeat };

    void CountFrames();
    void AddAction(std::string_view label, Callback<void()> chosen);
    void Animate(std::int32_t sequence, Then);
    void Idle();
    void Walk();
    void Attack();
    void Hit();
    void Stand();
    void Shoot();
    void FireProjectile(const AttackAnimationInfo&);
    Vector2 ShootOffset() const;

    OstvarsGameController& controller;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> graphic;
    std::vector<Ref<engine::DrawableButton>> buttons;
    Ref<engine::Drawable> shooting; // the parent of the texts and fields of the attack
    Ref<engine::Drawable> attackParams;
    Ref<engine::TextField> shootFrame;
    Ref<engine::Drawable> totalFrames;
    Ref<engine::TextField> shootOffset;

    const MonsterDef* shown = nullptr;
    const MonsterAttack* shot = nullptr; // the monster's first attack, if that is ranged
    Ref<Target> target;
};

}
