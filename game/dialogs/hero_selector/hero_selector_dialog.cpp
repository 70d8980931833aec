/*
 * Lets the player pick a hero from a filtered and sorted list, and runs the use of a potion on
 * what that hero wears. The general Show takes the heroes and a callback, sizes the dialog and
 * fills the list; the one for a potion gathers the heroes it can work on and passes UseOn as that
 * callback. UseOn opens the upgrade dialog on top, which sends the request to the server, and
 * Answered brings the result back. When that dialog closes, UpgradeClosed drops the heroes who are
 * done and either goes on with the rest or hides. The potion's steps share buff, uses, chosen and
 * upgradeDialog, the last of which is null while no upgrade dialog is open.
 */
#include "game/dialogs/hero_selector/hero_selector_dialog.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_box.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/card_upgrade/multi_card_upgrade_dialog.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

using base::Replace;
using engine::GamepadButton;

namespace
{

constexpr float margin = 20, gap = 8, itemGap = 6, filterHeight = 64;
constexpr std::int32_t slots = 6, mostColumns = 8, mostRows = 4;
constexpr std::int32_t leastWidth = 840; // for the filters

// The type is also the key under which the scroll position is remembered, so each of these kinds
// has its own.
HeroSelectType TypeOf(const BuffDef& buff)
{
    switch (buff.BuffType()) {
    case NonStandardBuffType::LegendaryPotion:
        return HeroSelectType::LegendaryPotion;
    case NonStandardBuffType::Blacksmith:
        return HeroSelectType::Blacksmith;
    case NonStandardBuffType::PotionOfPolish:
        return HeroSelectType::PotionOfPolish;
    case NonStandardBuffType::GoldenPotionOfPolish:
        return HeroSelectType::GoldenPotionOfPolish;
    case NonStandardBuffType::Pigment:
        return HeroSelectType::Pigment;
    default:
        return HeroSelectType::Unknown;
    }
}

std::uint32_t PigmentBit(const BuffDef& buff)
{
    // The effect amount counts from 1: amount 1 gives bit 0, so 1, and amount 3 gives 1 << 2 = 4.
    // The mask keeps the shift within 0 to 31, as a wider one would be undefined. Other potions
    // give 0, which stands for no pigment.
    return buff.IsPigment() ? 1u << ((std::int32_t(double(buff.BaseEffectAmount())) - 1) & 31) : 0;
}

bool CanChange(const BuffDef& buff, const LootDef& item)
{
    // Only the last two checks ask for this, so polish works on items of lower rarity too.
    const bool isFine = item.RarityValue() >= Rarity::Epic;
    if (buff.IsBlacksmithingContract())
        return true;
    if (buff.IsPolishPotion())
        return item.Gild == Shininess::Bronze;
    if (buff.IsGoldenPolishPotion())
        return item.Gild != Shininess::Gold && item.AllowGE;
    // An item that is legendary already can still rise: with an effect amount of 3, one of level 2
    // qualifies and one of level 3 doesn't.
    if (buff.IsLegendaryPotion())
        return isFine && (!item.Legendary || item.Legendary->Level < buff.BaseEffectAmount());
    // What is none of the kinds above is treated as a pigment, here and in the text functions
    // below. A new kind of potion needs its own check before this line.
    return isFine && !item.HasPigmentsApplied(PigmentBit(buff));
}

std::string NobodyText(const BuffDef& buff)
{
    if (buff.IsBlacksmithingContract())
        return game::Text("no_valdruns_with_full_loot_slots"_sym,
            "You have no Valdruns with full loot slots, so you can't use this item!");
    if (buff.IsPolishPotion())
        return game::Text("no_valdruns_for_shiny"_sym, "Nobody wears an item that could become shiny.");
    if (buff.IsGoldenPolishPotion())
        return game::Text("no_valdruns_for_golden"_sym, "Nobody wears an item that could become golden.");
    if (buff.IsLegendaryPotion())
        return game::Text("no_valdrun_for_legendary"_sym, "Nobody wears an epic item that could become legendary.");
    return game::Text("no_legendary_for_pigment"_sym, "Nobody wears an item that takes this dye.");
}

// The selector's text about the potion.
std::string ChoiceText(const BuffDef& buff)
{
    if (buff.IsBlacksmithingContract()) {
        // The amount is cut to a whole number, and exactly 1 gets a text of its own without a
        // number in it.
        const auto levels = std::int64_t(double(buff.BaseEffectAmount()));
        return levels == 1
            ? game::Text("item_will_gain_additional_level"_sym,
                  "Select a Valdrun with full loot slots. A random one of their items will gain an additional Level.")
            : game::Text("item_will_gain_additional_levels"_sym,
                  "Select a Valdrun with full loot slots. A random set of their items will gain an additional "
                  "$numLevels Levels in total.",
                  {{"$numLevels", levels}});
    }
    if (buff.IsPolishPotion())
        return game::Text("item_shiny_select_description"_sym, "Choose an item to make it shiny.");
    if (buff.IsGoldenPolishPotion())
        return game::Text("item_golden_select_description"_sym, "Choose an item to make it golden.");
    if (buff.IsLegendaryPotion())
        return game::Text("item_legendary_select_description"_sym, "Choose an epic item to make it legendary.");
    // The tag names the heroes who can take the dye. MayUseOn reads the same property, so text and
    // choice agree.
    const std::string tag = SafeRead::GetString(buff.Properties, "tag"_sym);
    return game::Text("pigment_select_valdrun_description"_sym, "Choose an item to dye.",
        {{"$pigment_name", buff.Name}, {"$tag", game::Text(Symbol("tag_" + tag), "Missing")},
            {"$pigment_effect_desc", buff.PigmentEffectDescOverride()}});
}

// The upgrade dialog's text about the potion.
std::string UpgradeText(const BuffDef& buff)
{
    // $heroName stays in the text here and is replaced in UseOn, where the hero is known.
    if (buff.IsBlacksmithingContract())
        return game::Text(
            "use_amount_buff_to_gain_levels"_sym, "Use $amount $buffName to gain levels on random loot for $heroName");
    if (buff.IsPolishPotion())
        return game::Text("item_shiny_use_description"_sym, "Choose what becomes shiny");
    if (buff.IsGoldenPolishPotion())
        return game::Text("item_golden_use_description"_sym, "Choose what becomes golden");
    if (buff.IsLegendaryPotion())
        return game::Text("item_legendary_use_description"_sym, "Choose what becomes legendary",
            {{"$level", std::int64_t(double(buff.BaseEffectAmount()))}});
    return game::Text("item_pigment_use_description"_sym, "Choose what gets the pigment",
        {{"$pigment_effect_desc", buff.PigmentEffectDescOverride()}});
}

}

