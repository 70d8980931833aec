/*
 * Runs a dialog with a filtered, ordered list of adventures on the left and the details of the
 * selected one on the right. Show stores the party and the adventures; SetAdventures then sorts
 * them, fills the scroll list and picks a selection, and does so again whenever a filter is
 * clicked. Rows are lent from a pool, so FillItem has to set up each one completely, and
 * selectedAdventure is what tells it which row to highlight. Starting an adventure is
 * asynchronous: the dialog closes only when the objective handler calls back. The opener can veto
 * selecting, starting and closing by callbacks, which it must set after Show.
 */
#include "game/dialogs/campaign_map/location_adventures_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_map/location_adventure_list_item.h"
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::string_view frameGraphic = "BGThick_Solid";
constexpr std::int32_t detailsWidth = 480, itemGap = 5, filterHeight = 43;
constexpr float gap = 7;

// The filters' widths go into the width of the list in Layout, so a larger font here can make the
// whole dialog wider.
std::string_view FilterFont()
{
    switch (GameSettings::Instance().Language()) {
    case GameLanguage::German:
    case GameLanguage::Russian:
        return "Verdana12";
    case GameLanguage::French:
        return "Verdana10";
    case GameLanguage::Chinese:
        return "Verdana16";
    default:
        return "Verdana14";
    }
}

}

LocationAdventuresDialog::LocationAdventuresDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      background(engine::AddPanel(*this, frameGraphic)),
      detailsPanel(New<CampaignObjectiveDetailsPanel>()),
      scrollPanel(New<engine::Drawable>()),
      scrollPane(New<Window>(engine::ScrollWindowLook{.consoleHideBar = false}))
{
    addChild(detailsPanel);
    detailsPanel->OnStart = Bind<&LocationAdventuresDialog::StartSelectedAdventure>(this);
    addChild(scrollPanel);
    scrollPanel->IsGamepadTraversible = true;
    scrollPanel->addChild(scrollPane);
    // The list asks for a row through FillItem when it needs one and hands it back through
    // ClearItem, so rows must keep nothing that belongs to one adventure for good.
    scrollPane->LendFromPool(Bind<&LocationAdventuresDialog::FillItem>(this), &LocationAdventuresDialog::ClearItem);
    hideCompleteVariants = AddFilter(game::Text("hide_completed"_sym, "Hide Completed"));
    hideCompleteVariants->OnClick = Bind<&LocationAdventuresDialog::HideCompleteClicked>(this);
    hideLockedVariants = AddFilter(game::Text("hide_locked"_sym, "Hide Locked"));
    hideLockedVariants->OnClick = Bind<&LocationAdventuresDialog::HideLockedClicked>(this);
    noAdventuresText = engine::AddLabel(*scrollPanel,
        game::Text("LOCATIONADVENTURESDIALOG_NO_ADVENTURES_TEXT"_sym, "No adventures available"), "Zhavarr18",
        {.width = float(scrollBoxWidth) - 16, .align = "center"});
    divider = engine::AddPanel(*scrollPanel, "AdventureList_BreakLine");
    horzDivider = engine::AddPanel(*scrollPanel, "AdventureList_BreakLineHorz");
    close = engine::AddButton(*this, "CornerCloseButton", "", {42, 42});
    close->OnClick = Bind<&LocationAdventuresDialog::CloseClicked>(this);
    SetClickBackgroundToClose(true);
}

Ref<TitledCheckbox> LocationAdventuresDialog::AddFilter(std::string_view title)
{
    const auto filter = New<TitledCheckbox>();
    filter->Init(title, FilterFont());
    filter->SetTextTint(Color::FromHex(0xcdbfe0));
    scrollPanel->addChild(filter);
    return filter;
}

