/*
 * Runs a login form and then starts a downloaded game for the account. Init, called after the
 * constructor has built and wired the parts, copies the remembered account out of GameSettings and
 * picks one of two views that share the box. Log-in and logout change userID, hash and userEmail
 * first, then save them and switch the view. Launch starts the game at hand or goes through
 * LoadFromURL, WebDataLoaded and Unpacked, each following when the step before has finished; a
 * failure among these ends in LaunchFailed.
 */
#include "game/app/login_box.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/safe_read.h"
#include "engine/network/server_address.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game_settings.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/server/server_requests.h"
#include "platform/app/application.h"
#include "platform/app/system.h"
#include "platform/web/web_request.h"

namespace game
{

namespace
{

constexpr float margin = 10, fieldHeight = 30;
constexpr std::int32_t longestEntry = 60, centred = 4;
constexpr Vector2 largeButton{180, 65};

Ref<engine::TextField> AddField(engine::Drawable& to)
{
    const Ref<engine::TextField> field = New<engine::TextField>(longestEntry, "", centred);
    field->Layout(LoginBox::Size.x - 2 * margin, fieldHeight);
    to.addChild(field);
    return field;
}

Ref<engine::Drawable> AddLink(engine::Drawable& to, std::string_view text)
{
    const Ref<engine::Drawable> link = engine::AddLabel(to, text, "Verdana16", {.color = Color::FromHex(0x9fd0ff)});
    link->SetMouseEnabled(true);
    link->SetAdditionalMouseRect(Rect{0, 0, link->TextWidth(), link->TextHeight()});
    return link;
}

void ShowMessage(std::string_view text)
{
    engine::DialogManager::Instance().ShowMessageBox(text, "OK");
}

}

// Members are initialised in the header's order, and the helpers add their parts to the box on the
// way, so the background goes in first. The check box has no parent yet and is added in the body.
LoginBox::LoginBox()
    : background(engine::AddPanel(*this, "BGStandard", {0, 0, Size.x, Size.y})),
      title(engine::AddLabel(*this, "Login", "Zhavarr22")),
      instruction(engine::AddLabel(*this, "Enter your email and password to your Brw account", "Verdana16")),
      emailTitle(engine::AddLabel(*this, "Email", "Verdana18")),
      passwordTitle(engine::AddLabel(*this, "Password", "Verdana18")),
      email(AddField(*this)),
      password(AddField(*this)),
      createAccount(AddLink(*this, "Don't have an account? Make one here")),
      forgotPassword(AddLink(*this, "Forgot your password?")),
      rememberMe(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      loggedInAs(engine::AddLabel(*this, "", "Verdana12")),
      login(engine::AddButton(*this, "Button_SimpleGreen", "Login", largeButton)),
      logout(engine::AddButton(*this, "Button_SimpleRed", "Logout")),
      launch(engine::AddButton(*this, "Button_SimpleBlue", "Launch", largeButton)),
      downloadedGame(New<DownloadedGame>(platform::Application::PersistentDataPath() + "/"))
{
    SetName("Login Box");
    addChild(rememberMe);
    rememberMe->Init("Remember Me", "Verdana16");
    rememberMe->Layout();
    password->Password = true;
    password->TellsEachEnter = true; // the server may answer by now

    email->OnTextChanged = password->OnTextChanged = Bind<&LoginBox::TextChanged>(this);
    email->OnTabPressed = Bind<&engine::TextField::Activate>(password.Get());
    password->OnEnterPressed = Bind<&LoginBox::LoginClicked>(this);
    createAccount->Events().MouseClick.Add(Bind<&LoginBox::CreateClicked>(this));
    forgotPassword->Events().MouseClick.Add(Bind<&LoginBox::ForgotClicked>(this));
    rememberMe->OnClick.Add(Bind<&LoginBox::RememberClicked>(this));
    login->OnClick.Add(Bind<&LoginBox::LoginClicked>(this));
    logout->OnClick.Add(Bind<&LoginBox::LogoutClicked>(this));
    launch->OnClick.Add(Bind<&LoginBox::LaunchClicked>(this));
}

void LoginBox::Init()
{
    const GameSettings& settings = GameSettings::Instance();
    userEmail = settings.LastBrwEmail;
    hash = settings.LoggedInBrwHash;
    userID = settings.LoggedInBrwID;
    email->SetText(userEmail);
    rememberMe->SetSelected(settings.RememberMe);
    if (userID < 1)
        ShowLoginView();
    else
        ShowLoggedInView();
    // Has to follow the choice of view, because ShowLoginView enables the button whatever the
    // fields hold. A remembered email with an empty password leaves it disabled.
    login->SetEnabled(CanLogIn());
    ServerRequests::Instance().GetBrwClientDetails(Bind<&LoginBox::ClientDetailsReceived>(this));
}

// --- Log-in

bool LoginBox::CanLogIn() const
{
    return !email->Text().empty() && !password->Text().empty();
}

void LoginBox::LoginClicked()
{
    // Enter in the password field gets here without the button, so the button's state is tested
    // too. Once it is disabled below, a repeated Enter stops here.
    if (!login->Enabled())
        return;
    login->SetEnabled(false);
    ServerRequests::Instance().LoginBrwGames(email->Text(), password->Text(), Bind<&LoginBox::LoginComplete>(this));
}

void LoginBox::LoginComplete(const Json& answer)
{
    const std::int32_t id = SafeRead::Int(answer, "user_id"_sym);
    if (!SafeRead::Bool(answer, "okay"_sym) || id < 1) {
        login->SetEnabled(true);
        return ShowMessage(SafeRead::GetString(answer, "login_error"_sym, "Error contacting server"));
    }
    // Read before ShowLoggedInView empties the field; the save and the "Logged in as" label use
    // this copy.
    userEmail = email->Text();
    userID = id;
    hash = SafeRead::GetString(answer, "hash"_sym);
    password->SetText("");
    UpdateRememberedValues();
    ShowLoggedInView();
}

void LoginBox::LogoutClicked()
{
    userEmail.clear();
    hash.clear();
    userID = -1;
    UpdateRememberedValues();
    ShowLoginView();
}

void LoginBox::RememberClicked()
{
    // The setting changes first, because the save reads it back. Unticking wipes the stored
    // account but not the members, so the user stays logged in and ticking again stores it once
    // more.
    GameSettings::Instance().RememberMe = rememberMe->Selected();
    UpdateRememberedValues();
}

void LoginBox::UpdateRememberedValues()
{
    GameSettings& settings = GameSettings::Instance();
    const bool remember = settings.RememberMe;
    // With the box ticked, user 42 is stored as userEmail, hash and 42; unticked, as two empty
    // texts and -1. Ticked with nobody logged in, the email is what the field holds.
    settings.LastBrwEmail = !remember ? "" : userID < 1 ? email->Text() : userEmail; // a log-in clears the field
    settings.LoggedInBrwHash = remember ? hash : "";
    settings.LoggedInBrwID = remember ? userID : -1;
    settings.SaveLocalSettings();
}

void LoginBox::TextChanged()
{
    GameSettings& settings = GameSettings::Instance();
    // Both fields call this; the comparison keeps typing a password from saving the settings when
    // the email hasn't changed.
    if (settings.RememberMe && settings.LastBrwEmail != email->Text()) {
        settings.LastBrwEmail = email->Text();
        settings.SaveLocalSettings();
    }
    login->SetEnabled(CanLogIn());
}

void LoginBox::CreateClicked()
{
    platform::System::OpenUrl(GameSettings::Instance().BrwSignupURL);
}

void LoginBox::ForgotClicked()
{
    platform::System::OpenUrl(GameSettings::Instance().BrwForgotURL);
}

// --- Display

void LoginBox::ShowLoginView()
{
    login->SetEnabled(true);
    Show(false);
}

void LoginBox::ShowLoggedInView()
{
    email->Clear();
    password->Clear();
    // The text is set before Show, because Place centres this label by its text width.
    engine::ChangeText(*loggedInAs, "Logged in as " + userEmail);
    Show(true);
}

void LoginBox::Show(bool loggedIn)
{
    const GameSettings& settings = GameSettings::Instance();
    for (engine::Drawable* const part : {emailTitle.Get(), passwordTitle.Get(), static_cast<engine::Drawable*>(email),
             static_cast<engine::Drawable*>(password), static_cast<engine::Drawable*>(login)})
        part->SetVisible(!loggedIn);
    createAccount->SetVisible(!loggedIn && !settings.BrwSignupURL.empty());
    forgotPassword->SetVisible(!loggedIn && !settings.BrwForgotURL.empty());
    for (engine::Drawable* const part :
        {loggedInAs.Get(), static_cast<engine::Drawable*>(logout), static_cast<engine::Drawable*>(launch)})
        part->SetVisible(loggedIn);
    // Comes after the visibility changes: Place looks at whether the logout button is visible to
    // position the check box.
    Place();
}

void LoginBox::Place()
{
    const auto centre = [](engine::Drawable& node, float y) {
        const float width = node.HasText() ? node.TextWidth() : node.Width();
        // Rounding down keeps parts on whole coordinates: the 180 wide login button gets x = (600
        // - 180) / 2 = 210. The calls below run in order, since most read the position of a part
        // placed before.
        node.SetPosition({std::floor((Size.x - width) / 2), std::floor(y)});
    };
    const auto below = [](const engine::Drawable& label, float gap) { return label.Y() + label.TextHeight() + gap; };
    centre(*title, 6);
    centre(*instruction, below(*title, 4));
    centre(*emailTitle, below(*instruction, 30));
    email->SetPosition({margin, below(*emailTitle, 4)});
    // Takes the row of the email title, which is hidden whenever this label is shown.
    centre(*loggedInAs, emailTitle->Y());
    centre(*logout, loggedInAs->Y() + 30);
    centre(*passwordTitle, email->Y() + 40);
    password->SetPosition({margin, below(*passwordTitle, 4)});
    if (logout->Visible())
        centre(*rememberMe, logout->Y() + 40);
    else
        rememberMe->SetPosition({margin, password->Y() + 35});
    forgotPassword->SetPosition({Size.x - forgotPassword->TextWidth() - margin, rememberMe->Y()});
    centre(*login, password->Y() + 80);
    centre(*launch, login->Y());
    centre(*createAccount, Size.y - createAccount->TextHeight() - 8);
}

// --- The game

void LoginBox::ClientDetailsReceived(const Json& answer)
{
    if (answer.IsNothing())
        return; // a box has told it
    downloadURL = SafeRead::GetString(answer, "download_url"_sym);
    newestVersion = SafeRead::Int(answer, "version"_sym);
}

void LoginBox::LaunchClicked()
{
    EnableLaunch(false);
    // With version 3 here and 5 on the server this is false and the download starts at once. With
    // 5 on both sides the game is begun, and only if BeginAs returns false does the code go on
    // below.
    const bool isNewest = downloadURL.empty() || downloadedGame->Version() >= newestVersion; // as far as one knows
    if (isNewest && downloadedGame->BeginAs(userID, hash))
        return;
    if (!downloadURL.empty())
        return LoadFromURL();
    // The server may have been away when the launcher began.
    ServerRequests::Instance().GetBrwClientDetails(Bind(this, [this](const Json& answer) {
        // Stores the address and version first, because LoadFromURL reads downloadURL.
        ClientDetailsReceived(answer);
        if (answer.IsNothing())
            EnableLaunch(true);
        else
            LoadFromURL();
    }));
}

void LoginBox::LoadFromURL()
{
    // The address came out of a server's answer, so it is checked before a request is made.
    if (!engine::IsTrustedServer(downloadURL))
        return LaunchFailed("The server has no game to download.");
    const Ref<platform::WebRequest> request = platform::WebRequest::Get(downloadURL);
    request->OnDone = Bind<&LoginBox::WebDataLoaded>(this);
    engine::DialogManager::Instance().ShowDownloadingBoxSubtle(downloadURL, *request, 1, false, false);
}

void LoginBox::WebDataLoaded(platform::WebRequest& request)
{
    if (!request.Succeeded())
        return LaunchFailed("The game couldn't be downloaded.");
    downloadedGame->Unpack(request.TakeData(), Bind<&LoginBox::Unpacked>(this));
}

void LoginBox::Unpacked(DownloadedGame::Result result)
{
    // BeginAs is only called when the result is neither Damaged nor NotSigned. If it returns true,
    // nothing more happens here and the Launch and Logout buttons stay disabled.
    if (result == DownloadedGame::Result::Damaged)
        LaunchFailed("The downloaded game is damaged, or there is no room for it.");
    else if (result == DownloadedGame::Result::NotSigned || !downloadedGame->BeginAs(userID, hash))
        LaunchFailed("The downloaded game wasn't signed by its maker, so it isn't started.");
}

void LoginBox::EnableLaunch(bool to)
{
    // Logout is locked together with Launch because Unpacked reads userID and hash only after the
    // download. A logout in between would hand BeginAs -1 and an empty hash.
    launch->SetEnabled(to);
    logout->SetEnabled(to);
}

// The next try begins the game that is there, or asks the server again if there is none.
void LoginBox::LaunchFailed(std::string_view why)
{
    // An empty address makes isNewest true in LaunchClicked whatever the versions: with 3 here and
    // 5 on the server, the next click tries to begin 3 instead of repeating the download.
    downloadURL.clear();
    EnableLaunch(true);
    ShowMessage(downloadedGame->IsWhole() ? base::Concat(why, " Launch starts the one you have.") : std::string(why));
}

}
