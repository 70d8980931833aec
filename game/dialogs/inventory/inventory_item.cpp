/*
 * Shows one inventory entry as a tile with picture, amount and tooltip, and passes clicks on to
 * the code that uses it. Init copies the entry into the tile and Clear empties it; pointer,
 * gamepad and account events then act on that copy. Account events write the new amount through
 * SetAmount, which redraws the counter and reports when nothing is left. A tile can be given
 * another entry by calling Init again; Layout has to follow if the size or the pity bar should
 * change.
 */
#include "game/dialogs/inventory/inventory_item.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog_shortcut_info.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_trials_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using Type = InventoryItemType;

namespace
{

constexpr float edge = 4;
constexpr float longPress = 1; // seconds
constexpr Color lit{1, 1, 1, 0.12f};
constexpr std::int32_t pityChests = 10; // with an empty bar

bool OnConsole()
{
    return engine::IsConsole();
}

}

// --- Display

InventoryItemData::InventoryItemData(InventoryItemType type, base::Object* definition, double amount)
    : Type(type),
      Amount(amount)
{
    // The casts are unchecked, so the definition must be of the class that the type implies. It
    // may be null where the case doesn't read it, as for gems, pieces, points and tokens.
    switch (type) {
    case Type::ChestPack:
        ChestPack = static_cast<game::ChestPack*>(definition);
        ChestDef = ChestPack->ChestType;
        break;
    case Type::Chest:
        ChestDef = static_cast<ChestTypeDef*>(definition);
        break;
    case Type::Buff:
        BuffDef = static_cast<game::BuffDef*>(definition);
        Name = BuffDef->Name;
        GraphicID = BuffDef->InventoryGraphic;
        break;
    case Type::Gem:
        Name = "Gem";
        GraphicID = UIConstants::GemPileGraphicID;
        break;
    case Type::DialogShortcut:
        DialogShortcutInfo = static_cast<InventoryDialogShortcutInfo*>(definition);
        Name = DialogShortcutInfo->Name;
        break;
    case Type::TimeGatePiece:
        Name = "Time Gate Piece";
        GraphicID = UIConstants::TimeGatePieceGraphicID;
        break;
    case Type::MultiplayerPoints:
        Name = UserLegendaryHandler::PointsName();
        GraphicID = UserLegendaryHandler::PointsGraphicID;
        break;
    case Type::CorruptedGem:
        GraphicID = static_cast<CorruptedGemInfo*>(definition)->InventoryGraphicID;
        break;
    // OfDifficultyTokens fills in name and picture after construction, since they depend on the
    // kind.
    case Type::DifficultyTokens:
        break;
    }
    // Packs and single chests meet here: both have set ChestDef above, and a pack takes the name
    // and picture of the chest type it holds.
    if (ChestDef) {
        Name = ChestDef->Name;
        GraphicID = ChestDef->InventoryGraphicID;
    }
}

InventoryItemData InventoryItemData::OfDifficultyTokens(Symbol kind, std::int32_t count)
{
    InventoryItemData item(Type::DifficultyTokens, nullptr, count);
    const UserTrialsHandler& trials = UserData::Instance().TrialsHandler();
    if (kind == "normal"_sym) {
        item.Name = trials.NormalDifficultyTokenName;
        item.GraphicID = trials.NormalDifficultyTokenGraphicID;
    } else if (kind == "any"_sym) {
        item.Name = trials.AnyDifficultyTokenName;
        item.GraphicID = trials.AnyDifficultyTokenGraphicID;
    }
    return item;
}

void InventoryItemData::ShowPicture(engine::UniformScaledGraphic& in) const
{
    if (DialogShortcutInfo)
        in.SetGraphicByName(DialogShortcutInfo->Graphic);
    else
        in.SetGraphicByID(GraphicID);
}

// --- The tile

std::int32_t InventoryItem::BaseWidth()
{
    return OnConsole() ? 80 : 64;
}

