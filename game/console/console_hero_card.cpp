/*
 * Fills the card of a seat with its hero and keeps it current while he levels, moves, gains
 * equipment or is carried. Init sets the hero and connects the listeners; their handlers then
 * redraw a part at once or, for levels, leave a flag that the next Update turns into one redraw of
 * the bar. ShowPrice decides what a purchase would mean now and stores the number of levels in
 * levelsToBuy. LevelUp runs it again before buying, and a familiar's click takes the same path
 * after some checks of its own.
 */
#include "game/console/console_hero_card.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_card_hint.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/portrait_handler.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/hud/notices/hero_equipment_compact_display_item.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float inset = 4, portraitWidth = 187, portraitHeight = 152;
// The bar ends at x = 209 + 378 = 587. The arrow at 593 and the upgrade's icon at 617 are reckoned
// from that end, so they move along if the bar changes.
constexpr Rect barArea{209, 56, 378, 34};
constexpr float upgradeSize = 42, itemSize = 20, itemGap = 3.5f;
constexpr std::int32_t noticeWidth = 416, noticeHeight = 165;

}

// The handler is built from portrait and overlays, so these two must stay declared before it in
// the class: members are built in the order of their declaration, not of this list.
ConsoleHeroCard::ConsoleHeroCard(OstvarsGameController* controller)
    : ConsoleCard(controller),
      portrait(New<engine::CroppedConsolePortrait>()),
      overlays(New<engine::Drawable>()),
      portraitHandler(New<PortraitHandler>(*portrait, *overlays, Bind<&ConsoleHeroCard::PlaceOverlay>(this),
          Bind<&ConsoleHeroCard::SetPortrait>(this), Bind<&ConsoleHeroCard::PlaceOverlay>(this))),
      equipment(New<HeroEquipmentCompactDisplay>()),
      levelBar(New<engine::ConsoleProgressBar>(
          "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder")),
      upgradeArrow(engine::AddGraphic(Above(), "MainScreen_BorderLittleArrow", {barArea.Right() + 6, 61})),
      upgradeIcon(engine::AddIcon(Above(), "", {upgradeSize, upgradeSize}, {barArea.Right() + 30, 52})),
      itemLevel(engine::AddLabel(
          Above(), "", "Zhavarr14", {.at = {inset, 134}, .width = portraitWidth, .align = "center", .outlined = true})),
      menuHint(AddCardHint(Above())),
      pickUpHint(AddCardHint(Above())),
      featMark(engine::AddIcon(Above(), "Shop2Exclamation", {22, 22}, {540, 8}))
{
    Inside().addChild(portrait);
    Inside().addChild(overlays);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{equipment, levelBar})
        Above().addChild(part);
    Frame().Events().MouseClick.Add(Bind<&ConsoleHeroCard::PortraitClicked>(this));
    equipment->Events().ContainerMouseClick.Add(Bind<&ConsoleHeroCard::PortraitClicked>(this)); // lies on it
    // These parts and their children take no mouse input, so that they do not catch a click meant
    // for what lies under them.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{levelBar, upgradeArrow, upgradeIcon, menuHint, pickUpHint, featMark}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    levelBar->Init(0.2f, 0.6f, 0.5f, true);
    levelBar->SetPosition({barArea.x, barArea.y});
    levelBar->Layout(std::int32_t(barArea.width), std::int32_t(barArea.height));
    equipment->SetPosition({10, 12});
}

engine::Drawable* ConsoleHeroCard::ProgressBar() const
{
    return levelBar;
}

// --- Its hero

void ConsoleHeroCard::Init(Hero* to)
{
    SetVisible(to != nullptr);
    // Stores the hero as well as comparing him, since the calls below read the member. A call with
    // the same hero refreshes the card but keeps its hints and what it knows of his upgrades.
    const bool isNew = std::exchange(hero, to) != to;
    // The listeners stay connected for an empty seat, so a handler of account, campaign or dialog
    // events must bear a null hero.
    if (!hero) {
        portraitHandler->ClearHero(true);
        return;
    }
    Listen();
    AddListeners();
    SetName(base::Concat("card of ", hero->Def().Name()));
    portrait->SetName(base::Concat("portrait of ", hero->Def().Name()));
    SetTitle(hero->Def().Name());
    portraitHandler->Init(&controller->GameInstance(), hero);
    // Answers true even when FamiliarClick declines to buy.
    familiarSlot->SetAssignment(AssignmentType::Seat, hero->Def().SeatID, Bind(this, [this] {
        FamiliarClick();
        return true;
    }));
    SetHighlighted(!hero->Benched());
    ShowEquipment();
    FeatsChanged(hero->Def().ID);
    if (isNew) {
        ShowHints(false); // not each time: a seat may open while he is carried
        upgradesShown = NextUpgrades();
        // A new hero's choice counts as not yet shown, so a familiar may open it once.
        choiceShown = false;
    }
    ShowLevel(false);
    Changed();
}

