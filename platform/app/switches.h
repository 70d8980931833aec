#pragma once

#include "base/forward.h"

namespace platform
{

// The command line of a program: "--name value". Each part of the program takes the switches that it knows; then
// Mistake tells whether one was unknown or had a wrong value.
class Switches
{
public:
    explicit Switches(std::vector<std::string> arguments); // the first is the program

    bool Has(std::string_view name); // for a switch without a value
    // What isn't given is the fallback. Given twice, the last one counts.
    std::string Text(std::string_view name, std::string_view fallback = {});
    double Number(std::string_view name, double fallback, double least, double most);
    // "800x600"
    std::pair<int, int> Size(std::string_view name, std::pair<int, int> fallback);

    // The first mistake in a sentence, or nothing. Unknown names with a single dash are left to whoever reads them
    // later.
    std::string Mistake() const;
    const std::vector<std::string>& Arguments() const { return arguments; }

private:
    std::optional<std::string> Take(std::string_view name);
    void Refuse(std::string_view name, std::string_view value, std::string_view wanted);

    std::vector<std::string> arguments;
    std::vector<bool> taken;
    std::string mistake;
};

}
