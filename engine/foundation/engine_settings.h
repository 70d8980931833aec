#pragma once

#include "base/dictionary.h"
#include "base/rect.h"
#include "base/singleton.h"

namespace engine
{

class OrthoCamera;

// Settings of the program that the engine needs. Set by start-up and login.
class EngineSettings : public base::Object, public base::Singleton<EngineSettings>
{
public:
    std::string WebRoot; // address of the play server, with a slash at its end
    std::string AssetRoot; // address for downloads of graphics
    std::string LocalAssetRoot = "Graphics/";
    bool UsingFallbackServer = false;
    bool UseSharedMeshCode = true;
    std::int32_t ScreenWidth = 0; // in logical pixels
    std::int32_t ScreenHeight = 0;
    std::int32_t LanguageID = 1; // 1 to 7; 1 is English
    bool AllowTextureCompression = true;
    bool AllowLiveEffects = true;
    bool IsConsole = false; // use layouts for gamepads
    bool IsAdmin = false;
    bool DisableAsyncGraphicLoading = false;
    base::Dictionary<std::string, std::string> JSONDefaults; // added to every request
    base::Ref<OrthoCamera> Default2DCamera;

    base::Vector2 ScreenSize() const { return {float(ScreenWidth), float(ScreenHeight)}; }
    base::Rect ScreenRect() const { return {0, 0, float(ScreenWidth), float(ScreenHeight)}; }
};

// Layouts for gamepads, seen from the sofa.
inline bool IsConsole()
{
    return EngineSettings::Instance().IsConsole;
}

}