void ConsoleHeroCard::AddListeners()
{
    // Init runs again for later heroes of the seat, but the handlers are added once. They compare
    // with the current hero themselves, so a change of hero needs no new connection.
    if (std::exchange(listens, true))
        return;
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.HeroLeveled.Add(Bind<&ConsoleHeroCard::HeroChanged>(this));
    account.HeroFeatAssigned.Add(Bind<&ConsoleHeroCard::FeatsChanged>(this));
    account.HeroFeatUnassigned.Add(Bind<&ConsoleHeroCard::FeatsChanged>(this));
    account.HeroLootGained.Add(Bind<&ConsoleHeroCard::LootGained>(this));
    account.LootEquipped.Add(Bind<&ConsoleHeroCard::LootChanged>(this));
    account.LootGildChanged.Add(Bind<&ConsoleHeroCard::LootChanged>(this));
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    events.HeroUpgradeAdded.Add(Bind<&ConsoleHeroCard::UpgradeAdded>(this));
    events.HeroSlotChanged.Add(Bind<&ConsoleHeroCard::HeroSlotChanged>(this));
    events.ConsoleDragHeroChanged.Add(Bind<&ConsoleHeroCard::DragHeroChanged>(this));
    engine::DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&ConsoleHeroCard::DialogOpenOrClosed>(this));
}

void ConsoleHeroCard::HeroChanged(Hero& changed)
{
    if (&changed != hero)
        return;
    levelIsOld = true;
    Changed();
}

void ConsoleHeroCard::UpgradeAdded(ActiveCampaignData&, Hero& changed, UpgradeDef& upgrade)
{
    // The choice has been made, so a familiar may ask again when another one is due.
    if (&changed == hero && upgrade.IsSpecialization())
        choiceShown = false;
    HeroChanged(changed);
}

void ConsoleHeroCard::DialogOpenOrClosed(engine::Dialog& dialog, engine::TransitionType way)
{
    // Just a specialization dialog for this hero, at the moment it is shown, sets the flag.
    // Closing it without a choice does not reset it: familiars then hold back until a
    // specialization is added, the choice is no longer due or the seat gets another hero.
    const auto* const choice = dynamic_cast<const SpecializationDialog*>(&dialog);
    if (way == engine::TransitionType::Shown && hero && choice && choice->GetHeroDef() == &hero->Def())
        choiceShown = true;
}

// Whichever hero moved, the card reads the state of its own, so it does not matter which one of a
// swap the event names.
void ConsoleHeroCard::HeroSlotChanged(ActiveCampaignData&, Hero&)
{
    if (hero)
        SetHighlighted(!hero->Benched());
}

void ConsoleHeroCard::FeatsChanged(std::int32_t heroID)
{
    // The mark depends on the selection as well as on the feats, which is why Arrange comes here
    // too.
    if (hero && hero->Def().ID == heroID)
        featMark->SetVisible(Selected() && UserData::Instance().FeatHandler().HeroHasAssignableFeat(heroID));
}

void ConsoleHeroCard::LootGained(std::int32_t heroID)
{
    if (!hero || hero->Def().ID != heroID)
        return;
    ShowEquipment();
    Arrange(); // the item level
}

void ConsoleHeroCard::LootChanged(LootDef& item)
{
    LootGained(item.HeroID);
}

// Reads the hero without a check, so callers must have one. The boxes stack downwards, itemSize +
// itemGap = 23.5 apart: at 0, 23.5, 47 and so on.
void ConsoleHeroCard::ShowEquipment()
{
    equipment->Init(hero->Loot());
    float y = 0;
    for (const Ref<HeroEquipmentCompactDisplayItem>& box : equipment->EquipmentBoxes()) {
        box->Layout(itemSize, itemSize);
        box->SetPosition({0, y});
        y += itemSize + itemGap;
    }
}

