/*
 * Sorts the loot of many opened chests into categories and shows it in one scrolling dialog of
 * face-down stacks. GetCategorizedLoot brings loot into the form that Show takes; Show stores the
 * callbacks, fills the panels and then lays the dialog out around their height. FinishSlide starts
 * the turning of the cards and lets gamepad buttons through. Hide runs the closed callback, and
 * FinishHide clears the panels. The stacks come from one pool in the dialog, which StartPrimePools
 * can fill over several frames.
 */
#include "game/dialogs/chests/all_chest_results_dialog.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/dialogs/chests/chest_card_stack.h"
#include "game/dialogs/chests/chest_category_panels.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/shop/purchase_more_chests_dialog.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

using engine::EngineSettings;

namespace
{

constexpr float buttonWidth = 120, buttonHeight = 45;
constexpr std::int32_t padding = 15;

// The order of the tests decides where loot with several traits goes. Gold is tested before buffs
// because the bags of gold are buffs by ID: AddBuffID 18 gives Gold, while 21 gives Buffs. What
// matches nothing ends in Misc.
AllChestResultsCategory CategoryOf(const ChestLootDetails& loot)
{
    using enum AllChestResultsCategory;
    constexpr std::int32_t firstGoldBuff = 17, lastGoldBuff = 20; // bags of gold
    if (loot.AddGoldAmount > 0 || (loot.AddBuffID >= firstGoldBuff && loot.AddBuffID <= lastGoldBuff))
        return Gold;
    if (loot.AddBuffID > 0 || loot.AddActiveBuffID > 0)
        return Buffs;
    if (loot.CardLootAction == "disenchant"_sym)
        return DuplicateEquipment;
    if (loot.CardLootAction == "equip"_sym)
        return NewEquipment;
    return loot.AddFeatID < 1 ? Misc : NewFeats;
}

// As many cells as fit, however small the screen is.
std::int32_t FullWidth()
{
    constexpr std::int32_t cell = std::int32_t(ChestCategoryPanel::CellWidth);
    // On a screen 1280 wide this is (1280 - 45 - 200) / 104 = 9 cells, and the dialog becomes 9 *
    // 104 + 40 + 45 = 1021 wide. Below four cells, or with a negative result, the width stays at
    // 501.
    const std::int32_t cells = (EngineSettings::Instance().ScreenWidth - 3 * padding - 200) / cell;
    return std::max(cells, 4) * cell + std::int32_t(2 * ChestCategoryPanel::XPadding) + 3 * padding;
}

}

// Categories without loot get no entry in the result, so callers must not expect every key.
Dictionary<AllChestResultsCategory, StackedLoot> AllChestResultsDialog::GetCategorizedLoot(const ChestLootList& loots)
{
    Dictionary<AllChestResultsCategory, ChestLootList> byCategory;
    for (const Ref<ChestLootDetails>& loot : loots)
        byCategory[CategoryOf(*loot)].push_back(loot);
    Dictionary<AllChestResultsCategory, StackedLoot> result;
    for (auto& [category, list] : byCategory) {
        // The keys are negated so that the highest rarity comes first and, within a rarity, the
        // highest shininess. The sort is stable, so equal loot keeps the order in which it came.
        // It has to run before the stacks are made from the list.
        std::ranges::stable_sort(list, {}, [](const Ref<ChestLootDetails>& loot) {
            return std::pair(-int(loot->CardRarity), -int(loot->CardShininess));
        });
        result[category] = ChestCategoryPanel::CalculateAllCards(list);
    }
    return result;
}

std::string AllChestResultsDialog::TitleOf(AllChestResultsCategory category)
{
    switch (category) {
    case AllChestResultsCategory::Gold:
        return game::Text("goober_gold_name"_sym, "Gold");
    case AllChestResultsCategory::NewEquipment:
        return game::Text("new_equipment"_sym, "New Equipment!");
    case AllChestResultsCategory::NewFeats:
        return game::Text("new_feats"_sym, "New Feats!");
    case AllChestResultsCategory::Buffs:
        return game::Text("buffs"_sym, "Buffs");
    case AllChestResultsCategory::DuplicateEquipment:
        return game::Text("duplicate_equipment"_sym, "Duplicate Equipment");
    case AllChestResultsCategory::Misc:
        // Misc leaves the switch and shares the return below with values outside the enum. Without
        // a default label, compilers can warn when a new category has no title here.
        break;
    }
    return game::Text("misc"_sym, "Misc");
}

