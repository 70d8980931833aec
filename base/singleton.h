#pragma once

#include "base/object.h"

namespace base
{

// Knows every singleton that was made, so that a test can drop them all and start afresh.
class AnySingleton
{
public:
    // In the reverse order of their making.
    static void DropAll();

protected:
    static void Register(Ref<Object> object, void (*forget)());
    static void Unregister(Object* object);
};

// A process-wide service: class UserData : public Object, public Singleton<UserData> {}; made when first asked for.
template <class T>
class Singleton : public AnySingleton
{
public:
    static T& Instance()
    {
        if (!instance)
            Install(New<T>());
        return *instance;
    }

    // For what makes nothing of its own accord: the one that exists, or none.
    static T* Existing() { return instance; }

    // Another one from now on, for instance a derived one in a test.
    static void Install(Ref<T> other)
    {
        if (instance)
            Unregister(instance);
        instance = other;
        Register(std::move(other), [] { instance = nullptr; });
    }

private:
    static inline T* instance = nullptr;
};

}
