#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// An exclamation mark that grows and shrinks.
class StreamNotification : public engine::Drawable
{
public:
    void Pulse(float minScale, float maxScale, float seconds);
    void StopPulse();
    float MaxWidth() const;
    float MaxHeight() const;
};

}
