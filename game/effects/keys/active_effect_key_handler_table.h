#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Made by Make<TauntHandler>.
using ActiveEffectKeyHandlerMaker = Ref<ActiveEffectKeyHandler> (*)();

// OnHero and its like, or your own.
using ActiveEffectKeyHandlerCondition = bool (*)(const EffectKey&);

// One row for each key name that brings up a handler: the 252 of the registry and the 126 tested by name. Shared by all
// targets: {"taunt", Make<TauntHandler>}, with a condition {"vashkul_zealot", Make<VashkulZealotHandler>,
// Keeper::Handler, OnHero}. One for each target: {"stun_does_cooldown_and_damage_mult", Make<…>, Keeper::Key, OnHero}.
class ActiveEffectKeyHandlerTable
{
public:
    struct Row {
        Symbol Key;
        ActiveEffectKeyHandlerMaker Make;
        Keeper Keep = Keeper::Handler;
        ActiveEffectKeyHandlerCondition When = nullptr;
    };
    static bool OnHero(const EffectKey&);
    static bool OnMonster(const EffectKey&);
    static bool OnSlot(const EffectKey&);
    static bool HasOwner(const EffectKey&);
    static const Row* Find(Symbol key); // none for an unknown key
    // The first of a class; empty for none.
    template <class T>
    static Symbol KeyOf();
};

}
