/*
 * Asks how many of an inventory item to use or open and hands the chosen number to the caller's
 * callback. Show stores the item and both callbacks, then InitSlider works out the range for that
 * item; slider changes flow through AmountChanged, which rewrites the question and arranges the
 * dialog again. Confirm and Cancel end it, and Hide drops the callbacks, so Show has to supply
 * them each time. The checkbox for larger chest openings writes a saved setting and builds the
 * slider anew.
 */
#include "game/dialogs/inventory/inventory_item_select_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/inventory/inventory_dialog_shortcut_info.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/response_buttons_holder.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"

namespace game
{

using base::Replace;
using Type = InventoryItemType;

namespace
{

constexpr float width = 380, iconSize = 64;
constexpr std::int32_t sliderWidth = 285, sliderHeight = 24;
constexpr std::int32_t usualMax = 50, largestMax = 1000, largestMaxChunkedFrom = 251;
constexpr std::int32_t earlyAreas = 5; // a bounty is small there

}

InventoryItemSelectDialog::InventoryItemSelectDialog(engine::Drawable* parentClip)
    : MessageDialog(parentClip, {.least = {width, 150}, .font = "Zhavarr18", .align = "center"}),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      warning(engine::AddLabel(*this, "", "Zhavarr14",
          {.width = width - 40, .align = "center", .color = {1, 0.92156863f, 0.015686275f, 1}})),
      slider(New<Slider>()),
      showMore(New<TitledCheckbox>()),
      buttons(New<ResponseButtonsHolder>("Yes", "Cancel", "Zhavarr18"))
{
    addChild(slider);
    addChild(showMore);
    addChild(buttons);
    engine::ChangeText(*warning,
        game::Text("INVENTORYITEMSELECTDIALOG_WARNING_AMOUNT_TEXT"_sym,
            "Warning: Amount of gold awarded by bounty contracts is greatly reduced during early areas."));
    slider->SetShowValue(false);
    slider->SetShowButtons(true);
    showMore->Init(game::Text("show_more_chests"_sym, "Show More Chests"), "Zhavarr14");
    showMore->SetGamepadButton(engine::GamepadButton::Y);
    showMore->OnClick = Bind<&InventoryItemSelectDialog::MoreToggled>(this);
    buttons->AcceptButton().OnClick = Bind<&InventoryItemSelectDialog::Confirm>(this);
    buttons->RefuseButton().OnClick = Bind<&InventoryItemSelectDialog::Cancel>(this);
}

void InventoryItemSelectDialog::Show(OstvarsGameController* controller, InventoryItemData data,
    std::optional<std::int32_t> startX, std::optional<std::int32_t> startY, Callback<void(std::int32_t)> confirm,
    Callback<void()> cancel, std::int32_t sliderMaxForBuffs, std::int32_t sliderInitial)
{
    item = std::move(data);
    onAccept = std::move(confirm);
    onCancel = std::move(cancel);
    // Stored before InitSlider runs, because BuffRange reads it.
    sliderMax = sliderMaxForBuffs;
    if (item->Type == Type::Buff)
        icon->SetGraphicByID(item->BuffDef->Graphic);
    else
        item->ShowPicture(*icon);
    // The controller may be null, and then there is no warning. Otherwise bounty contracts show it
    // up to and including area 5.
    warning->SetVisible(item->Type == Type::Buff && item->BuffDef->IsBountyContract() && controller
        && controller->ActiveCampaign().CurrentAreaID() <= earlyAreas);
    showMore->SetSelected(GameSettings::Instance().ShowMoreChestOpening);
    const std::string verb = item->Type == Type::Buff ? game::Text("use"_sym, "Use")
        : item->Type == Type::Chest                   ? game::Text("open"_sym, "Open")
                                                      : game::Text("go"_sym, "Go");
    buttons->UpdateTexts(verb, game::Text("CANCEL_TEXT"_sym, "Cancel"));
    buttons->Layout(width);
    // Also sets the question and arranges the dialog, by way of AmountChanged, so the contents are
    // in place before it grows and shows.
    InitSlider(sliderInitial);
    GrowFrom(startX, startY);
    ShowDialog();
}

// --- How many

InventoryItemSelectDialog::Range InventoryItemSelectDialog::ChestRange(std::int32_t held) const
{
    const GameSettings& settings = GameSettings::Instance();
    if (!settings.QOLUpdate)
        return {.max = 1};
    // More than 50 at once needs more than 50 chests, the feature itself and the player's tick in
    // the checkbox.
    if (held <= usualMax || !settings.UseMoreChestOpening || !settings.ShowMoreChestOpening)
        return {.max = usualMax};
    // The first option that can hold all chests wins, so the rule should list them in ascending
    // order: with maxima of 250 and 500, 300 chests get 500.
    if (const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("more_chests"_sym))
        for (const Json& option : rule->Rule["options"_sym].Items())
            if (const std::int32_t max = SafeRead::Int(option, "max"_sym); max >= held)
                return {.max = max, .chunkedFrom = SafeRead::Int(option, "show_slider_at"_sym, 50), .chunks = option};
    // Reached when the rule is missing or no option is large enough.
    return {.max = largestMax, .chunkedFrom = largestMaxChunkedFrom, .chunks = {}};
}

InventoryItemSelectDialog::Range InventoryItemSelectDialog::BuffRange() const
{
    const BuffDef& buff = *item->BuffDef;
    // Leaves room for the stacks already running: with 5 allowed and 3 active, 2 more can be used.
    if (buff.ForTrials && buff.MaxAllowed > 0)
        return {.max = buff.MaxAllowed - buff.CurrentStacks()};
    // A second one would add nothing before the reset, so one is the limit.
    if (buff.LastsUntilReset())
        return {.max = 1};
    const bool isContract = buff.IsBlacksmithingContract() || buff.IsBountyContract();
    // Instant contracts may go up to 50, whatever maximum the caller gave for buffs.
    return {.max = buff.IsInstant() && isContract ? usualMax : sliderMax};
}

void InventoryItemSelectDialog::InitSlider(std::int32_t initial)
{
    // Capped while still a double: converting a value beyond the range of int32 is undefined, and
    // 1e9 fits.
    const auto held = std::int32_t(std::min(item->Amount, 1e9));
    const Range range = item->Type == Type::Chest ? ChestRange(held) : item->Type == Type::Buff ? BuffRange() : Range{};
    const std::int32_t max = std::min(held, range.max);
    showMore->SetVisible(item->Type == Type::Chest && held > usualMax && GameSettings::Instance().QOLUpdate
        && GameSettings::Instance().UseMoreChestOpening);
    slider->SetVisible(max > 1);
    // The inner max keeps the bounds in order when nothing can be used: clamp needs its upper
    // bound to be at least 1 here.
    initial = std::clamp(initial, 1, std::max(max, 1));
    slider->OnChange = nullptr; // until its bar has a size
    const ChunkedSliderConfig chunks(range.chunks);
    // Large steps need enough items held and a maximum beyond the first, unchunked stretch. Such a
    // slider starts no higher than that stretch's end.
    const bool isChunked = range.chunkedFrom > 0 && held >= range.chunkedFrom && max > chunks.BaseAmount;
    if (isChunked)
        slider->Init(std::min(initial, chunks.BaseAmount), max, chunks);
    else
        slider->Init(initial, 1, std::max(max, 1));
    slider->Layout(sliderWidth, sliderHeight);
    if (isChunked)
        slider->SetInnerText(base::Concat("x", chunks.Spacing), chunks.BaseAmount - 1, true, false);
    slider->OnChange = Bind<&InventoryItemSelectDialog::AmountChanged>(this);
    // Called by hand, since the slider was silent while it was set up; without it the question and
    // the amount would still be the old ones.
    AmountChanged(slider->Value());
}

void InventoryItemSelectDialog::MoreToggled()
{
    // Written before InitSlider, because ChestRange reads the setting. The chosen amount is kept
    // as far as the new range allows: 120 becomes 50 when the tick is removed.
    GameSettings::Instance().ShowMoreChestOpening = showMore->Selected();
    GameSettings::Instance().SaveLocalSettings();
    InitSlider(amount);
}

void InventoryItemSelectDialog::AmountChanged(std::int32_t to)
{
    amount = to;
    SetMessage(Question());
    // Arranged at every change, as another number or the plural name can alter the size of the
    // question.
    Arrange();
}

std::string InventoryItemSelectDialog::Question() const
{
    const std::string number = base::Concat(amount);
    switch (item->Type) {
    case Type::Chest:
        if (amount == 1)
            return game::Text("open_1_chest"_sym, "Open 1 $chestName?", {{"$chestName", item->ChestDef->Name}});
        return game::Text("open_amount_chests"_sym, "Open $amount $chestNamePlural?",
            {{"$amount", number}, {"$chestNamePlural", item->ChestDef->NamePlural}});
    case Type::Buff: {
        const BuffDef& buff = *item->BuffDef;
        // Without a plural name even a single one is written with a count, as in "Use Name x1?".
        if (!buff.NamePlural.empty() && amount == 1)
            return game::Text("use_1_buff"_sym, "Use 1 $buffName?", {{"$buffName", buff.Name}});
        const std::string text = buff.NamePlural.empty()
            ? game::Text("use_amount_buffs_singular"_sym, "Use $buffName x$amount?")
            : game::Text("use_amount_buffs"_sym, "Use $amount $buffNamePlural?");
        // The longer placeholder begins like the shorter one.
        return Replace(
            Replace(Replace(text, "$amount", number), "$buffNamePlural", buff.NamePlural), "$buffName", buff.Name);
    }
    case Type::Gem:
    case Type::CorruptedGem:
        return game::Text("go_to_the_shop"_sym, "Go to the shop");
    case Type::DialogShortcut:
        return item->DialogShortcutInfo->OpenDialogMessage;
    case Type::TimeGatePiece:
        return game::Text("go_to_time_gates"_sym, "Go to Time Gates");
    default:
        return {};
    }
}

void InventoryItemSelectDialog::Arrange()
{
    MessageDialog::Layout(icon, engine::Column(12, {warning, slider, showMore, buttons}, engine::Across::Middle));
}

// --- Answers

void InventoryItemSelectDialog::Confirm()
{
    // A second press while the dialog is closing must not answer again.
    if (IsHiding())
        return;
    // Taken out first, because Hide clears onAccept. The answer comes after Hide, so it may open
    // this dialog again without having the new callbacks wiped.
    const Callback<void(std::int32_t)> answer = std::exchange(onAccept, {});
    Hide();
    answer(amount);
}

void InventoryItemSelectDialog::Cancel()
{
    // Here the callback runs before Hide, so it must not show this dialog again: Hide would close
    // it and drop the new callbacks. Taking it out first keeps a nested Cancel from running it
    // twice.
    std::exchange(onCancel, {})();
    Hide();
}

void InventoryItemSelectDialog::Hide(bool instant)
{
    Dialog::Hide(instant);
    // Closing by any way ends both callbacks and releases what they hold; no later press can reach
    // an old caller.
    onAccept = nullptr;
    onCancel = nullptr;
}

bool InventoryItemSelectDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The first to take the button ends the search. A hidden checkbox is passed over, so its
    // button can't change the setting unseen.
    return (showMore->Visible() && showMore->OnGamepadButton(button, mode)) || buttons->OnGamepadButton(button, mode)
        || MessageDialog::OnGamepadOwnerButton(button, mode);
}

}
