#pragma once

#include "engine/names.h"

namespace engine
{

// PriorityLinkedListQueue<T>, for the owners of the input. No priority given: the highest there is. T is a pointer or
// Weak.
template <class T>
class PriorityLinkedListQueue
{
public:
    void Push(T, std::optional<std::int32_t> priority = {}); // in front
    T Pop(std::optional<std::int32_t> priority = {});
    T Peek(std::optional<std::int32_t> priority = {});
    T PeekSecond() const; // an empty one when nothing is there
    bool Remove(const T&, std::optional<std::int32_t> priority = {});
    void RemoveAll(const T&, std::optional<std::int32_t> priority = {});
    void RemoveAllAny(const T&);
    void Clear();
    std::int32_t Count() const;
};

}
