/*
 * Gathers the running special events and the top bar's buff boxes into one list of cards and keeps
 * it current while the panel is shown. Show subscribes to both sources and fills the list, and
 * Hide undoes both steps, so the two must come in pairs. The end of an event calls Fill directly,
 * while a change of the boxes only sets fillsLater, which the next Update acts on. Update also
 * renews the times on the visible cards.
 */
#include "game/console/panels/buffs/console_modal_buff_panel.h"

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_look.h"
#include "game/game_text.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 3;
constexpr float gap = 20, top = 60;
// Each column brings a gap with it and the last gap is taken off again, so three cards have two
// gaps of 20 between them.
constexpr float listWidth = columns * (ConsoleBuffItem::FixedWidth + gap) - gap;

}

ConsoleModalBuffPanel::ConsoleModalBuffPanel(ConsoleModalMenuDialog& menu)
    : ConsoleModalPanel(menu),
      title(ConsoleLook::AddSectionTitle(
          *this, game::Text("CONSOLEMODALBUFFPANEL_ACTIVE_BUFFS_TEXT"_sym, "Active Buffs"))),
      list(New<List>()),
      nothing(engine::AddLabel(*this,
          game::Text("CONSOLEMODALBUFFPANEL_NO_BUFFS_TEXT"_sym, "No buffs are currently active."), "Zhavarr36",
          {.outlined = true}))
{
    list->LendFromPool(Bind<&ConsoleModalBuffPanel::FillCard>(this));
    addChild(list);
}

void ConsoleModalBuffPanel::Show()
{
    topBar = &Controller().GameScreen().GetUIController()->GetTopBar().ActiveBuffBar();
    topBar->OnBuffBoxesUpdated.Add(Bind<&ConsoleModalBuffPanel::BoxesChanged>(this));
    UserData::Instance().EventDispatcher().EventEnded.Add(Bind<&ConsoleModalBuffPanel::Fill>(this));
    Fill();
    list->SetScrollPercent(0, true);
}

void ConsoleModalBuffPanel::Hide()
{
    // The bar is held weakly and is empty before the first showing, hence the test.
    if (topBar)
        topBar->OnBuffBoxesUpdated.Remove(Bind<&ConsoleModalBuffPanel::BoxesChanged>(this));
    UserData::Instance().EventDispatcher().EventEnded.Remove(Bind<&ConsoleModalBuffPanel::Fill>(this));
    list->Clear();
    // Drops a waiting refill, or an Update after hiding would put cards back into the cleared
    // list.
    fillsLater = false;
}

// A new box is still empty.
void ConsoleModalBuffPanel::BoxesChanged()
{
    // Several changes before the next Update lead to a single Fill.
    fillsLater = true;
}

void ConsoleModalBuffPanel::Fill()
{
    fillsLater = false;
    std::vector<ConsoleBuff> buffs;
    // A card stands for a pair of event and hero: an event with two heroes gives two cards, one
    // without heroes gives none.
    for (SpecialEventHandler* const event : UserData::Instance().SpecialEvents().Events())
        if (event->Active && (event->IsMiniEvent || event->IsUserOffer))
            for (const HeroDef* const hero : event->Heroes())
                buffs.push_back({.Event = event, .Hero = hero});
    for (ActiveBuffBox* const box : topBar->GetAllBuffBoxes())
        if (box->ShowInConsoleActiveBuffs)
            buffs.push_back({.Box = box});
    list->SetItems(buffs, ConsoleBuffItem::FixedWidth, ConsoleBuffItem::FixedHeight);
    list->Refresh();
    nothing->SetVisible(buffs.empty());
}

void ConsoleModalBuffPanel::FillCard(ConsoleBuffItem& card, const ConsoleBuff& buff)
{
    card.Init(buff, Controller());
}

void ConsoleModalBuffPanel::Update(float elapsed)
{
    if (fillsLater)
        Fill();
    sinceUpdate += elapsed;
    if (sinceUpdate < 1)
        return;
    // The rest beyond 1 is dropped: steps of 0.4 reach 1.2 at the third one, and counting begins
    // at 0 again, not at 0.2.
    sinceUpdate = 0;
    for (ConsoleBuffItem* const card : list->ShownRows())
        card->ShowTime();
}

void ConsoleModalBuffPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float left = std::floor((float(width) - listWidth) / 2);
    title->SetPosition({left, 0});
    list->SetPosition({left, top});
    list->Layout(std::int32_t(listWidth), height - std::int32_t(top), columns, {gap, gap}, false);
    nothing->SetPosition({std::floor((float(width) - nothing->TextWidth()) / 2),
        std::floor((float(height) - nothing->TextHeight()) / 2)});
}

bool ConsoleModalBuffPanel::OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // Other modes are left unhandled, and so is a push that the list doesn't take.
    return mode == engine::GamepadAxisMode::Sustain && list->ScrollByGamepad(stick);
}

}
