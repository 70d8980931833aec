#pragma once

#include <type_traits>
#include <utility>

namespace base
{

// Sets a variable until the end of the scope, then restores it, also after an exception. Use it for every flag or
// counter that guards a loop or a re-entrant call: const Scoped calculating(inCalculation, true);
template <class T>
class [[nodiscard]] Scoped
{
public:
    Scoped(T& variable, std::type_identity_t<T> value)
        : variable(variable),
          before(std::exchange(variable, std::move(value)))
    {
    }
    Scoped(const Scoped&) = delete;
    Scoped& operator=(const Scoped&) = delete;
    ~Scoped() { variable = std::move(before); }

private:
    T& variable;
    T before;
};

}
