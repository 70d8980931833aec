#pragma once

#include "base/object.h"

namespace engine
{

// An entry of the game's table of sounds.
class ISoundEffect : public base::Interface
{
public:
    virtual std::int32_t ID() const = 0;
    virtual const std::string& Name() const = 0; // name of the clip
    virtual double Volume() const = 0; // 0 … 1
};

}
