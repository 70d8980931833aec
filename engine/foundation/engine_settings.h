#pragma once

#include "base/dictionary.h"
#include "base/rect.h"
#include "base/singleton.h"

namespace engine
{

class OrthoCamera;

// What the engine has to know of the program around it. Start-up and the login fill it in; everybody reads it.
class EngineSettings : public base::Object, public base::Singleton<EngineSettings>
{
public:
    std::string WebRoot; // of the play server, with a slash at its end
    std::string AssetRoot; // where graphics are downloaded from
    std::string LocalAssetRoot = "Graphics/";
    bool UsingFallbackServer = false;
    bool UseSharedMeshCode = true;
    std::int32_t ScreenWidth = 0; // in logical pixels
    std::int32_t ScreenHeight = 0;
    std::int32_t LanguageID = 1; // 1 to 7; 1 is English
    bool AllowTextureCompression = true;
    bool AllowLiveEffects = true;
    bool IsConsole = false; // the layouts for gamepads
    bool IsAdmin = false;
    bool DisableAsyncGraphicLoading = false;
    base::Dictionary<std::string, std::string> JSONDefaults; // go along with every request
    base::Ref<OrthoCamera> Default2DCamera;

    base::Vector2 ScreenSize() const { return {float(ScreenWidth), float(ScreenHeight)}; }
    base::Rect ScreenRect() const { return {0, 0, float(ScreenWidth), float(ScreenHeight)}; }
};

}