void ConsoleHeroCard::SetPortrait(Hero& of, engine::GraphicDef*)
{
    portrait->SetGraphicByID(of.Def().ConsolePortraitGraphic);
}

void ConsoleHeroCard::PlaceOverlay(engine::Drawable& overlay)
{
    const float room = Narrow - 2 * inset;
    // Fits the longer side into the room and enlarges nothing: with a room of 100, an overlay of
    // 200 by 50 gets scale 0.5, while one of 60 by 40 keeps 1. The last 1 in the list prevents a
    // division by zero for an overlay that has no size.
    overlay.SetScale(std::min(1.f, room / std::max({overlay.BaseWidth(), overlay.BaseHeight(), 1.f})));
    // The centre of the portrait on a selected card, 187 / 2 + 4 = 97.5; otherwise the insets
    // cancel out and it is the middle of the narrow card.
    overlay.SetPosition({(Selected() ? portraitWidth : room) / 2 + inset, Narrow / 2});
}

// --- Appearance

void ConsoleHeroCard::Arrange()
{
    ConsoleCard::Arrange();
    const bool wide = Selected();
    portrait->SetPosition({inset, inset});
    // A selected card shows the portrait 187 wide and 152 high, a narrow one a square of 152.
    portrait->Layout(std::int32_t(wide ? portraitWidth : portraitHeight), std::int32_t(portraitHeight), 1);
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{equipment, levelBar, menuHint, pickUpHint})
        part->SetVisible(wide);
    PlaceCardHints(*menuHint, *pickUpHint);
    const GameRules* const rules = controller->CurrentRules();
    // The order of the tests matters: hero and rules may both be null here, and the text below
    // reads the hero once the label is visible.
    itemLevel->SetVisible(wide && hero && rules && rules->ContainsBlockingRule("by_i_levels"_sym));
    if (itemLevel->Visible())
        engine::ChangeText(*itemLevel,
            game::Text("average_item_level"_sym, "Avg Item Lvl $i_levels", {{"$i_levels", hero->GetAverageILevels()}}));
    upgradeArrow->SetVisible(wide && !upgradesShown.empty());
    upgradeIcon->SetVisible(wide && !upgradesShown.empty());
    portraitHandler->Layout();
    if (hero)
        FeatsChanged(hero->Def().ID);
}

void ConsoleHeroCard::ShowHints(bool isCarried)
{
    ShowCardHint(*menuHint, GamepadButton::Y,
        isCarried ? game::Text("bench"_sym, "Bench") : game::Text("DETAILS_TEXT"_sym, "Details"));
    // Being carried goes before being attacked: a hero in the player's hand can be dropped,
    // whatever has reached his slot.
    ShowCardHint(*pickUpHint, GamepadButton::A,
        isCarried        ? game::Text("drop"_sym, "Drop")
            : isAttacked ? game::Text("hero_attacked"_sym, "Attacked")
                         : game::Text("pick_up"_sym, "Pick Up"));
    PlaceCardHints(*menuHint, *pickUpHint);
}

void ConsoleHeroCard::DragHeroChanged(ActiveCampaignData&, FormationSlot* slot)
{
    // No slot, or a slot with someone else in it, brings back the hints of a hero who is not
    // carried.
    if (hero)
        ShowHints(slot && slot->GetHero() == hero);
}

void ConsoleHeroCard::Update(float elapsed)
{
    if (!hero)
        return;
    ConsoleCard::Update(elapsed);
    if (std::exchange(levelIsOld, false))
        ShowLevel(true); // once for a level and its upgrades: the bar runs to its end only the first time
    levelBar->Update(elapsed);
    // What follows concerns the two hints, which Arrange hides on a card that is not selected.
    // Until then isAttacked may be out of date; the first update after the selection corrects it.
    if (!Selected())
        return;
    menuHint->SetEnabled(Hears(GamepadButton::Y));
    const auto* const screen = dynamic_cast<ConsoleOstvarsGameScreen*>(&controller->GameScreen());
    if (!screen)
        return;
    const bool isCarried = screen->CarriedHero() == hero;
    const bool isHere = controller->GameInstance().HeroHandler().AvailableOrInInstance(*hero);
    // A hero may be without a slot, so that is tested before the slot is asked. One who is in
    // another party does not count as attacked here.
    const bool isHeld = isHere && hero->Slot() && hero->Slot()->HaveAttackingMonstersReached();
    // The texts are made anew when the state flips, not at each update.
    if (std::exchange(isAttacked, isHeld) != isHeld)
        ShowHints(isCarried);
    pickUpHint->SetEnabled(Hears(GamepadButton::A) && (isCarried ? screen->CanPutDown() : screen->CanPickUp(*hero)));
}

