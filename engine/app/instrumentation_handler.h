#pragma once

#include "base/singleton.h"
#include "engine/names.h"

namespace engine
{

// Engine::InstrumentationHandler: times the frames for the server; does nothing until IsInstrumented. Another class
// than the battle's.
class InstrumentationHandler : public base::Object, public base::Singleton<InstrumentationHandler>
{
public:
    bool IsInstrumented = false;
    void StartFrame();
    void EndFrame();
    void StartTimingBlock(Symbol);
    void EndTimingBlock(Symbol);
    void SaveData();
    Callback<void(const Json&)> SaveDataCallback;
};

}
