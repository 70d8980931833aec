#pragma once

#include "base/object.h"

namespace engine
{

// A display node that lets go of everything it shows and listens to, so that its owner can use it again or drop it.
class IClearableDrawable : public base::Interface
{
public:
    virtual void Clear() = 0;
};

}
