#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/effects/stock_effects.h"
#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Lifts a hero into the air, where it can do nothing. When the effect ends it drops, bounces and is hurt. Each key has
// one of its own; its tween keeps it until the hero lies on the ground.
class BelurzogDrop : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Float();
    void MoveTo(float height);
    void ShowHelpless();
    void SlotChanged(ActiveCampaignData&, Hero&);
    void TintFigure(FormationCharacter*);
    void Land();

    static float Bob(float t, float start, float change, float duration);
    static float Bounce(float t, float start, float change, float duration);

    Weak<Hero> hero; // an escort may leave before it lands
    Weak<IEffectSource> source;
    double damagePercent = 0;
    bool tints = true;
    FormationSlot* lockedSlot = nullptr;
    Weak<FormationCharacter> tintedFigure;
    const Ref<engine::BasicTintEffect> tint = New<engine::BasicTintEffect>();
    engine::SimpleTween tween;
    Ref<Effect> stun;
};

}
