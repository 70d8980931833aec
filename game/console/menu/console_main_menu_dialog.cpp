/*
 * Runs a pause menu whose column of entries stays while the area to its right shows one page at a
 * time. The pages are built once and kept; ShowPage attaches the wanted one to pageLayer, lays it
 * out and tells the gamepad manager, and LeavePage ends what the old one began. Show starts at the
 * news, Back goes from a page to the news and from there out, and FinishHide resets the page for
 * the next Show. Layout works in units of a 1920 x 1080 screen and runs again when the page or the
 * resolution changes.
 */
#include "game/console/menu/console_main_menu_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/dialogs/transition_location.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_controls_panel.h"
#include "game/console/menu/console_hover_button.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_newsletter_banner.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/info/changelog_list.h"
#include "game/dialogs/info/credits_panel.h"
#include "game/dialogs/info/news_panel.h"
#include "game/dialogs/info/newsletter_panel.h"
#include "game/dialogs/settings/console_settings_scroll_window.h"
#include "game/dialogs/support_question.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_save_handler.h"
#include "platform/app/application.h"

namespace game
{

using ConsoleLook::UnsafeEnd;
using ConsoleLook::UnsafeSide;
using engine::GamepadButton;

namespace
{

constexpr float columnWidth = 560, edgeWidth = 3, logoMiddle = 160, logoScale = 0.55f, entriesY = 280, entryGap = 22;
constexpr float pageGap = 54, newsScale = 1.33f;

}

ConsoleMainMenuDialog::ConsoleMainMenuDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      body(New<engine::Drawable>()),
      column(engine::AddBox(*body, {}, Color::Black)),
      edge(engine::AddBox(*body, {}, Color::Black)),
      logo(engine::AddGraphic(*body, "LoadScreen_Ostvars", {columnWidth / 2, logoMiddle})),
      version(engine::AddLabel(*body, "", "Zhavarr14", {.color = ConsoleLook::Pale})),
      prompts(New<engine::Drawable>()),
      pageLayer(New<engine::Drawable>()),
      news(New<NewsPanel>()),
      banner(New<ConsoleNewsletterBanner>()),
      controls(New<ConsoleControlsPanel>()),
      changelog(New<ChangelogList>()),
      settings(New<ConsoleSettingsScrollWindow>()),
      newsletter(New<NewsletterPanel>()),
      credits(New<CreditsPanel>())
{
    static_cast<engine::DialogTransitionerSlide&>(*Transitioner)
        .SetTransitionStyle(engine::TransitionLocation::Left, engine::TransitionLocation::Left);
    addChild(body);
    body->addChild(prompts);
    body->addChild(pageLayer);
    logo->SetScale(logoScale);
    // Layout centres these two panels by their own width and height, so they need a way to ask for
    // it again when those change.
    newsletter->ParentLayout = Bind<&ConsoleMainMenuDialog::Layout>(this);
    newsletter->OnClose = Bind<&ConsoleMainMenuDialog::Back>(this);
    news->ParentLayout = Bind<&ConsoleMainMenuDialog::Layout>(this);
    news->ShowChangeLog = Bind(this, [this] { ShowPage(Page::Changelog); });

    // The order of these calls is the order on the screen, and Show selects the first entry.
    AddEntry(game::Text("RESUME_TEXT"_sym, "RESUME"), Bind(this, [this] { Hide(); }));
    AddEntry(game::Text("controls"_sym, "CONTROLS"), Page::Controls);
    AddEntry(game::Text("changelog"_sym, "CHANGELOG"), Page::Changelog);
    AddEntry(game::Text("SETTINGS_TEXT"_sym, "SETTINGS"), Page::Settings);
    AddEntry(game::Text("CREDITS_TEXT"_sym, "CREDITS"), Page::Credits);
    if (!GameSettings::Instance().FeedbackURL.empty())
        AddEntry(game::Text("gamepad_feedback"_sym, "GAMEPAD FEEDBACK"), Bind(this, [this] {
            Ask(game::Text("gamepad_feedback_new_tab"_sym, "Gamepad Feedback will open a new browser tab"),
                game::Text("OK_TEXT"_sym, "Ok"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
                [] { Game::Instance().OpenURL(GameSettings::Instance().FeedbackURL); });
        }));
    AddEntry(game::Text("support_uppercase"_sym, "SUPPORT"), &AskForSupport);
    AddEntry(game::Text("quit"_sym, "QUIT"), Bind(this, [this] {
        Ask(game::Text("are_you_sure_quit"_sym, "Are you sure you want to quit?"), game::Text("YES_TEXT"_sym, "Yes"),
            game::Text("NO_TEXT"_sym, "No"), [] { platform::Application::Quit(); });
    }));
}

ConsoleHoverButton& ConsoleMainMenuDialog::AddEntry(std::string_view label, Callback<void()> chosen)
{
    const auto entry = New<ConsoleHoverButton>();
    entry->SetText(label, "Zhavarr26", "Zhavarr30");
    entry->OnClick = std::move(chosen);
    body->addChild(entry);
    entries.push_back(entry);
    return *entry;
}

void ConsoleMainMenuDialog::AddEntry(std::string_view label, Page to)
{
    AddEntry(label, Bind(this, [this, to] { ShowPage(to); }));
}

// answeredYes is a plain function pointer, so only lambdas without captures fit. A no calls
// nothing.
void ConsoleMainMenuDialog::Ask(
    std::string_view question, std::string_view yes, std::string_view no, void (*answeredYes)())
{
    GameDialogs::Instance().ShowPrettyMessageBox(question, yes, no,
        Bind(this,
            [answeredYes](bool ok) {
                if (ok)
                    answeredYes();
            }),
        {.overLayer = true});
}

// --- Showing and hiding

void ConsoleMainMenuDialog::Show(OstvarsGameController* of)
{
    // A second Show while the menu is open changes neither the controller nor the page.
    if (Active())
        return;
    controller = of;
    if (of)
        of->GameScreen().BlurGameScreen(true);
    const GameSettings& game = GameSettings::Instance();
    engine::ChangeText(*version, base::Concat("v0.", game.MobileClientVersion, game.VersionPostFix));
    news->Init(UserData::Instance());
    // ShowPage records the selected entry only in an active dialog, so it keeps this one. Without
    // this line the entry chosen last time would be selected again.
    lastEntry = entries.front().Get();
    ShowPage(Page::News);
    BlockerInfo = ConsoleLook::Backdrop(0.85f);
    ShowDialog();
}

void ConsoleMainMenuDialog::Hide(bool instant)
{
    // Without the second test, a Hide during the closing movement would save the account or stop
    // the credits twice.
    if (Active() && !IsHiding())
        LeavePage();
    Dialog::Hide(instant);
}

void ConsoleMainMenuDialog::FinishHide()
{
    if (controller)
        controller->GameScreen().BlurGameScreen(false);
    page = Page::News; // the last one was left already
    Dialog::FinishHide();
}

// Acts on the page that is still set, so it has to run before page changes. Changed settings are
// saved once, on the way out of their page.
void ConsoleMainMenuDialog::LeavePage()
{
    if (page == Page::Credits)
        credits->Stop();
    if (page != Page::Settings)
        return;
    UserData::Instance().SaveAccountAndParties({.Source = "console_menu_quit"});
}

void ConsoleMainMenuDialog::ShowPage(Page to)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // On other pages the selection is an element of the page, so the entry is recorded only when
    // leaving the news. It decides which entry stays bright and where the selection returns.
    if (page == Page::News && Active())
        lastEntry = gamepads.SelectedElement();
    LeavePage();
    page = to;
    pageLayer->RemoveAllChildren();
    switch (page) {
    case Page::News:
        pageLayer->addChild(news);
        // Asked at each return to the news, so the banner is gone after a sign-up. Whether it has
        // a parent also tells OnGamepadOwnerButton if Y opens the newsletter.
        if (!UserData::Instance().SignedUpForNewsLetter())
            pageLayer->addChild(banner);
        break;
    case Page::Controls:
        pageLayer->addChild(controls);
        break;
    case Page::Changelog:
        if (controller)
            UserData::Instance().EventDispatcher().FireOpenedChangeLog();
        pageLayer->addChild(changelog);
        break;
    case Page::Settings:
        settings->Init();
        pageLayer->addChild(settings);
        break;
    case Page::Newsletter:
        newsletter->Init();
        pageLayer->addChild(newsletter);
        break;
    case Page::Credits:
        credits->Start();
        pageLayer->addChild(credits);
        break;
    }
    // On the news all entries are bright. On a page just the one it was opened from is, and on the
    // newsletter none, as Y leads there and not an entry.
    for (const Ref<ConsoleHoverButton>& entry : entries)
        entry->SetAlpha(page == Page::News || (page != Page::Newsletter && lastEntry == entry.Get()) ? 1 : 0.4f);
    // Layout reads page and the gamepad manager asks for its elements, so both follow once the new
    // page is attached.
    Layout();
    if (Active())
        gamepads.RefreshOwner();
}

void ConsoleMainMenuDialog::Back()
{
    if (page != Page::News)
        ShowPage(Page::News);
    else
        Hide();
}

// --- Layout

void ConsoleMainMenuDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The dialog's own size is in pixels, what lies inside body is in units of 1920 x 1080, and
    // body's scale turns these into pixels.
    DialogWidth = screen.ScreenWidth;
    DialogHeight = screen.ScreenHeight;
    body->SetScale(ConsoleLook::Scale());
    const Vector2 size = ConsoleLook::ScreenSize();
    column->Sprite().SetAsBox(std::int32_t(columnWidth), std::int32_t(size.y), Color::FromHex(0x1d1230));
    edge->Sprite().SetAsBox(std::int32_t(edgeWidth), std::int32_t(size.y), Color::FromHex(0xc98a3c));
    edge->SetPosition({columnWidth, 0});
    // An entry 40 high at 280 puts the next one at 342. Selecting doesn't move the list, as an
    // entry has the same size in both states.
    float y = entriesY;
    for (const Ref<ConsoleHoverButton>& entry : entries) {
        entry->SetPosition({std::floor((columnWidth - entry->ActualWidth()) / 2), y});
        y += entry->ActualHeight() + entryGap;
    }
    version->SetPosition({UnsafeSide, size.y - UnsafeEnd - version->TextHeight()});

