#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class PaintColor { Red, Yellow, Green, Blue };

// Paints the monsters that the hero hits. Each carries its strokes and the effects that go with them until it dies.
class TovraPainter : public BaseActiveEffectKeyHandler
{
protected:
    struct Coat; // the paint on one monster
    struct Look {
        std::int32_t Graphic;
        std::array<std::int32_t, 4> Sequences; // of a stroke in each colour
    };

    TovraPainter();
    void AddEffect() override;
    void RemoveEffect() override;
    virtual const Look& GetLook() const = 0;
    virtual void Paint(Monster&) = 0;
    virtual void StrokesChanged(Monster&, std::int32_t change) = 0;
    virtual void ForgetHits() { areaHits.Clear(); } // whose damage hasn't come
    virtual void AttackEnded() { }
    virtual void HitDirectly(Monster&, HeroAttackInstance&) { } // called for a monster that is painted already
    virtual void Damaged(Monster&, HeroAttackInstance&, Quad) { }

    // Adds a red stroke. A monster that had none gets the mark of the painted; the result says whether it had none.
    bool PaintRed(Monster&);
    void SetStrokes(Monster&, PaintColor, std::int32_t);
    // Applies all effects, unless the monster has those of this colour already.
    void ApplyEffects(Monster&, PaintColor, const std::vector<Ref<EffectDef>>&, Quad factor);
    bool HasEffectsOf(PaintColor, Monster&) const; // each colour acts once
    bool PaintsTwice() const; // another ability doubles the effects of colours

private:
    void Clean(ActiveCampaignData&, Monster&);
    void ApplyEffect(Coat&, Monster&, EffectDef&, IEffectSource*, Quad factor);
    void HeroAttackStarted(ActiveCampaignData&, Hero&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&);
    void BeforeHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage, HitType);
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad dealt, Quad taken, IEffectSource*);

    OverlayDef overlay;
    Ref<EffectDef> mark; // of all painted monsters
    Dictionary<Weak<Monster>, Ref<Coat>> coats;
    Set<Weak<HeroAttackInstance>> areaHits; // attacks whose damage is to come
};

}
