/*
 * Lists the party's heroes and shows sections of facts about the selected one, with buttons to
 * swap him or his skin. Show collects the heroes by seat; a selected row leads through ShowHero to
 * FillSections, while later changes go through Refresh, which refills the same sections. The hero
 * field is the one on display and is null after Hide. While isBelowFacts is unset, nothing in the
 * sections is selected and X and Y act on the hero; once it is set, the sections offer their own
 * elements.
 */
#include "game/console/panels/heroes/console_modal_valdrun_panel.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/console/menu/console_selector.h"
#include "game/console/panels/heroes/console_hero_portrait.h"
#include "game/console/panels/heroes/console_swap_hero_dialog.h"
#include "game/console/panels/heroes/console_valdrun_info_biography_panel.h"
#include "game/console/panels/heroes/console_valdrun_info_equipment_panel.h"
#include "game/console/panels/heroes/console_valdrun_info_feat_panel.h"
#include "game/console/panels/heroes/console_valdrun_info_formation_panel.h"
#include "game/console/panels/heroes/console_valdrun_info_stats_panel.h"
#include "game/console/panels/heroes/console_valdrun_info_upgrade_panel.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/dialogs/widgets/redistribute_dialog.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

using engine::GamepadButton;

// The sections are made once and refilled for each hero; ShowHero only decides which of them are
// listed.
ConsoleModalValdrunPanel::ConsoleModalValdrunPanel(ConsoleModalMenuDialog& menu)
    : ConsoleSelectorPanel(menu),
      sections(New<ConsoleSections>()),
      stats(New<ConsoleValdrunInfoStatsPanel>()),
      feats(New<ConsoleValdrunInfoFeatPanel>()),
      others{New<ConsoleValdrunInfoEquipmentPanel>(), New<ConsoleValdrunInfoFormationPanel>(),
          New<ConsoleValdrunInfoUpgradePanel>(), New<ConsoleValdrunInfoBiographyPanel>()}
{
    addChild(sections);
    sections->StopsAtSections = true;
    feats->OnChanged = Bind<&ConsoleModalValdrunPanel::Refresh>(this);
}

// --- Showing and hiding

void ConsoleModalValdrunPanel::Show()
{
    const UserInstanceHeroHandler& handler = Controller().GameInstance().HeroHandler();
    heroes.clear();
    // Empty seats are skipped, so a row's index is not its seat: heroes in seats 1, 3 and 4 get
    // rows 0, 1 and 2. Lookups by seat therefore search the vector.
    for (std::int32_t seat = UserHeroHandler::MinSeat; seat <= UserData::Instance().HeroHandler().MaxSeat(); ++seat)
        if (Hero* const seated = handler.GetHeroInSeat(seat))
            heroes.push_back(seated);
    sections->SetVisible(!heroes.empty());
    // FillRow and RowSelected index heroes, so the vector must be complete before the list gets
    // its rows.
    List().SetRows(std::int32_t(heroes.size()), Bind<&ConsoleModalValdrunPanel::FillRow>(this));
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    listen(events.SeatChanged, Bind<&ConsoleModalValdrunPanel::SeatChanged>(this));
    listen(events.HeroSkinUnlocked, Bind<&ConsoleModalValdrunPanel::Refresh>(this));
    listen(events.HeroFeatSlotUnlocked, Bind<&ConsoleModalValdrunPanel::Refresh>(this));
    listen(events.HeroFeatUnlocked, Bind<&ConsoleModalValdrunPanel::Refresh>(this));
}

void ConsoleModalValdrunPanel::Hide()
{
    ConsoleSelectorPanel::Hide();
    // Show subscribes anew each time. Without this a hidden panel would still react, and one shown
    // again would react twice.
    listen.Clear();
    stats->Clear();
    for (const Ref<ConsoleValdrunInfoPanel>& section : others)
        section->Clear();
    List().SetRows(0, {});
    hero = nullptr; // dialogs that close later must not use the hero
}

void ConsoleModalValdrunPanel::Update(float)
{
    // Whether X and Y act on the hero changes with scrolling and selection, so the prompts are
    // brought up to date on each update.
    stats->ShowPrompts(UsesSwapButtons());
    // None of the subscriptions in Show reports a bought upgrade, so the count is compared
    // instead. FillSections stores the new count, and one purchase causes one refresh.
    if (hero && hero->NumPurchasedUpgrades() != shownUpgrades)
        Refresh();
    // Selects again the feat that Refresh remembered. The pointer is cleared even if the player is
    // back at the facts, so an old request cannot pull him down later.
    if (movedFeat && engine::GamepadManager::Instance().ActiveOwner() == &Menu()) // the question has slid away
        if (const HeroFeatDef& feat = *std::exchange(movedFeat, nullptr); isBelowFacts)
            feats->SelectFeat(feat);
}

