#pragma once

#include "game/dialogs/settings/settings_panel.h"

namespace game
{

class TwitchLink;

class GeneralSettingsPanel : public SettingsPanel
{
public:
    GeneralSettingsPanel();
    void Init() override;

private:
    void SetLowMemoryTextures(bool on);
    void AddTwitch();
    void ShowTwitchState();

    Ref<TwitchLink> twitch; // this and its buttons: none unless the server offers them
    Ref<engine::DrawableButton> linkButton;
    Ref<engine::DrawableButton> streamButton;
};

}
