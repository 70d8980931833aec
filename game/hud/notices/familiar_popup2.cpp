/*
 * Shows the familiars as pages of tiles, with two filters, and lets the player drag one out onto
 * the field. Init picks the width, chooses and sorts the familiars and lays out the panel; a
 * changed filter or a newly unlocked familiar runs it again through Refresh. A tile reports the
 * start of a drag to BeginDrag, and the pointer events that follow decide when the panel closes
 * and when it returns to the front. Closing goes through the UI controller, while FadeIn and
 * FadeOut connect and disconnect the pointer listeners, so the panel reacts to outside clicks only
 * between those two calls.
 */
#include "game/hud/notices/familiar_popup2.h"

#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/carousel.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/hud/notices/familiar_popup_familiar_item2.h"
#include "game/hud/ui_controller.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/visuals/familiars/familiar_display.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Rect boxNine{0.4f, 0.5f, 0.6f, 0.55f};
constexpr float tile = 86, tileGap = 3;
constexpr Vector2 titleSize{220, 46}, button{28, 56}, padding{10, 8};
constexpr float dotSize = 18, pagesMargin = 22;
constexpr float closesAfter = 30; // pixels that a familiar is dragged
constexpr float fadeTime = 0.1f;

}

FamiliarPopup2::FamiliarPopup2(UIController& ui)
    : ui(ui),
      background(engine::AddPanel(*this, "BGStandard")),
      titleBackground(engine::AddPanel(*this, "BGStandard", {0, 0, titleSize.x, titleSize.y})),
      title(engine::AddLabel(*this, game::Text("FAMILIARS_TEXT"_sym, "Familiars"), "Zhavarr22",
          {.width = titleSize.x, .align = "center", .color = Color::White})),
      closeButton(New<engine::DrawableButton>("UI_CloseButton")),
      placementButton(engine::AddButton(
          *this, "Button_SimpleBlue", game::Text("enter_place_familiar_mode"_sym, "Enter Place Familiar Mode"))),
      leftGarnish(engine::AddGraphic(*this, "BorderFlair_2")),
      rightGarnish(engine::AddGraphic(*this, "BorderFlair_2")),
      hint(engine::AddLabel(*this, game::Text("drag_out_familiar_to_assign"_sym, "Drag out a familiar to assign"),
          "Verdana14", {.color = Color::White})),
      showOnly(engine::AddLabel(
          *this, base::Concat(game::Text("show_only"_sym, "Show Only"), ':'), "Verdana14", {.color = Color::White})),
      owned(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      unassigned(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      pagesBackground(engine::AddPanel(*this, "circle_16")),
      pages(New<engine::Carousel<FamiliarDef*, FamiliarPopupFamiliarItem2>>(2))
{
    // Invisible until FadeIn, whose tween starts from the current alpha.
    SetAlpha(0);
    background->SetNineRect(boxNine);
    titleBackground->SetNineRect(boxNine);
    // Mirrored, it is drawn leftwards from its X, so Layout gives it an X at the right edge of the
    // panel.
    rightGarnish->SetScaleX(-1);
    addChild(closeButton);
    closeButton->OnClick = Bind<&FamiliarPopup2::Close>(this);
    placementButton->OnClick = Bind<&FamiliarPopup2::EnterPlacementMode>(this);
    const GameSettings& settings = GameSettings::Instance();
    owned->Init(game::Text("owned"_sym, "Owned"), "Verdana14");
    owned->SetSelected(settings.ShowOnlyOwnedFamiliars);
    unassigned->Init(game::Text("unassigned"_sym, "Unassigned"), "Verdana14");
    unassigned->SetSelected(settings.ShowOnlyUnassignedFamiliars);
    for (TitledCheckbox* const filter : {owned.Get(), unassigned.Get()}) {
        filter->OnClick = Bind<&FamiliarPopup2::FiltersChanged>(this);
        addChild(filter);
    }
    pagesBackground->SetTint(50, 50, 50);
    pages->AddButtons();
    pages->AddDots("Shop2PageButton");
    pages->Pane->FlickEnabled = false; // what is dragged is a familiar
    pages->Pane->DisplayItemSource = Bind<&FamiliarPopup2::MakeTile>(this);
    // The tooltip lies in the dialog manager's layer and not in the tile, so it would stay on
    // screen when the tile is taken away under the pointer.
    pages->Pane->DisplayItemReturn = [](FamiliarPopupFamiliarItem2* lent) { lent->HideToolTip(); };
    addChild(pages);
    addChildAt(placementButton, -1); // over the pages
    UserData::Instance().EventDispatcher().FamiliarUnlocked.Add(Bind<&FamiliarPopup2::Refresh>(this));
}

QuellaneGameInstance& FamiliarPopup2::Party() const
{
    return ui.GameController()->GameInstance();
}

// --- Which familiars

std::vector<FamiliarDef*> FamiliarPopup2::ChooseFamiliars()
{
    // The two filters act on different loops. "Unassigned" drops working familiars from the
    // player's own and leaves the unowned ones alone; "owned" skips the second loop altogether.
    // That loop takes no owned familiar, so one that the first filter dropped can't come back
    // through it.
    const GameSettings& settings = GameSettings::Instance();
    std::vector<FamiliarDef*> shown;
    for (const auto& [id, familiar] : UserData::Instance().FamiliarHandler().FamiliarsByID())
        if (!settings.ShowOnlyUnassignedFamiliars || !familiar->IsAssigned())
            shown.push_back(familiar);
    if (!settings.ShowOnlyOwnedFamiliars)
        for (FamiliarDef* const familiar : OstvarsGameDataSet::Instance().FamiliarDefines())
            if (!familiar->ShowOnlyIfOwned && !familiar->IsOwned())
                shown.push_back(familiar);
    // Owned ones by id, then by price what gems buy, then the others.
    std::ranges::stable_sort(shown, {}, [](const FamiliarDef* familiar) {
        // False sorts before true, so the first two parts make three groups and the last orders
        // each of them. An owned familiar with ID 7, two unowned ones for 500 and 250 gems and an
        // unowned one with ID 3 and no gem price come out as 7, 250 gems, 500 gems, 3. Equal
        // prices keep the order in which they were collected.
        const bool isOwned = familiar->IsOwned(), hasPrice = !isOwned && familiar->IsGemPurchase();
        return std::tuple(!isOwned, !hasPrice, hasPrice ? familiar->GemCost() : familiar->ID);
    });
    return shown;
}

Ref<FamiliarPopupFamiliarItem2> FamiliarPopup2::MakeTile(FamiliarDef* const& familiar)
{
    return New<FamiliarPopupFamiliarItem2>(*this, *familiar, tile);
}

void FamiliarPopup2::Init(std::int32_t most, std::int32_t height)
{
    // The limit is kept beside the fitted width so that Refresh can repeat the call with the same
    // arguments.
    maxWidth = most;
    size = {float(FittingWidth(most)), float(height)};
    pages->Pane->SetItems(ChooseFamiliars(), tile, tile);
    Layout();
}

void FamiliarPopup2::Refresh()
{
    // The constructor already listens for unlocked familiars, but before the first Init there is
    // no size to lay out for.
    if (size.x > 0)
        Init(maxWidth, std::int32_t(size.y));
}

void FamiliarPopup2::FiltersChanged()
{
    GameSettings& settings = GameSettings::Instance();
    // Both settings are written whichever box was clicked. This has to come before Refresh, since
    // ChooseFamiliars reads the settings and not the boxes.
    settings.ShowOnlyOwnedFamiliars = owned->Selected();
    settings.ShowOnlyUnassignedFamiliars = unassigned->Selected();
    settings.SaveLocalSettings();
    Refresh();
}

// --- Layout

std::int32_t FamiliarPopup2::FittingWidth(std::int32_t most)
{
    // The sum is all that surrounds the tiles, plus one tile: 2 * (28 + 20 + 3 + 11) + 86 = 210.
    // Each further tile adds 89, so a limit of 500 gives 210, 299, 388, 477 and stops before 566.
    // A limit below 210 still gives 210, wide enough for a single tile.
    float width = 2 * (button.x + 2 * padding.x + tileGap + pagesMargin / 2) + tile;
    while (width + tileGap + tile <= float(most))
        width += tileGap + tile;
    return std::int32_t(width);
}

void FamiliarPopup2::Layout()
{
    titleBackground->SetX(std::floor((size.x - titleSize.x) / 2));
    title->SetPosition({titleBackground->X(), (titleSize.y - title->TextHeight()) / 2 - 1});
    background->SetPosition({0, titleSize.y / 2});
    background->SetWidth(size.x);
    background->SetHeight(size.y - titleSize.y / 2);
    closeButton->SetPosition({size.x - closeButton->Width() - 3, background->Y() + 3});
    leftGarnish->SetPosition({-9, size.y - 33});
    rightGarnish->SetPosition({size.x + 8, size.y - 33});

    constexpr std::int32_t boxSize = 24; // leaves room for three rows of familiars
    owned->Layout(0, boxSize);
    unassigned->Layout(0, boxSize);
    const float height = size.y - titleSize.y - owned->Height() - 6 - 3 * padding.y;
    // Takes off exactly what FittingWidth put around the tiles, so the two must change together. A
    // width of 477 leaves 477 - 26 - 76 - 22 = 353: four tiles of 86 and three gaps of 3.
    const float paneWidth = size.x - 2 * (padding.x + tileGap) - 2 * (button.x + padding.x) - pagesMargin;
    pages->Pane->Layout(paneWidth, height - dotSize - padding.y - pagesMargin, {tileGap, tileGap});
    pages->Buttons->SetSize(button.x, button.y);
    pages->Dots->SetSize(dotSize);
    pages->Layout(size.x - 2 * (padding.x + tileGap), height);
    // The pane was made lower by the whole margin; moving it down by half leaves 11 above and 11
    // below it within the grey background.
    pages->Pane->SetY(pages->Pane->Y() + pagesMargin / 2);
    pages->SetPosition({padding.x + tileGap, size.y - height - 12});
    pagesBackground->SetPosition({pages->X() + button.x + padding.x, pages->Y()});
    pagesBackground->SetWidth(paneWidth + pagesMargin);
    pagesBackground->SetHeight(height - dotSize - padding.y);
    PlaceFilters();
}

void FamiliarPopup2::PlaceFilters()
{
    // Everything here is measured from the carousel and its pane, so it must run after those have
    // been laid out.
    const float left = pages->X() + pages->Pane->X(), y = pages->Y() - owned->Height() - 1;
    hint->SetPosition({left, y});
    // Goes from the right edge to the left, hence "unassigned" first. With the edge at 400 and
    // boxes 90 and 70 wide, they start at 310 and 230, and the "show only" label ends at 220.
    float right = left + pages->Pane->Width();
    for (TitledCheckbox* const filter : {unassigned.Get(), owned.Get()}) {
        right -= filter->Width();
        filter->SetPosition({right, y + (hint->TextHeight() - filter->Height()) / 2});
        right -= padding.x;
    }
    showOnly->SetPosition({right - showOnly->TextWidth(), y});
    placementButton->SetPosition({(size.x - placementButton->Width()) / 2, y - 10});
}

std::int32_t FamiliarPopup2::DialogWidth() const
{
    return std::int32_t(size.x);
}

std::int32_t FamiliarPopup2::DialogHeight() const
{
    return std::int32_t(size.y);
}

// --- Dragging a familiar out: it lies over the panel, which then closes and leaves the field free

void FamiliarPopup2::BeginDrag(FamiliarDef& familiar)
{
    if (Party().InOfflineMode())
        return;
    ui.GameController()->GetFamiliarDisplay().BeginDrag(familiar);
    if (Parent())
        Parent()->setChildIndex(this, 0);
    // An empty dragStart means that no release is being waited for. A second start before the
    // release only moves the starting point and doesn't add the listener again.
    if (!dragStart)
        engine::MouseUpdater::Instance().MouseUp.Add(Bind<&FamiliarPopup2::PointerReleased>(this));
    dragStart = engine::MouseUpdater::Instance().MousePos;
}

void FamiliarPopup2::PointerMoved(Vector2 pointer)
{
    // Measured in a straight line from the start: 18 across and 24 down is exactly 30 and keeps
    // the panel open, one pixel more closes it. If Close is refused, the next move tries again.
    if (dragStart && (pointer - *dragStart).Length() > closesAfter)
        Close();
}

void FamiliarPopup2::PointerReleased()
{
    // FadeOut leaves this listener in place, so a release after the panel began to close still
    // ends the drag. The owner may have removed the panel by then, hence the check for a parent.
    dragStart.reset();
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&FamiliarPopup2::PointerReleased>(this));
    if (Parent())
        Parent()->setChildIndex(this, -1);
}

// --- Coming and going

void FamiliarPopup2::Close()
{
    TutorialController* const tutorial = ui.GameController()->GetTutorialController();
    // Holds back every way of closing that starts in this class: the button, placement mode, a
    // drag and a click outside.
    if (tutorial && tutorial->Active() && tutorial->Option("keep_familiars_open"_sym))
        return;
    ui.HideFamiliarPopup();
}

void FamiliarPopup2::EnterPlacementMode()
{
    ui.GameController()->GetFamiliarDisplay().ShowDragLocations(FamiliarPlacementType::PlacementMode, true);
    Close();
}

void FamiliarPopup2::PointerClicked(Vector2 pointer)
{
    // A dialog opened from a tile can lie outside the panel, so clicks don't close the panel while
    // any dialog is active.
    if (shownInPass != FrameCounter() && !background->ScreenBounds().Contains(pointer)
        && engine::DialogManager::Instance().ActiveDialogCount() == 0)
        Close();
}

void FamiliarPopup2::FadeIn()
{
    shownInPass = FrameCounter();
    // Starting from the current alpha lets a panel that is still fading out turn round without a
    // jump. Clearing OnFinish drops the callback of that fade, which would otherwise run at the
    // end of this one.
    fade.Init(Bind<&Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), 1, fadeTime);
    fade.OnFinish = nullptr;
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    // Removed first so that a second FadeIn without a FadeOut between them doesn't leave the
    // listeners registered twice.
    pointer.MouseMove.Remove(Bind<&FamiliarPopup2::PointerMoved>(this));
    pointer.MouseMove.Add(Bind<&FamiliarPopup2::PointerMoved>(this));
    pointer.MouseClick.Remove(Bind<&FamiliarPopup2::PointerClicked>(this));
    pointer.MouseClick.Add(Bind<&FamiliarPopup2::PointerClicked>(this));
}

void FamiliarPopup2::FadeOut(Callback<void()> done)
{
    fade.Init(Bind<&Drawable::SetAlpha>(this), engine::SimpleTween::EaseLinear, Alpha(), 0, fadeTime);
    fade.OnFinish = std::move(done);
    // Disconnected at the start of the fade and not at its end, so moves and clicks during it
    // can't ask for closing again.
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&FamiliarPopup2::PointerMoved>(this));
    engine::MouseUpdater::Instance().MouseClick.Remove(Bind<&FamiliarPopup2::PointerClicked>(this));
}

}