AllChestResultsDialog::AllChestResultsDialog(Drawable* parentClip)
    : Dialog(parentClip),
      background(New<GenericDialogBackground>(
          game::Text("all_loot"_sym, "All Loot"), FullWidth(), EngineSettings::Instance().ScreenHeight - 100, nullptr)),
      panels(New<ChestCategoryPanels>(cardStackPool)),
      window(New<engine::ScrollWindow<std::int32_t>>(28))
{
    background->OnCloseClicked = Bind(this, [this] { Hide(); });
    addChild(background);
    addChild(window);
    window->DisplayItemSource = Bind<&AllChestResultsDialog::GetItem>(this);
    window->DisplayItemReturn = Bind<&AllChestResultsDialog::ReturnItem>(this);
    // The text stays empty until Show knows how many chests can be opened.
    openMoreButton = engine::AddButton(*this, "Button_SimpleBlue", "", {buttonWidth, buttonHeight});
    openMoreButton->MatchTextSize = false;
    openMoreButton->OnClick = Bind<&AllChestResultsDialog::OpenMore>(this);
    closeButton = engine::AddButton(
        *this, "Button_SimpleBlue", game::Text("CLOSE_TEXT"_sym, "Close"), {buttonWidth, buttonHeight});
    closeButton->OnClick = Bind<&AllChestResultsDialog::Close>(this);
    // On a console the context menu offers Close instead. The button object is kept, but Layout
    // returns there before it would place it.
    if (engine::IsConsole()) {
        closeButton->RemoveFromParent();
        SetBottomContextMenu({}, true, "ConsoleDialogBanner", false, "Close");
        openMoreButton->SetConsoleButton(engine::GamepadButton::Y, 0, false, false);
    }
}

// The chest is kept by address for Close, so it must outlive the dialog's use of it. The loot is
// expected to be grouped already, and totalLoots affects nothing but the size of the cards.
void AllChestResultsDialog::Show(OstvarsGameController* of, ChestTypeDef& chest, bool wasPack,
    const Dictionary<AllChestResultsCategory, StackedLoot>& loot, std::int32_t totalLoots, Callback<void()> closed,
    Callback<void(std::int32_t)> reopen, std::int32_t more)
{
    // Much loot is shown small, but so that it can be told apart from a sofa.
    const EngineSettings& screen = EngineSettings::Instance();
    const float largest = screen.ScreenWidth > 1300 ? 1.5f : 1, shrinks = screen.IsConsole ? 0.25f : 0.5f;
    // The scale falls in a straight line up to 200 loots and then stays put. On a 1920 wide screen
    // that is no console, 100 loots give 1.5 * (1 - 0.5 * 0.5) = 1.125, and 200 or more give 0.75.
    // A console stops at 1.125 there.
    const float cardScale = largest * (1 - shrinks * float(std::min(totalLoots, 200)) / 200);
    // Until FinishSlide sets this again, OnGamepadOwnerButton swallows the buttons, so a press
    // cannot act on cards that have not begun to turn.
    flipStarted = false;
    controller = of;
    chestDef = &chest;
    isPack = wasPack;
    closedCallback = std::move(closed);
    reopenCallback = std::move(reopen);
    chestCount = std::max(more, 0);
    openMoreButton->SetVisible(chestCount > 0);
    openMoreButton->SetButtonText(
        game::Text("open_amount_more"_sym, "Open $amount more", {{"$amount", chestCount}}), "Zhavarr14");
    const std::int32_t width = FullWidth();
    // This must come before Layout, which reads the height of the filled panels. The width passed
    // on is that of the single scroll entry: 976 for a dialog of 1021.
    panels->Init(controller, loot, float(width - 3 * padding), cardScale);
    Layout(width, screen.ScreenHeight - (screen.IsConsole ? 100 : 50));
    ShowDialog();
    PrimingDone();
}

void AllChestResultsDialog::Layout(std::int32_t width, std::int32_t height)
{
    DialogWidth = width;
    DialogHeight = height;
    const bool isConsole = engine::IsConsole();
    background->Layout(width, height);
    // The scroll window ends here. Without a console that is where the row of buttons begins,
    // which is 45 high and so leaves 10 below it.
    const std::int32_t bottom = height - (isConsole ? 20 : 55);
    float top = background->BottomOfTitleBar() + 10;
    // Whether the loot overflows is judged from the higher start, before top may move down. The
    // result also decides on the extra 25 at the end of the entry.
    const bool scrolls = top + panels->FullHeight() > float(bottom);
    if (scrolls && !isConsole)
        top = background->CloseButtonBottom() + 2; // the scroll bar stands below the close button
    // Show can run again on the same dialog, so the former entry is dropped before the new one,
    // with its new height, is added.
    window->Clear();
    window->SetPosition({float(padding), top});
    window->Layout(width - 2 * padding, bottom - std::int32_t(top));
    window->AddItem(0, width - 3 * padding, std::int32_t(panels->FullHeight()) + (scrolls ? 25 : 0));
    window->Refresh();
    if (isConsole) {
        LayoutBottomContextMenu();
        openMoreButton->SetPosition({float(width) - 25 - buttonWidth, 20});
        return;
    }
    engine::Row(5, {openMoreButton, closeButton}).PlaceInMiddleOf({0, float(height) - 55, float(width), buttonHeight});
}

