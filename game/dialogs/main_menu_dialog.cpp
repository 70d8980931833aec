/*
 * Builds a column of entries and groups of link logos once, in the constructor, and places them
 * anew at each showing and each change of resolution. Show blurs the game screen, if there is a
 * controller, and the dialog layer; FinishHide takes both back, so the two must stay paired.
 * Entries run callbacks that close the menu, open other dialogs, ask for support, or save and
 * quit. Hovering over a logo fades it through a tween kept for that logo, and a click opens the
 * address stored as its name.
 */
#include "game/dialogs/main_menu_dialog.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/social_link_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hover_button.h"
#include "game/dialogs/support_question.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/visuals/effects/blur_effect.h"
#include "platform/app/application.h"

namespace game
{

namespace
{

constexpr float width = 530, edge = 3, margin = 16;
constexpr float titleY = 110, titleScale = 0.5f, entriesY = 210;
constexpr float leastEntryWidth = 175, entryHeight = 35, entryGap = 10;
constexpr std::int32_t unknownVersion = 404;
constexpr float logoSize = 32, logoGap = 10, restingAlpha = 0.8f, logoFadeTime = 0.2f;
const Color ground = Color::FromHex(0x1d1230), brass = Color::FromHex(0xc98a3c);

}

MainMenuDialog::MainMenuDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      panel(engine::AddBox(*this, {}, ground)),
      edges{engine::AddBox(*this, {}, brass), engine::AddBox(*this, {}, brass)},
      title(engine::AddGraphic(*this, "LoadScreen_Ostvars", {width / 2, titleY})),
      version(engine::AddLabel(*this, "", "Verdana9")),
      blur(New<BlurEffect>(true, 1.0f))
{
    BlockerInfo = engine::DialogBlockerInfo(Color(0, 0, 0, 0.8f));
    SetClickBackgroundToClose(true);
    panel->SetAlpha(0.85f);
    title->SetScale(titleScale);
    title->SetMouseEnabled(false);

    GameDialogs& dialogs = GameDialogs::Instance();
    AddEntry(game::Text("RESUME_TEXT"_sym, "RESUME"), Bind(this, [this] { Hide(); }));
    // The controller is read at the click, so the settings dialog gets the one from the latest
    // Show.
    AddEntry(game::Text("SETTINGS_TEXT"_sym, "SETTINGS"),
        Bind(this, [this, &dialogs] { dialogs.ShowSettingsDialog(controller); }));
    AddEntry(
        game::Text("NEWSLETTER_TEXT"_sym, "NEWSLETTER"), Bind(this, [&dialogs] { dialogs.ShowNewsletterDialog(); }));
    AddEntry(game::Text("CREDITS_TEXT"_sym, "CREDITS"), Bind(this, [&dialogs] { dialogs.ShowCreditsDialog(); }));
    AddEntry(game::Text("hotkeys_uppercase"_sym, "HOTKEYS"), Bind(this, [&dialogs] { dialogs.ShowHotkeysDialog(); }));
    AddEntry(game::Text("support_uppercase"_sym, "SUPPORT"), &AskForSupport);
    AddEntry(game::Text("MAINMENUDIALOG_SAVE_QUIT_TEXT"_sym, "SAVE & QUIT"), Bind<&MainMenuDialog::SaveAndQuit>(this));
    AddLinks(1, game::Text("social_link_social_media"_sym, "Social media"));
    AddLinks(2, game::Text("social_link_community"_sym, "Community"));
    // AddLinks has passed over links whose type is neither 1 nor 2; this loop logs one error for
    // each.
    for (const SocialLinkDef* link : OstvarsGameDataSet::Instance().SocialLinkDefines())
        if (link->Type != 1 && link->Type != 2)
            base::Log::Error("Attempted to add unknown social link type");
}

void MainMenuDialog::AddEntry(std::string_view label, Callback<void()> chosen)
{
    const auto entry = New<HoverButton>(label, "Zhavarr20", std::move(chosen));
    addChild(entry);
    entries.push_back(entry);
}

void MainMenuDialog::AddLinks(std::int32_t type, std::string_view caption)
{
    Links group;
    for (const Ref<SocialLinkDef>& link : OstvarsGameDataSet::Instance().SocialLinkDefines()) {
        if (link->Type != type)
            continue;
        const auto logo = New<engine::UniformScaledGraphic>(logoSize, logoSize);
        logo->SetGraphicByID(link->GraphicId);
        logo->SetAlpha(restingAlpha);
        logo->SetName(link->Link);
        logo->Events().MouseEnter.Add(Bind<&MainMenuDialog::LightLogo>(this));
        logo->Events().MouseExit.Add(Bind<&MainMenuDialog::DimLogo>(this));
        logo->Events().MouseClick.Add(Bind<&MainMenuDialog::OpenLink>(this));
        addChild(logo);
        group.logos.push_back(logo);
    }
    // Without a logo there is no caption and no group, so Layout shares the width only among
    // groups that have something to show.
    if (group.logos.empty())
        return;
    group.caption = engine::AddLabel(*this, caption, "Verdana14");
    links.push_back(std::move(group));
}

void MainMenuDialog::LightLogo(engine::Drawable& logo)
{
    FadeLogo(logo, 1);
}

void MainMenuDialog::DimLogo(engine::Drawable& logo)
{
    FadeLogo(logo, restingAlpha);
}

void MainMenuDialog::FadeLogo(engine::Drawable& logo, float alpha)
{
    // The key is a bare pointer; it stays valid because the groups in links hold the logos. The
    // first hover makes an empty entry, filled just below.
    Ref<engine::SimpleTween>& fade = logoFades[&logo];
    if (!fade)
        fade = New<engine::SimpleTween>();
    // The share of the whole fade still to go, so a turn halfway takes less time. From 0.8 to 1 it
    // is 1, thus 0.2 s; if the pointer leaves at 0.9, it is 0.1 / 0.2 = 0.5, thus 0.1 s.
    const float way = std::abs(alpha - logo.Alpha()) / (1 - restingAlpha);
    fade->Init(Bind<&engine::Drawable::SetAlpha>(&logo), engine::SimpleTween::QuadEaseOut, logo.Alpha(), alpha,
        way * logoFadeTime);
}

void MainMenuDialog::OpenLink(engine::Drawable& logo)
{
    Game::Instance().OpenURL(logo.Name());
}

// --- Showing and hiding

void MainMenuDialog::Show(OstvarsGameController* newController)
{
    // A second call while the menu is up would add the blur again and swap the controller that
    // FinishHide must unblur.
    if (Active())
        return;
    controller = newController;
    if (newController)
        newController->GameScreen().BlurGameScreen(true);
    engine::DialogManager::Instance().GetDialogLayer()->AddLiveEffect(blur);
    const GameSettings& settings = GameSettings::Instance();
    // Version 404 counts as unknown only if the postfix is empty too. With a postfix of "b" it is
    // shown as v0.404b.
    const bool isKnown = settings.MobileClientVersion != unknownVersion || !settings.VersionPostFix.empty();
    engine::ChangeText(*version,
        isKnown ? base::Concat("v0.", settings.MobileClientVersion, settings.VersionPostFix)
                : "version Not Found (404)");
    // After the version's text is set, because Layout measures it, and before ShowDialog, so that
    // the dialog opens with its size.
    Layout();
    ShowDialog();
}

void MainMenuDialog::FinishHide()
{
    // The weak reference may be empty: Show got null, or the controller has gone since.
    if (controller)
        controller->GameScreen().BlurGameScreen(false);
    engine::DialogManager::Instance().GetDialogLayer()->RemoveLiveEffect(blur);
    Dialog::FinishHide();
}

void MainMenuDialog::ResolutionChanged(std::int32_t newWidth, std::int32_t newHeight)
{
    Layout();
    Dialog::ResolutionChanged(newWidth, newHeight);
}

void MainMenuDialog::Layout()
{
    DialogWidth = std::int32_t(width);
    DialogHeight = engine::EngineSettings::Instance().ScreenHeight;
    const auto height = float(DialogHeight);
    panel->Sprite().SetAsBox(DialogWidth, DialogHeight, ground);
    for (const Ref<engine::Drawable>& side : edges)
        side->Sprite().SetAsBox(std::int32_t(edge), DialogHeight, brass);
    edges[1]->SetX(width - edge);

    float entryWidth = leastEntryWidth;
    // All entries share the width of the widest label plus 16 on each side, but at least 175: a
    // label of 150 gives 182, one of 120 leaves 175.
    for (const Ref<HoverButton>& entry : entries)
        entryWidth = std::max(entryWidth, entry->LabelWidth() + 2 * margin);
    float y = entriesY;
    for (const Ref<HoverButton>& entry : entries) {
        entry->Layout({entryWidth, entryHeight});
        entry->SetPosition({(width - entryWidth) / 2, y});
        y += entryHeight + entryGap;
    }

    // Placed before the links, whose bottom is measured from its top.
    version->SetPosition({width - margin - version->TextWidth(), height - margin - version->TextHeight()});
    // Two groups get 265 each. Without groups this floating-point division gives infinity, which
    // is not used, as the loop doesn't run.
    const float part = width / float(links.size());
    for (std::size_t i = 0; i < links.size(); ++i) {
        const std::vector<engine::Arrangement> logos(links[i].logos.begin(), links[i].logos.end());
        const engine::Arrangement group
            = engine::Column(4, {links[i].caption, engine::Row(logoGap, logos)}, engine::Across::Middle);
        group.PlaceInMiddleOf({part * float(i), version->Y() - margin - group.Size().y, part, group.Size().y});
    }
}

// --- Its entries

// Quits even if the server refuses the save.
void MainMenuDialog::SaveAndQuit()
{
    // Quitting is left to the Done callback, so that the exit doesn't cut off the save request.
    UserData::Instance().SaveAccountAndParties({.ShowBlocker = true,
        .Done = Bind(this, [](bool) { platform::Application::Quit(); }),
        .Source = "main_menu_quit"});
}

}
