/*
 * Points the engine to the server's asset folder, clears cached versioned files and registers each
 * record of the graphics table.
 */
#include "game/debug/demo_graphics.h"

#include "base/log.h"
#include "engine/core/util/local_files.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/engine_settings.h"
#include "platform/files/resources.h"

namespace game
{

void ReadDemoGraphics(const std::string& server)
{
    // The folder name is appended as it is, so `server` must end with a slash.
    engine::EngineSettings::Instance().AssetRoot = server + "mobile_assets/";
    // While one works on drawings, they change without a new version.
    engine::LocalFiles::Instance().DeleteFilesOfType("*_v*");
    const auto text = platform::Resources::ReadText("tables/graphic");
    const auto table = text ? base::Json::Parse(*text) : std::nullopt;
    // A missing table and an unreadable one both end here.
    if (!table)
        return base::Log::Error("there is no table of graphics");
    for (const base::Json& record : table->Items())
        engine::GraphicFactory::Instance().AddGraphicName(*base::New<engine::GraphicDefNameSet>(record));
}

}
