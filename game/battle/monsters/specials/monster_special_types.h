#pragma once

#include "base/singleton.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The special behaviours of monsters, by the names that their definitions use. There is a table for each kind of
// handler: spawns, abilities, override attacks, special attacks and deaths. Handlers are lent and come back.
template <class Handler>
class MonsterSpecialTypes : public base::Object, public base::Singleton<MonsterSpecialTypes<Handler>>
{
public:
    MonsterSpecialTypes();

    Ref<Handler> GetNewHandler(Symbol type) // none for an unknown one
    {
        const Ref<Type>* known = types.Find(type);
        return known ? (*known)->pool.GetNextObject() : nullptr;
    }
    void ReturnHandler(Symbol type, Handler* handler)
    {
        if (const Ref<Type>* known = types.Find(type))
            (*known)->pool.ReturnObject(handler);
    }
    // A handler that never acts, for questions about its overrides; none for an unknown type.
    const Handler* GetPrototype(Symbol type) const
    {
        const Ref<Type>* known = types.Find(type);
        return known ? (*known)->prototype.Get() : nullptr;
    }
    const auto& All() const { return types; } // for tests

private:
    using Factory = Ref<Handler> (*)();
    struct Type : base::Object {
        explicit Type(Factory make) : pool(make), prototype(make()) { }
        engine::ObjectPool<Handler> pool;
        const Ref<Handler> prototype;
    };

    template <class T>
    static Ref<Handler> Make()
    {
        return New<T>();
    }
    void Add(std::initializer_list<std::pair<Symbol, Factory>> entries)
    {
        for (const auto& [name, make] : entries)
            types[name] = New<Type>(make);
    }

    Dictionary<Symbol, Ref<Type>> types;
};

template <>
MonsterSpecialTypes<MonsterSpecialSpawnHandler>::MonsterSpecialTypes();
template <>
MonsterSpecialTypes<MonsterSpecialAbilityHandler>::MonsterSpecialTypes();
template <>
MonsterSpecialTypes<MonsterOverrideAttackHandler>::MonsterSpecialTypes();
template <>
MonsterSpecialTypes<MonsterSpecialAttackHandler>::MonsterSpecialTypes();
template <>
MonsterSpecialTypes<MonsterDeathAnimationHandler>::MonsterSpecialTypes();

}
