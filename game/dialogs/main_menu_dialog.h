#pragma once

#include "engine/core/simple_tween.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// The main menu. It lies over the whole height of the blurred game.
class MainMenuDialog : public engine::Dialog
{
public:
    explicit MainMenuDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller); // null: no party is on the screen
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;

private:
    // Logos that lead to pages about the game, under a caption.
    struct Links {
        Ref<engine::Drawable> caption;
        std::vector<Ref<engine::Drawable>> logos;
    };

    void AddEntry(std::string_view label, Callback<void()> chosen);
    void AddLinks(std::int32_t type, std::string_view caption);
    void LightLogo(engine::Drawable& logo);
    void DimLogo(engine::Drawable& logo);
    void FadeLogo(engine::Drawable& logo, float alpha);
    void OpenLink(engine::Drawable& logo); // the logo's name is the address
    void Layout();
    void SaveAndQuit();

    Ref<engine::Drawable> panel;
    std::array<Ref<engine::Drawable>, 2> edges;
    Ref<engine::Drawable> title;
    std::vector<Ref<HoverButton>> entries;
    std::vector<Links> links;
    Dictionary<engine::Drawable*, Ref<engine::SimpleTween>> logoFades;
    Ref<engine::Drawable> version;
    Ref<BlurEffect> blur; // of the dialogs below
    Weak<OstvarsGameController> controller;
};

}