void LocationAdventuresDialog::Show(
    QuellaneGameInstance& of, LocationDef* at, std::span<AdventureDef* const> adventures, bool showScroll)
{
    party = &of;
    location = at;
    allAdventures.assign(adventures.begin(), adventures.end());
    // The callbacks of an earlier opener are dropped before SetAdventures, which already selects
    // an adventure and would otherwise ask the old CanSelectItem.
    OnFinishSlide = nullptr;
    CanStartAdventure = CanClose = MustStart = CloseSpeech = nullptr;
    CanSelectItem = nullptr;
    OnClose = nullptr;
    scrollPanel->SetVisible(showScroll);
    hideCompleteVariants->SetSelected(UserOptions::Instance().HideCompletedVariants);
    hideLockedVariants->SetSelected(UserOptions::Instance().HideLockedVariants);
    SetAdventures();
    // Comes after SetAdventures, because it sizes the entries of the list, and those exist only
    // once the items are set.
    Layout(FixedWidth, FixedHeight);
    ShowDialog();
}

// --- The list

void LocationAdventuresDialog::SetAdventures()
{
    SortAdventures();
    scrollPane->SetItems(availableAdventures, -1, -1);
    noAdventuresText->SetVisible(availableAdventures.empty());
    const Ref<AdventureDef> choice = ChooseSelection();
    AdventureItemSelected(choice, true);
    SetScrollItemSizes();
    scrollPane->Refresh();
    if (choice)
        scrollPane->CenterItem(choice, true);
}

// Adventures in the order of their ids, each with its variants below it. Once it is completed, an adventure is replaced
// by its version for free play. A new patron wants it completed again: then both are there, and the variants stand
// below the adventure.
void LocationAdventuresDialog::SortAdventures()
{
    const UserOptions& options = UserOptions::Instance();
    std::vector<Ref<AdventureDef>> heads, variants;
    for (const Ref<AdventureDef>& adventure : allAdventures) {
        const auto replaces = [&](const Ref<AdventureDef>& other) {
            return other->IsRepeatable() && other->VariantAdventureID == adventure->ID;
        };
        const bool isCompleted = adventure->Completed(*party);
        // A completed adventure leaves only if its free play version is among those passed in.
        // Without one it stays and is shown as completed.
        if (adventure->IsRepeatable()
            || (!adventure->IsVariant() && !(isCompleted && std::ranges::any_of(allAdventures, replaces))))
            heads.push_back(adventure);
        else if (adventure->IsVariant() && !(isCompleted && options.HideCompletedVariants)
            && !(options.HideLockedVariants && adventure->Locked(*party)))
            variants.push_back(adventure);
    }
    // A free play version sorts by the id of its adventure, so 14 takes the place of 10. If both
    // are there their keys are equal, and the stable sort keeps them in the order they were passed
    // in.
    std::ranges::stable_sort(heads, {},
        [](const Ref<AdventureDef>& head) { return head->IsVariant() ? head->VariantAdventureID : head->ID; });
    std::ranges::sort(variants, {}, [](const Ref<AdventureDef>& variant) { return variant->ID; });

    const auto isListed = [&](std::int32_t id) {
        return std::ranges::any_of(heads, [id](const Ref<AdventureDef>& head) { return head->ID == id; });
    };
    availableAdventures.clear();
    subsequentVariants.Clear();
    for (const Ref<AdventureDef>& head : heads) {
        availableAdventures.push_back(head);
        bool isFirst = true;
        for (const Ref<AdventureDef>& variant : variants) {
            const std::int32_t base = variant->VariantAdventureID;
            // A variant belongs below its own adventure, or below the free play version if that
            // adventure isn't listed. Without the last test, variant 11 would appear twice when 10
            // and 14 are both there. A variant with neither of them in the list is left out.
            if (base != head->ID && (base != head->VariantAdventureID || isListed(base)))
                continue;
            availableAdventures.push_back(variant);
            // The exchange yields true just once for each head, so 11 is skipped and 12 is added.
            // FillItem passes this on, and the row draws a longer arrow for 12.
            if (!std::exchange(isFirst, false))
                subsequentVariants.Add(variant->ID);
        }
    }
}

