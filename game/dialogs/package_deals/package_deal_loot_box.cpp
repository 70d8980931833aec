/*
 * Shows a single reward as an icon with a count, and describes it in a tooltip on hover or on a
 * gamepad button. The Init methods translate a reward or definition into Contents, and Show puts
 * these on the display nodes. The tooltip isn't built then: Contents carries a callback that fills
 * it each time it opens. Layout comes after an Init, as it fits the count text to the box. Mouse
 * and gamepad share showingTooltip, so either can close what the other opened.
 */
#include "game/dialogs/package_deals/package_deal_loot_box.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/familiar_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t uncommon = 2, rare = 3, epic = 4; // frames
constexpr std::int32_t tikkorPieceGraphic = 8013;
// Colour for the part of a name that stands in braces, such as "{Golden Epic}".
constexpr Color marked{1, 0.902f, 0.251f, 1};

std::string Written(Quad count)
{
    return engine::Utils::FormatBigNumber(count, false, GameSettings::MaxGemDigitsBeforeScientific);
}

}

PackageDealLootBox::PackageDealLootBox()
    : background(engine::AddPanel(*this, "UI_EquipmentBox")),
      lootGraphic(engine::AddIcon(*this, "", {64, 64})),
      countText(New<engine::DropShadowText>()),
      nameText(engine::AddLabel(*this, "", "Verdana12", {.align = "center"}))
{
    addChild(countText);
    // Icon and count lie over the background, which is the node that listens for the pointer. They
    // let it through so that the tooltip doesn't close above them.
    lootGraphic->SetMouseEnabled(false);
    lootGraphic->SetMouseChildren(false);
    countText->SetMouseEnabled(false);
    background->Events().MouseEnter.Add(Bind<&PackageDealLootBox::ShowCardToolTip>(this));
    background->Events().MouseExit.Add(Bind<&PackageDealLootBox::HideCardToolTip>(this));
    // The controller is taken once, when the box is made, and is null if no instance is active at
    // that moment.
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    toolTip.SetController(party ? party->Controller() : nullptr);
}

// --- Display

bool PackageDealLootBox::InitAsType(const ChestLootDetails& loot, Name name, bool includeBackground)
{
    // There are three outcomes: no Contents for an unknown kind, empty Contents for a known kind
    // whose definition is missing, and filled Contents. Only the last reaches Show, but the last
    // two both return true.
    std::optional<Contents> found = ContentsOf(loot);
    if (!found)
        return false;
    if (found->graphic > 0 || found->rarity > 0)
        Show(std::move(*found), name);
    // Set in both cases, so that a box used again gets its frame back after it was shown without
    // one.
    background->SetAlpha(includeBackground ? 1 : 0);
    return true;
}

void PackageDealLootBox::Init(const LootDef& item, Name name, EpicItems epics)
{
    Show(ContentsOf(item, epics), name);
}

void PackageDealLootBox::InitChestDef(ChestTypeDef& chest, std::int32_t count)
{
    Show(ContentsOf(chest, count), Name::Hidden);
}

void PackageDealLootBox::InitAsChests(std::int32_t count)
{
    // Without a definition for the gold chest the box keeps what it had.
    if (ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(ChestTypeDef::GOLD_CHEST_ID))
        InitChestDef(*chest, count);
}

