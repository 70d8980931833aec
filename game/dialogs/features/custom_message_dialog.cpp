/*
 * Shows a page described by a LayoutDef and carries out the actions its elements ask for. Show
 * stores the controller and the closing callback, fills the panel and opens the dialog; the party
 * is paused once the dialog has slid in and resumed when it hides. An action can load another page
 * into the open dialog, which arrives later through a callback. A counter of showings tells
 * whether that page is still wanted.
 */
#include "game/dialogs/features/custom_message_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/features/layout_def.h"
#include "game/dialogs/features/dynamic_layout_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::SafeRead::GetString;
using engine::SafeRead::GetSymbol;

namespace
{

constexpr float fullScaleHeight = 900; // of the screen, on consoles

}

CustomMessageDialog::CustomMessageDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>("Custom Message!", 500, 800, Bind<&CustomMessageDialog::Close>(this))),
      panel(New<DynamicLayoutPanel>())
{
    SetName("Custom Message Dialog");
    addChild(frame);
    addChild(panel);
    panel->ActionHandler = Bind<&CustomMessageDialog::HandleAction>(this);
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void CustomMessageDialog::Show(OstvarsGameController* of, LayoutDef& layout, Callback<void()> whenClosed)
{
    // Pages requested during an earlier showing become stale with this, see Load.
    ++panel->Showings;
    controller = of;
    closed = std::move(whenClosed);
    // The second setting pauses only in a new game and only with a controller. This is just the
    // wish; FinishSlide does the pausing.
    pausesParty
        = layout.PauseController || (layout.NewGamePauseController && controller && UserData::Instance().IsNewGame);
    frame->SetTitle(layout.Title);
    panel->Init(controller ? &controller->GameInstance() : nullptr, layout);
    Layout();
    ShowDialog();
}

void CustomMessageDialog::Layout()
{
    const std::int32_t width = panel->Layout()->Width, height = panel->Layout()->Height;
    DialogWidth = width;
    DialogHeight = height;
    if (!engine::IsConsole())
        return frame->Layout(width, height);
    // On consoles the frame grows by half of its title box and moves up by as much, so its lower
    // edge stays where the page ends. A title box 61 high gives 30.
    const float title = std::trunc(frame->TitleBoxHeight() / 2);
    frame->Layout(width, height + std::int32_t(title));
    frame->SetY(-title);
    LayoutBottomContextMenu();
    // Screens lower than 900 shrink the page, and higher ones leave it as it is. At a height of
    // 720 the scale is 0.8, and a page of 500 by 800 takes up 400 by 640.
    const float scale = std::min(1.0f, float(engine::EngineSettings::Instance().ScreenHeight) / fullScaleHeight);
    SetScaleX(scale);
    SetScaleY(scale);
    // The transition must end at this scale too, not at full size.
    scaleAfterTransition = {scale, scale};
    DialogWidth = std::int32_t(float(width) * scale);
    DialogHeight = std::int32_t(float(height) * scale);
}

void CustomMessageDialog::FinishSlide()
{
    Dialog::FinishSlide();
    // The exchange comes last, so isPaused is set only if there is a controller to pause. A
    // further slide finds it set and doesn't pause again.
    if (pausesParty && controller && !std::exchange(isPaused, true))
        controller->Pause();
}

void CustomMessageDialog::Hide(bool instant)
{
    // Must be read before the base class hides, which changes the answer. It keeps a repeated Hide
    // from reporting the closing twice.
    const bool wasOpen = Active() && !IsHiding();
    Dialog::Hide(instant);
    // Resumes only what FinishSlide has paused; a dialog closed before its slide ended has nothing
    // to undo.
    if (std::exchange(isPaused, false))
        controller->Resume();
    // The callback is taken out before it is called, so it may show this dialog again with a new
    // callback without losing that one.
    if (wasOpen)
        std::exchange(closed, {})();
}

void CustomMessageDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    panel->Update(elapsed);
}

// --- What its elements ask for

