/*
 * Lists the party's potions by kind, with one PotionGroupItem for each group that has buffs, in
 * rows whose height is fitted to the screen. Show subscribes to the account's buff events and
 * fills the dialog; FinishHide removes the same handlers. Changes set isOutdated, and the next
 * Update rebuilds the list through Fill, which ends in Layout, while the passing of time merely
 * refreshes the clocks. RowCount and Layout must agree on how groups share rows, because the
 * dialog's height comes from the first and the positions from the second.
 */
#include "game/dialogs/features/potion_manager_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/features/potion_group_item.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr float width = 830, besideRows = 67, moreOnConsoles = 8;
constexpr float margin = 18, gap = 8, mostRowHeight = 90;
constexpr float besideDialog = 26; // above and below it, for the title and the ornaments
constexpr float halfWidth = 393; // of a kind with one potion: two share a row
constexpr std::int32_t lowScreen = 740;
constexpr float raisedOnLowScreens = 20;
constexpr std::size_t mostPlaces = 7; // with more there is no room for the texts
constexpr std::size_t placesIfRowsScroll = 6;

// Looked up on each call, so that a refill shows the party that is active by then. There has to be
// one.
QuellaneGameInstance& Party()
{
    return *Game::Instance().ActiveValdrunsInstance();
}

FamiliarDisplay& Familiars()
{
    return Party().Controller()->GetFamiliarDisplay();
}

// Groups without buffs take no row, and those with one potion go two to a row, rounded up: four
// larger groups and three single ones make 4 + (3 + 1) / 2 = 6 rows. The halving is done in
// integers, before the conversion to float.
float RowCount()
{
    const auto groupsWith = [](auto isMeant) {
        return std::ranges::count_if(PotionManagerDialog::AllBuffGroups(), isMeant,
            [](const BuffGroupDef& group) { return group.BuffIDs.size(); });
    };
    const auto halves = groupsWith([](std::size_t potions) { return potions == 1; });
    return float(groupsWith([](std::size_t potions) { return potions > 1; }) + (halves + 1) / 2);
}

float BesideRows()
{
    return besideRows + (engine::IsConsole() ? moreOnConsoles : 0);
}

// Seven rows are lower, so that they fit on the smallest screen.
float RowHeight()
{
    // On a screen 768 high, off consoles, 768 - 52 - 67 = 649 remain. Seven rows get 92 each, so
    // 84 without the gap; six would get 100 and are held to 90. At least one row is assumed, so
    // that no groups cause no division by zero.
    const float room = float(engine::EngineSettings::Instance().ScreenHeight) - 2 * besideDialog - BesideRows();
    return std::min(mostRowHeight, std::floor(room / std::max(1.f, RowCount())) - gap);
}

}

// --- Kinds of potions

const std::vector<BuffGroupDef>& PotionManagerDialog::AllBuffGroups()
{
    return BuffGroups::Instance().All();
}

const BuffGroupDef* PotionManagerDialog::GetBuffGroupForFamiliarAssignment(std::int32_t assignment)
{
    const auto found = std::ranges::find(AllBuffGroups(), assignment, &BuffGroupDef::FamiliarAssignment);
    return found == AllBuffGroups().end() ? nullptr : &*found;
}

// The last one, if several groups have the buff.
const BuffGroupDef* PotionManagerDialog::GetBuffGroupForBuffId(std::int32_t buffID)
{
    const std::vector<BuffGroupDef>& all = AllBuffGroups();
    // Searching from the end yields the last match. The pointer refers into the vector of groups
    // and holds as long as that is not changed.
    const auto found = std::find_if(all.rbegin(), all.rend(),
        [buffID](const BuffGroupDef& group) { return std::ranges::count(group.BuffIDs, buffID) > 0; });
    return found == all.rend() ? nullptr : &*found;
}

// --- The dialog

float PotionManagerDialog::FixedHeight()
{
    // Depends on the current screen height through RowHeight, so the result can differ between
    // calls. Each row counts with the gap below it.
    return BesideRows() + RowCount() * (RowHeight() + gap);
}

PotionManagerDialog::PotionManagerDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("potion_manager"_sym, "Potion Manager"), {width, FixedHeight()})
{
    placementButton = engine::AddButton(*this, "Button_SimpleBlue",
        game::Text("enter_place_familiar_mode"_sym, "Enter Place Familiar Mode"), {210, 34});
    placementButton->OnClick = Bind<&PotionManagerDialog::EnterPlacementMode>(this);
    // To the left of the frame's close button, whose width is therefore subtracted.
    placementButton->SetPosition({width - placementButton->Width() - margin - Frame().CloseButton().Width(), margin});
    if (!engine::IsConsole())
        return;
    placementButton->SetVisible(false); // familiars are placed with the pointer
    SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    // A negative offset moves the dialog up. With another kind of transitioner the cast gives null
    // and the position stays as it is.
    if (engine::EngineSettings::Instance().ScreenHeight <= lowScreen)
        if (auto* const slide = dynamic_cast<engine::DialogTransitionerSlide*>(Transitioner.Get()))
            slide->TargetOffsetY = -raisedOnLowScreens;
}