InventoryItem::InventoryItem(std::string_view overrideTextFont, Anchor countAnchor)
    : box(engine::AddPanel(*this, "ContainerBox1")),
      icon(engine::AddIcon(*this, "", {1, 1})),
      highlight(engine::AddBox(*this, {}, lit)),
      packText(engine::AddLabel(*this, game::Text("pack"_sym, "Pack"), "Zhavarr14", {.outlined = true})),
      counter(engine::AddLabel(*this, "", "Zhavarr14", {.outlined = true})),
      overrideTextFont(overrideTextFont),
      countAnchor(countAnchor),
      gamepadButton(engine::GamepadButton::A)
{
    // The box alone listens for the mouse. Icon and highlight cover most of it, so they are taken
    // out of mouse handling and the box gets the events.
    for (const Ref<Drawable>& part : std::initializer_list<Ref<Drawable>>{icon, highlight})
        part->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    highlight->SetVisible(false);
    // Elsewhere both bars stay null; Layout returns before it touches them.
    if (OnConsole()) {
        pityBar = engine::AddBox(*this, {}, Color::Black);
        pityFill = engine::AddBox(*this, {}, Color::Black);
    }
    box->Events().MouseEnter.Add(Bind<&InventoryItem::Entered>(this));
    box->Events().MouseExit.Add(Bind<&InventoryItem::Left>(this));
    box->Events().MouseDown.Add(Bind<&InventoryItem::Pressed>(this));
    box->Events().MouseClick.Add(Bind<&InventoryItem::Clicked>(this));

    // Subscribed once per tile, not in Init, so showing another entry adds no second subscription.
    // Each handler checks the current data first, and an empty tile ignores the event.
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.BuffInventoryChanged.Add(Bind<&InventoryItem::BuffInventoryChanged>(this));
    account.ChestPackUpdated.Add(Bind<&InventoryItem::ChestPackUpdated>(this));
    account.ChestsUpdated.Add(Bind<&InventoryItem::ChestsUpdated>(this));
    account.RedRubiesChanged.Add(Bind<&InventoryItem::GemsChanged>(this));
    account.CorruptedGemsChanged.Add(Bind<&InventoryItem::CorruptedGemsChanged>(this));
    Clear();
}

void InventoryItem::Init(OstvarsGameController* of, const InventoryItemData& shown)
{
    // Compared before the data is replaced, because the tooltip on screen belongs to the old
    // entry. The amount counts too: the same item with another amount also closes it. An empty
    // tile differs from any entry.
    if (data != shown)
        HideToolTip();
    controller = of;
    toolTipData.SetController(controller);
    data = shown;
    // An override lasts for one entry, so callers set it after Init.
    ShowTooltipOverride = nullptr;
    // For these two types the current amount replaces the one the caller passed.
    if (data->Type == Type::CorruptedGem)
        data->Amount = double(UserData::Instance().SpecialEvents().GetCorruptedGemDisplayAmount());
    else if (data->Type == Type::Buff)
        data->Amount = data->BuffDef->InventoryAmount();
    icon->Clear();
    data->ShowPicture(*icon);
    icon->SetVisible(true);
    packText->SetVisible(data->Type == Type::ChestPack);
    counter->SetVisible(data->Type != Type::DialogShortcut);
    SetBoxColor(data->Type == Type::Buff ? data->BuffDef->RarityValue : Rarity::Common);
    ShowAmount();
}

void InventoryItem::Clear()
{
    // Must come before the reset: without data, HideToolTip would leave the tooltip open.
    HideToolTip();
    data.reset();
    icon->SetVisible(false);
    packText->SetVisible(false);
    counter->SetVisible(false);
    SetBoxColor(Rarity::Trash);
    SetContentsAlpha(1);
}

void InventoryItem::SetBoxColor(Rarity rarity)
{
    // The enum's value is the frame number, so the order of Rarity and the frames of the box must
    // agree.
    box->gotoAndStop(std::int32_t(rarity)); // its frames
}

void InventoryItem::SetContentsAlpha(float alpha)
{
    for (const Ref<Drawable>& part : std::initializer_list<Ref<Drawable>>{box, icon, counter})
        part->SetAlpha(alpha);
}

