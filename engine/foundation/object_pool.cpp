/*
 * Counts the objects that pools create and reports them to the profiler while instrumentation is
 * on.
 */
#include "engine/foundation/object_pool.h"

#include "base/log.h"
#include "base/text.h"
#include "base/type_name.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/instrumentation_handler.h"

namespace engine
{

void ObjectPoolBase::CountCreated(const char* type)
{
    constexpr std::int32_t suspicious = 500;
    if (InstrumentationHandler::IsInstrumented) {
        InstrumentationHandler& profiler = InstrumentationHandler::Instance();
        const std::string whole = base::TypeName(type);
        // Without a colon, rfind gives npos and adding 1 wraps to 0, so the whole name is kept.
        const Symbol name(std::string_view(whole).substr(whole.rfind(':') + 1));
        if (created == 0) // a pool counts from its first object on
            profiler.ObjectPoolCreated(name);
        profiler.ObjectPoolObjectCreated(name);
    }
    // Testing for equality warns as the count reaches the limit, not for every object after it.
    if (++created == suspicious && EngineSettings::Instance().IsAdmin)
        base::Log::Warning(base::Concat("Object Pool has exceded 500 created objects (", base::TypeName(type), ")"));
}

}