Ref<engine::Drawable> AllChestResultsDialog::GetItem() const
{
    return Ref<Drawable>(panels);
}

void AllChestResultsDialog::FinishSlide()
{
    // Back to the top first: the delay of each flip depends on where its stack stands on the
    // screen.
    window->SetScrollPercent(0, true);
    flipStarted = true;
    panels->FlipCards();
    Dialog::FinishSlide();
}

void AllChestResultsDialog::Hide(bool instant)
{
    // Several paths lead here, and a second call while the dialog is hiding or inactive must not
    // run the closing again.
    if (!active || hiding)
        return;
    Dialog::Hide(instant);
    closedCallback.CallOnce();
}

void AllChestResultsDialog::FinishHide()
{
    // The stacks are given up here and not in Hide, so they remain in place until the hiding has
    // finished.
    panels->Clear();
    Dialog::FinishHide();
}

void AllChestResultsDialog::Close()
{
    // Hide comes first, so the closed callback has run before the offer opens. The offer is made
    // for packs alone, and then only if ShouldShow agrees.
    Hide();
    if (isPack && PurchaseMoreChestsDialog::ShouldShow(*chestDef))
        GameDialogs::Instance().ShowPurchaseMoreChestsDialog(*chestDef);
}

void AllChestResultsDialog::OpenMore()
{
    // Hide runs closedCallback before it returns, so the owner hears of the closing before
    // reopenCallback asks for chestCount more.
    Hide();
    if (engine::IsConsole())
        GameDialogs::Instance().ShowOpenChestDialog(controller);
    reopenCallback(chestCount);
}

// --- Stacks made ahead

void AllChestResultsDialog::StartPrimePools(std::int32_t amount)
{
    // Ends a run that may still be going, so that its stacks return to the pool and the frame
    // callback is not added twice.
    PrimingDone();
    priming.amount = amount;
    // Spreads the work over six seconds, but makes no more than 90 a second: 60 stacks come at 10
    // a second, while 900 take ten seconds.
    priming.perSecond = std::min(90.f, float(amount) / 6);
    priming.due = 0;
    engine::EnterFrameManager::Instance().Add(
        &priming, Bind<&AllChestResultsDialog::PrimePools>(this), engine::FrameTime::Real);
}

void AllChestResultsDialog::PrimePools(float elapsed)
{
    priming.due += priming.perSecond * elapsed;
    // The fraction left in due carries over to the next frame. At 10 a second and 0.016 seconds a
    // frame, due grows by 0.16, so the first stack comes in the seventh frame. The stacks are held
    // in made meanwhile, since one returned at once could be handed out again instead of a new one
    // being made.
    for (; priming.due >= 1 && std::int32_t(priming.made.size()) < priming.amount; --priming.due)
        priming.made.push_back(cardStackPool.GetNextObject());
    if (std::int32_t(priming.made.size()) >= priming.amount)
        PrimingDone();
}

void AllChestResultsDialog::PrimingDone()
{
    // Also reached when no priming was started, as from Show; then made is empty and nothing is
    // returned or logged.
    engine::EnterFrameManager::Instance().Remove(&priming);
    if (priming.made.empty())
        return;
    base::Log::Info(base::Concat("PrimingDone: returned ", priming.made.size(), " ChestCardStacks"));
    // The exchange empties made before the first stack goes back, so a later call cannot return
    // the same stacks twice.
    for (const Ref<ChestCardStack>& stack : std::exchange(priming.made, {}))
        cardStackPool.ReturnObject(stack);
}

// --- Gamepad

engine::GamepadElements AllChestResultsDialog::GetAllGamepadElements() const
{
    return panels->GetAllGamepadElements();
}

engine::IGamepadElement* AllChestResultsDialog::GetDefaultGamepadElement() const
{
    const engine::GamepadElements all = GetAllGamepadElements();
    return all.empty() ? nullptr : all.front();
}

bool AllChestResultsDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The button for opening more gets the press before the base dialog does. It is skipped while
    // hidden, so that Y cannot reopen with a count of zero.
    if (!flipStarted || (openMoreButton->Visible() && openMoreButton->OnGamepadButton(button, mode)))
        return true;
    return Dialog::OnGamepadOwnerButton(button, mode);
}

bool AllChestResultsDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 vector)
{
    // Other sticks and modes are taken too, by the return below, but have no effect.
    if (axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse)
        engine::GamepadManager::Instance().Moved(vector, false);
    return true;
}

}