// Needs data, which the account handlers check before they call. OnDeplete comes last, when the
// tile already shows the new amount and nothing here reads the data again, so its handler may
// clear the tile. It is called again if another update arrives with 0.
void InventoryItem::SetAmount(double to)
{
    data->Amount = to;
    ShowAmount();
    if (to <= 0)
        OnDeplete();
}

void InventoryItem::ShowAmount()
{
    // How long a number may grow before it is shortened depends on the type: chests and gems have
    // settings of their own, the rest use 4 digits.
    const bool isGem = data->Type == Type::Gem || data->Type == Type::CorruptedGem;
    const std::int32_t digits = data->Type == Type::Chest ? GameSettings::MaxChestDigitsBeforeScientific
        : isGem                                           ? GameSettings::MaxGemDigitsBeforeScientific
                                                          : 4;
    engine::ChangeText(*counter, "x" + engine::Utils::FormatBigNumber(data->Amount, false, digits, 4, 3));
    // Grey at 0, in colour again as soon as an update brings the amount above it.
    icon->SetGreyscale(!CanBeUsed());
    PlaceTexts();
}

// Reads PityTimer and the data but is not run when they change, so set both first. On consoles the
// height must be at least 38, as the clamp below needs an upper bound that is not negative.
void InventoryItem::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    box->SetWidth(size.x);
    box->SetHeight(size.y);
    icon->SetSize(size.x - 2 * edge, size.y - 2 * edge, 2);
    icon->SetPosition({edge, edge});
    highlight->Sprite().SetAsBox(width - std::int32_t(2 * edge), height - std::int32_t(2 * edge), lit);
    highlight->SetPosition({edge, edge});
    const bool isLarge = OnConsole() && engine::EngineSettings::Instance().ScreenHeight >= 1080;
    // The font given to the constructor wins; otherwise only a console screen at least 1080 high
    // gets the larger one.
    const std::string font = !overrideTextFont.empty() ? overrideTextFont : isLarge ? "Zhavarr20" : "Zhavarr14";
    counter->SetText(std::string(counter->Text()), font);
    packText->SetText(std::string(packText->Text()), font);
    PlaceTexts();
    if (!OnConsole())
        return;
    const bool hasPity = PityTimer >= 1 && data && data->ChestDef;
    pityBar->SetVisible(hasPity);
    pityFill->SetVisible(hasPity);
    const std::int32_t room = height - 38;
    // Fills up as the sure epic item comes nearer. At height 80 there is room for 42: with 10
    // chests to go it is 0, with 4 it is 6 * 42 / 9 = 28, with 1 the full 42. More than 10 would
    // come out negative, so it is clamped to 0.
    const std::int32_t filled = std::clamp((pityChests - PityTimer) * room / (pityChests - 1), 0, room);
    pityBar->Sprite().SetAsBox(10, room + 2, Color{0.3f, 0.3f, 0.3f, 1});
    pityBar->SetPosition({14, 18});
    pityFill->Sprite().SetAsBox(8, filled, UIConstants::RarityColors::Epic);
    // Moved down by the unfilled part, so that it grows from the bottom: filled to 28 of 42 it
    // starts at 33 and ends at 61, just as a full one does.
    pityFill->SetPosition({15, float(19 + room - filled)});
}

// Called from Layout and ShowAmount, because a new tile size and a new text width both move a text
// that is aligned right. In a tile 64 wide, a text of 20 with an inset of 5 starts at 39; rounding
// up keeps it on whole pixels.
void InventoryItem::PlaceTexts()
{
    const Vector2 inset = OnConsole() ? Vector2{8, 5} : Vector2{5, 1}; // larger texts have wider outlines
    const auto place = [this, inset](Drawable& text, Anchor anchor) {
        const bool right = anchor == Anchor::UpperRight || anchor == Anchor::LowerRight;
        const bool low = anchor == Anchor::LowerRight || anchor == Anchor::LowerLeft;
        text.SetPosition({right ? std::ceil(size.x - text.TextWidth() - inset.x) : inset.x,
            low ? std::ceil(size.y - text.TextHeight() - inset.y) : 2});
    };
    place(*counter, countAnchor);
    // The pack label takes an upper corner that the counter leaves free: the right one, unless the
    // counter is there.
    place(*packText, countAnchor == Anchor::UpperRight ? Anchor::UpperLeft : Anchor::UpperRight);
}

