#pragma once

#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

using ActiveEffectKeyHandlerMaker = Ref<ActiveEffectKeyHandler> (*)();

// Makes a handler for a row of the table: Make<TauntHandler>.
template <class T>
Ref<ActiveEffectKeyHandler> Make()
{
    return New<T>();
}

// OnHero and its like, or your own.
using ActiveEffectKeyHandlerCondition = bool (*)(const EffectKey&);

// One row for each effect key that brings up a handler. Shared by all targets: {"taunt"_sym, Make<TauntHandler>}, with
// a condition {"vashkul_zealot"_sym, Make<VashkulZealotHandler>, Keeper::Handler, OnHero}. One for each target:
// {"stun_does_cooldown_and_damage_mult"_sym, Make<…>, Keeper::Key, OnHero}.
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
    static std::span<const Row> Rows();
    // Handlers that don't depend on the key's name: any key brings them up if its data have an entry of this name, such
    // as "buff_box" or "active_condition".
    static std::span<const Row> RowsForData();
    // The first key that brings up a T; empty for none.
    template <class T>
    static Symbol KeyOf()
    {
        static const Symbol key = KeyOf(&game::Make<T>);
        return key;
    }
    static Symbol KeyOf(ActiveEffectKeyHandlerMaker);
};

}
