#pragma once

#include <type_traits>
#include <utility>

namespace base
{

// Gives a variable a value until the scope ends, however it ends. Every flag or counter that guards a loop or a
// re-entrant call is set this way: const Scoped calculating(inCalculation, true);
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
