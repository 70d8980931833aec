/*
 * Lets callers empty an object without knowing its concrete type.
 */
#pragma once

#include "base/object.h"

namespace engine
{

class IClearable : public base::Interface
{
public:
    virtual void Clear() = 0;
};

}