    // Built anew each time, since the prompts depend on the page: A is offered on the news only,
    // and B closes there but leads back elsewhere.
    prompts->RemoveAllChildren();
    const auto addPrompt = [this](GamepadButton button, std::string_view text) {
        const auto prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData(button, base::Concat("$ ", text)));
        prompts->addChild(prompt);
        return prompt;
    };
    const engine::Arrangement row = engine::Row(24,
        {page == Page::News ? addPrompt(GamepadButton::A, game::Text("SELECT_TEXT"_sym, "Select")) : nullptr,
            addPrompt(GamepadButton::B,
                page == Page::News ? game::Text("CLOSE_TEXT"_sym, "Close") : game::Text("back"_sym, "Back"))});
    row.PlaceAt({columnWidth - 24 - row.Size().x, size.y - UnsafeEnd - row.Size().y});

    const float left = columnWidth + pageGap;
    // On a 1920 x 1080 screen this is 1210 x 972 at (614, 54).
    LayoutPage({left, UnsafeEnd, size.x - left - UnsafeSide, size.y - 2 * UnsafeEnd});
}

void ConsoleMainMenuDialog::LayoutPage(const Rect& area)
{
    // down is the share of the spare height that goes above the node: 0 puts it at the top, 1 at
    // the bottom. News and banner thus fill the area from opposite ends.
    const auto center = [&area](engine::Drawable& node, Vector2 size, float down = 0.5f) {
        node.SetPosition(
            {std::floor(area.x + (area.width - size.x) / 2), std::floor(area.y + (area.height - size.y) * down)});
    };
    // Panels enlarged by 1.33 are laid out in their own, larger units: 1210 x 972 gives 909 x 730.
    const auto width = std::int32_t(area.width / newsScale), height = std::int32_t(area.height / newsScale);
    switch (page) {
    case Page::News:
        news->SetScale(newsScale);
        center(*news, Vector2{news->Width(), news->Height()} * newsScale, 0);
        center(*banner, banner->BannerSize(), 1);
        break;
    case Page::Controls:
        center(*controls, controls->Size());
        break;
    case Page::Changelog:
        changelog->SetScale(newsScale);
        changelog->SetPosition(area.Position());
        changelog->Layout(width, height);
        break;
    case Page::Settings: { // measured in the screen's pixels
        const float scale = ConsoleLook::Scale();
        // Cancels body's scale, so one unit of the settings is one pixel, while their position
        // stays in body's units. At scale 2 an area of 1210 x 972 is laid out as 2420 x 1944 and
        // drawn at 0.5.
        settings->SetScale(1 / scale);
        settings->SetPosition(area.Position());
        settings->Layout(std::int32_t(area.width * scale), std::int32_t(area.height * scale));
        break;
    }
    case Page::Newsletter:
        newsletter->SetScale(newsScale);
        center(*newsletter, Vector2{newsletter->Width(), newsletter->Height()} * newsScale);
        break;
    case Page::Credits:
        credits->SetScale(newsScale);
        credits->SetPosition(area.Position());
        credits->Layout(width, height);
        break;
    }
}

void ConsoleMainMenuDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout();
    Dialog::ResolutionChanged(width, height);
}

// --- Gamepad

engine::GamepadElements ConsoleMainMenuDialog::GetAllGamepadElements() const
{
    if (page == Page::News) // LB and RB turn the news
        return {entries.begin(), entries.end()};
    // pageLayer holds just the attached page, so its children are that page's elements. Settings
    // that show no row fall back to it too.
    const std::vector<engine::Drawable*> shown = settings->ShownRows(); // one: all settings
    return engine::GamepadManager::Instance().GetAllChildrenElements(
        page == Page::Settings && !shown.empty() ? *shown.front() : *pageLayer);
}

engine::IGamepadElement* ConsoleMainMenuDialog::GetDefaultGamepadElement() const
{
    // Puts the selection back on the entry from which a page was opened.
    if (page == Page::News)
        return lastEntry;
    const engine::GamepadElements elements = GetAllGamepadElements();
    return elements.empty() ? nullptr : elements.front();
}

bool ConsoleMainMenuDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Without the test for a held button, holding B could lead from a page to the news and on out
    // of the menu.
    if (mode != engine::GamepadButtonMode::Down || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    switch (button) {
    case GamepadButton::B:
        Back();
        return true;
    case GamepadButton::Start:
        Hide();
        return true;
    case GamepadButton::Y:
        if (page == Page::News && banner->HasParent())
            ShowPage(Page::Newsletter);
        return true;
    case GamepadButton::LeftBump:
    case GamepadButton::RightBump:
        if (page == Page::News)
            news->TurnPage(button == GamepadButton::LeftBump ? -1 : 1);
        return true;
    default:
        return false;
    }
}

bool ConsoleMainMenuDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (page == Page::Settings && axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse) {
        engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
        // A tilt of (0.3, -0.8) goes to another row, (0.8, 0.3) moves within the row, and so does
        // a tie.
        if (std::abs(stick.y) > std::abs(stick.x))
            gamepads.SelectInNextRow(GetAllGamepadElements(), stick.y < 0); // boxes stand far to the right of sliders
        else
            gamepads.Moved(stick, true); // only within the row
        return true;
    }
    if (page != Page::News && page != Page::Changelog)
        return false;
    // On the news the left stick stays free for choosing entries, so it is reported as not
    // handled.
    if (page == Page::News && axis != engine::GamepadAxis::RightStick)
        return false;
    // Other modes scroll nothing but still count as handled.
    if (mode == engine::GamepadAxisMode::Sustain && page == Page::News)
        news->ScrollByGamepad(stick);
    else if (mode == engine::GamepadAxisMode::Sustain)
        changelog->ScrollByGamepad(stick);
    return true;
}

}
