/*
 * Turns a clip's name and parameters into the drawable it stands for right now, with a part of it
 * where the whole would be wrong. FindTutorialClip looks up a finder by name, runs it on the HUD,
 * the battlefield or the open dialogs, then drops results that are off the display tree or
 * scrolled out of the hero panel. Finders keep no state: an empty clip means "not at present", and
 * a later call may succeed. Many of them choose between the console's cards and menu and the
 * buttons of the other layout.
 */
#include "game/tutorial/tutorial_clips.h"

#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/formation/formation_slot_arrow_generator.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_card.h"
#include "game/console/console_card_display.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_spell_card.h"
#include "game/console/console_ultimate_display.h"
#include "game/console/console_ultimate_item.h"
#include "game/console/menu/console_menu_display.h"
#include "game/console/menu/console_menu_item.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/confirm_purchase_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/features/tutorial_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_dialog_swap_seat_item2.h"
#include "game/dialogs/hero/hero_info_box.h"
#include "game/dialogs/hero/hero_info_dialog_panel.h"
#include "game/dialogs/hero/hero_info_upgrade_details.h"
#include "game/dialogs/open_chest/chest_info.h"
#include "game/dialogs/shop/shop3_dialog.h"
#include "game/dialogs/shop3/chest_item_purchase_display.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/click_damage_box.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/bottombar/swap_hero_icon.h"
#include "game/hud/bottombar/ultimates_bar.h"
#include "game/hud/bottombar/ultimates_bar_item.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/hud/topbar/dps_display.h"
#include "game/hud/topbar/dps_menu_box.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/quest_objective_display.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_manager.h"
#include "game/visuals/drops/goober_payload.h"