HeroSelectorDialog::HeroSelectorDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("choose_a_valdrun"_sym, "Choose a Valdrun"), 600, 400, Bind<&HeroSelectorDialog::Close>(this))),
      filters(New<engine::FilterBox>(TitledSortFilters::CommonHeroFilters(), TitledSortFilters::CommonHeroSorts(),
          Bind<&HeroSelectorDialog::Refill>(this), Bind<&HeroSelectorDialog::Refill>(this))),
      list(New<engine::ScrollWindow<Hero*, Item>>(4))
{
    addChild(frame);
    text = engine::AddLabel(*this, "", "Verdana14", {.align = "center"});
    addChild(list);
    addChild(filters);
    list->LendFromPool(
        Bind<&HeroSelectorDialog::FillItem>(this), [](Item& item) { item.OnGamepadSelectionChanged(false); });
    if (engine::IsConsole())
        SetBottomContextMenu(std::array{engine::ConsoleButtonData(
                                 GamepadButton::RightBump, "$ " + game::Text("filters"_sym, "Filters"))},
            true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

void HeroSelectorDialog::Show(HeroSelectType selectType, std::string_view description, std::vector<Hero*> offered,
    Callback<void(Hero*)> selected, HeroSelectorDisplayType mode, bool showLoot, bool showSpecializations,
    std::uint32_t pigmentBits)
{
    type = selectType;
    // The dialog may be shown again with the filters still in use from the last time.
    filters->Leave();
    heroes = std::move(offered);
    onSelected = std::move(selected);
    wasAnswered = false;
    chosen = nullptr;
    // The seat isn't given here, because it depends on the sort and is set in Refill. The rest
    // must be in place before SizeFor is asked.
    shown = {.mode = mode, .loot = showLoot, .specializations = showSpecializations, .pigments = pigmentBits};
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const Vector2 item = HeroSelectorItem::SizeFor(shown) + Vector2{itemGap, itemGap};
    // At least 1, even without heroes, since std::clamp needs an upper bound that isn't below the
    // lower one.
    const auto count = std::max(std::int32_t(heroes.size()), 1);
    // As many as fit on the screen, but no more than there are heroes. With a screen of 1280 by
    // 720, items of 150 by 120 with their gaps and 10 heroes, (1280 - 160) / 150 gives 7 columns.
    // There is room for 4 rows, but (10 + 7 - 1) / 7 = 2 are enough.
    const auto columns
        = std::clamp(std::int32_t(float(screen.ScreenWidth - 160) / item.x), 1, std::min(mostColumns, count));
    const auto rows = std::clamp(std::int32_t(float(screen.ScreenHeight - 240) / item.y), 1,
        std::min(mostRows, (count + columns - 1) / columns));
    // Must come before Layout, which measures this text to place what is below it.
    engine::ChangeText(*text, description);
    Layout(columns, rows);
    // The filter box lives as long as the dialog, so a sort added for the blacksmith has to be
    // taken away again for the others.
    if (type == HeroSelectType::Blacksmith)
        filters->AddSort("ilevel"_sym);
    else
        filters->RemoveSort("ilevel"_sym);
    filters->ResetFilterStates();
    Refill();
    // After Refill, which sends the list back to its top.
    ScrollBack();
    ShowDialog();
}

void HeroSelectorDialog::Layout(std::int32_t columns, std::int32_t rows)
{
    // Works from top to bottom, with y as the next free place, and takes the dialog's height from
    // where it ends up.
    const Vector2 item = HeroSelectorItem::SizeFor(shown) + Vector2{itemGap, itemGap};
    const std::int32_t listWidth = std::int32_t(item.x) * columns + 24; // and the scroll bar
    const std::int32_t listHeight = std::int32_t(item.y) * rows;
    // Three columns of 150 make a list of 474, so the 840 for the filters decide and the dialog
    // becomes 880 wide. The list is then centred at (880 - 474) / 2 = 203.
    DialogWidth = std::max(listWidth, leastWidth) + std::int32_t(2 * margin);
    text->SetTextAreaWidth(float(DialogWidth) - 4 * margin);
    // Set again after the new width and before TextHeight is read, since the filters and the list
    // are placed by that height.
    engine::ChangeText(*text, std::string(text->Text()));
    float y = frame->BottomOfTitleBar() + gap;
    text->SetPosition({2 * margin, y});
    y += std::ceil(text->TextHeight()) + gap;
    filters->Layout(DialogWidth - std::int32_t(2 * margin));
    filters->SetPosition({margin, y});
    y += filterHeight + gap;
    list->Layout(listWidth, listHeight, columns, {itemGap, itemGap});
    list->SetPosition({std::floor(float(DialogWidth - listWidth) / 2), y});
    // With a title bar that ends at 40 and a text 18 high, the filters stand at 74 and the list at
    // 146. Two rows of 120 then give 146 + 240 + 20 = 406.
    DialogHeight = std::int32_t(y + float(listHeight) + margin);
    frame->Layout(DialogWidth, DialogHeight);
    if (engine::IsConsole())
        LayoutBottomContextMenu();
}

void HeroSelectorDialog::Refill()
{
    // The sort changes what an item shows, so this is settled before the size is asked and the
    // items are filled.
    shown.seat = filters->SelectedSort() == "sort_type_slot"_sym;
    // The heroes themselves stay untouched, so a filter that is taken back brings everyone back.
    const std::vector<Hero*> sorted = TitledSortFilters::FilterSortFromFilterDisplayItem<Hero*>(
        heroes, *filters, [](Hero* const& hero) { return &hero->Def(); });
    const Vector2 item = HeroSelectorItem::SizeFor(shown);
    list->SetItems(sorted, std::int32_t(item.x), std::int32_t(item.y));
    list->SetScrollPercent(0, true);
}

// To where the last hero was chosen. A gamepad begins with the first one.
void HeroSelectorDialog::ScrollBack()
{
    if (!engine::IsConsole())
        list->SetScrollPercent(scrollPercents.Get(std::int32_t(type)), true);
    else if (chosen)
        list->CenterItem(chosen, true);
}

void HeroSelectorDialog::FillItem(Item& item, Hero* const& hero)
{
    // Items come from a pool and may have shown someone else, so both the callback and the hero
    // are set each time.
    item.OnHeroSelected = Bind<&HeroSelectorDialog::HeroSelected>(this);
    item.Init(*hero, shown);
}

void HeroSelectorDialog::HeroSelected(Hero& hero)
{
    // Saved before the callback runs, since that may hide or refill the list.
    scrollPercents[std::int32_t(type)] = list->GetScrollPercent();
    wasAnswered = true;
    chosen = &hero;
    // Called through a copy, because the callback may hide the dialog and so empty onSelected
    // while it is still running. The member itself stays, so another hero can be chosen
    // afterwards.
    const Callback<void(Hero*)> selected = onSelected;
    selected(&hero);
}

void HeroSelectorDialog::Hide(bool instant)
{
    // Keeps a second call from telling the owner twice.
    if (IsHiding())
        return;
    // A null hero tells the owner that the choice is over, even if heroes were chosen before. The
    // callback is taken out first, so the dialog no longer holds it.
    std::exchange(onSelected, {})(nullptr);
    Dialog::Hide(instant);
}

// --- Gamepad

engine::GamepadElements HeroSelectorDialog::GetAllGamepadElements() const
{
    // While the filters are in use, the gamepad can't reach the list behind them.
    return filters->InUse() ? filters->GetAllGamepadElements()
                            : engine::GamepadManager::Instance().GetAllChildrenElements(*list);
}

engine::IGamepadElement* HeroSelectorDialog::GetDefaultGamepadElement() const
{
    if (!filters->InUse())
        for (Item* const item : list->ShownRows())
            if (chosen && item->GetHero() == chosen)
                return item;
    return Dialog::GetDefaultGamepadElement();
}

bool HeroSelectorDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // The filters come first, and the dialog gets only the buttons they don't take.
    return filters->OnGamepadOwnerButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

bool HeroSelectorDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return filters->OnGamepadOwnerAxis(axis, mode, stick);
}

// --- Potions

void HeroSelectorDialog::Show(BuffDef& used)
{
    // Set before anything else, since MayUseOn reads it for each hero below.
    buff = &used;
    pigment = PigmentBit(used);
    uses = 1;
    std::vector<Hero*> offered;
    for (Hero* const hero : UserData::Instance().HeroHandler().Heroes())
        if (MayUseOn(*hero))
            offered.push_back(hero);
    if (offered.empty()) {
        // With nobody to choose from, the message takes the place of the dialog.
        GameDialogs::Instance().ShowPrettyMessageBox(NobodyText(*buff), game::Text("OK_TEXT"_sym, "OK"));
        return;
    }
    Show(TypeOf(*buff), ChoiceText(*buff), std::move(offered), Bind<&HeroSelectorDialog::UseOn>(this),
        HeroSelectorDisplayType::Portrait, true, false, pigment);
}

bool HeroSelectorDialog::UseOneMore(const BuffDef& potion)
{
    // False tells the caller that this dialog can't take the potion: it is closing, shown for
    // something else, or busy with another one.
    if (IsHiding() || type == HeroSelectType::Respec || potion.ID != buff->ID)
        return false;
    // Before a hero is chosen the uses are gathered for UseOn: two calls raise them from 1 to 3,
    // and the upgrade dialog then begins with 3. Once it is open, its own slider moves up by one.
    if (upgradeDialog)
        upgradeDialog->SetCount(upgradeDialog->SliderValue() + 1);
    else
        ++uses;
    return true;
}

bool HeroSelectorDialog::MayUseOn(const Hero& hero) const
{
    const std::span<LootDef* const> items = hero.Loot();
    if (!hero.Owned)
        return false;
    // The smith picks the items at random, so no single item is checked, but all six slots must be
    // filled.
    if (buff->IsBlacksmithingContract())
        return items.size() == slots;
    // A dye without a tag looks for "missing_tag", so it isn't offered to everybody.
    if (buff->IsPigment()
        && !hero.Def().Tags.Contains(Symbol(SafeRead::GetString(buff->Properties, "tag"_sym, "missing_tag"))))
        return false;
    // One fitting item is enough, and a hero who wears nothing never qualifies.
    return std::ranges::any_of(items, [this](const LootDef* item) { return CanChange(*buff, *item); });
}

void HeroSelectorDialog::UseOn(Hero* hero)
{
    // This is how Hide reports the end of the choice, and there is nothing to use then.
    if (!hero)
        return;
    if (!buff->ShowSlot && !buff->SelectSlot) {
        base::Log::Error(base::Concat("potion ", buff->ID, " is for things that heroes wear, but shows none"));
        return;
    }
    OstvarsGameController* const controller = Game::Instance().ActiveValdrunsInstance()->Controller();
    std::string description = Replace(UpgradeText(*buff), "$heroName", hero->Def().Name());
    // For other potions the mark is replaced by nothing.
    description = Replace(description, "$pigment_base_effect_desc",
        buff->IsPigment() ? buff->GetPigmentEffectDesc(controller, hero) : "");
    // Only the smith's contract gets the texts with an amount.
    const bool usesMany = buff->IsBlacksmithingContract();
    // The request takes the potion and the slider's value at the moment of the click, while the
    // answer keeps the potion it was sent for. The item check is the one that chose the heroes, so
    // the two dialogs agree on what can be changed.
    upgradeDialog = &GameDialogs::Instance().ShowMultiCardUpgradeDialog(controller, buff->Name, description,
        usesMany ? game::Text("use_amount"_sym, "Use $amount") : "",
        usesMany ? game::Text("use_amount_more"_sym, "Use $amount more") : "", *buff, *hero,
        Bind(this,
            [this, heroID = hero->Def().ID](std::int32_t slotID) {
                // The answer may come when the dialog asks for another potion.
                ServerRequests::Instance().UseServerBuff(buff->ID, heroID, slotID,
                    upgradeDialog ? upgradeDialog->SliderValue() : 1,
                    Bind(this, [this, used = buff](const Json& answer) { Answered(*used, answer); }));
            }),
        Bind(this, [this](LootDef& item) { return CanChange(*buff, item); }),
        Bind<&HeroSelectorDialog::UpgradeClosed>(this));
    // Takes over what UseOneMore has gathered and starts again from 1, so the next hero doesn't
    // inherit the count.
    upgradeDialog->SetCount(std::exchange(uses, 1));
}

void HeroSelectorDialog::Answered(const BuffDef& used, const Json& answer)
{
    UserData& user = UserData::Instance();
    // An answer that isn't a dictionary changes nothing here, but the upgrade dialog is still told
    // below that it has come.
    if (answer.AsDictionary()) {
        if (const auto left = answer["buffs_remaining"_sym].As<std::int32_t>()) {
            // Stored first, because the dialog's count and MayDoAgain are read back from the
            // handler. This happens even if the dialog was closed while the request was under way.
            user.BuffHandler().SetBuffInventoryCount(used.ID, *left);
            if (upgradeDialog) {
                upgradeDialog->SetUsesRemaining(user.BuffHandler().GetInventoryAmount(used.ID));
                upgradeDialog->MayDoAgain = user.BuffHandler().GetInventoryAmount(used.ID) > 0;
            }
        }
        for (const Json& action : answer["actions"_sym].Items())
            if (upgradeDialog)
                upgradeDialog->HandleLootAction(action);
        user.ReadActions(Game::Instance().ActiveValdrunsInstance(), answer);
        if (used.IsLegendaryPotion())
            user.LegendaryHandler().RefreshData();
    }
    if (upgradeDialog)
        upgradeDialog->Answered();
}

// If the potion can't be used on the chosen hero any longer, the gamepad goes on with the one after him.
void HeroSelectorDialog::ChooseNext()
{
    // These are the entries as filtered and sorted on display, so the next one is the next that
    // the player sees.
    const auto& entries = list->ScrollPane().Items();
    const auto last = std::ranges::find(entries, chosen, [](const auto* entry) { return entry->Data(); });
    // The search begins with the chosen hero himself, so he stays if the potion still works on
    // him. With A, B, C and D in the list, B chosen and neither B nor C fit any longer, D is next.
    // If the chosen one isn't found or nobody fits after him, there is no choice.
    const auto next = std::find_if(last, entries.end(), [this](const auto* entry) { return MayUseOn(*entry->Data()); });
    chosen = next != entries.end() ? (*next)->Data() : nullptr;
}

void HeroSelectorDialog::UpgradeClosed()
{
    // Cleared at once, since a late answer and UseOneMore both test it before they use the dialog.
    upgradeDialog = nullptr;
    // Must come before the heroes are dropped and the list is filled again, because it needs the
    // old entries to know who came after the chosen one.
    ChooseNext();
    std::erase_if(heroes, [this](const Hero* hero) { return !MayUseOn(*hero); });
    // Either no hero or no potion is left. Hide then calls UseOn with null, which does nothing.
    if (heroes.empty() || UserData::Instance().BuffHandler().GetInventoryAmount(buff->ID) <= 0) {
        Hide();
        return;
    }
    Refill();
    ScrollBack();
}

}
