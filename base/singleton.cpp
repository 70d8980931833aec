/*
 * Holds a Ref to each registered service in order of registration, with the function that clears
 * its instance pointer.
 */
#include "base/singleton.h"

namespace base
{

namespace
{

struct Entry {
    Ref<Object> object;
    void (*forget)();
};

std::vector<Entry>& Entries()
{
    static auto& entries = *new std::vector<Entry>;
    return entries;
}

}

void AnySingleton::Register(Ref<Object> object, void (*forget)())
{
    Entries().push_back({std::move(object), forget});
}

void AnySingleton::Unregister(Object* object)
{
    std::erase_if(Entries(), [object](const Entry& entry) { return entry.object == object; });
}

void AnySingleton::DropAll()
{
    while (!Entries().empty()) {
        // Leaves the list before forget runs. The Ref lasts until the end of this iteration, so
        // the instance pointer is null before the object is released.
        const Entry last = std::move(Entries().back());
        Entries().pop_back();
        last.forget();
    }
}

}