namespace game
{

namespace
{

using Finder = TutorialClip (*)(UIController& hud, const NameAndParams& clip);

bool IsConsole()
{
    return engine::EngineSettings::Instance().IsConsole;
}

template <class T>
T* FindIdleDialog()
{
    // A dialog in transition counts as missing, so clips inside it are found only once it has
    // settled.
    T* const dialog = engine::DialogManager::Instance().GetActiveDialog<T>();
    return dialog && !dialog->IsTransitioning() ? dialog : nullptr;
}

// The first one that is shown in it.
template <class T>
T* FindIn(engine::Drawable* node)
{
    // Depth first, in child order, beginning with the node itself. A hidden node rules out
    // everything below it. Null is allowed, so callers can pass on a dialog that may not be open.
    if (!node || !node->Visible())
        return nullptr;
    if (T* const found = dynamic_cast<T*>(node))
        return found;
    for (std::int32_t i = 0; i < node->NumChildren(); ++i)
        if (T* const found = FindIn<T>(node->getChildAt(i)))
            return found;
    return nullptr;
}

HeroInfoDialogPanel* FindHeroSheet()
{
    // Null until the show animation is done, which keeps the clips inside the sheet from being
    // found while it still moves.
    auto* const sheet = engine::DialogManager::Instance().GetActiveDialog<HeroInfoDialogPanel>();
    return sheet && sheet->ShowAnimationDone() ? sheet : nullptr;
}

// The face in what the other cards leave free of it, so that the arrow points at it. Nothing while the row above is in
// use: the arrow would cover the names there.
TutorialClip Card(UIController& hud, ConsoleCard* card)
{
    // A null card is fine here, so callers can pass on the result of a failed lookup or cast.
    if (!card || !hud.GetBottomBar().CardPanel()->CardDisplay().InUse())
        return {};
    // A selected card keeps its whole open part. Otherwise a square of 0.6 of the width is taken,
    // a little below the middle: for a part 100 wide the side is 60, from 30 left to 30 right of
    // the middle and from 15 above to 45 below it.
    Rect part = card->OpenPart();
    if (!card->Selected()) {
        const Vector2 middle = part.Center();
        const float side = part.width * 0.6f;
        part = {middle.x - side / 2, middle.y - side / 4, side, side};
    }
    return {card, part};
}

TutorialClip CardOf(UIController& hud, const Hero* hero)
{
    // No hero becomes no card, and so an empty clip.
    return Card(hud, hero ? hud.GetBottomBar().CardPanel()->CardDisplay().CardOf(*hero) : nullptr);
}

TutorialClip CardOf(UIController& hud, const NameAndParams& clip)
{
    // The first parameter is the hero's ID. A missing one reads as 0.
    return CardOf(hud, hud.GameController()->GetUserData().HeroHandler().GetHeroByID(clip.Int(0)));
}

// The control that buys levels and upgrades: the hero's card on consoles, otherwise that button.
template <auto Button>
TutorialClip BuyFor(UIController& hud, const NameAndParams& clip)
{
    // Button is the HeroPanel getter to call, fixed when the template is instantiated, so one
    // function serves both table entries and still fits the plain function pointer of Finder.
    return IsConsole() ? CardOf(hud, clip) : TutorialClip{(hud.GetBottomBar().GetHeroPanel().*Button)(clip.Int(0))};
}

// With the bar and the button below it.
TutorialClip Portrait(engine::UniformScaledGraphic* portrait, float beside)
{
    if (!portrait)
        return {};
    // For a portrait of 80 by 80 with 10 beside it, the part starts at (-10, -10) and is 100 by
    // 140: it ends 50 below the portrait, where the bar and the button are.
    const Vector2 size = portrait->Size();
    return {portrait, Rect{-beside, -10, size.x + 2 * beside, size.y + 60}};
}

TutorialClip SwappableSeat(UIController& hud, const NameAndParams&)
{
    const UserInstanceHeroHandler& heroes = hud.GameController()->GameInstance().HeroHandler();
    // Empty if no seat can be swapped. Otherwise it is the card of the hero sitting there on
    // consoles, and elsewhere the seat's portrait, widened by 10 on both sides.
    const auto seat = heroes.GetFirstSwappableSeat();
    if (seat && IsConsole())
        return CardOf(hud, heroes.GetHeroInSeat(*seat));
    return seat ? Portrait(hud.GetBottomBar().GetHeroPanel().GetSeatPortrait(*seat), 10) : TutorialClip();
}

template <ConsoleMenuType type>
TutorialClip MenuItem(UIController& hud)
{
    // The menu may lack an entry of this type; that gives an empty clip. The item's current
    // rectangle is passed as the part, in place of its full bounds.
    ConsoleMenuItem* const item = hud.GetBottomBar().ConsoleMenu()->GetMenuItem(type);
    return item ? TutorialClip{item, item->GetCurrRect()} : TutorialClip();
}

TutorialClip Ultimate(UIController& hud, const NameAndParams& clip)
{
    // Both layouts look the item up by hero ID. On consoles it also needs its current rectangle as
    // the part, so a null item has to be caught before that is read.
    if (!IsConsole())
        return {hud.GetUltimatesBar().GetHeroUltimate(clip.Int(0))};
    ConsoleUltimateItem* const item
        = hud.GetBottomBar().CardPanel()->TopPanel().UltimateDisplay().GetHeroUltimate(clip.Int(0));
    return item ? TutorialClip{item, item->GetCurrRect()} : TutorialClip();
}

TutorialClip ClickLevelUpButton(UIController& hud, const NameAndParams&)
{
    if (!IsConsole())
        return {&hud.GetBottomBar().GetHeroPanel().GetClickDamageBox().LevelUpButton()};
    // The cast fails unless the selected card is the spell card, so on consoles the clip exists
    // only while that card is selected.
    return Card(hud, dynamic_cast<ConsoleSpellCard*>(&hud.GetBottomBar().CardPanel()->CardDisplay().SelectedCard()));
}

TutorialClip Drop(UIController& hud, PayloadType type)
{
    Goober* const drop = hud.GameController()->GetGooberManager().GetActiveGooberOfType(type);
    // A drop still in the air isn't given, so the arrow doesn't chase it.
    return {drop && drop->OnGround() ? drop : nullptr};
}

TutorialClip FormationSlotClip(UIController& hud, const NameAndParams& clip)
{
    const std::vector<FormationSlot*>& slots = hud.GameController()->GetFormation().Slots();
    // A negative number turns into a huge index and fails the range check below. A missing
    // parameter reads as 0 and means the first slot.
    const auto index = std::size_t(clip.Int(0));
    return index < slots.size() ? TutorialClip{&slots[index]->HeroGraphic(), Rect{0, 0, 64, 64}} : TutorialClip();
}

TutorialClip FieldedHero(UIController& hud, const NameAndParams& clip)
{
    const FormationSlot* const slot = hud.GameController()->GetFormation().GetSlotByHeroID(clip.Int(0));
    // The part is measured from the feet, with y pointing down: it runs from 97 to 33 above them,
    // 64 wide.
    constexpr float faceHeight = 97; // above the feet
    return slot ? TutorialClip{&slot->HeroGraphic(), Rect{0, -faceHeight, 64, 64}} : TutorialClip();
}

// Only while arrows show whom the hero helps.
TutorialClip HeroArrows(UIController& hud, const NameAndParams& clip)
{
    const Formation& formation = hud.GameController()->GetFormation();
    const FormationSlot* const slot = formation.GetSlotByHeroID(clip.Int(0));
    // Either this hero is being dragged or its own arrows are on display. Arrows of another hero
    // don't count, as both tests compare with this slot.
    const bool shown
        = slot && (formation.DraggingSlot() == slot || formation.ShownArrows() == &slot->FormationAbilityArrows());
    return shown ? FieldedHero(hud, clip) : TutorialClip();
}

// Boxes of heroes beyond the panel's edge aren't drawn, but some are still there.
bool IsScrolledAway(UIController& hud, const engine::Drawable& node)
{
    if (IsConsole())
        return false;
    // Concerns only nodes inside the panel's row of boxes; others pass at once. The node's centre
    // decides: one cut off at the edge counts as visible while its centre is within the mask.
    const HeroPanel& panel = hud.GetBottomBar().GetHeroPanel();
    return IsIn(&node, panel.Boxes()) && !panel.PanelMask().ScreenBounds().Contains(node.ScreenBounds().Center());
}

DPSBoxMenu& Menu(UIController& hud)
{
    return hud.GetTopBar().DPSMenuDisplay().GetDPSBoxMenu();
}

const Dictionary<Symbol, Finder>& Finders()
{
    // Built once, at the first call. The lambdas capture nothing, as they must to become function
    // pointers, so whatever a finder needs has to come from its two arguments or from a global
    // instance. A new clip needs only an entry here.
    static const Dictionary<Symbol, Finder> finders{
        // The bottom bar
        {"hero_portrait"_sym,
            [](UIController& hud, const NameAndParams& clip) {
                // The portrait gets no margin at its sides here, unlike a swappable seat.
                return IsConsole() ? CardOf(hud, clip)
                                   : Portrait(hud.GetBottomBar().GetHeroPanel().GetHeroPortrait(clip.Int(0)), 0);
            }},
        {"more_heroes_arrow"_sym, // only if it leads to any
            [](UIController& hud, const NameAndParams&) {
                // A disabled arrow gives an empty clip, and consoles have none.
                engine::DrawableButton* const arrow
                    = IsConsole() ? nullptr : &hud.GetBottomBar().GetHeroPanel().RightArrow();
                return TutorialClip{arrow && arrow->Enabled() ? arrow : nullptr};
            }},
        {"first_swappable_seat"_sym, SwappableSeat},
        {"first_swap_button"_sym,
            [](UIController& hud, const NameAndParams& clip) {
                const auto seat = hud.GameController()->GameInstance().HeroHandler().GetFirstSwappableSeat();
                // SwappableSeat also covers the case without a seat, as it looks again and returns
                // an empty clip.
                if (!seat || IsConsole()) // the cards have no such button
                    return SwappableSeat(hud, clip);
                // Empty if the seat's box shows no swap icon at the moment.
                return TutorialClip{FindIn<SwapHeroIcon>(hud.GetBottomBar().GetHeroPanel().GetSeatBox(*seat))};
            }},
        {"level_up_button"_sym, BuyFor<&HeroPanel::GetLevelUpButton>},
        {"upgrade_button"_sym, BuyFor<&HeroPanel::GetUpgradeButton>},
        {"click_level_up_button"_sym, ClickLevelUpButton},
        {"hero_upgrade_progress"_sym,
            [](UIController& hud, const NameAndParams&) {
                // The selected card's bar, whichever card that is. Outside consoles this clip is
                // always empty.
                return TutorialClip{
                    IsConsole() ? hud.GetBottomBar().CardPanel()->CardDisplay().SelectedCard().ProgressBar() : nullptr};
            }},
        {"ultimate"_sym, Ultimate},
        {"ready_ultimate"_sym,
            [](UIController& hud, const NameAndParams& clip) {
                // Three things have to hold: the hero is known, it has an ultimate attack, and
                // that attack is ready. The search for the control is then the same as for
                // "ultimate".
                const Hero* const hero = hud.GameController()->GetUserData().HeroHandler().GetHeroByID(clip.Int(0));
                const AttackDef* const attack = hero ? hero->UltimateAttack() : nullptr;
                return attack && attack->Ready() ? Ultimate(hud, clip) : TutorialClip();
            }},
        {"inventory_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                // The two layouts have different nodes: an entry in the console's menu, or a
                // button of its own elsewhere.
                return IsConsole() ? MenuItem<ConsoleMenuType::Inventory>(hud)
                                   : TutorialClip{&hud.GetInventoryButton().InvButton()};
            }},
        {"familiar_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                return IsConsole() ? MenuItem<ConsoleMenuType::Familiars>(hud)
                                   : TutorialClip{&hud.GetInventoryButton().FamiliarButton()};
            }},
        {"season_button"_sym, // missing for the days between two seasons
            [](UIController& hud, const NameAndParams&) {
                return IsConsole() ? MenuItem<ConsoleMenuType::Seasons>(hud)
                                   : TutorialClip{&hud.GetInventoryButton().SeasonsButton()};
            }},

