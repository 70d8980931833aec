#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/held_attack.h"
#include "game/defs/forward.h"
#include "game/effects/core/begun_effects.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// The event that ends an aftermath.
enum class AftermathLimit { Level, Adventure };

// The remains of an attack on the field after its figure's run: a cloud, a pool, a wave, creatures. It lives by itself,
// keeps its attack in use, and ends with its time, with the level, or when the adventure begins anew. Afterwards it
// shows and applies nothing, also when an animation or an Update that ended it goes on.
//
//     New<AcidPool>(*attackInstance, place)->Begin(seconds);
class Aftermath : public base::Object
{
public:
    explicit Aftermath(HeroAttackInstance&);
    void Begin(float seconds, AftermathLimit = AftermathLimit::Level); // 0: until End. Again: only other seconds
    void End(); // the second time nothing
    bool Running() const { return running; }
    OstvarsGameController& Party() const { return party; }
    HeroAttackInstance& Attack() const { return *attack; } // until it has ended

protected:
    // Each pass while the party's time runs, with the seconds that have passed. What ends with the level goes on while
    // the party leaves it.
    virtual void Update(float) { }
    virtual void Ended() { } // undo what isn't one of these:
    base::Subscriptions listen;
    bool IsDrawn() const; // false: make nothing that only shows
    void Show(engine::Drawable&, engine::Drawable& layer); // leaves with it
    void HoldScenery(); // stops scrolling until the end
    Ref<Effect> Apply(EffectDef*, IEffectOwner& on, const EffectStart& = {}); // none without a definition

private:
    void Pass(float elapsed);
    bool Waits() const;

    OstvarsGameController& party;
    HeldAttack attack;
    AftermathLimit limit{};
    std::optional<float> secondsLeft;
    bool running = false;
    std::vector<Ref<engine::Drawable>> shown;
    Symbol sceneryHold; // empty: it scrolls
    BegunEffects begun;
};

}