// The first kind with an amount above 0 wins and the rest is ignored: a reward with both an item
// and a chest shows the item. The order of these tests is therefore part of the result.
std::optional<PackageDealLootBox::Contents> PackageDealLootBox::ContentsOf(const ChestLootDetails& loot)
{
    const OstvarsGameDataSet& all = OstvarsGameDataSet::Instance();
    // The tooltip repeats the amount in words, for instance "50x Gems" for a count of 50.
    const auto amountOf = [&](std::int32_t rarity, std::int32_t graphic, std::int32_t count, std::string_view name) {
        return ContentsOf(rarity, graphic, count, base::Concat(Written(count), "x ", name));
    };
    // The callback keeps a plain pointer and runs only when the tooltip opens, so the definition
    // has to outlive these Contents.
    const auto describedBy = [&](auto* definition, std::int32_t rarity, std::int32_t graphic, Quad count,
                                 auto describe) {
        return Contents{rarity, graphic, count, {}, Bind(this, [describe, definition] { describe(*definition); }), {}};
    };
    if (loot.AddLootAmount > 0) {
        const LootDef* const item = all.GetLootDefByID(loot.AddLootID);
        return item ? ContentsOf(*item, EpicItems::Golden) : Contents();
    }
    if (loot.AddBuffAmount > 0 || loot.AddActiveBuffAmount > 0) {
        // An ordinary buff goes before an active one. With amounts 2 and 3 the box shows two of
        // the ordinary buff; with 0 and 3, three of the active one.
        const bool isActive = loot.AddBuffAmount <= 0;
        BuffDef* const buff = all.GetBuffDefByID(isActive ? loot.AddActiveBuffID : loot.AddBuffID);
        return buff ? ContentsOf(*buff, isActive ? loot.AddActiveBuffAmount : loot.AddBuffAmount, isActive)
                    : Contents();
    }
    if (loot.AddFamiliarAmount > 0) {
        FamiliarDef* const familiar = all.GetFamiliarDefByID(loot.AddFamiliarID);
        return !familiar ? Contents()
                         : describedBy(familiar, epic, familiar->GraphicID, loot.AddFamiliarAmount,
                               [this](FamiliarDef& shown) { toolTip.BuildFrom(shown, {}, {}); });
    }
    if (loot.AddFamiliarSkinAmount > 0) {
        FamiliarSkinDef* const skin = all.GetFamiliarSkinDefByID(loot.AddFamiliarSkinID);
        return !skin ? Contents()
                     : describedBy(skin, epic, skin->GraphicID, loot.AddFamiliarSkinAmount,
                           [this](FamiliarSkinDef& shown) { toolTip.BuildFrom(shown); });
    }
    if (loot.AddSkinAmount > 0) {
        const HeroSkinDef* const skin = all.GetHeroSkinDefByID(loot.AddSkinID);
        return !skin ? Contents()
                     : ContentsOf(epic, skin->BaseGraphicID(), loot.AddSkinAmount,
                           base::Concat(game::Text("skin"_sym, "Skin"), ": ", skin->Name));
    }
    if (loot.AddChestAmount > 0) {
        ChestTypeDef* const chest = all.GetChestTypeDefByID(loot.AddChestID);
        return chest ? ContentsOf(*chest, loot.AddChestAmount) : Contents();
    }
    if (loot.AddSoftCurrencyAmount > 0)
        return amountOf(epic, UIConstants::GemGraphicID, loot.AddSoftCurrencyAmount, game::Text("gems"_sym, "Gems"));
    if (loot.AddTimeGatePieceAmount > 0)
        return amountOf(epic, UIConstants::TimeGatePieceGraphicID, loot.AddTimeGatePieceAmount,
            loot.AddTimeGatePieceAmount == 1 ? game::Text("time_gate_piece"_sym, "Time Gate Piece")
                                             : game::Text("time_gate_pieces"_sym, "Time Gate Pieces"));
    if (loot.AddLegendaryCurrencyAmount > 0)
        return amountOf(
            epic, loot.CardGraphic, std::int32_t(loot.AddLegendaryCurrencyAmount), UserLegendaryHandler::PointsName());
    if (loot.AddTikkorCraftPieceAmount > 0)
        return amountOf(rare, tikkorPieceGraphic, loot.AddTikkorCraftPieceAmount,
            game::Text("tikkor_component_pieces"_sym, "Tikkor Component Pieces"));
    if (loot.AddPatronCurrencyAmount > 0) {
        const PatronDef* const patron = all.GetPatronDefByID(loot.AddPatronCurrencyID);
        return !patron ? Contents()
                       : amountOf(uncommon, patron->CurrencyGraphicID, std::int32_t(loot.AddPatronCurrencyAmount),
                             loot.AddPatronCurrencyAmount == 1 ? patron->CurrencyName : patron->CurrencyNamePlural);
    }
    if (loot.AddHeroAmount > 0) {
        const HeroDef* const hero = all.GetHeroDefByID(loot.AddHeroID);
        return !hero ? Contents()
                     : ContentsOf(rare, hero->Graphic, loot.AddHeroAmount,
                           game::Text("unlocks_hero_if_not_owned"_sym, "Unlocks $hero (if you don't already own them)",
                               {{"$hero", hero->Name()}}));
    }
    if (loot.AddFeatAmount > 0) {
        HeroFeatDef* const feat = all.GetHeroFeatDefByID(loot.AddFeatID);
        // The fixed count of 1 makes the box show "x1", whatever the amount in the reward.
        return !feat ? Contents() : describedBy(feat, feat->Rarity, feat->GraphicID, 1, [this](HeroFeatDef& shown) {
            toolTip.InitCard(shown);
            toolTip.ShowHeroPortraitOnCard = true;
        });
    }
    if (loot.AddExternalAmount > 0) {
        // These rewards have no definition to describe, so there is no main tooltip. Their text
        // goes into the message, which opens below the box. An amount of 1 becomes 0 here and
        // leaves the count hidden.
        Contents other{
            std::int32_t(loot.CardRarity), loot.CardGraphic, loot.Amount > 1 ? loot.Amount : Quad(0), {}, {}, {}};
        other.message = loot.CardDescription;
        return other;
    }
    if (loot.UnlockSeasonPass)
        return ContentsOf(epic, UserData::Instance().SeasonsHandler().SeasonPassGraphicID, 0,
            game::Text("season_pass_desc"_sym,
                "Unlocks the ability to claim exclusive Season rewards!\n\nItems displayed are unlocked through the "
                "completion of Season challenges"));
    // This is an empty optional, not empty Contents: it makes InitAsType return false. The
    // branches above return Contents() when only the definition is missing.
    return {};
}