void PotionManagerDialog::Show()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    // Each handler added here is removed in FinishHide by an equal Bind, so the two lists have to
    // be kept the same.
    events.BuffActivated.Add(Bind<&PotionManagerDialog::BuffChanged>(this));
    events.BuffDeactivated.Add(Bind<&PotionManagerDialog::BuffChanged>(this));
    events.BuffInventoryUpdated.Add(Bind<&PotionManagerDialog::InventoryChanged>(this));
    events.BuffCooldown.Add(Bind<&PotionManagerDialog::TimePassed>(this));
    // Made anew on each Show, as the active party may have changed. HideSlot dereferences it and
    // so needs an earlier Show.
    hideSlot = New<FamiliarSlot>(Familiars());
    hideSlot->SetAsHideSlot();
    Fill();
    ShowDialog();
}

void PotionManagerDialog::FinishHide()
{
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.BuffActivated.Remove(Bind<&PotionManagerDialog::BuffChanged>(this));
    events.BuffDeactivated.Remove(Bind<&PotionManagerDialog::BuffChanged>(this));
    events.BuffInventoryUpdated.Remove(Bind<&PotionManagerDialog::InventoryChanged>(this));
    events.BuffCooldown.Remove(Bind<&PotionManagerDialog::TimePassed>(this));
    // The cleared items stay in the list, and the Fill of the next Show initializes them again.
    for (const Ref<PotionGroupItem>& group : groups)
        group->Clear();
    FramedDialog::FinishHide();
}

// --- Display

void PotionManagerDialog::BuffChanged(QuellaneGameInstance&, BuffDef& buff)
{
    // An instant buff leaves an earlier mark standing, hence the or instead of an assignment.
    isOutdated |= !buff.IsInstant();
}

void PotionManagerDialog::TimePassed()
{
    for (const Ref<PotionGroupItem>& group : groups)
        group->UpdateTimes();
}

// The list is updated here, not in the click: the clicked potion is still being used then.
void PotionManagerDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    // While the dialog hides, the mark is kept; the next Show fills the list anyway and resets it.
    if (isOutdated && !IsHiding())
        Fill();
}

void PotionManagerDialog::ResolutionChanged(std::int32_t newWidth, std::int32_t newHeight)
{
    isOutdated = true; // rows are lower on a low screen
    FramedDialog::ResolutionChanged(newWidth, newHeight);
}

void PotionManagerDialog::Fill()
{
    // Reset before the work, so that a change reported during the filling is kept for the next
    // Update.
    isOutdated = false;
    std::size_t mostPotions = 0, used = 0;
    for (const BuffGroupDef& group : AllBuffGroups()) {
        if (group.BuffIDs.empty())
            continue;
        // Items from the last filling are used again in order, and a new one is made when they run
        // out.
        if (used == groups.size())
            groups.push_back(New<PotionGroupItem>());
        addChild(groups[used]);
        groups[used++]->Init(Party(), group);
        mostPotions = std::max(mostPotions, group.BuffIDs.size());
    }
    // Left over when fewer groups have buffs than before. They are cleared and detached first,
    // because pop_back drops the reference held here.
    for (; groups.size() > used; groups.pop_back()) {
        groups.back()->Clear();
        groups.back()->RemoveFromParent();
    }
    // All rows share one number of places, so that potions line up: a longest group of 7 gives 7
    // places, one of 8 gives 6.
    places = mostPotions > mostPlaces ? placesIfRowsScroll : mostPotions;
    placementButton->SetEnabled(!Familiars().GetAllFamiliars().empty());
    // The number of rows or the screen may have changed since the constructor chose the height.
    Resize({width, FixedHeight()});
    Layout();
}

void PotionManagerDialog::Layout()
{
    float y = std::trunc(placementButton->Height()) + 26 + (engine::IsConsole() ? moreOnConsoles : 0);
    const float rowHeight = RowHeight();
    // The free right half of the latest row with a single potion. It starts at 18 + 393 + 8 = 419
    // and ends at 812, which leaves the margin of 18 on the right.
    std::optional<Vector2> besideHalf;
    for (const Ref<PotionGroupItem>& group : groups) {
        const std::size_t count = group->PotionCount();
        if (count == 1 && besideHalf) {
            group->SetPosition(*besideHalf);
            besideHalf = {};
        } else {
            group->SetPosition({margin, y});
            if (count == 1)
                besideHalf = Vector2{margin + halfWidth + gap, y};
            // Advances just when a row is begun. A single group that takes the free half adds no
            // height, even if larger groups came in between, which is why RowCount can simply
            // halve the single ones.
            y += rowHeight + gap;
        }
        group->Layout({count == 1 ? halfWidth : width - 2 * margin, rowHeight}, count == 1 ? 1 : places);
        group->PositionFamiliars(places, width);
    }
    if (BottomContextMenu())
        LayoutBottomContextMenu();
}

// --- Familiars

void PotionManagerDialog::EnterPlacementMode()
{
    Familiars().ShowDragLocations(FamiliarPlacementType::PlacementMode, true);
}

FamiliarSlot& PotionManagerDialog::HideSlot() const
{
    return *hideSlot;
}

void PotionManagerDialog::ShowFamiliarHideSlot()
{
    for (const Ref<PotionGroupItem>& group : groups)
        group->ShowWholePotions();
    // Hidden until CancelFamiliarHideSlot brings it back.
    placementButton->SetVisible(false);
}

void PotionManagerDialog::CancelFamiliarHideSlot()
{
    // On consoles it stays hidden, as the constructor left it.
    placementButton->SetVisible(!engine::IsConsole());
}

}
