#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

// Plays a clip as large as the screen allows. The game is silent meanwhile. Shows nothing until the clip has loaded; if
// there is none, its page opens instead.
class VideoPlayerDialog : public engine::Dialog
{
public:
    explicit VideoPlayerDialog(engine::Drawable* parentClip);
    void Show(std::string_view fileUrl, std::string_view siteUrl);

    void Hide(bool instant = false) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;

private:
    void ShowParts(bool show);
    void VideoLoaded();
    void VideoFailed();
    void Layout();
    void Close() { Hide(); }

    Ref<engine::Drawable> frame;
    Ref<IdleVideoPlayer> player;
    Ref<engine::DrawableButton> closeButton; // none on consoles
    std::string page;
};

}
