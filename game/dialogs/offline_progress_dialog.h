#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Shows how far a catch-up is, and after a while offers to skip the rest, in the corner of the screen. Desktops may
// have a button, which works once the pointer is near: the loop then runs at its usual speed.
class OfflineProgressDialog : public engine::Dialog
{
public:
    explicit OfflineProgressDialog(engine::Drawable* parentClip);

    void Show(OfflineProgressHandlerV2&);
    void SetBarPercent(float);
    void SetTitleText(std::string_view);
    void SetProgressText(std::string_view);
    void ShowSkipIn(float seconds, Callback<void()> onSkip);
    void SkipKeypress(); // each frame while the key is down

    void Update(float elapsed) override;
    void Hide(bool instant = false) override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    engine::GamepadPriority GetGamepadPriority() const override;

private:
    void MakeSkip();
    void OfferSkip();
    void PlaceSkip();
    void RemoveSkip();
    void Skip();
    bool IsPointerNear() const;
    void PointerCameNear(bool isNear);
    void LabelSkipButton();

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> progressText;
    Ref<engine::ProgressBar> progress;

    OfflineProgressHandlerV2* handler = nullptr;
    Callback<void()> onSkip;
    std::optional<std::int64_t> offerSkipAt; // milliseconds of the clock
    Ref<engine::Drawable> skip; // made for each showing, in the form of the platform
    Ref<engine::DrawableButton> skipButton; // in it, or none
    Vector2 skipSize;
    bool canSkip = false;
    bool isPointerNear = false;
};

}
