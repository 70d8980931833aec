#include "engine/foundation/object_pool.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

void ObjectPoolBase::CountCreated(const char* type)
{
    constexpr std::int32_t suspicious = 500;
    if (++created == suspicious && EngineSettings::Instance().IsAdmin)
        base::Log::Warning(base::Concat("Object Pool has exceded 500 created objects (", type, ")"));
}

}
