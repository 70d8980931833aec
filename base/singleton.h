#pragma once

#include "base/object.h"

namespace base
{

// Keeps a list of all singletons, so that tests can destroy them.
class AnySingleton
{
public:
    // Destroys them in reverse order of creation.
    static void DropAll();

protected:
    static void Register(Ref<Object> object, void (*forget)());
    static void Unregister(Object* object);
};

// A process-wide service, created on first use: class UserData : public Object, public Singleton<UserData> {};
template <class T>
class Singleton : public AnySingleton
{
public:
    static T& Instance()
    {
        if (!instance) [[unlikely]]
            Create();
        return *instance;
    }

    // The instance if it exists; doesn't create one.
    static T* Existing() { return instance; }

    // Replaces the instance, for instance by a derived class in a test.
    static void Install(Ref<T> other)
    {
        if (instance)
            Unregister(instance);
        instance = other;
        Register(std::move(other), [] { instance = nullptr; });
    }

private:
    // Not inline: battles ask for instances everywhere.
    [[gnu::cold, gnu::noinline]] static void Create() { Install(New<T>()); }

    static inline T* instance = nullptr;
};

}
