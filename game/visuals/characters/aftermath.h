#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// What an attack leaves on the field after its figure's run: a cloud, a pool, a wave, creatures. It lives by itself,
// keeps its attack in use, and ends with its time, with the level, or when the adventure begins anew.
class Aftermath : public base::Object
{
public:
    explicit Aftermath(HeroAttackInstance&);
    void Begin(float seconds); // 0: until End
    void End(); // the second time nothing
    OstvarsGameController& Party() const;
    HeroAttackInstance& Attack() const;

protected:
    virtual void Update(float elapsed); // each pass while the party's time runs
    virtual void Ended(); // undo what isn't a node or effect of the two below
    bool IsDrawn() const; // false: make nothing that only shows
    void Show(engine::Drawable&, engine::Drawable& layer); // leaves with it
    Ref<Effect> Apply(EffectDef*, IEffectOwner& on); // ends with it; none without a definition
};

}
