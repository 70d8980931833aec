/*
 * Lets a handler supply a hint text of its own making.
 */
#pragma once

#include "game/names.h"

namespace game
{

class IActiveEffectKeyHandlerCustomSpecHintString : public base::Interface
{
public:
    virtual std::string GetCustomSpecHintString() const = 0;
};

}