// The bar runs to its end before it shows the way to another upgrade.
void ConsoleHeroCard::ShowLevel(bool animate)
{
    levelBar->OverrideText(
        game::Text("hero_list_item_level"_sym, "Lvl $(amount)", {{"$(amount)", hero->Level()}}), "Zhavarr20");
    const std::vector<UpgradeDef*> next = NextUpgrades();
    // A list that differs from the one last shown means that the bar now measures the way to
    // something else, as after an upgrade was gained.
    const bool isNext = std::exchange(upgradesShown, next) != next;
    // The bar counts as full when no upgrade is left or the next one is a specialization. One that
    // was full already has no end to run to, so wasFull keeps it from going round again.
    const bool wasFull = std::exchange(isFull, next.empty() || next.front()->IsSpecialization());
    const bool endsFirst = animate && isNext && !wasFull;
    const auto [gained, needed] = hero->GetProgressToNextUpgrade(controller->GameInstance());
    // If nothing is needed, the part is 1, which also avoids a division by zero.
    const double part = needed > 0 ? double(gained) / needed : 1;
    // With 30 gained of 120 the part is 0.25. After an upgrade was reached the bar gets 1.25
    // instead: it fills to its end, then goes on to a quarter of the new stretch.
    if (part < 1)
        levelBar->UpdateBar(part + (endsFirst ? 1 : 0), animate);
    else
        levelBar->UpdateBar(1, false); // one that grows to its end begins anew there
    // Without a next upgrade the former picture stays set, but the lines below hide it.
    if (!next.empty())
        upgradeIcon->SetGraphicByName(next.front()->IconGraphicName());
    upgradeArrow->SetVisible(Selected() && !next.empty());
    upgradeIcon->SetVisible(Selected() && !next.empty());
}

// --- Levels

std::vector<UpgradeDef*> ConsoleHeroCard::NextUpgrades() const
{
    return hero->GetNextUpgrades(controller->GameInstance());
}

bool ConsoleHeroCard::IsInOtherParty() const
{
    return !controller->GameInstance().HeroHandler().AvailableOrInInstance(*hero);
}

void ConsoleHeroCard::Recall()
{
    if (engine::DialogManager::Instance().ActiveDialogCount() == 0) // a button that is held asks once
        controller->GameInstance().HeroHandler().SwapInHero(*hero, true, Bind<&ConsoleHeroCard::Changed>(this));
}

bool ConsoleHeroCard::WaitsForChoice() const
{
    const std::vector<UpgradeDef*> next = NextUpgrades();
    // An upgrade that is still next although its level is reached waits for the player: with one
    // that requires 50, a hero waits at 50 but not at 49. One who is not recruited, at level 0,
    // does not wait.
    return hero->Level() > 0 && !next.empty() && hero->Level() >= next.front()->RequiredLevel;
}

