#pragma once

#include "base/bind.h"

namespace base
{

// Holds one method or closure bound to an object, or a plain function. Calling an empty callback, or one whose receiver
// is gone, does nothing and returns R().
template <class R, class... A>
class Callback<R(A...)>
{
public:
    constexpr Callback() = default;
    constexpr Callback(std::same_as<std::nullptr_t> auto) { } // not for 0, which is a number
    template <auto Method>
    Callback(BoundMethod<Method> bound) : action(&detail::MethodCall<Method, R(A...)>::ActionFor(bound))
    {
        target.receiver = bound.receiver;
    }
    template <class F>
    Callback(BoundClosure<F> bound) : action(&detail::ClosureCall<F, R(A...)>::action)
    {
        target.closure = new detail::ClosureOf<F>(std::move(bound.code));
        target.closure->receiver = bound.receiver;
    }
    // Plain functions and closures without captures. Closures with captures must be bound to an object.
    template <class F>
    requires std::is_pointer_v<decltype(+std::declval<F>())>
        && std::is_function_v<std::remove_pointer_t<decltype(+std::declval<F>())>>
    Callback(F function) : action(&detail::FunctionCall<decltype(+function), R(A...)>::action)
    {
        target.function = reinterpret_cast<void (*)()>(+function);
    }
    Callback(const Callback& other) : target(other.target), action(other.action)
    {
        if (HoldsClosure())
            ++target.closure->uses;
    }
    Callback(Callback&& other) noexcept : target(other.target), action(std::exchange(other.action, nullptr)) { }
    ~Callback()
    {
        if (HoldsClosure())
            detail::Closure::Release(target.closure);
    }
    Callback& operator=(Callback other) noexcept
    {
        std::swap(target, other.target);
        std::swap(action, other.action);
        return *this;
    }

    R operator()(A... arguments) const
    {
        if (!action)
            return R();
        return reinterpret_cast<R (*)(detail::Target, const detail::Action&, A...)>(action->call)(
            target, *action, std::forward<A>(arguments)...);
    }

    // Empties the callback before the call, so that the called code may set it again.
    R CallOnce(A... arguments)
    {
        const Callback running = std::move(*this);
        return running(std::forward<A>(arguments)...);
    }

    explicit operator bool() const { return action != nullptr; }

    // Null for plain functions and for receivers that are gone.
    Object* GetReceiver() const
    {
        if (!action || action->kind == detail::Action::Kind::Function)
            return nullptr;
        return HoldsClosure() ? target.closure->receiver.Find() : target.receiver.Find();
    }

    // True if it had a receiver that no longer exists.
    bool IsReceiverGone() const { return action && action->kind != detail::Action::Kind::Function && !GetReceiver(); }

    // Equal: the same method and receiver, the same function, or copies of one closure.
    friend bool operator==(const Callback& a, const Callback& b)
    {
        if (a.action != b.action || !a.action)
            return a.action == b.action;
        switch (a.action->kind) {
        case detail::Action::Kind::Method:
            return a.target.receiver == b.target.receiver;
        case detail::Action::Kind::Closure:
            return a.target.closure == b.target.closure;
        case detail::Action::Kind::Function:
            return a.target.function == b.target.function;
        }
        return false;
    }

private:
    bool HoldsClosure() const { return action && action->kind == detail::Action::Kind::Closure; }

    detail::Target target;
    const detail::Action* action = nullptr;
};

}
