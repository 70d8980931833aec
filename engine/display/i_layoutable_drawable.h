#pragma once

#include "base/object.h"

namespace engine
{

// A display node that fills whatever box it is given.
class ILayoutableDrawable : public base::Interface
{
public:
    virtual void Layout(float width, float height) = 0;
};

}