// --- Tooltip

void InventoryItem::ShowToolTip()
{
    if (!data)
        return;
    // On consoles the gamepad's selection ring marks the tile instead.
    highlight->SetVisible(!OnConsole());
    // Built anew at every showing, so it follows the current data and PityTimer. An override
    // receives the finished contents and does the showing itself.
    toolTipData.Clear();
    FillToolTip();
    if (ShowTooltipOverride)
        ShowTooltipOverride(toolTipData);
    else
        GameDialogs::Instance().InitShowColoredToolTip(
            toolTipData, box->ScreenBounds(), TooltipPosition, TooltipAlignment);
}

void InventoryItem::HideToolTip()
{
    // Done even when the tile is empty, so that no highlight is left behind.
    highlight->SetVisible(false);
    if (data)
        GameDialogs::Instance().HideColoredToolTip(toolTipData);
}

void InventoryItem::FillToolTip()
{
    const auto tell = [this](std::string_view title, std::string_view text) { toolTipData.BuildFrom(title, text); };
    switch (data->Type) {
    case Type::ChestPack:
    case Type::Chest: {
        std::string pity;
        // 1 promises the next chest and 3 one of the next 3. Values below 1, such as the default
        // -1, leave the line empty.
        if (PityTimer == 1)
            pity = game::Text("guaranteed_epic_next_chest"_sym, "Guaranteed Epic Equipment in the next chest.");
        else if (PityTimer > 1)
            pity = game::Text("guaranteed_epic_next_x_chests"_sym,
                "Guaranteed Epic Equipment in 1 of the next $number chests.", {{"$number", PityTimer}});
        toolTipData.BuildFrom(*data->ChestDef, pity);
        toolTipData.GuaranteeTint = UIConstants::RarityColors::EpicText;
        break;
    }
    case Type::Buff:
        toolTipData.BuildFrom(*data->BuffDef, false, false, false);
        break;
    case Type::Gem:
        tell(game::Text("gems"_sym, "Gems"),
            game::Text("used_to_purchase_chests"_sym, "Used to purchase chests at the shop and familiars."));
        break;
    case Type::DialogShortcut:
        tell(game::Text("UNLOCK_TEXT"_sym, "Unlock"), game::Text("unlock_locked_chest"_sym, "Unlock a Locked Chest"));
        break;
    case Type::TimeGatePiece:
        tell(game::Text("time_gate_pieces"_sym, "Time Gate Pieces"),
            game::Text("used_to_open_time_gates"_sym, "Used to open time gates."));
        break;
    case Type::DifficultyTokens:
        tell(data->Name, game::Text("difficulty_token_tooltip"_sym, "Used to start Trials of Zhavarr campaigns."));
        break;
    case Type::MultiplayerPoints:
        tell(data->Name, game::Text("multiplayer_points_tooltip"_sym, "Used to forge legendary gear."));
        break;
    case Type::CorruptedGem:
        tell(game::Text("corrupted_gems_plural"_sym, "Corrupted Gems"),
            game::Text("corrupted_gem_inventory_desc"_sym,
                "Earned during Emergence Events. Can be spent in the Zhoran Enclave."));
        break;
    }
}

// --- Pointer and gamepad

void InventoryItem::Entered()
{
    ShowToolTip();
    AdditionalOnMouseEnter();
}

void InventoryItem::Left()
{
    HideToolTip();
    AdditionalOnMouseExit();
}

void InventoryItem::Pressed()
{
    canClick = true;
    // After a second of holding, the timer takes back the permission to click: releasing after 0.4
    // seconds uses the item, after 1.5 it does nothing. Real time is asked for, not the game's.
    pressTimer.Start(
        longPress, Bind(this, [this] { canClick = false; }), engine::Repeat::Once, engine::FrameTime::Real);
}

