#pragma once

#include "base/forward.h"

#include <stdexcept>

namespace base
{

// Thrown when a null Ref or Weak is dereferenced. The frame manager reports it, and the game goes on.
class MissingObject : public std::logic_error
{
public:
    using std::logic_error::logic_error;
};

// Identifies one life of an object. Values grow and are never reused.
enum class Identity : std::uint64_t { };

namespace detail
{

// Header of every object made by New. Counts the Refs to the object and its parts.
struct alignas(16) Block {
    Object* object;
    std::uint32_t count;
    std::uint16_t sizeClass;
    bool condemned; // queued for the sweep
    bool dying; // its destructor is running

    void Keep() { ++count; }
    void Release()
    {
        if (--count == 0)
            Condemn();
    }

private:
    void Condemn();
};

// Tells Weak pointers and listeners whether their object still exists. Its numbers only grow, so a reused cell never
// matches an old pointer.
struct Cell {
    Object* object;
    std::uint32_t life; // changes when the object is destroyed or returned to a pool
    std::uint32_t body; // changes when the object is destroyed
};
extern Cell* cells;

// Points at an object until it is destroyed, also across its lives in a pool.
struct Receiver {
    std::uint32_t cell = 0;
    std::uint32_t body = 0;

    Object* Find() const { return cells[cell].body == body ? cells[cell].object : nullptr; }
    bool operator==(const Receiver&) const = default;
    std::size_t Hash() const { return (std::uint64_t(body) << 32 | cell) * 0x9E3779B97F4A7C15u >> 32; }
};

}

// Base class of everything that the game owns, listens with or points to weakly.
//
// Create objects with New; Refs own them. An object without Refs is destroyed by the sweep at the end of the pass, so
// plain pointers and references are safe in parameters, locals and results. An object may be a field of another: a Ref
// to it keeps the whole alive. An object on the stack may listen, but can't be owned. Main thread only.
class Object
{
public:
    Object();
    Object(const Object&) : Object() { }
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    Identity GetIdentity() const { return identity; }

    // A Ref to this object; null if it is on the stack.
    Ref<Object> Hold();

    // For pools, when an object is returned: all Weak pointers to it become null. Its subscriptions stay.
    void BeginNextLife();

    // Destroys all objects without Refs, also those that become free by it. Returns their number. Called after each
    // pass.
    static std::size_t Sweep();

    // Includes the namespaces.
    std::string ClassName() const;

    // For tests and debugging: the living objects of this type that New made.
    template <class T>
    static std::size_t Count()
    {
        return CountIf([](const Object& object) { return dynamic_cast<const T*>(&object) != nullptr; });
    }
    static std::size_t CountIf(const std::function<bool(const Object&)>& wanted);
    static std::string DescribeLiving();

private:
    template <class T>
    friend class Ref;
    template <class T>
    friend class Weak;
    friend detail::Receiver ReceiverOf(const Object&);

    detail::Block* block; // header of the whole object; null on the stack
    Identity identity;
    std::uint32_t cell;
};

// Base of interfaces whose objects are owned or listened to. The implementing class must derive from Object first.
class Interface
{
public:
    // The object that implements this interface. The default finds it at run time; override it where it is called
    // often.
    virtual Object& AsObject();

protected:
    ~Interface() = default;
};

namespace detail
{

[[noreturn, gnu::cold]] void ThrowMissing(const char* function);

template <class T>
Object& ObjectOf(T& thing)
{
    using Plain = std::remove_const_t<T>;
    if constexpr (std::is_base_of_v<Object, Plain>)
        return const_cast<Plain&>(thing);
    else
        return const_cast<Plain&>(thing).AsObject();
}

// Allocates memory for one object and registers the objects constructed inside it as its parts.
class Construction
{
public:
    explicit Construction(std::size_t size);
    Construction(const Construction&) = delete;
    ~Construction()
    {
        if (!finished) // the constructor threw
            Abandon();
    }
    void* Memory() const { return block + 1; }
    void Finished(Object* object);

    static Block* BlockAround(const void* part);

private:
    void Abandon();