PackageDealLootBox::Contents PackageDealLootBox::ContentsOf(const LootDef& item, EpicItems epics)
{
    const Ref<LootDef> shown = item.Copy(); // the definition stays as it is
    std::string name = shown->Name;
    if (shown->RarityValue() == Rarity::Epic && epics == EpicItems::Golden) {
        shown->Gild = Shininess::Gold;
        name = base::Concat("{", game::Text("rarity_golden_epic"_sym, "Golden Epic"), "} ", name);
    }
    // The count of 0 hides the number for equipment. The callback holds a reference to the copy
    // and so keeps it alive, with its gild, until the Contents are replaced.
    return {std::int32_t(shown->RarityValue()), shown->Graphic, 0, std::move(name),
        Bind(this,
            [this, shown] {
                toolTip.InitCard(*shown);
                toolTip.ShowHeroPortraitOnCard = true;
            }),
        {}};
}

PackageDealLootBox::Contents PackageDealLootBox::ContentsOf(BuffDef& buff, std::int32_t count, bool appliesImmediately)
{
    // Unlike the chest callback, this one holds a counted reference to its definition.
    return {std::int32_t(buff.RarityValue), buff.Graphic, count, {},
        Bind(this,
            [this, shown = Ref<BuffDef>(&buff), appliesImmediately] {
                toolTip.BuildFrom(*shown, false, false, appliesImmediately);
                toolTip.KeepBuffOnReset = shown->KeepOnReset;
            }),
        {}};
}

PackageDealLootBox::Contents PackageDealLootBox::ContentsOf(ChestTypeDef& chest, std::int32_t count)
{
    // Only the address of the chest is kept, so the caller must pass a definition that lives as
    // long as the box shows it.
    return {epic, chest.GraphicID, count, {}, Bind(this, [this, shown = &chest] { DescribeChest(*shown); }), {}};
}

PackageDealLootBox::Contents PackageDealLootBox::ContentsOf(
    std::int32_t rarity, std::int32_t graphic, Quad count, std::string description)
{
    return {rarity, graphic, count, {},
        Bind(this, [this, text = std::move(description)] { toolTip.BuildFromDescription(text); }), {}};
}

// Runs each time the tooltip opens and reads ShinyAmount then, so that field can still be set
// after InitChestDef.
void PackageDealLootBox::DescribeChest(ChestTypeDef& chest)
{
    toolTip.BuildFrom(chest);
    if (ShinyAmount <= 0)
        return;
    const std::string sure = ShinyAmount == 1
        ? game::Text("guaranteed_shiny"_sym, "Guaranteed to receive 1 shiny.")
        : game::Text(
              "guaranteed_amount_shinies"_sym, "Guaranteed to receive $amount shinies.", {{"$amount", ShinyAmount}});
    toolTip.GuaranteeTint = UIConstants::ShininessColors::Gold;
    // The sentence is added to whatever guarantee the chest already states, on a line of its own.
    toolTip.GuaranteeDesc += (toolTip.GuaranteeDesc.empty() ? "" : "\n") + sure;
}

void PackageDealLootBox::Show(Contents shown, Name name)
{
    // An open tooltip describes the old contents, so it is closed before they change.
    HideCardToolTip();
    contents = std::move(shown);
    // This replaces any text from AddMessage, which therefore has to be called after the Init
    // methods.
    message = contents.message;
    background->gotoAndStop(contents.rarity);
    lootGraphic->SetGraphicByID(contents.graphic);
    // A count of 1 is written as "x1"; only values below 1 hide the text.
    countText->SetVisible(contents.count >= 1);
    if (contents.count >= 1)
        countText->SetText(base::Concat("x", Written(contents.count)), "Zhavarr18");
    nameText->SetVisible(name == Name::Shown && !contents.name.empty());
    nameText->SetTextWithHighlightFormating(contents.name, marked, "Verdana12", "center");
}

