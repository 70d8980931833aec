#pragma once

#include "engine/names.h"

namespace engine
{

// What the loaded definitions are read into: the game's own.
class GameDataSet : public base::Object
{
public:
    virtual void ReadData(const Json& answer, bool makeLoadedCallbacks) = 0;
    virtual void MakeGameDataLoadedCallbacks() = 0;
};

}
