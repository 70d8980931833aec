#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/downloaded_game.h"
#include "game/names.h"

namespace platform
{
class WebRequest;
}

namespace game
{

class TitledCheckbox;

// The launcher's login, which then starts the game. A newer game is downloaded first.
class LoginBox : public engine::Drawable
{
public:
    static constexpr Vector2 Size{600, 365};

    LoginBox();
    void Init(); // once there are dialogs

private:
    void LoginClicked();
    void LoginComplete(const Json& answer);
    void LogoutClicked();
    void RememberClicked();
    void CreateClicked();
    void ForgotClicked();
    void TextChanged();
    void UpdateRememberedValues();
    bool CanLogIn() const;
    void ShowLoginView();
    void ShowLoggedInView();
    void Show(bool loggedIn);
    void Place();

    void ClientDetailsReceived(const Json& answer);
    void LaunchClicked();
    void LoadFromURL();
    void WebDataLoaded(platform::WebRequest&);
    void Unpacked(DownloadedGame::Result);
    void EnableLaunch(bool);
    void LaunchFailed(std::string_view why);

    const Ref<engine::Drawable> background, title, instruction;
    const Ref<engine::Drawable> emailTitle, passwordTitle;
    const Ref<engine::TextField> email, password;
    const Ref<engine::Drawable> createAccount, forgotPassword; // links, hidden if the settings name no page
    const Ref<TitledCheckbox> rememberMe;
    const Ref<engine::Drawable> loggedInAs;
    const Ref<engine::DrawableButton> login, logout, launch;

    std::int32_t userID = -1; // the user who logs in; below 1: nobody
    std::string hash; // secret
    std::string userEmail;

    const Ref<DownloadedGame> downloadedGame;
    std::string downloadURL;
    std::int32_t newestVersion = 0;
};

}