        // The top bar
        {"chest_open_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                // On consoles this is the same menu entry as for "inventory_button", since the
                // chests have no button of their own there.
                return IsConsole() ? MenuItem<ConsoleMenuType::Inventory>(hud)
                                   : TutorialClip{&Menu(hud).ChestOpenButton()};
            }},
        {"store_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                return IsConsole() ? MenuItem<ConsoleMenuType::Shop>(hud) : TutorialClip{&Menu(hud).ShopButton()};
            }},
        {"blessings_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                // Empty on consoles, so a step that has to work there can't rely on it.
                return TutorialClip{IsConsole() ? nullptr : &Menu(hud).BlessingsButton()};
            }},
        {"quest_display"_sym,
            [](UIController& hud, const NameAndParams&) {
                // From the top bar this clip, the area arrow, auto progress and the two damage
                // texts are the same in both layouts.
                return TutorialClip{&hud.GetTopBar().GetObjectiveProgressBox().QuestDisplay().QuestIcon()};
            }},
        {"next_area_arrow"_sym,
            [](UIController& hud, const NameAndParams&) { return TutorialClip{&hud.GetTopBar().NextAreaArrow()}; }},
        {"auto_progress_button"_sym,
            [](UIController& hud, const NameAndParams&) {
                return TutorialClip{&hud.GetTopBar().GetObjectiveProgressBox().GetAreaLevelBar().AutoProgressButton()};
            }},
        {"dps_display"_sym,
            [](UIController& hud, const NameAndParams&) {
                return TutorialClip{hud.GetTopBar().DPSMenuDisplay().DPSDisplay().GetDPSText()};
            }},
        {"clk_damage_display"_sym,
            [](UIController& hud, const NameAndParams&) {
                return TutorialClip{hud.GetTopBar().DPSMenuDisplay().DPSDisplay().GetClickDamageText()};
            }},

        // The battlefield
        {"coin"_sym, [](UIController& hud, const NameAndParams&) { return Drop(hud, PayloadType::Gold); }},
        {"event_token"_sym, [](UIController& hud, const NameAndParams&) { return Drop(hud, PayloadType::Event); }},
        {"distraction"_sym,
            [](UIController& hud, const NameAndParams&) {
                // If several are on the screen, the first in the list is taken. That can change
                // between calls, once the first one is gone.
                const std::vector<Distraction*> seen
                    = hud.GameController()->GetArea().GetDistractionController().OnScreen();
                return TutorialClip{seen.empty() ? nullptr : &seen.front()->Graphic()};
            }},
        {"formation_slot"_sym, FormationSlotClip},
        {"fielded_hero"_sym, FieldedHero},
        {"hero_arrows"_sym, HeroArrows},
        {"ground"_sym,
            [](UIController& hud, const NameAndParams&) {
                // The click region of the current area, fetched anew in each call.
                return TutorialClip{&hud.GameController()->GetArea().AreaClickRegion()};
            }},

        // Dialogs
        {"tutorial_close_button"_sym,
            [](UIController&, const NameAndParams&) {
                // Searched on the tutorial's own layer, not among the active dialogs. Without the
                // test of the button, the clip would exist while the speech can't be closed yet.
                auto* const speech = FindIn<TutorialDialog>(engine::DialogManager::Instance().TutorialLayer());
                return TutorialClip{speech && speech->CloseButtonShown() ? &speech->CloseButton() : nullptr};
            }},
        {"hero_info"_sym,
            [](UIController&, const NameAndParams& clip) {
                // The console's menu has to be in the right mode. The hero's ID in the parameters
                // isn't looked at here.
                if (IsConsole()) {
                    auto* const menu = FindIdleDialog<ConsoleModalMenuDialog>();
                    return TutorialClip{menu && menu->CurrentMode() == ConsoleMenuMode::Valdruns ? menu : nullptr};
                }
                HeroInfoDialogPanel* const sheet = FindHeroSheet();
                const Hero* const hero = sheet ? sheet->GetHero() : nullptr;
                // "hero_info" alone accepts the sheet of any hero, "hero_info,5" only that of hero
                // 5. A sheet without a hero fits only the first form.
                const bool fits = clip.Params.empty() || (hero && hero->Def().ID == clip.Int(0));
                return TutorialClip{fits ? sheet : nullptr};
            }},
        {"swap_button"_sym,
            [](UIController&, const NameAndParams&) {
                HeroInfoDialogPanel* const sheet = FindHeroSheet();
                // The button of the info box that is current in the sheet, so the result can
                // change as the sheet shows another one.
                return TutorialClip{sheet ? &sheet->CurrentInfoBox().SwapButton() : nullptr};
            }},
        {"first_seat_ostvar_button"_sym,
            [](UIController&, const NameAndParams&) {
                // The first such item in child order. FindIn copes with a missing sheet, so no
                // test is needed before it.
                auto* const card = FindIn<HeroDialogSwapSeatItem2>(FindHeroSheet());
                return TutorialClip{card ? &card->SwapButton() : nullptr};
            }},
        {"hero_info_upgrade_confirm"_sym,
            [](UIController&, const NameAndParams& clip) {
                auto* const details = FindIn<HeroInfoUpgradeDetails>(FindHeroSheet());
                const UpgradeDef* const upgrade = details ? details->GetUpgradeDef() : nullptr;
                // "hero_info_upgrade_confirm,12" needs the details of upgrade 12 to be open and
                // its button to be enabled. Details of another upgrade give an empty clip, as does
                // a button that can't be used. The order matters: details is known to exist once
                // upgrade is set.
                const bool fits = upgrade && upgrade->ID == clip.Int(0) && details->BuyButton().Enabled();
                return TutorialClip{fits ? &details->BuyButton() : nullptr};
            }},
        {"silver_chest"_sym,
            [](UIController&, const NameAndParams&) {
                // The first ChestInfo shown in the dialog, taken as a whole.
                return TutorialClip{FindIn<ChestInfo>(FindIdleDialog<OpenChestDialog>())};
            }},
        {"shop_3_buy_chest_button"_sym,
            [](UIController&, const NameAndParams&) {
                // The first row shown, so the order of the rows in the shop decides which chest
                // the arrow points at.
                auto* const row = FindIn<ChestOptionRow>(FindIdleDialog<Shop3Dialog>());
                return TutorialClip{row ? &row->PurchaseButton() : nullptr};
            }},
        {"shop_3_confirm_chest_button"_sym,
            [](UIController&, const NameAndParams&) {
                // Follows the step in the shop: it is empty until the confirmation is open and has
                // settled.
                auto* const dialog = FindIdleDialog<ConfirmPurchaseDialog>();
                return TutorialClip{dialog ? &dialog->ConfirmButton() : nullptr};
            }},
        {"confirm_reset_button"_sym,
            [](UIController&, const NameAndParams&) {
                // Empty again as soon as the warning is closing, since a dialog in transition
                // isn't returned.
                auto* const dialog = FindIdleDialog<SoftResetWarningDialog>();
                return TutorialClip{dialog ? &dialog->OKButton() : nullptr};
            }},
    };
    return finders;
}

}

bool IsIn(const engine::Drawable* node, const engine::Drawable& parent)
{
    // Walks up the parents until it meets the given one or runs out. A node counts as being in
    // itself, and null is in nothing.
    while (node && node != &parent)
        node = node->Parent();
    return node;
}

TutorialClip FindTutorialClip(UIController& hud, const NameAndParams& clip)
{
    // An unknown name isn't an error: it gives an empty clip, just like a control that is absent
    // at present.
    const Finder* const find = Finders().Find(clip.Name);
    const TutorialClip found = find ? (*find)(hud, clip) : TutorialClip();
    // The test against the root comes first because it is false for a null node, and the next one
    // dereferences it. It also drops nodes that exist but hang in no visible tree, such as a
    // button whose panel has been taken off the screen.
    return IsIn(found.Node, *engine::Drawable::Root()) && !IsScrolledAway(hud, *found.Node) ? found : TutorialClip();
}

}
