#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

// Nothing to call.
class SaveIndicator : public Drawable
{
public:
};

}
