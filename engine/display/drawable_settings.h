#pragma once

#include "base/object.h"

namespace engine
{

// What all nodes of a subtree have in common.
class DrawableSettings : public base::Object
{
public:
    bool FastRenderMode = false; // nobody sees it: effects and the pieces of characters are left out

    void Reset() { FastRenderMode = false; }
};

}
