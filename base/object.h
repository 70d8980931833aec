#pragma once

#include "base/forward.h"

#include <stdexcept>

namespace base
{

// Thrown where a Ref or Weak that reads null is used as if it didn't. The frame manager reports it, and the game goes
// on.
class MissingObject : public std::logic_error
{
public:
    using std::logic_error::logic_error;
};

// Names one life of one object. No value is used twice; a later life has a greater one.
enum class Identity : std::uint64_t {};

namespace detail
{

// In front of every object that New makes: how many Refs hold it, or a part of it.
struct alignas(16) Block {
    Object* object;
    std::uint32_t count;
    std::uint16_t sizeClass;
    bool condemned; // waits for the sweep
    bool dying; // its destructor runs

    void Keep() { ++count; }
    void Release()
    {
        if (--count == 0)
            Condemn();
    }

private:
    void Condemn();
};

// Where a Weak or a listener looks whether its object is still there. A cell's numbers only grow, so what was taken
// down about an earlier object never suits a later one.
struct Cell {
    Object* object;
    std::uint32_t life; // a new one when the object ends and when a pool lends it again
    std::uint32_t body; // a new one when the object ends
};
extern Cell* cells;

// An object as long as it exists, whatever life it is in.
struct Receiver {
    std::uint32_t cell = 0;
    std::uint32_t body = 0;

    Object* Find() const { return cells[cell].body == body ? cells[cell].object : nullptr; }
    bool operator==(const Receiver&) const = default;
    std::size_t Hash() const { return (std::uint64_t(body) << 32 | cell) * 0x9E3779B97F4A7C15u >> 32; }
};

}

// The first base class of everything that the game holds, listens with or points to weakly.
//
// New makes it, Refs own it. When the last Ref is gone the object waits for the sweep at the end of the pass, so plain
// pointers and references are safe in parameters, locals and results. It may be a field of another object: a Ref to it
// then keeps the whole. On the stack it may listen, but nothing may own it. Main thread only.
class Object
{
public:
    Object();
    Object(const Object&) : Object() { }
    Object& operator=(const Object&) { return *this; }
    virtual ~Object();

    Identity GetIdentity() const { return identity; }

    // A Ref to it, or none when it stands on the stack, where nothing can own it.
    Ref<Object> Hold();

    // For pools, when an object comes back: every Weak to it reads null from now on. Its own subscriptions stay.
    void BeginNextLife();

    // Destroys what no Ref holds, until nothing is left to destroy; the result is their number. Called after each pass.
    static std::size_t Sweep();

    // With its namespaces.
    std::string ClassName() const;

    // For tests and developers: living objects made by New.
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

    detail::Block* block; // of the whole that this is or is part of; none on the stack
    Identity identity;
    std::uint32_t cell;
};

// Base of interfaces whose objects are held or listened to. The implementing class derives from Object first.
class Interface
{
public:
    // Finds the object by itself. A class that is held through an interface all the time overrides it to be quicker.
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

// Memory for one object, and the note that objects constructed inside it are its parts.
class Construction
{
public:
    explicit Construction(std::size_t size);
    Construction(const Construction&) = delete;
    ~Construction();
    void* Memory() const { return block + 1; }
    void Finished(Object* object);

    static Block* BlockAround(const void* part);

private:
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

// Owns an object together with others. Only downwards: never from a part to its whole.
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
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : pointer(other.pointer), block(other.block)
    {
        if (block)
            block->Keep();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(Ref<U>&& other)
    noexcept : pointer(std::exchange(other.pointer, nullptr)), block(std::exchange(other.block, nullptr)) { }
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

// Points at an object and reads as null once its life is over. Two of them are equal when they were made of the same
// life, over or not, so that they can be keys.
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
    requires std::is_convertible_v<U*, T*> Weak(const Ref<U>& other) : Weak(static_cast<T*>(other.Get())) { }
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Weak(const Weak<U>& other)
        : Weak(static_cast<T*>(other.Get()))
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
    friend bool operator==(const Weak& a, U* b) { return a.Get() == b; }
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
