#pragma once

#include "base/object.h"

namespace engine
{

// A node that fits itself into a given box.
class ILayoutableDrawable : public base::Interface
{
public:
    virtual void Layout(float width, float height) = 0;
};

}
