#pragma once

#include "base/object.h"

// Bind makes a callback of a receiver and its method (Bind<&Hero::Retarget>(hero)), or of a receiver and a closure
// (Bind(hero, [=] { … })). It doesn't keep the receiver alive; once the receiver is gone, calls do nothing. Methods and
// closures may take fewer arguments than are given: they get the first ones.
namespace base
{

namespace detail
{

// The code of one bound method for one signature. Methods are compared by the address of their Action, since linkers
// merge functions with equal code.
struct Action {
    enum class Kind : std::uint8_t { Method, Closure, Function };
    void (*call)(); // really Result (*)(Target, const Action&, Arguments…)
    Kind kind;
    std::int32_t offset = 0; // bytes from the Object to the interface that has the method
    const Action* next = nullptr; // the same method at another offset
};

// The Action of an interface's method at this offset. `first` begins the list of offsets bound so far.
const Action& ActionAt(std::int32_t offset, const Action*& first, void (*call)());

struct Closure {
    virtual ~Closure() = default;
    static void* operator new(std::size_t size);
    static void operator delete(void* memory, std::size_t size);

    Receiver receiver;
    std::uint32_t uses = 1;

    static void Release(Closure* closure)
    {
        if (--closure->uses == 0)
            delete closure;
    }
};

template <class F>
struct ClosureOf final : Closure {
    explicit ClosureOf(F code) : code(std::move(code)) { }
    F code;
};

union Target {
    Receiver receiver = {};
    Closure* closure;
    void (*function)();
};

template <class Method>
struct MethodOf;
template <class R, class C, class... P>
struct MethodOf<R (C::*)(P...)> {
    using Class = C;
    static constexpr std::size_t parameters = sizeof...(P);
};
template <class R, class C, class... P>
struct MethodOf<R (C::*)(P...) const> : MethodOf<R (C::*)(P...)> {
};
template <class R, class C, class... P>
struct MethodOf<R (C::*)(P...) noexcept> : MethodOf<R (C::*)(P...)> {
};
template <class R, class C, class... P>
struct MethodOf<R (C::*)(P...) const noexcept> : MethodOf<R (C::*)(P...)> {
};

template <class F, class... A>
constexpr std::size_t LeadingArguments()
{
    if constexpr (std::is_invocable_v<F, A...>)
        return sizeof...(A);
    else
        return []<std::size_t... I>(std::index_sequence<I...>) {
            // Finds how many leading arguments the callable takes.
            std::size_t found = sizeof...(A) + 1;
            const auto suits = []<std::size_t N>(std::integral_constant<std::size_t, N>) {
                return []<std::size_t... J>(std::index_sequence<J...>) {
                    return std::is_invocable_v<F, std::tuple_element_t<J, std::tuple<A...>>...>;
                }(std::make_index_sequence<N>());
            };
            ((suits(std::integral_constant<std::size_t, I>()) ? void(found = I) : void()), ...);
            return found;
        }(std::make_index_sequence<sizeof...(A)>());
}

template <class R, std::size_t Count, class F, class... A>
R CallLeading(F&& code, A&&... arguments)
{
    if constexpr (Count == sizeof...(A))
        return static_cast<R>(code(std::forward<A>(arguments)...));
    else if constexpr (Count == 0)
        return static_cast<R>(code());
    else
        return [&]<std::size_t... I>(std::index_sequence<I...>, std::tuple<A&&...> all) {
            return static_cast<R>(code(std::get<I>(std::move(all))...));
        }(std::make_index_sequence<Count>(), std::tuple<A&&...>(std::forward<A>(arguments)...));
}

// A receiver, and for methods of an interface the offset of that interface in the object.
struct Bound {
    Receiver receiver;
    std::int32_t offset = 0;
};

template <class T>
Bound BoundTo(T* thing)
{
    if (!thing)
        return {};
    const Object& object = ObjectOf(*thing);
    if constexpr (std::is_base_of_v<Object, T>)
        return {ReceiverOf(object)};
    else
        return {ReceiverOf(object),
            static_cast<std::int32_t>(reinterpret_cast<const char*>(thing) - reinterpret_cast<const char*>(&object))};
}

template <class Class>
Class* ReceiverAs(Object* object, const Action& action)
{
    if constexpr (std::is_base_of_v<Object, Class>)
        return static_cast<Class*>(object);
    else
        return reinterpret_cast<Class*>(reinterpret_cast<char*>(object) + action.offset);
}

template <auto Method, class Signature>
struct MethodCall;
template <auto Method, class R, class... A>
struct MethodCall<Method, R(A...)> {
    using Class = typename MethodOf<decltype(Method)>::Class;
    static R Call(Target target, const Action& action, A... arguments)
    {
        static_assert(
            MethodOf<decltype(Method)>::parameters <= sizeof...(A), "the method wants more than the event gives");
        Object* object = target.receiver.Find();
        if (!object)
            return R();
        auto* receiver = ReceiverAs<Class>(object, action);
        if constexpr (MethodOf<decltype(Method)>::parameters == sizeof...(A))
            return static_cast<R>((receiver->*Method)(std::forward<A>(arguments)...));
        else
            return CallLeading<R, MethodOf<decltype(Method)>::parameters>(
                [receiver]<class... B>(
                    B&&... b) -> decltype(auto) { return (receiver->*Method)(std::forward<B>(b)...); },
                std::forward<A>(arguments)...);
    }
    static const Action& ActionFor(const Bound& bound)
    {
        if constexpr (std::is_base_of_v<Object, Class>)
            return action;
        else
            return ActionAt(bound.offset, interfaceActions, reinterpret_cast<void (*)()>(&Call));
    }

private:
    static inline const Action action{reinterpret_cast<void (*)()>(&Call), Action::Kind::Method};
    static inline const Action* interfaceActions = nullptr;
};

template <class F, class Signature>
struct ClosureCall;
template <class F, class R, class... A>
struct ClosureCall<F, R(A...)> {
    static R Call(Target target, const Action&, A... arguments)
    {
        constexpr std::size_t count = LeadingArguments<F&, A...>();
        static_assert(count <= sizeof...(A), "the closure doesn't suit the callback's arguments");
        auto* closure = static_cast<ClosureOf<F>*>(target.closure);
        if (!closure->receiver.Find())
            return R();
        // Keeps the closure alive, in case it empties or replaces its own callback.
        ++closure->uses;
        const std::unique_ptr<Closure, void (*)(Closure*)> running(closure, &Closure::Release);
        return CallLeading<R, count>(closure->code, std::forward<A>(arguments)...);
    }
    static inline const Action action{reinterpret_cast<void (*)()>(&Call), Action::Kind::Closure};
};

template <class F, class Signature>
struct FunctionCall;
template <class F, class R, class... A>
struct FunctionCall<F, R(A...)> {
    static R Call(Target target, const Action&, A... arguments)
    {
        constexpr std::size_t count = LeadingArguments<F, A...>();
        static_assert(count <= sizeof...(A), "the function doesn't suit the callback's arguments");
        return CallLeading<R, count>(reinterpret_cast<F>(target.function), std::forward<A>(arguments)...);
    }
    static inline const Action action{reinterpret_cast<void (*)()>(&Call), Action::Kind::Function};
};

}

template <auto Method>
struct BoundMethod : detail::Bound {
};

template <class F>
struct BoundClosure {
    detail::Receiver receiver;
    F code;
};

template <auto Method>
BoundMethod<Method> Bind(typename detail::MethodOf<decltype(Method)>::Class* receiver)
{
    return {detail::BoundTo(receiver)};
}

template <auto Method>
BoundMethod<Method> Bind(const typename detail::MethodOf<decltype(Method)>::Class* receiver)
{
    return {detail::BoundTo(receiver)};
}

// A closure should capture only its receiver, values, Ref and Weak: nothing else is sure to exist when it runs.
template <class T, class F>
BoundClosure<F> Bind(T* owner, F code)
{
    return {owner ? ReceiverOf(detail::ObjectOf(*owner)) : detail::Receiver(), std::move(code)};
}
template <class T, class F>
BoundClosure<F> Bind(const Ref<T>& owner, F code)
{
    return Bind(owner.Get(), std::move(code));
}

}