// --- The list

void ConsoleModalValdrunPanel::FillRow(ConsoleSelectorRow& row, std::int32_t index) const
{
    Hero& each = *heroes[std::size_t(index)];
    ShowHeroIn(row, Controller().GameInstance(), each);
    // The icon goes on the drawable that ShowHeroIn has just put into Extra, so this has to follow
    // that call.
    if (UserData::Instance().FeatHandler().HeroHasAssignableFeat(each.Def().ID))
        engine::AddIcon(*row.Extra, "Shop2Exclamation", {26, 26}, {74, 5});
}

void ConsoleModalValdrunPanel::SelectValdrun(Hero& wanted)
{
    // Searches by seat and not by hero, since the wanted one may share a seat with the hero who is
    // in the party.
    const auto place
        = std::ranges::find(heroes, wanted.Def().SeatID, [](const Hero* each) { return each->Def().SeatID; });
    if (place != heroes.end())
        List().Select(std::int32_t(place - heroes.begin()), true);
    // The row stands for the seat's current hero. If another hero of that seat is wanted, the
    // sections show him while the list stays as it is, until Leaving brings the two together
    // again.
    if (hero && hero != &wanted) // not in the party
        ShowHero(wanted);
    Enter();
}

void ConsoleModalValdrunPanel::SeatChanged(std::int32_t seatID)
{
    Hero* const seated = Controller().GameInstance().HeroHandler().GetHeroInSeat(seatID);
    const auto place = std::ranges::find(heroes, seatID, [](const Hero* each) { return each->Def().SeatID; });
    // Only seats that had a hero at Show have a row; a change in another seat is ignored here.
    if (!seated || place == heroes.end())
        return;
    // The exchange stores the new hero and yields the old one. It stands on the left of the "or"
    // so that it always runs. The second test covers a new hero who was already on display through
    // SelectValdrun.
    const bool isShown = hero == std::exchange(*place, seated) || hero == seated;
    // FillRow reads heroes, so the list is refreshed only after the new hero is stored there.
    List().Refresh();
    if (isShown)
        ShowHero(*seated);
}

void ConsoleModalValdrunPanel::RowSelected(std::int32_t row)
{
    ShowHero(*heroes[std::size_t(row)]);
}

// --- What it tells of a hero

void ConsoleModalValdrunPanel::ShowHero(Hero& shown)
{
    hero = &shown;
    // A newly shown hero starts at his facts, whatever was selected for the one before.
    isBelowFacts = false;
    std::vector<Ref<ConsoleSection>> all{stats};
    if (ConsoleValdrunInfoFeatPanel::IsFor(*hero))
        all.emplace_back(feats);
    all.insert(all.end(), others.begin(), others.end());
    // The sections get their content before they are handed over, so the list never receives those
    // of the former hero.
    FillSections();
    sections->SetSections(std::move(all));
}

void ConsoleModalValdrunPanel::FillSections()
{
    shownUpgrades = hero->NumPurchasedUpgrades();
    stats->Init(Controller(), *hero);
    feats->Init(Controller(), *hero);
    for (const Ref<ConsoleValdrunInfoPanel>& section : others)
        section->Init(Controller(), *hero);
}

void ConsoleModalValdrunPanel::Refresh()
{
    if (!hero)
        return;
    // Must be read before the sections are refilled. If a second refresh comes before Update has
    // restored the selection, the first feat is kept, because by then another one or none may be
    // selected.
    if (!movedFeat)
        movedFeat = feats->SelectedFeat();
    FillSections();
    // New content may change the sections' heights, and FillSections does not place them.
    sections->Layout(std::int32_t(size.x), std::int32_t(size.y));
    List().Refresh();
}

void ConsoleModalValdrunPanel::LayoutContent(const Rect& area)
{
    // Kept for Refresh, which lays the sections out again without being given an area.
    size = area.Size();
    sections->SetPosition(area.Position());
    sections->Layout(std::int32_t(size.x), std::int32_t(size.y));
}

// --- Gamepad

void ConsoleModalValdrunPanel::Entering()
{
    sections->ScrollTo(*stats, true);
}

void ConsoleModalValdrunPanel::Leaving()
{
    isBelowFacts = false;
    sections->ScrollTo(*stats, false);
    // The hero on display may not be the one in the selected row, see SelectValdrun. Back in the
    // list, both must be the same.
    if (Hero& selected = *heroes[std::size_t(List().Selected())]; hero != &selected)
        ShowHero(selected);
}

// His facts come first, where nothing is selected, so that X and Y change him.
engine::GamepadElements ConsoleModalValdrunPanel::ContentElements() const
{
    return isBelowFacts ? sections->Elements() : engine::GamepadElements();
}

