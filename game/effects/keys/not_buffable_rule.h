#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// The game rule that keeps some effects from being strengthened by others.
class NotBuffableRule : public base::Object, public base::Singleton<NotBuffableRule>
{
public:
    NotBuffableRule();
    static bool IsNotBuffable(Symbol key);

private:
    Set<Symbol> keys;
    std::vector<Symbol> chains;
    Dictionary<Symbol, bool> answers;
};

}