void PackageDealLootBox::Layout(float width, float height, float toMargin)
{
    size = {width, height};
    margin = toMargin;
    background->SetWidth(width);
    background->SetHeight(height);
    lootGraphic->SetSize(width - 2 * margin, height - 2 * margin, 2);
    lootGraphic->SetPosition({margin, margin});
    nameText->SetTextAreaWidth(width);
    nameText->SetPosition({0, height + 5});
    const std::string font = OverrideCountFont.empty() ? "Zhavarr18" : OverrideCountFont;
    // The text is copied first, because the node is given its own text back with another font.
    countText->SetText(std::string(countText->Text()), font);
    // The scale returns to 1 before measuring, so that an earlier Layout doesn't affect this one.
    // For a box of 90 by 90, a text 40 wide gets min(90 / 60, 80 / 40) = 1.5, and one 160 wide
    // gets 80 / 160 = 0.5. The lower bound of 1 avoids a division by zero for an empty text.
    countText->SetScale(1);
    countText->SetScale(std::min(height / 60, (width - 10) / std::max(countText->TextWidth(), 1.f)));
    countText->SetPosition({width - countText->TextWidth() - 5, height - countText->TextHeight() - 5});
    // Comes last because it reads the size and margin stored above.
    PlaceHint();
}

// --- Tooltips

void PackageDealLootBox::ShowCardToolTip()
{
    if (contents.describe) {
        // The same ToolTipData serves every opening, and the callback sets only some of its
        // fields, so the remains of the last one are cleared first.
        toolTip.Clear();
        contents.describe();
        GameDialogs::Instance().InitShowColoredToolTip(toolTip, ScreenBounds(), TooltipPosition);
    }
    if (!message.empty())
        ShowMessageToolTip();
    // Set even if neither tooltip had anything to show, so that the next press of Y counts as
    // closing.
    showingTooltip = true;
}

void PackageDealLootBox::ShowMessageToolTip()
{
    ToolTipData text;
    text.BuildFromDescription(message);
    // Made on first need and then kept, as few rewards carry a message.
    if (!messageToolTip)
        messageToolTip = New<ColoredGameToolTip>();
    messageToolTip->Init(text, {.reduceSpacing = true});
    messageToolTip->SetArrow(true, "ToolTip_AboveArrow");
    messageToolTip->Show(
        *engine::DialogManager::Instance().GetDialogLayer(), ScreenBounds(), ToolTipPosition::Below, 25);
    messageToolTip->SetMouseEnabled(false);
    messageToolTip->SetMouseChildren(false);
}

void PackageDealLootBox::HideCardToolTip()
{
    // Makes repeated calls harmless. A box that shows nothing also doesn't ask GameDialogs to hide
    // a tooltip.
    if (!std::exchange(showingTooltip, false))
        return;
    GameDialogs::Instance().HideColoredToolTip(toolTip);
    if (messageToolTip)
        messageToolTip->Hide();
}

// --- Gamepad: Y shows the tooltip

void PackageDealLootBox::PlaceHint()
{
    // Layout may run before the hint exists; OnGamepadSelectionChanged then calls this once it has
    // made the button.
    if (!yButton)
        return;
    yButton->Init(engine::ConsoleButtonData("[Y]", "Zhavarr20", std::int32_t(0.4f * size.y)));
    // The button's width is read after Init has set its look. For a box 100 wide with margin 10
    // and a button 30 wide, x is 100 - 5 - 30 = 65.
    yButton->SetPosition({size.x - margin / 2 - yButton->Width(), margin / 2});
}

bool PackageDealLootBox::OnGamepadSelectionChanged(bool selected)
{
    // The hint is made when a box is first selected on a console, so boxes that never are selected
    // go without one.
    if (!yButton && engine::IsConsole()) {
        yButton = New<engine::ConsoleButton>();
        addChild(yButton);
        PlaceHint();
    }
    if (yButton)
        yButton->SetVisible(selected);
    return false;
}

bool PackageDealLootBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // Y opens and closes in turn, while any other button only closes. The hint is hidden as long
    // as the tooltip is open.
    const bool show = button == engine::GamepadButton::Y && !showingTooltip;
    if (yButton)
        yButton->SetVisible(!show);
    if (show)
        ShowCardToolTip();
    else
        HideCardToolTip();
    return false;
}

bool PackageDealLootBox::OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2)
{
    // Any axis event closes the tooltip, even one that leaves the selection where it is.
    HideCardToolTip();
    return false;
}

}