void InventoryItem::Clicked()
{
    // Stopped first, so that a timer still running can't forbid a click after the button is up.
    pressTimer.Stop();
    // An amount of 0 blocks the override as well, not just the usual action.
    if (!canClick || !CanBeUsed())
        return;
    if (overrideClick)
        overrideClick();
    else
        OnClick();
}

bool InventoryItem::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        ShowToolTip();
    else
        HideToolTip();
    // CanBeUsed has to be asked first: it is false for an empty tile, and IsUsedElsewhere reads
    // the data without a check.
    ShowPrompt(selected && CanBeUsed() && !IsUsedElsewhere());
    return true; // the usual ring shows it
}

bool InventoryItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button == gamepadButton && mode == engine::GamepadButtonMode::Down) {
        // A gamepad press has no long form, so a refusal left over from a long mouse press is
        // lifted here.
        canClick = true;
        Clicked();
    }
    return false;
}

// Showing needs data, since the verb depends on the type; hiding works on an empty tile too.
void InventoryItem::ShowPrompt(bool show)
{
    if (prompt)
        prompt->SetVisible(show);
    if (!show)
        return;
    // Created when first shown, so tiles that are never selected go without one. It is filled
    // again at each showing, because the entry or its verb may have changed.
    if (!prompt) {
        prompt = New<engine::ConsoleButton>();
        addChild(prompt);
    }
    std::string verb;
    if (data->ChestDef || data->Type == Type::DialogShortcut)
        verb = game::Text("OPEN_TEXT"_sym, "Open");
    else if (data->Type == Type::Gem || data->Type == Type::CorruptedGem)
        verb = game::Text("SHOP_TEXT"_sym, "Shop");
    else if (data->Type == Type::TimeGatePiece)
        verb = game::Text("time_gates"_sym, "Time Gates");
    else
        verb = game::Text("use"_sym, "Use");
    // The "$" stands for the button's icon: inside the tile it is alone, below the tile the verb
    // follows, as in "$ Open".
    prompt->Init(engine::ConsoleButtonData(
        gamepadButton, ConsolePromptInside ? std::string("$") : "$ " + verb, counter->Font()));
    prompt->Layout();
    prompt->SetScale(ConsolePromptInside ? 0.7f : 1);
    // Only UpperLeft is told apart; the other anchors all put the prompt in the lower left corner.
    const bool high = ConsoleInsidePromptAnchor == Anchor::UpperLeft;
    if (ConsolePromptInside)
        prompt->SetPosition({edge, high ? edge : size.y - edge - prompt->Height()});
    else
        prompt->SetPosition({std::floor((size.x - prompt->Width()) / 2), size.y + edge});
}

// --- The account changes

void InventoryItem::BuffInventoryChanged(BuffDef& changed)
{
    // Matched by ID rather than by object, and the amount is fetched from the handler, as the
    // event carries only the definition.
    if (data && data->Type == Type::Buff && data->BuffDef->ID == changed.ID)
        SetAmount(UserData::Instance().BuffHandler().GetInventoryAmount(changed.ID));
}

void InventoryItem::ChestPackUpdated(std::int32_t packID)
{
    if (data && data->Type == Type::ChestPack && data->ChestPack->PackID == packID)
        SetAmount(data->ChestPack->ChestsRemaining());
}

void InventoryItem::ChestsUpdated(std::int32_t typeID)
{
    if (data && data->Type == Type::Chest && data->ChestDef->ID == typeID)
        SetAmount(UserData::Instance().ChestHandler().GetChestCount(typeID, PackMode::SingleChests));
}

void InventoryItem::GemsChanged()
{
    if (data && data->Type == Type::Gem)
        SetAmount(UserData::Instance().RedRubies());
}

void InventoryItem::CorruptedGemsChanged()
{
    // The same source as in Init, so an update and a fresh Init show the same number.
    if (data && data->Type == Type::CorruptedGem)
        SetAmount(double(UserData::Instance().SpecialEvents().GetCorruptedGemDisplayAmount()));
}

}
