#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When an attack of its hero ends, every monster that it hit gets an effect.
class HitMonstersEffectHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    virtual Ref<EffectDef> DefFor(Quad amount) = 0; // of the key
    virtual void Prepare(Effect&, Quad) { } // before it is applied

    Json GraphicData(std::int32_t usualGraphic) const; // what is shown on the monster

private:
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
};

// Sets them on fire.
class ImmolationHandler : public HitMonstersEffectHandler
{
public:
    void Init(EffectKey&) override;

protected:
    Ref<EffectDef> DefFor(Quad) override { return burning; }
    void Prepare(Effect&, Quad amount) override;

private:
    Ref<EffectDef> burning;
};

// Weakens them for as many seconds as the key's amount.
class ViciousDamageHandler : public HitMonstersEffectHandler
{
protected:
    Ref<EffectDef> DefFor(Quad seconds) override;
};

}