// The last one, else the adventure that it is a variant of, else the first. The map has new copies each time it opens,
// so ids are compared.
Ref<AdventureDef> LocationAdventuresDialog::ChooseSelection() const
{
    const auto find = [&](std::int32_t id) {
        return std::ranges::find(availableAdventures, id, [](const Ref<AdventureDef>& each) { return each->ID; });
    };
    // If variant 12 was selected and a filter now hides it, 12 isn't found but its adventure 10
    // is. If 10 has been replaced by free play too, the first entry is taken.
    if (selectedAdventure)
        for (const std::int32_t id : {selectedAdventure->ID, selectedAdventure->VariantAdventureID})
            if (const auto found = find(id); found != availableAdventures.end())
                return *found;
    return availableAdventures.empty() ? nullptr : availableAdventures.front();
}

std::int32_t LocationAdventuresDialog::ItemWidth() const
{
    return scrollBoxWidth - scrollPane->ScrollBarWidth() - 2;
}

void LocationAdventuresDialog::SetScrollItemSizes()
{
    // Heights differ between full rows and variants, so each entry gets its own. An entry without
    // a row at the moment still needs its size for scrolling.
    for (auto* const entry : scrollPane->ScrollPane().Items()) {
        const std::int32_t height = LocationAdventureListItem::HeightOf(*entry->Data());
        entry->SetWidth(float(ItemWidth()));
        entry->SetHeight(float(height));
        if (LocationAdventureListItem* const item = entry->Clip())
            item->Layout(ItemWidth(), height);
    }
}

// The row may have shown another adventure before, so all of its state is set again: Init before
// Layout, which reads what Init stored, and then the selection, which Init doesn't reset.
void LocationAdventuresDialog::FillItem(LocationAdventureListItem& item, const Ref<AdventureDef>& adventure)
{
    item.SetBounds(scrollPane->Mask());
    item.Init(*party, *adventure, Bind<&LocationAdventuresDialog::ItemClicked>(this),
        subsequentVariants.Contains(adventure->ID));
    item.Layout(ItemWidth(), LocationAdventureListItem::HeightOf(*adventure));
    item.SetSelected(adventure == selectedAdventure);
    if (engine::IsConsole()) {
        // Paired with RemoveElement in ClearItem, so that the gamepad can't reach rows that were
        // handed back. A row may come from the pool with its focus frame still lit, hence the
        // instant stop.
        engine::GamepadManager::Instance().AddElement(&item);
        item.StopHighlightInstant();
    }
}

void LocationAdventuresDialog::ClearItem(LocationAdventureListItem& item)
{
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RemoveElement(&item);
}

// --- Selection

void LocationAdventuresDialog::ItemClicked(AdventureDef& adventure)
{
    AdventureItemSelected(&adventure, false);
}

// If the opener refuses, the old selection, the highlight and the details all stay as they were.
// The rows in view are updated here; those that scroll in later compare themselves with
// selectedAdventure in FillItem.
void LocationAdventuresDialog::AdventureItemSelected(AdventureDef* adventure, bool force)
{
    if (CanSelectItem && !CanSelectItem(force))
        return;
    selectedAdventure = adventure;
    for (LocationAdventureListItem* const item : scrollPane->ShownRows())
        item->SetSelected(item->CurrentDef() == adventure);
    SetDetails(adventure);
}

void LocationAdventuresDialog::SetDetails(AdventureDef* adventure)
{
    // Without an adventure the panel is hidden and keeps its former content, which is replaced by
    // the next Init.
    detailsPanel->SetVisible(adventure);
    if (adventure)
        detailsPanel->Init(*party, *adventure, false, detailsWidth,
            FixedHeight - 2 * UIConstants::GetBackgroundBorderSize(frameGraphic));
}

// Looks in list order for an adventure that is unlocked, still to be completed or repeatable, and
// affordable. If there is none, the selection made by SetAdventures stays.
void LocationAdventuresDialog::SelectFirstAvailable()
{
    const auto first = std::ranges::find_if(availableAdventures, [&](const Ref<AdventureDef>& adventure) {
        return !adventure->Locked(*party) && (adventure->IsRepeatable() || !adventure->Completed(*party))
            && adventure->UserSatisfiesCost();
    });
    if (first == availableAdventures.end())
        return;
    AdventureItemSelected(*first, true);
    scrollPane->CenterItem(*first, true);
}