void CustomMessageDialog::HandleAction(LayoutElementActionData& action)
{
    const Symbol verb = action.Action;
    const Json& with = action.Params;
    const auto text = [&](Symbol key) { return GetString(with, key); };
    UserData& user = UserData::Instance();
    if (verb == "close"_sym)
        Hide();
    else if (verb == "open_url"_sym || verb == "openURL"_sym)
        OpenURL(text("url"_sym));
    else if (verb == "open_survey_url"_sym)
        Game::Instance().OpenSurveyURL();
    else if (verb == "show_shop"_sym)
        OpenShop(GetSymbol(with, "category"_sym), text("item_key"_sym));
    else if (verb == "show_package_deal"_sym)
        GameDialogs::Instance().ShowPackInShopDialog("custom_dialog", controller,
            user.PackageDealsHandler().GetDealByPremiumItem(engine::SafeRead::Int(with, "premium_item_id"_sym)));
    else if (verb == "show_faq_dialog"_sym)
        GameDialogs::Instance().ShowFAQDialog(
            text("title"_sym), game::Text(GetSymbol(with, "key"_sym), "Text Not Found"));
    else if (verb == "show_hero_sheet"_sym)
        ShowHero(engine::SafeRead::Int(with, "hero_id"_sym));
    else if (verb == "set_stat"_sym)
        user.StatHandler().SetStatValue(GetSymbol(with, "stat"_sym), engine::SafeRead::Double(with, "value"_sym));
    else if (verb == "show_dynamic_dialog"_sym)
        Load(text("dialog"_sym));
    else if (verb == "refresh_dialog"_sym)
        Load(panel->Layout()->DialogName.Text());
    else if (verb == "redeem_code"_sym)
        user.ChestHandler().RedeemCodeAndOpen(text("code"_sym));
}

void CustomMessageDialog::OpenURL(const std::string& address)
{
    // The player has to agree first. The answer can come after this method has returned, so the
    // lambda holds its own copy of the address.
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("CHALLENGEDESCRIPTIONPANEL_LINK_WILL_TEXT"_sym, "Link will open a new browser tab"),
        game::Text("OK_TEXT"_sym, "Ok"), game::Text("CANCEL_TEXT"_sym, "Cancel"),
        Bind(this,
            [address](bool ok) {
                if (ok)
                    Game::Instance().OpenURL(address);
            }),
        {.overLayer = true});
}

void CustomMessageDialog::OpenShop(Symbol category, const std::string& item)
{
    // The view of a single item is asked for only if the action names an item.
    GameDialogs::Instance().ShowShopDialog(
        "custom_dialog_show_shop", controller, {.category = category, .itemKey = item, .itemView = !item.empty()});
}

void CustomMessageDialog::ShowHero(std::int32_t id)
{
    // An ID without a hero is ignored.
    Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(id);
    if (!hero)
        return;
    if (engine::IsConsole())
        GameDialogs::Instance().ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Valdruns, hero);
    else
        GameDialogs::Instance().ShowHeroInfoPanelDialog(
            hero, controller, float(ScreenX()) + float(DialogWidth) / 2, float(ScreenY()) + float(DialogHeight) / 2);
}

void CustomMessageDialog::Load(std::string_view name)
{
    UserData::Instance().DynamicDialogHandler().LoadDynamicDialog(
        name, Bind(this, [this, showing = panel->Showings](LayoutDef& layout) {
            // Both tests are needed: the counter refuses a page asked for in an earlier showing,
            // and the others refuse it when the dialog has been closed since and not shown again.
            if (showing == panel->Showings && Active() && !IsHiding())
                DialogDataLoaded(layout);
        }));
}

// Swaps the page inside the open dialog. The frame's title, the closing callback and the choice to
// pause stay as Show set them.
void CustomMessageDialog::DialogDataLoaded(LayoutDef& layout)
{
    panel->Init(panel->GameInstance(), layout);
    Layout();
    // During a transition the position is left alone, as the dialog is still being moved.
    if (!IsTransitioning())
        SetPosition(Transitioner->GetTargetPosition()); // the page may have another size
}

}
