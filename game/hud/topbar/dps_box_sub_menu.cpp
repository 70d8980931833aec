/*
 * Builds and moves the column of buttons that drops from the information button of the box. Show
 * and Hide start a tween that drives Slide, which turns one number from 0 to 1 into position and
 * opacity; when a closing slide ends, the column is hidden and OnClosed is called. While open, it
 * listens for the mouse button's release anywhere and closes on it. The buttons open dialogs, and
 * which ones depends on whether collections are enabled.
 */
#include "game/hud/topbar/dps_box_sub_menu.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/drawable_button_with_icon.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/data_summary_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

// Seconds for the whole way; SlideTo takes a share of it for a shorter one.
constexpr float slideTime = 0.2f;

bool HasCollections()
{
    return GameSettings::Instance().CollectionsEnabled;
}

}

DPSBoxSubMenu::DPSBoxSubMenu(OstvarsGameController& controller)
    : controller(controller),
      panel(New<engine::Drawable>()),
      background(engine::AddPanel(*panel, "BGThin"))
{
    SetName("DPS box sub menu");
    addChild(panel);
    SetVisible(false);
    AddItem("Icon_Achieve", game::Text("achievement_dialog_title"_sym, "Achievements"),
        &DPSBoxSubMenu::AchievementsClicked);
    AddItem(HasCollections() ? "ButtonIcon_Collections" : "Icon_Collection",
        game::Text("COLLECTIONS_TEXT"_sym, "Collections"), &DPSBoxSubMenu::CollectionsClicked);
    if (HasCollections())
        AddItem("ButtonIcon_GuideQuests", game::Text("QUESTS_TEXT"_sym, "Quests"), &DPSBoxSubMenu::QuestsClicked);
    AddItem("Icon_Book", game::Text("JOURNAL_TEXT"_sym, "Journal"), &DPSBoxSubMenu::JournalClicked);
}

// Takes a pointer to a member so that one function can wire every button. The tip is attached to
// the button's background, and both are kept together in items for Layout.
void DPSBoxSubMenu::AddItem(std::string_view icon, std::string_view name, void (DPSBoxSubMenu::*clicked)())
{
    const auto button = New<engine::DrawableButtonWithIcon>();
    button->SetName(std::string(icon));
    button->Init("Button_SimpleBlue", icon);
    button->OnClicked = Bind(this, [this, clicked] { (this->*clicked)(); });
    panel->addChild(button);
    items.push_back({button, New<HoverTip>(button->Background(), ToolTipPosition::Right)});
    items.back().Name->HasArrow = true;
    items.back().Name->SetText(name);
}

// Stacks the buttons 2 apart and fits the background round them. Four buttons of size 40 start at
// 6, 48, 90 and 132, and the background becomes 52 wide and 179 high.
void DPSBoxSubMenu::Layout(std::int32_t buttonSize)
{
    float y = 11;
    for (const Item& item : items) {
        item.Button->Layout(buttonSize, buttonSize, buttonSize - 4);
        item.Button->SetPosition({6, y - 5});
        y += float(buttonSize + 2);
    }
    background->SetWidth(float(buttonSize + 12));
    background->SetHeight(y);
    // The offset depends on the height of the panel, so the present state is applied again after a
    // change of size.
    Slide(shown);
}

Vector2 DPSBoxSubMenu::PanelSize() const
{
    return background->Size();
}

// --- Open and closed

void DPSBoxSubMenu::Show()
{
    // A call during a slide in either direction is ignored, as is one while the column is open.
    if (tween.Active() || showing)
        return;
    showing = true;
    SetVisible(true);
    SlideTo(1);
    MouseUpdater::Instance().MouseUp.Add(Bind<&DPSBoxSubMenu::Hide>(this));
}

void DPSBoxSubMenu::Hide()
{
    // The exchange makes a second call harmless, so Hide may be called on a closed column, as
    // DPSMenuBox::HideSubMenu does.
    if (!std::exchange(showing, false))
        return;
    MouseUpdater::Instance().MouseUp.Remove(Bind<&DPSBoxSubMenu::Hide>(this));
    SlideTo(0);
}

// Time is in proportion to the distance: closing from 0.75 takes 0.15 seconds.
void DPSBoxSubMenu::SlideTo(float to)
{
    // Raised once per movement. If Hide turns an opening slide round, the count is already up, and
    // the replaced OnFinish lowers it once.
    if (!tween.Active())
        IncrementUnbakeableComponents();
    tween.Init(Bind<&DPSBoxSubMenu::Slide>(this), engine::SimpleTween::EaseLinear, shown, to,
        std::abs(to - shown) * slideTime);
    tween.OnFinish = Bind(this, [this, to] {
        SetVisible(to > 0);
        DecrementUnbakeableComponents();
        if (to == 0)
            OnClosed();
    });
}

void DPSBoxSubMenu::Slide(float to)
{
    shown = std::clamp(to, 0.f, 1.f);
    // At 0 the panel sits its whole height above its place, at 0.5 half of it, at 1 in place.
    panel->SetY((shown - 1) * PanelSize().y);
    panel->SetAlpha(shown);
}

// --- Items

void DPSBoxSubMenu::OpenCollection(Symbol category)
{
    // If no handler has this category, the dialog still opens, with null in place of a handler.
    const auto& all = controller.GetUserData().CompletionHandler().SummaryHandlers();
    const auto found = std::ranges::find(all, category, &DataSummaryHandler::ReferenceName);
    GameDialogs::Instance().ShowCollectionDialog(&controller, found == all.end() ? nullptr : found->Get());
}

void DPSBoxSubMenu::AchievementsClicked()
{
    if (HasCollections())
        OpenCollection("achievement"_sym);
    else
        GameDialogs::Instance().ShowAchievementsDialog(&controller);
}

// Without collections, the button of the same name opens the heroes' equipment instead.
void DPSBoxSubMenu::CollectionsClicked()
{
    if (HasCollections())
        GameDialogs::Instance().ShowCollectionDialog(&controller);
    else
        GameDialogs::Instance().ShowHeroEquipment(&controller);
}

void DPSBoxSubMenu::QuestsClicked()
{
    // Unclaimed rewards are shown first; the collection is opened in either case.
    if (GuideQuestHandler::UserHasUnclaimedQuests())
        if (auto* const quests = controller.GetUserData().CompletionHandler().GetHandler<GuideQuestHandler>())
            quests->ShowRewards();
    OpenCollection("guidequest"_sym);
}

void DPSBoxSubMenu::JournalClicked()
{
    GameDialogs::Instance().ShowJournalDialog(&controller);
}

}