void LocationAdventuresDialog::HideCompleteClicked()
{
    // The option must be stored first, because SortAdventures reads UserOptions and not the
    // checkbox.
    UserOptions::Instance().HideCompletedVariants = hideCompleteVariants->Selected();
    UserOptions::Instance().SkipHideCompletedVariantsNextLoad = true;
    SetAdventures();
}

void LocationAdventuresDialog::HideLockedClicked()
{
    UserOptions::Instance().HideLockedVariants = hideLockedVariants->Selected();
    UserOptions::Instance().SkipHideLockedVariantsNextLoad = true;
    SetAdventures();
}

// --- Start and end

void LocationAdventuresDialog::StartSelectedAdventure()
{
    // An unset CanStartAdventure means yes. The dialog stays open after this call, until
    // AdventureStarted is called back.
    if (!selectedAdventure || (CanStartAdventure && !CanStartAdventure()))
        return;
    party->ObjectiveHandler().StartAdventure(
        *selectedAdventure, Bind<&LocationAdventuresDialog::AdventureStarted>(this));
}

void LocationAdventuresDialog::AdventureStarted()
{
    // The opener hears of the new objective before Hide calls OnClose, so it can tell this ending
    // from a plain close.
    OnNewObjectiveStarted();
    Hide();
}

void LocationAdventuresDialog::CloseClicked()
{
    if (!CanClose || CanClose())
        Hide();
}

void LocationAdventuresDialog::Hide(bool instant)
{
    // OnClose is called once for each closing: a second Hide while the dialog is already sliding
    // out, or one when it isn't open, skips it. The test must come before the base call, which
    // changes that state.
    if (Active() && !IsHiding())
        OnClose();
    Dialog::Hide(instant);
}

void LocationAdventuresDialog::FinishSlide()
{
    OnFinishSlide(*this);
    Dialog::FinishSlide();
}

// --- Layout

void LocationAdventuresDialog::Layout(std::int32_t, std::int32_t height)
{
    const auto border = float(UIConstants::GetBackgroundBorderSize(frameGraphic));
    float detailsX = border;
    if (scrollPanel->Visible()) {
        scrollPanel->SetPosition({border, border});
        // Makes room for both filters side by side, with 10 between them and 20 to spare. The
        // width can only grow, and since the rows take theirs from it, their sizes are set
        // afterwards.
        scrollBoxWidth
            = std::max(scrollBoxWidth, std::int32_t(hideCompleteVariants->Width() + hideLockedVariants->Width()) + 30);
        SetScrollItemSizes();
        const std::int32_t listHeight = height - std::int32_t(2 * border) - filterHeight;
        scrollPane->SetPosition({4, 4});
        scrollPane->Layout(scrollBoxWidth, listHeight, 1, {0, itemGap});
        const float right = scrollPane->X() + float(scrollBoxWidth) + 2;
        const float bottom = scrollPane->Y() + float(listHeight) + 2;
        divider->SetPosition({right, 2});
        divider->SetHeight(float(height) - 2 * border - 4);
        horzDivider->SetPosition({2, bottom});
        horzDivider->SetWidth(right - 2);
        // The filters' area starts 4 + 2 + 4 = 10 below the list's height and is 32 high, so it
        // ends at 42, just within the 43 that filterHeight keeps free.
        engine::Row(10, {hideCompleteVariants, hideLockedVariants})
            .PlaceInMiddleOf({scrollPane->X(), bottom + 4, float(scrollBoxWidth), 32});
        noAdventuresText->SetPosition({scrollPane->X() + 8, scrollPane->Y() + float(listHeight) / 2});
        detailsX += float(scrollBoxWidth) + gap + 4;
    }
    detailsPanel->SetPosition({detailsX, border});
    const float width = border + detailsX + detailsWidth;
    background->SetWidth(width);
    background->SetHeight(float(height));
    close->SetPosition({width - close->Background().Width(), 0});
    DialogWidth = std::int32_t(width);
    DialogHeight = height;
}

}
