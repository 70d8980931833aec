#pragma once

#include "base/object.h"

namespace engine
{

// What the game's table knows of a sound.
class ISoundEffect : public base::Interface
{
public:
    virtual std::int32_t ID() const = 0;
    virtual const std::string& Name() const = 0; // of its clip
    virtual double Volume() const = 0; // 0 … 1
};

}
