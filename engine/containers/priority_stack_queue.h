#pragma once

#include "engine/containers/priority_linked_list_queue.h"

namespace engine
{

// The same order of service with the interface of a stack.
// Nothing in the game makes one yet.
template <class T>
class PriorityStackQueue : private PriorityLinkedListQueue<T>
{
    using Queue = PriorityLinkedListQueue<T>;

public:
    using Queue::Clear;
    using Queue::Count;
    using Queue::Peek;
    using Queue::Pop;
    using Queue::Push;
};

}
