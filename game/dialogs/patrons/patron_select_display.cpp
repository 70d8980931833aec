/*
 * Shows the active patron on top and the other choices in a scrolling list, and switches between
 * them. Init keeps the controller that the other methods dereference, so it has to come first.
 * Each refresh reads the patrons anew from the game instance's handler into the choices, but the
 * list is filled only once Layout has given a width. A selection changes the handler first and
 * then runs the same refresh.
 */
#include "game/dialogs/patrons/patron_select_display.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/patrons/patron_select_item.h"
#include "game/game_text.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t activeHeight = 112, itemHeight = 100, border = 8, gap = 2;
constexpr float listTop = activeHeight + 8;

}

PatronSelectDisplay::PatronSelectDisplay()
    : active(New<PatronSelectItem>()),
      frame(engine::AddPanel(*this, "ContainerBox2")),
      header(engine::AddLabel(*this, game::Text("other_patrons"_sym, "Other Patrons"), "Zhavarr16")),
      list(New<Choices>())
{
    addChild(active);
    list->DisplayItemSource = Bind<&PatronSelectDisplay::GetItem>(this);
    list->DisplayItemReturn = Bind<&PatronSelectDisplay::ReturnItem>(this);
    addChild(list);
    if (engine::IsConsole()) {
        swapPrompt = New<engine::ConsoleButton>();
        swapPrompt->Init(engine::ConsoleButtonData(
            engine::GamepadButton::RightTrigger, "$ " + game::Text("swap_patron"_sym, "Swap Patron"), "Zhavarr20", 32));
        swapPrompt->Layout();
        addChild(swapPrompt);
    }
}

bool PatronSelectDisplay::IsInAdventure() const
{
    return controller->ActiveCampaign().GetAdventureDef();
}

void PatronSelectDisplay::Init(OstvarsGameController* party, CampaignDef* shown)
{
    controller = party;
    campaign = shown;
    const bool canChoose = !IsInAdventure();
    // The prompt is null except on consoles, hence the check.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{frame, header, list, swapPrompt})
        if (part)
            part->SetVisible(canChoose);
    ShowPatrons();
    list->SetScrollPercent(0, true);
}

void PatronSelectDisplay::ShowPatrons()
{
    const UserInstancePatronHandler& patrons = controller->GameInstance().PatronHandler();
    PatronDef* const chosen = patrons.ActivePatron();
    active->Init(chosen, campaign);
    choices = patrons.InactivePatrons();
    // A null entry is the choice of no patron, offered only while there is one to give up.
    if (chosen)
        choices.push_back(nullptr);
    if (swapPrompt) { // the next one first, round and round
        const auto id = [](const PatronDef* patron) { return patron ? patron->ID : 0; };
        // Sorts IDs above the chosen one first, then the rest, each ascending, with no patron
        // counting as 0. With 3 chosen and 1, 2, 5 and none left, the order is 5, none, 1, 2, so
        // the front is the next in the circle.
        std::ranges::sort(
            choices, {}, [&](const PatronDef* patron) { return std::pair(id(patron) < id(chosen), id(patron)); });
    }
    ShowChoices();
}

void PatronSelectDisplay::ShowChoices()
{
    // Init may run before the first Layout, which then fills the list itself.
    if (width == 0)
        return;
    active->Layout(width, activeHeight);
    list->SetItems(choices, list->GetScrollWidth() - list->ScrollBarWidth() - 4, itemHeight);
    list->Refresh();
}

void PatronSelectDisplay::Layout(std::int32_t toWidth, std::int32_t height, float)
{
    width = toWidth;
    frame->SetPosition({0, listTop});
    frame->SetWidth(float(width));
    frame->SetHeight(float(height) - listTop);
    const float headerHeight = std::ceil(header->TextHeight()) + border;
    // With a header text 20.3 high, headerHeight is 21 + 8 = 29 and the list starts at 120 + 4 +
    // 29 = 153.
    engine::Arrangement(header).PlaceInMiddleOf({0, listTop + border / 2, float(width), headerHeight});
    const float top = listTop + border / 2 + headerHeight;
    list->SetPosition({border, top});
    const float prompt = swapPrompt ? std::ceil(swapPrompt->Height()) + gap : 0; // stands below the list
    list->Layout(width - 2 * border, height - std::int32_t(top + prompt) - border, 1, {0, gap});
    if (swapPrompt)
        swapPrompt->SetPosition(Vector2{float(width - border), float(height - border)} - swapPrompt->Size());
    ShowChoices();
}

Ref<PatronSelectItem> PatronSelectDisplay::GetItem(PatronDef* const& patron)
{
    const auto item = New<PatronSelectItem>();
    item->Init(patron, campaign, Bind<&PatronSelectDisplay::Select>(this));
    // The same size as ShowChoices gives to SetItems; change both together.
    item->Layout(list->GetScrollWidth() - list->ScrollBarWidth() - 4, itemHeight);
    return item;
}

void PatronSelectDisplay::Select(PatronDef* patron)
{
    if (CanSelect && !CanSelect())
        return;
    controller->GameInstance().PatronHandler().SetActivePatron(patron);
    OnSelected(); // the map may deactivate the patron again
    // Reads the handler again, so that what OnSelected did to the choice is shown too.
    ShowPatrons();
}

void PatronSelectDisplay::SelectNextPatron()
{
    // The empty check comes first: before Init there are no choices, and IsInAdventure would
    // dereference a null controller.
    if (!choices.empty() && !IsInAdventure())
        Select(choices.front());
}

}
