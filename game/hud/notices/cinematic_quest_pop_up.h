#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The band across the screen that announces an area's quest. A click, the gamepad's B or a while later it closes. The
// owner adds it before Show; it removes itself.
class CinematicQuestPopUp : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    CinematicQuestPopUp();
    void Show(const QuestDef&, Callback<void()> onFinish); // takes the place of one that is still shown
    void Layout(std::int32_t width, std::int32_t leastHeight);
    static std::string TextOf(const QuestDef&); // with the amount that the party's current area wants

    base::Object& AsObject() override { return *this; }
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Cinematic; }

private:
    void Opened();
    void ShowContents();
    float ContentsStart() const;
    void MoveContents(float x);
    void BounceBack();
    void Close();
    void Closed();
    void SetBand(float from, float to); // parts of the width
    void AddPrompt();
    void FocusChanged();

    Ref<engine::Drawable> band;
    Ref<engine::Drawable> iconBackground; // consoles only
    Ref<engine::Drawable> icon;
    Ref<engine::Drawable> text;
    Ref<engine::GamepadBottomContextMenu> prompt; // consoles only
    Callback<void()> onFinish;
    float width = 1000;
    float leastHeight = 80;
    float height = 80;
    float contentsX = 0;
    bool isOpen = false; // neither opening nor closing
    base::Subscriptions listen;
    engine::SimpleTween bandTween;
    engine::SimpleTween moveTween;
    engine::SimpleTween fadeTween;
    engine::SimpleTimer textTimer;
    engine::SimpleTimer hideTimer;
};

}
