#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "game/names.h"

namespace game
{

// A part that its owner borrows from the pool of its class while it shows it.
template <class T>
class Lent
{
public:
    // Joins the parent unless it is there already.
    T& ShowOn(engine::Drawable& parent)
    {
        if (!part)
            part = engine::SharedPool<T>::Instance().GetNextObject();
        parent.addChild(part);
        return *part;
    }
    void Return()
    {
        const Ref<T> returned = std::exchange(part, nullptr);
        if (!returned)
            return;
        returned->Clear();
        returned->RemoveFromParent();
        engine::SharedPool<T>::Instance().ReturnObject(returned);
    }
    explicit operator bool() const { return part != nullptr; }
    T* operator->() const { return part; }
    T& operator*() const { return *part; }
    T* Get() const { return part; }

private:
    Ref<T> part;
};

// As many parts as are needed, borrowed like a Lent one.
template <class T>
class LentList
{
public:
    T& Add()
    {
        parts.push_back(engine::SharedPool<T>::Instance().GetNextObject());
        return *parts.back();
    }
    void Return()
    {
        for (const Ref<T>& returned : std::exchange(parts, {})) {
            returned->Clear();
            returned->RemoveFromParent();
            engine::SharedPool<T>::Instance().ReturnObject(returned);
        }
    }
    const std::vector<Ref<T>>& All() const { return parts; }

private:
    std::vector<Ref<T>> parts;
};

}
