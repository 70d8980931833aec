#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/visuals/forward.h"

namespace game
{

// A figure of its own stands on the battlefield and attacks fiends. Monsters walk around it.
class DemonZapperCompanionHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    FormationCharacter* DemonZapper() const { return zapper; } // none while the ability rests

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void PlaceRegion();
    void Wait();
    void BeginSearch();
    void FindFiend();
    void Attack(Monster&);

    Json sequences; // of its poses
    AttackDef* attack = nullptr;
    Ref<FormationCharacter> zapper;
    Ref<Hero> owner; // in whose name it attacks
    Ref<BackgroundEffectRegion> region;
    engine::SimpleTimer cooldown;
    base::Subscriptions searching;
};

}
