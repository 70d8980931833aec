#pragma once

#include "base/json.h"
#include "base/object.h"

namespace engine
{

// Base of all definitions. Reads itself from a record of its table, and is informed when all tables have been read.
class DataDef : public base::Object
{
public:
    std::int32_t ID = 0;

    virtual void ReadData(const base::Json& record) = 0;
    virtual void AllDataLoaded() { }
};

}
