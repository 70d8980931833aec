#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Shows how a hero is taken from the party. For one hero at a time: another start drops the former hero.
class RemoveHeroAnimation : public base::Object
{
public:
    // "teleport", "explosion", "face_hug"; others take the hero at once.
    static Ref<RemoveHeroAnimation> GetAnimation(const Json&);

    virtual void AddListeners(OstvarsGameController& to) { controller = &to; }
    virtual void RemoveListeners() { }
    void StartRemovingHero(Hero&, Callback<void(Hero&)> done, Monster* by);

protected:
    virtual void Start(Hero&, Monster* by) = 0;
    virtual void DropHero() { } // for another one
    void FinishAnimation();

    OstvarsGameController* controller = nullptr;
    Weak<Hero> heroToRemove;

private:
    Callback<void(Hero&)> callback;
};

}
