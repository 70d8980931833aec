/*
 * Arranges the campaign map dialog on the desktop and updates its parts in each frame. A new
 * resolution leads to Layout, which hands over to the console layout if there are console parts,
 * and otherwise works inwards: title, frame, map, campaign selector, then the right side. There
 * the parts are set leftwards from the currency, each beginning where the last one ended. Update
 * derives from the top dialog and from the tutorial's hold whether the map can be moved.
 */
#include "engine/display/drawable_button.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/dialogs/campaign_map/alternate_map_display.h"
#include "game/dialogs/campaign_map/campaign_map_dialog.h"
#include "game/dialogs/campaign_map/campaign_map_display.h"
#include "game/dialogs/campaign_map/campaign_selector.h"
#include "game/dialogs/campaign_map/divine_currency_display.h"
#include "game/dialogs/campaign_map/map_tutorial.h"
#include "game/dialogs/campaign_map/quest_log_drop_down.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/patrons/patron_select_display.h"

namespace game
{

namespace
{

constexpr float side = 12, top = 70; // beside and above the map's frame
// The map is smaller than its frame by frameRim on each side: a frame 1000 wide holds a map 988
// wide.
constexpr float frameRim = 6, gap = 8, sideButton = 44;
constexpr std::int32_t questLogWidth = 282, questLogHeight = 367;
constexpr float patronsHeight = 340; // at most

}

// The button gets its position only in a layout, and only while it is visible, so one that is
// shown later needs a new layout.
CampaignMapDialog::Button CampaignMapDialog::AddSideButton(std::string_view name, std::string_view icon)
{
    const Button button = engine::AddButton(*this, "Button_SimpleBlue", "", {sideButton, sideButton});
    button->SetName(std::string(name));
    if (!icon.empty())
        button->SetIcon(icon, 7);
    return button;
}

void CampaignMapDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    // Comes first, so DialogWidth and DialogHeight are already the new ones when the base class
    // runs.
    Layout(width, height);
    Dialog::ResolutionChanged(width, height);
}

void CampaignMapDialog::Layout(std::int32_t width, std::int32_t height)
{
    DialogWidth = width;
    DialogHeight = height;
    if (console)
        return LayoutOnConsole(width, height);
    background->SetWidth(float(width));
    background->SetHeight(float(height));
    // LayoutRightSide reads where the second lamp ends, so the title has to be placed before it.
    engine::Row(12, {titleLamps[0], title, titleLamps[1]}).PlaceInMiddleOf({0, 0, float(width), top});
    close->SetPosition({float(width) - 42, 0});

    // For 1280 by 720 the frame is 1256 by 638 at (12, 70), and the map inside it 1244 by 626 at
    // (18, 76).
    const Rect frame{side, top, float(width) - 2 * side, float(height) - top - side};
    mapFrame->SetPosition(frame.Position());
    mapFrame->SetWidth(frame.width);
    mapFrame->SetHeight(frame.height);
    const Rect map{frame.x + frameRim, frame.y + frameRim, frame.width - 2 * frameRim, frame.height - 2 * frameRim};
    mapDisplay->SetPosition(map.Position());
    mapDisplay->Layout(std::int32_t(map.width), std::int32_t(map.height));
    // Covers just the map here, so the title and the close button stay uncovered.
    cover->SetPosition(map.Position());
    cover->Sprite().SetAsBox(std::int32_t(map.width), std::int32_t(map.height), Color::Black);
    selector->SetPosition({frame.x + 20, frame.y + frameRim});
    selector->Layout(map.height - gap);
    LayoutRightSide(map);
}

// Two take the room of one: there would be places below them.
float CampaignMapDialog::ScaleOfOtherMaps() const
{
    constexpr float width = AlternateMapDisplay::FixedWidth;
    // Two maps and the gap between them fill the width of one: if that were 200, the scale would
    // be (200 - 8) / 2 / 200 = 0.48.
    return alternateMaps[1]->Visible() ? (width - gap) / 2 / width : 1;
}

// From the upper right corner to the left: the favor, a column of buttons, the goals; below them other maps.
void CampaignMapDialog::LayoutRightSide(const Rect& map)
{
    const float right = map.x + map.width - gap, upper = map.y + gap;
    currency->SetPosition({right - float(currency->FixedWidth), upper});
    // y is the top of the next button and left the edge where the quest log must end. Hidden
    // buttons change neither.
    float left = currency->X() - 5, y = upper;
    for (const Button& button : {parties, seasons, collections})
        if (button->Visible()) {
            button->SetPosition({currency->X() - 5 - sideButton, y});
            y += sideButton + 5;
            left = button->X() - 5;
        }
    if (questLog) {
        questLog->Layout(questLogWidth, questLogHeight);
        // Past the title's last lamp, the quest log's top area moves up and ends 8 above the
        // frame: if it is 30 high, it starts at 70 - 30 - 8 = 32.
        const float x = left - questLogWidth, titleEnd = titleLamps[1]->X() + titleLamps[1]->Width() + gap;
        // Beside the title it covers no place, but only wide screens have room there.
        questLog->SetPosition({x, x > titleEnd ? top - questLog->TopAreaHeight() - gap : upper + 1});
    }
    const float otherMapsY = map.y + map.height - gap - AlternateMapDisplay::FixedHeight;
    const float patronsY = upper + currency->Height() + gap;
    if (patrons->Visible()) {
        patrons->SetPosition({currency->X(), patronsY});
        // Lower than patronsHeight on low screens, so that it ends a gap above the other maps.
        // Their room is kept free even if none is visible.
        patrons->Layout(currency->FixedWidth, std::int32_t(std::min(patronsHeight, otherMapsY - gap - patronsY)));
    }
    const float scale = ScaleOfOtherMaps();
    float x = right;
    for (const Ref<AlternateMapDisplay>& other : {alternateMaps[1], alternateMaps[0]})
        if (other->Visible()) {
            x -= scale * AlternateMapDisplay::FixedWidth;
            other->FitScreen(scale);
            // otherMapsY is meant for the full height. A smaller map moves down by what it lost
            // and keeps the same lower edge: at a height of 100 and a scale of 0.48, by 52.
            other->SetPosition({x, otherMapsY + (1 - scale) * AlternateMapDisplay::FixedHeight});
            x -= gap;
        }
}

// --- In each frame

void CampaignMapDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    const bool isOnTop = engine::DialogManager::Instance().GetTopDialog() == this;
    // Sets held, which canMove below depends on, so it has to run first.
    ShowHold();
    Blur(!isOnTop && !waiting && !IsHiding()); // not under the news of a reset
    const bool canMove = isOnTop && held.IsEmpty();
    mapDisplay->MapContainer().SetEnabled(canMove);
    mapDisplay->MapContainer().ScrollWheelEnabled = canMove;
    mapDisplay->Update();
    selector->Update(elapsed);
    // Null until the first step is shown.
    if (tutorial)
        tutorial->Update();
}

void CampaignMapDialog::ShowMainMenu() const
{
    GameDialogs::Instance().ShowMainMenuDialog(controller);
}

}