void ConsoleHeroCard::ShowPrice()
{
    const std::int32_t level = hero->Level(), wanted = WantedLevels();
    const std::vector<UpgradeDef*> next = NextUpgrades();
    const GameRules* const rules = controller->CurrentRules();
    // The cases below are tried in order and the first that fits returns. Those that return early
    // leave this at 0, by which LevelUp knows that there is nothing to buy.
    levelsToBuy = 0;
    // Missing rules count as a restriction, so past this return rules is not null, which the cost
    // below relies on.
    const bool isRestricted = !rules || !controller->GameInstance().HeroHandler().CanPurchaseHero(hero->Def().ID, true);
    upgradeIcon->SetGreyscale(isRestricted);
    if (isRestricted)
        return SetPrice(game::Text("hero_restricted"_sym, "Hero restricted"), {});
    if (IsInOtherParty()) {
        SetPrice(game::Text("recall_from_another_party"_sym, "Recall from Another Party"), 0);
        return levelFlag->SetVisible(false);
    }
    if (WaitsForChoice())
        return SetPrice(game::Text("choose_specialization"_sym, "Choose Specialization"), 0);
    if (controller->GetUserData().TrialsHandler().IsAssaultHero(*hero)) // he fights there, not in this party
        return SetPrice(game::Text("hero_at_trials"_sym, "At the Trials"), {});
    // Also guards next.front() below: a hero above level 0 with no wanted number has a next
    // upgrade once this is passed.
    if (level > 0 && wanted <= 0 && next.empty())
        return SetPrice(game::Text("all_upgrades_unlocked"_sym, "All upgrades unlocked"), {});
    // One level recruits, otherwise the wanted number counts, otherwise the way to the next
    // upgrade: from level 45 to one at 60 that is 15. It is at least 1, because an upgrade whose
    // level is reached was handled as a choice above.
    levelsToBuy = level == 0 ? 1 : wanted > 0 ? wanted : next.front()->RequiredLevel - level;
    const Quad cost = hero->GetLevelCost(controller->GameInstance(), levelsToBuy, *rules);
    // In the second text $dps is replaced by $cost, so that all three reach SetPrice with the same
    // placeholder.
    if (level == 0)
        SetPrice(game::Text("recruit_for_cost"_sym, "Recruit for $cost"), cost, false);
    else if (wanted > 0)
        SetPrice(game::Text("level_amount_for_dps"_sym, "Level $amount for $dps",
                     {{"$amount", base::Concat("+", levelsToBuy)}, {"$dps", "$cost"}}),
            cost);
    else
        SetPrice(game::Text("level_to_upg"_sym, "Level to upg $amount for $cost",
                     {{"$amount", base::Concat("(+", levelsToBuy, ")")}}),
            cost);
}

void ConsoleHeroCard::LevelUp()
{
    if (!hero)
        return;
    if (IsInOtherParty())
        return Recall();
    const std::int32_t level = hero->Level();
    if (WaitsForChoice()) {
        // The range runs from the waiting upgrade's level to the hero's own, both included: with
        // 50 and 53 it spans 53 - 50 + 1 = 4 levels. No level is bought here.
        const std::int32_t from = NextUpgrades().front()->RequiredLevel;
        hero->AddUpgradesInLevelRange(from, level - from + 1, false);
        return;
    }
    ShowPrice(); // the gold and the wanted levels may have changed in this pass
    if (levelsToBuy < 1)
        return;
    hero->BulkLevelUp(controller->GameInstance(), levelsToBuy, true, true, false);
    // The level was read before the purchase, so the notices cover what this purchase brought. A
    // hero just recruited gets none.
    if (level > 0)
        TellUpgrades(level);
}

void ConsoleHeroCard::TellUpgrades(std::int32_t fromLevel)
{
    UIController* const ui = controller->GameScreen().GetUIController();
    // If the purchase raised no level, there is nothing to tell. Specializations are left out
    // below, as the player chooses those himself.
    if (!ui || hero->Level() <= fromLevel)
        return;
    const Rect place = ScreenBounds();
    for (UpgradeDef* const upgrade :
        hero->GetTooltipUpgradesInRange(controller->GameInstance(), fromLevel, hero->Level() - fromLevel))
        if (!upgrade->IsSpecialization())
            ui->ShowUpgradeNotification(*upgrade, noticeWidth, noticeHeight, {}, {place.Center().x, place.y});
}

// A familiar asks once for the choice of a specialization, and opens nothing over a dialog.
void ConsoleHeroCard::FamiliarClick()
{
    // In offline mode an open dialog does not hold familiars back.
    const bool disturbs
        = engine::DialogManager::Instance().ActiveDialogCount() > 0 && !controller->GameInstance().InOfflineMode();
    if (!hero || disturbs || IsInOtherParty() || (choiceShown && WaitsForChoice()))
        return;
    ShowPrice(); // the gold may have changed in this pass
    if (CanPay())
        LevelUp(); // else it would be heard
}

bool ConsoleHeroCard::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    if (!hero || button != GamepadButton::Y || mode != engine::GamepadButtonMode::Down)
        return false;
    GameDialogs::Instance().ShowConsoleModalMenuDialog(controller, ConsoleMenuMode::Valdruns, hero);
    return true;
}

void ConsoleHeroCard::PortraitClicked()
{
    const Vector2 middle = ScreenBounds().Center();
    GameDialogs::Instance().ShowHeroInfoPanelDialog(hero, controller, middle.x, middle.y);
}

}
