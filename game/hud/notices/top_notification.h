#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/hud/notices/notice.h"
#include "game/widgets/forward.h"

namespace game
{

// A tile below the top bar, with the player's tokens or the time that is left.
class TopNotificationBase : public Notice, public engine::IGamepadElement
{
public:
    static constexpr std::int32_t FixedWidth = 110;
    static constexpr std::int32_t FixedHeight = 107;

    TopNotificationBase();
    void ShowNotification(std::string_view, float seconds); // a message below it, 0: until hidden
    void HideNotification();
    void SetTimeRemainingText(std::string_view);
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;

private:
    void ShowParts() override;
    void ShowCount(std::int32_t) override;
    void TileClicked();
    void ShowPortrait();
    void ShowSticker();
    void ShowSale();
    void ShowChests();
    void PlaceChests();
    void FormatCount() { ShowCount(lastCount); }
    void FitTextBackground();

    std::int32_t lastCount = 0;
    Ref<engine::Drawable> clickRegion;
    // Shown for some types only
    Ref<engine::CroppedConsolePortrait> portrait;
    Ref<engine::Drawable> sticker;
    std::array<Ref<engine::Drawable>, 3> chests; // left, right, front
    Ref<engine::Drawable> textBackground;
    Ref<engine::Drawable> tokenCount;
    Ref<engine::Drawable> timeTitle;
    Ref<engine::Drawable> timeText;

    Ref<ColoredGameToolTip> message; // made with the first one
    engine::SimpleTimer messageTimer;
    engine::SimpleTween messageFade;
};

// With what its feature wants to know at a click.
template <class T>
class TopNotification : public TopNotificationBase
{
public:
    void Init(StackDisplayNotificationDef& look, T about)
    {
        SetNotificationDef(look);
        data = std::move(about);
    }
    T Data() const { return data; }
    Callback<void(TopNotification<T>&)> OnClick; // set after Init

private:
    void TellClick() override { OnClick(*this); }

    T data{};
};

}