// Down leads from his facts to his feats, up from the first of them back.
bool ConsoleModalValdrunPanel::ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    // A step is one mostly vertical push of the left stick: (0.3, -0.9) counts and leads down,
    // (0.9, -0.3) does not.
    const bool isStep = Entered() && axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse
        && std::abs(stick.y) > std::abs(stick.x);
    // Set before the sections handle the push, so that ContentElements already offers their
    // elements.
    isBelowFacts = isBelowFacts || (isStep && stick.y < 0);
    // Up while at the facts has nowhere to go, so the push ends here and does not reach the
    // sections.
    if (isStep && !isBelowFacts) {
        sections->ScrollTo(*stats, false); // the right stick may have scrolled
        return true;
    }
    const bool isUsed = sections->OnAxis(axis, mode, stick);
    // After a step the place it leads to decides: up from the first feat has the facts as its
    // destination and clears the flag. The right stick only clears it once nothing is selected and
    // the top of the facts is no longer above the visible area.
    if (isStep)
        isBelowFacts = sections->Destination() != stats;
    else if (axis == engine::GamepadAxis::RightStick && !engine::GamepadManager::Instance().SelectedElement()
        && stats->AttachedToRoot() && stats->ScreenY() >= sections->ScreenY())
        isBelowFacts = false; // it has scrolled back to them
    return isUsed;
}

// Feats use X and Y themselves.
bool ConsoleModalValdrunPanel::UsesSwapButtons() const
{
    // Below the facts X and Y stay with the hero if he has no feat section or his feats are not
    // enabled. The prompts and both swaps ask this same method, so what is shown matches what
    // works.
    return hero
        && !(isBelowFacts && ConsoleValdrunInfoFeatPanel::IsFor(*hero)
            && UserData::Instance().FeatHandler().IsHeroFeatsEnabled(hero->Def().ID));
}

bool ConsoleModalValdrunPanel::ContentButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // The table also decides which buttons count as handled: these four do even on release, on
    // repeat or without a hero, and all others are passed on.
    static constexpr std::array actions{std::pair(GamepadButton::X, &ConsoleModalValdrunPanel::SwapSkin),
        std::pair(GamepadButton::Y, &ConsoleModalValdrunPanel::SwapHero),
        std::pair(GamepadButton::LeftTrigger, &ConsoleModalValdrunPanel::ShowRedistribution),
        std::pair(GamepadButton::RightTrigger, &ConsoleModalValdrunPanel::ShowSkins)};
    const auto action = std::ranges::find(actions, button, [](const auto& each) { return each.first; });
    if (action == actions.end())
        return false;
    // The actions for skins and redistribution use hero without a check of their own and rely on
    // this one.
    if (hero && mode == engine::GamepadButtonMode::Down && !engine::GamepadManager::Instance().IsRepeatedButtonHold())
        (this->*action->second)();
    return true;
}

void ConsoleModalValdrunPanel::SwapHero()
{
    if (!UsesSwapButtons() || !stats->CanSwap())
        return;
    // The callback ignores the hero it is given and only reports to the tutorial. The panel itself
    // follows a changed seat through SeatChanged.
    GameDialogs::Instance().ShowConsoleSwapHeroDialog(
        Controller().GameInstance(), hero->Def().SeatID, Bind(this, [this](Hero*) {
            if (Controller().TutorialActive())
                Controller().GetTutorialEvents().FireSwapClicked();
        }));
}

void ConsoleModalValdrunPanel::SwapSkin()
{
    // Null both when X belongs to the feats and when there is no next skin to put on.
    HeroSkinDef* const next = UsesSwapButtons() ? stats->NextSkin() : nullptr;
    if (!next)
        return;
    hero->SetHeroSkinDef(next);
    // The subscriptions cover skins that are unlocked, not those that are put on, so the sections
    // and the row are refreshed here.
    Refresh();
}

void ConsoleModalValdrunPanel::ShowSkins()
{
    if (HeroSkinSelectorDialog::IsFor(*hero))
        GameDialogs::Instance().ShowHeroSkinSelectorDialog(*hero).OnSkinSelected
            = Bind<&ConsoleModalValdrunPanel::Refresh>(this);
}

void ConsoleModalValdrunPanel::ShowRedistribution()
{
    // Without an offer for this hero the button does nothing. If the dialog closes after Hide,
    // Refresh returns at once because hero is null, and only the legendary data is refreshed.
    if (RedistributeDef* const offer = UserData::Instance().RedistributeHandler().GetHeroRedistribute(hero->Def().ID))
        GameDialogs::Instance().ShowRedistributeDialog(*offer).OnHide = Bind(this, [this] {
            Refresh();
            UserData::Instance().LegendaryHandler().RefreshData();
        });
}

}
