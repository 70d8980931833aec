#pragma once

#include "engine/names.h"

namespace engine
{

// The loaded definitions; the game derives its own set from it.
class GameDataSet : public base::Object
{
public:
    virtual void ReadData(const Json& answer, bool makeLoadedCallbacks) = 0;
    virtual void MakeGameDataLoadedCallbacks() = 0;
};

}
