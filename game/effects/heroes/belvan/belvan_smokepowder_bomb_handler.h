#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/heroes/held_attack.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Lies on a monster, and hurts all around it after a while. If the monster is gone before, nothing happens.
class BelvanBomb : public BaseActiveEffectKeyHandler
{
protected:
    struct Charge {
        float Seconds;
        float Radius;
        std::int32_t Graphic;
        float OffsetY; // of the graphic
    };
    virtual Charge GetCharge() const = 0;
    virtual Quad Damage() const = 0; // of the explosion

    void AddEffect() override;
    void RemoveEffect() override;

    HeldAttack attack; // the attack that placed it, or none

private:
    void MonsterGone(ActiveCampaignData&, Monster&);
    void Explode();
    void Show(Vector2) const;

    engine::SimpleTimer fuse;
    Ref<MonsterTarget> target; // or none
};

// A bomb that deals a part of the attack's damage.
class BelvanSmokepowderBombHandler : public BelvanBomb
{
protected:
    void AddEffect() override;
    Charge GetCharge() const override;
    Quad Damage() const override { return damage; }

private:
    Quad damage;
};

}
