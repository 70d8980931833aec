#pragma once

#include "engine/names.h"

namespace engine
{

class GameDataSet : public base::Object
{
public:
    virtual void ReadData(const Json& answer, bool makeLoadedCallbacks);
    virtual void MakeGameDataLoadedCallbacks();
};

}
