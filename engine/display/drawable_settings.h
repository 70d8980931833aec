#pragma once

#include "base/object.h"

namespace engine
{

// Settings shared by all nodes below a settings root.
class DrawableSettings : public base::Object
{
public:
    bool FastRenderMode = false; // for headless passes: skips effects and the pieces of characters

    void Reset() { FastRenderMode = false; }
};

}