    Block* block;
    std::size_t size;
    Construction* outer;
    bool finished = false;
};

}

inline detail::Receiver ReceiverOf(const Object& object)
{
    return {object.cell, detail::cells[object.cell].body};
}

// Shared ownership of an object. Only from a whole to its parts, never upwards.
template <class T>
class Ref
{
public:
    constexpr Ref() = default;
    constexpr Ref(std::nullptr_t) { }
    Ref(T* thing) : pointer(thing)
    {
        if (thing) {
            block = detail::ObjectOf(*thing).block;
            assert(block && "only an object made by New, or a part of one, can be owned");
            block->Keep();
        }
    }
    Ref(const Ref& other) : pointer(other.pointer), block(other.block)
    {
        if (block)
            block->Keep();
    }
    Ref(Ref&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr)),
          block(std::exchange(other.block, nullptr))
    {
    }
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Ref(const Ref<U>& other) : pointer(other.pointer),
                               block(other.block)
    {
        if (block)
            block->Keep();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Ref(Ref<U>&& other) noexcept
        : pointer(std::exchange(other.pointer, nullptr)),
          block(std::exchange(other.block, nullptr))
    {
    }
    ~Ref()
    {
        if (block)
            block->Release();
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(pointer, other.pointer);
        std::swap(block, other.block);
        return *this;
    }

    operator T*() const { return pointer; }
    T* operator->() const
    {
        if (!pointer) [[unlikely]]
            detail::ThrowMissing(__PRETTY_FUNCTION__);
        return pointer;
    }
    T& operator*() const
    {
        if (!pointer) [[unlikely]]
            detail::ThrowMissing(__PRETTY_FUNCTION__);
        return *pointer;
    }
    T* Get() const { return pointer; }

private:
    template <class U>
    friend class Ref;

    T* pointer = nullptr;
    detail::Block* block = nullptr;
};

inline Ref<Object> Object::Hold()
{
    return block ? Ref<Object>(this) : nullptr;
}

// Points at an object without owning it; null once its life is over. Two are equal if they were made from the same
// life, so they can be used as keys.
template <class T>
class Weak
{
public:
    constexpr Weak() = default;
    constexpr Weak(std::nullptr_t) { }
    Weak(T* thing) : pointer(thing)
    {
        if (thing) {
            cell = detail::ObjectOf(*thing).cell;
            life = detail::cells[cell].life;
        }
    }
    template <class U>
    requires std::is_convertible_v<U*, T*>
    Weak(const Ref<U>& other) : Weak(static_cast<T*>(other.Get()))
    {
    }
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>)
    Weak(const Weak<U>& other) : Weak(static_cast<T*>(other.Get()))
    {
    }

    T* Get() const { return detail::cells[cell].life == life ? pointer : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const
    {
        if (!Get()) [[unlikely]]
            detail::ThrowMissing(__PRETTY_FUNCTION__);
        return pointer;
    }
    T& operator*() const
    {
        if (!Get()) [[unlikely]]
            detail::ThrowMissing(__PRETTY_FUNCTION__);
        return *pointer;
    }

    friend bool operator==(const Weak& a, const Weak& b) { return a.cell == b.cell && a.life == b.life; }
    template <class U>
    requires std::is_convertible_v<U*, const T*>
    friend bool operator==(const Weak& a, U* b)
    {
        return a.Get() == b;
    }
    friend bool operator==(const Weak& a, std::nullptr_t) { return !a.Get(); }
    std::size_t Hash() const { return (std::uint64_t(life) << 32 | cell) * 0x9E3779B97F4A7C15u >> 32; }

private:
    T* pointer = nullptr;
    std::uint32_t cell = 0;
    std::uint32_t life = 0;
};

template <class T, class... Arguments>
Ref<T> New(Arguments&&... arguments)
{
    static_assert(alignof(T) <= 16);
    detail::Construction place(sizeof(T));
    T* made = ::new (place.Memory()) T(std::forward<Arguments>(arguments)...);
    place.Finished(made);
    return made;
}

}
