#pragma once

#include "base/forward.h"

namespace platform
{

// Reads a command line of the form "--name value". Each part of the program reads the switches it knows; afterwards
// Mistake reports unknown names and wrong values.
class Switches
{
public:
    explicit Switches(std::vector<std::string> arguments); // the first is the program

    bool Has(std::string_view name); // for a switch without a value
    // Returns the fallback if the switch is missing. The last one counts if it is repeated.
    std::string Text(std::string_view name, std::string_view fallback = {});
    double Number(std::string_view name, double fallback, double least, double most);
    // "800x600"
    std::pair<int, int> Size(std::string_view name, std::pair<int, int> fallback);

    // The first mistake as a sentence, or empty. Unknown names with a single dash are ignored here.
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
