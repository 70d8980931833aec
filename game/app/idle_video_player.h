#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class IdleVideoPlayer : public engine::Drawable
{
public:
    void PlayVideo(std::string_view fileURL, std::string_view pageURL);
    void StopVideo();
    void Pause();
    void TogglePause();
    void Layout(std::int32_t width, std::int32_t height);
    float VideoWidth() const;
    float VideoHeight() const;
    Event<void()> OnVideoLoaded; // gamepad hooks as every element
};

}
