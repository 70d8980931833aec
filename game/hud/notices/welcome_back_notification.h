#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class WelcomeBackInventoryPanel;
class WelcomeBackPanel;

// The party's winnings during the player's absence, over the whole screen. The same one shows all of them.
class WelcomeBackNotification : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    WelcomeBackNotification();
    void Init(const NotificationDef&, Callback<void()> onClick);
    void Layout();
    bool Active() const { return active; }
    void Clicked(); // closes it

    base::Object& AsObject() override { return *this; }
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::OverlayerDialog; }

private:
    struct Loot {
        Symbol Type;
        std::int32_t ID; // of the chest or currency, else 0
        Quad Amount;
    };

    void MakeFrame();
    void ShowTimeAway(std::int32_t seconds);
    void ShowProgress(const NotificationDef&);
    static std::vector<Loot> CountLoot(const NotificationDef&);
    void ShowEventTokens(const NotificationDef&);
    void ShowLoot(const Loot&);
    WelcomeBackInventoryPanel& AddTile(std::string_view amount);
    float PlaceTiles(Vector2 corner, float width);
    void LayoutDesktop();
    void LayoutConsole();
    void PlaceOnScreen(Vector2 size);
    void Pressed();
    void DebugClicked();

    Ref<engine::Drawable> blocker;
    Ref<engine::Drawable> box; // everything but the blocker
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> frameInside; // only on consoles
    Ref<engine::Drawable> header; // only on consoles
    Ref<engine::Drawable> footer; // only on consoles
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> underline; // not on consoles
    Ref<engine::Drawable> timeAway;
    Ref<WelcomeBackPanel> progress;
    Ref<engine::Drawable> youEarned;
    Ref<engine::Drawable> goldFrame;
    Ref<engine::Drawable> goldGlow;
    Ref<engine::Drawable> coin;
    Ref<engine::Drawable> gold;
    Ref<WelcomeBackPanel> rested;
    std::vector<Ref<WelcomeBackInventoryPanel>> tiles;
    Ref<engine::DrawableButton> okButton; // not on consoles
    Ref<engine::ConsoleButton> closePrompt; // consoles only
    Ref<engine::Drawable> pressArea; // over everything but the buttons
    Ref<engine::DrawableButton> debugButton; // for support: unseen until it is clicked, then it copies the text
    Ref<engine::Drawable> debugText;

    Callback<void()> onClick;
    bool active = false;
    engine::SimpleTimer untilSeen;
};

}
