#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "base/slabs.h"
#include "engine/foundation/i_clearable.h"

#include <deque>

namespace engine
{

// Statistics shared by all pools.
class ObjectPoolBase : public base::Object, public IClearable
{
public:
    base::Object& AsObject() final { return *this; }

    std::int32_t ObjectsCreated() const { return created; }
    std::int32_t InUse() const { return inUse; }
    std::int32_t Available() const { return created - inUse; }
    std::int32_t AvailableObjectsRemoved() const { return removed; }

protected:
    void CountCreated(const char* type);

    std::int32_t created = 0;
    std::int32_t inUse = 0;
    std::int32_t removed = 0;
};

// Lends objects, the one returned longest ago first. Objects aren't reset: the borrower must initialise them. Returning
// an object ends its life, so all Weak pointers to it become null. Arguments are used only for new objects.
template <class T, class... Arguments>
class ObjectPool : public ObjectPoolBase
{
public:
    using Factory = base::Ref<T> (*)(Arguments...);

    ObjectPool() : make([](Arguments... arguments) { return base::New<T>(arguments...); }) { }
    // Creates objects of a derived class: ObjectPool<Attack> melee([] { return Ref<Attack>(New<MeleeAttack>()); })
    explicit ObjectPool(Factory make) : make(make) { }

    base::Callback<void(T&)> OnCreate;

    base::Ref<T> GetNextObject(Arguments... arguments)
    {
        if (base::Ref<T> waiting = TakeFirst()) {
            ++inUse;
            return waiting;
        }
        CountCreated(typeid(T).name());
        ++inUse;
        base::Ref<T> made = make(arguments...);
        OnCreate(*made);
        return made;
    }

    // Ignores objects that were returned already.
    void ReturnObject(T* object)
    {
        if (!object || !available.Add(object))
            return;
        --inUse;
        order.push_back(object);
        object->BeginNextLife();
    }

    // Removes an object from the pool; null if none is available.
    base::Ref<T> RemoveAvailable()
    {
        base::Ref<T> taken = TakeFirst();
        if (taken)
            CountRemoved();
        return taken;
    }
    void RemoveAvailable(T* object)
    {
        if (!available.Remove(object))
            return;
        order.erase(std::find(order.begin(), order.end(), object));
        CountRemoved();
    }

    // Forgets all objects. Lent ones join the pool again when they are returned.
    void Clear() override
    {
        created = inUse = 0;
        available.Clear();
        order.clear();
    }

private:
    base::Ref<T> TakeFirst()
    {
        if (order.empty())
            return nullptr;
        base::Ref<T> first = std::move(order.front());
        order.pop_front();
        available.Remove(first.Get());
        return first;
    }
    void CountRemoved()
    {
        --created;
        ++removed;
    }

    Factory make;
    base::Set<T*> available;
    std::deque<base::Ref<T>, base::detail::SlabAllocator<base::Ref<T>>> order;
};

// A pool shared by the whole program: SharedPool<HeroBox>::Instance(). Users that leave objects of a class in different
// states need separate pools: SharedPool<Drawable, ToolTip>.
template <class T, class For = T, class... Arguments>
class SharedPool : public ObjectPool<T, Arguments...>, public base::Singleton<SharedPool<T, For, Arguments...>>
{
};

}
