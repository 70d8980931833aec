#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A tile below the top bar: an event with the player's tokens, a sale with the time that is left, a present. Whoever
// makes one keeps a Ref; the stack holds it while it is shown or waits for room.
class TopNotificationBase : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr std::int32_t FixedWidth = 110;
    static constexpr std::int32_t FixedHeight = 107;

    TopNotificationBase();
    void ShowNotification(std::string_view, float seconds); // a message below it, 0: until hidden
    void HideNotification();
    void SetTimeRemainingText(std::string_view);
    StackDisplayNotificationDef* NotificationDef() const { return def; } // none once its feature is gone
    TopNotificationStackDisplay* ParentStack() const { return parentStack; } // also while it waits there for room
    Callback<void(TopNotificationBase&)> OnClosed; // by the player or its feature

    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;

    // For the stack
    void SetParentStack(TopNotificationStackDisplay*, bool isShown);
    void DisableClick(bool);
    Vector2 TokenPosition() const; // on the screen

protected:
    void SetNotificationDef(StackDisplayNotificationDef&);

private:
    virtual void TellClick() = 0;
    void Clicked();
    void CloseClicked();
    void ShowParts();
    void ShowPortrait();
    void ShowSticker();
    void ShowSale();
    void ShowChests();
    void PlaceChests();
    void CountChanged(StackDisplayNotificationDef&);
    void TokensChanged();
    void ShowCount(std::int32_t);
    void FormatCount() { ShowCount(lastCount); }
    void FitTextBackground();

    Weak<StackDisplayNotificationDef> def;
    Weak<TopNotificationStackDisplay> parentStack;
    bool allowClick = true;
    std::int32_t lastCount = 0;

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> clickRegion;
    // Shown for some types only
    Ref<engine::CroppedConsolePortrait> portrait;
    Ref<engine::Drawable> sticker;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::UniformScaledGraphic> bigIcon;
    Ref<engine::Drawable> foreground;
    std::array<Ref<engine::Drawable>, 3> chests; // left, right, front
    Ref<engine::Drawable> textBackground;
    Ref<engine::Drawable> tokenCount;
    Ref<engine::Drawable> timeTitle;
    Ref<engine::Drawable> timeText;
    Ref<engine::DrawableButton> closeButton;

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
