#pragma once

#include "base/object.h"

namespace engine
{

// A node that can release everything it shows and listens to, so that it can be reused or destroyed.
class IClearableDrawable : public base::Interface
{
public:
    virtual void Clear() = 0;
};

}
