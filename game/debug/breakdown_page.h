#pragma once

#include "engine/foundation/quad.h"
#include "game/names.h"

namespace game
{

// A page for the browser: sections that open and close, each over lines and further sections. All have a value. Titles
// are HTML.
class BreakdownPage
{
public:
    enum class Kind { TotalDPS, TotalFactor, DPS, AddedDPS, Factor, Sum };

    void Begin(Kind, std::string_view title, Quad value); // totals are open at first
    void Add(Kind, std::string_view title, Quad value);
    void End();
    std::string Write(std::string_view heading) const;

    static std::string Escaped(std::string_view text); // escapes a text for HTML

private:
    std::string contents;
};

}
