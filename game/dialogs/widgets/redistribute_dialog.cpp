/*
 * Lets the player hand back what was spent on a hero, after showing what is lost, what changes and
 * what is gained. Showing starts with a refresh of the offers: the dialog opens when the handler
 * calls back, and the offer is then looked up anew by the hero's ID. That callback empties and
 * refills three sections of boxes, writes the texts, lays them out from top to bottom and opens
 * the dialog. Lost and changed things carry a tooltip whose cards are built when it is shown.
 * Accepting leads through a confirmation to the claim, whose callback closes the dialog.
 */
#include "game/dialogs/widgets/redistribute_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_equipment_box.h"
#include "game/dialogs/package_deals/package_deal_loot_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_redistribute_handler.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// The inside width comes to 520 - 2 * 20 = 480.
constexpr float width = 520, border = 20, inside = width - 2 * border, gap = 10;
constexpr float boxSize = 52;
// Subtracted from the level and then cut off at 0, so items up to level 10000 end at 0.
constexpr double levelsTakenBack = 10000; // of an item: all
constexpr Vector2 buttonSize{130, 40};
constexpr std::string_view arrowGraphic = "Icon_UI_ArrowHorz";

UserRedistributeHandler& Offers()
{
    return UserData::Instance().RedistributeHandler();
}

// Returns null if the box can't be set up for this loot. Callers then leave the thing out.
Ref<PackageDealLootBox> MakeBox(const ChestLootDetails& loot, float size, float margin)
{
    const auto box = New<PackageDealLootBox>();
    if (!box->InitAsType(loot, PackageDealLootBox::Name::Hidden, true))
        return nullptr;
    box->Layout(size, size, margin);
    return box;
}

// Tells whether a full redistribution would change the item. An item without an enchant value
// counts as raised, because the missing value is read as 1. Enchant 0 with bronze gild and no
// legendary effect is the case that gives false.
bool IsRaised(const LootDef& item)
{
    return item.Enchant.value_or(1) != 0 || item.Gild != Shininess::Bronze || item.IsLegendary();
}

// The item after the redistribution: it loses its legendary effect and, unless `legendaryOnly`, also levels, gilding
// and pigments.
Ref<LootDef> Lowered(const LootDef& item, bool legendaryOnly)
{
    // Works on a copy, because the item itself is still shown beside the result as the state
    // before.
    const Ref<LootDef> lowered = item.Copy();
    lowered->Legendary = nullptr;
    if (legendaryOnly)
        return lowered;
    // An item without an enchant value stays without one. Level 7 gives max(0, 7 - 10000) = 0.
    if (lowered->Enchant)
        lowered->Enchant = std::max(0.0, *lowered->Enchant - levelsTakenBack);
    lowered->Gild = Shininess::Bronze;
    lowered->ClearAppliedPigments();
    return lowered;
}

// The cards of a thing as it is and as it will be, and what the player gets for it.
class Comparison : public engine::Drawable
{
public:
    // Builds from left to right, with `size` as the extent used so far. The first card must come
    // first, since the arrow and the columns of gains take their height from `size.y`. Without
    // `after` the gains follow the first card directly.
    Comparison(ChestCardDef& before, ChestCardDef* after, const ChestLootList& gains)
    {
        constexpr float arrowWidth = 24;
        AddCard(before);
        if (after) {
            engine::AddIcon(*this, arrowGraphic, {arrowWidth, size.y}, {size.x + partGap, 0});
            size.x += partGap + arrowWidth;
            AddCard(*after);
        }
        AddGains(gains);
    }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void AddCard(ChestCardDef& shown)
    {
        // Without an active instance the card gets a null controller.
        QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
        const auto card = New<ChestCard>();
        card->Init(party ? party->Controller() : nullptr, shown, true, shown.CardEnchant);
        const Vector2 full{float(card->FullWidth()), float(card->FullHeight())};
        const float left = size.x > 0 ? size.x + partGap : 0;
        // The card is positioned by its middle, hence the halves.
        card->SetPosition({left + full.x / 2, full.y / 2});
        addChild(card);
        size = {left + full.x, full.y};
    }
    // Fills columns as high as the cards, one after the other to the right. Needs a card before
    // it, because the height is read from `size`.
    void AddGains(const ChestLootList& gains)
    {
        constexpr float side = 64;
        // A column of n boxes has n - 1 gaps, so one gap is added to the height before dividing. A
        // card 274 high gives 280 / 70 = 4 boxes. With a height below 64 this is 0, and the boxes
        // get a column of their own.
        const auto perColumn = std::size_t((size.y + partGap) / (side + partGap));
        const float height = size.y;
        std::vector<engine::Arrangement> column;
        for (std::size_t i = 0; i < gains.size(); ++i) {
            if (const Ref<PackageDealLootBox> box = MakeBox(*gains[i], side, 2)) {
                addChild(box);
                column.emplace_back(box);
            }
            // Goes on collecting until the column is full or the gains are at an end. This stands
            // outside the check for a box, so that a last gain without a box still lets the
            // collected ones be placed.
            if (column.empty() || (column.size() < perColumn && i + 1 < gains.size()))
                continue;
            // The exchange leaves an empty vector for the next column.
            engine::Column(partGap, std::exchange(column, {})).PlaceInMiddleOf({size.x + partGap, 0, side, height});
            size.x += partGap + side;
        }
    }

    static constexpr float partGap = 6;
    Vector2 size;
};

// A thing as it is and, unless it is lost, as it will be. Its tooltip compares them.
class Change : public engine::Drawable, public engine::IGamepadElement
{
public:
    base::Object& AsObject() override { return *this; }
    // `after` stays null here. That leaves out the arrow and the second card in the tooltip.
    Change(ChestLootDetails& lost, const ChestLootList& gains) : gains(gains), before(&lost)
    {
        AddBox()->InitAsCard(lost);
        Complete();
    }
    Change(LootDef& item, LootDef& lowered, const ChestLootList& gains)
        : gains(gains),
          before(item.GetChestCardDef()),
          after(lowered.GetChestCardDef())
    {
        AddBox()->Init(&item, true, true);
        engine::AddIcon(*this, arrowGraphic, {24, boxSize}, {boxSize + 2, 0});
        // The arrow is 24 wide with 2 free on both sides, so the whole comes to 52 + 28 + 52 =
        // 132.
        width += 28;
        AddBox()->Init(&lowered, true, true);
        Complete();
    }
    float Width() const override { return width; }
    float Height() const override { return boxSize; }

    bool OnGamepadSelectionChanged(bool selected) override
    {
        // The prompt names the button that opens the tooltip, so it shows just while this is
        // selected on a console.
        prompt->SetVisible(selected && engine::IsConsole());
        if (!selected)
            tip->Hide();
        return true; // the usual ring shows it
    }
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override
    {
        // Y toggles the tooltip when pressed. Its release and other buttons are not taken.
        if (button != engine::GamepadButton::Y || mode != engine::GamepadButtonMode::Down)
            return false;
        if (tip->IsShown())
            tip->Hide();
        else
            tip->Show();
        return true;
    }

private:
    // Adds a box at the right end. `width` is both the place of the next box and the total so far.
    Ref<HeroEquipmentBox> AddBox()
    {
        const auto box = New<HeroEquipmentBox>();
        box->Layout(boxSize, boxSize);
        box->SetX(width);
        box->SetMouseChildren(false);
        addChild(box);
        width += boxSize;
        return box;
    }
    // Must come after the last box, because the hover area and the prompt are placed by the final
    // width.
    void Complete()
    {
        tip.emplace(*engine::AddBox(*this, {0, 0, width, boxSize}, Color::Clear));
        tip->HasArrow = true;
        // The cards are made when the tooltip is shown, not together with the dialog, which may
        // hold many of these.
        tip->OnShow
            = Bind(this, [this](ToolTipData& data) { data.BuildFrom(*New<Comparison>(*before, after, gains)); });
        prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::Y, "$", "Zhavarr20", 24));
        prompt->Layout();
        // With two boxes the prompt is centred over the arrow: one 24 wide would be at (132 - 24)
        // / 2 = 54. With a single box it goes to the right edge.
        prompt->SetPosition({after ? (width - prompt->Width()) / 2 : width - prompt->Width(), 0});
        prompt->SetVisible(false);
        addChild(prompt);
    }

    // A copy, since the tooltip reads it long after the constructor's argument may be gone.
    const ChestLootList gains;
    const Ref<ChestCardDef> before;
    const Ref<ChestCardDef> after; // none: it is lost
    // Optional because it needs the hover area, which doesn't exist before Complete.
    std::optional<HoverTip> tip;
    const Ref<engine::ConsoleButton> prompt = New<engine::ConsoleButton>();
    float width = 0;
};

}

// The texts that depend on the offer stay empty until Refreshed writes them. The countdown is
// given the label `timeLeft`, so that member has to be declared before it.
RedistributeDialog::RedistributeDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(engine::AddPanel(*this, "BGStandard")),
      title(engine::AddLabel(*this, "", "Zhavarr20", {.width = inside, .align = "center", .outlined = true})),
      timeLeft(engine::AddLabel(
          *this, "", "Zhavarr14", {.width = inside, .align = "center", .color = UIConstants::LightYellow})),
      description(engine::AddLabel(*this, "", "Verdana14", {.width = inside})),
      losses(AddSection("redistribute_lose_title"_sym, "These feats are forgotten:")),
      changes(AddSection("redistribute_change_title"_sym, "This equipment loses its levels:")),
      gains(AddSection("redistribute_gain_title"_sym, "And you get:")),
      warning(
          engine::AddLabel(*this, "", "Verdana14", {.width = inside, .align = "center", .color = UIConstants::Orange})),
      acceptButton(
          engine::AddButton(*this, "Button_SimpleGreen", game::Text("dismantle"_sym, "Redistribute"), buttonSize)),
      closeButton(engine::AddButton(*this, "Button_SimpleRed", game::Text("cancel"_sym, "Cancel"), buttonSize)),
      countdown(*timeLeft)
{
    SetClickBackgroundToClose(true);
    acceptButton->OnClick = Bind<&RedistributeDialog::AcceptClicked>(this);
    closeButton->OnClick = Bind<&RedistributeDialog::Close>(this);
    // When the time is over the dialog closes by itself, as if the player had cancelled.
    countdown.OnOver = Bind<&RedistributeDialog::Close>(this);
}

RedistributeDialog::Section RedistributeDialog::AddSection(Symbol key, std::string_view words)
{
    return {engine::AddLabel(*this, game::Text(key, words), "Verdana14", {.width = inside}), {}};
}

void RedistributeDialog::Show(RedistributeDef& of)
{
    // Keeps the ID and not the definition, because the refresh may change or end the offer.
    heroID = of.HeroID;
    Offers().RefreshRedistribute(Bind<&RedistributeDialog::Refreshed>(this));
}

void RedistributeDialog::Hide(bool instant)
{
    GameDialogs::Instance().HideColoredToolTip();
    Dialog::Hide(instant);
}

engine::IGamepadElement* RedistributeDialog::GetDefaultGamepadElement() const
{
    // Starts on the first gain, or on the close button if nothing is gained.
    return gains.items.empty() ? closeButton.Get() : dynamic_cast<engine::IGamepadElement*>(gains.items.front().Get());
}

// --- Display

void RedistributeDialog::Refreshed()
{
    // Without an offer this returns before ShowDialog, so nothing opens.
    offer = Offers().GetHeroRedistribute(heroID);
    if (!offer) // the offer has ended
        return;
    // The dialog can be shown again, so the boxes of the last showing have to go first.
    for (Section* const section : {&losses, &changes, &gains})
        Clear(*section);
    for (ChestLootDetails* const lost : offer->Losing)
        Add(losses, New<Change>(*lost, offer->GetBreakdown(lost->Key())));
    // If the hero isn't found, the section of changes stays empty and hides its title. Otherwise
    // it takes the items that Lowered would alter: the legendary ones if the offer is for those
    // alone, else whatever IsRaised finds.
    if (const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(heroID))
        for (LootDef* const item : hero->Loot())
            if (offer->LegendaryOnly ? item->IsLegendary() : IsRaised(*item))
                Add(changes,
                    New<Change>(*item, *Lowered(*item, offer->LegendaryOnly),
                        offer->GetBreakdown(item->GetChestLootDetails()->Key())));
    for (const ChestLootDetails* const gain : offer->Rewards)
        if (const Ref<PackageDealLootBox> box = MakeBox(*gain, boxSize, 4))
            Add(gains, box);

    const bool legendary = offer->LegendaryOnly, hasGains = !offer->Rewards.empty();
    engine::ChangeText(*title,
        legendary ? game::Text("redistribute_legendary_title"_sym, "Redistribute Legendary Equipment")
                  : game::Text("redistribute_title"_sym, "Redistribute"));
    engine::ChangeText(*description,
        legendary ? game::Text("redistribute_legendary_description"_sym,
                        "For a short time this hero's legendary equipment can be turned back into what it was made of.")
                  : game::Text("redistribute_description"_sym,
                        "For a short time this hero can hand back what you spent on feats and equipment."));
    engine::ChangeText(*warning,
        hasGains ? base::Concat(game::Text("redistribute_warning_description"_sym, "This can't be undone."), " ",
                       game::Text("redistribute_proceed_description"_sym, "Do you want to go on?"))
                 : game::Text("redistribute_no_description"_sym, "There is nothing to redistribute."));
    // Without rewards there is nothing to accept, and the other button reads "Close" instead of
    // "Cancel".
    acceptButton->SetVisible(hasGains);
    closeButton->SetButtonText(hasGains ? game::Text("cancel"_sym, "Cancel") : game::Text("close"_sym, "Close"));
    countdown.Init(engine::SimpleTimeRemaining(std::int32_t(offer->TimeLeft())),
        game::Text("time_remaining"_sym, "Time Remaining") + ": $time");
    // Comes after the texts are written, because it measures their heights, and before opening,
    // because it sets the dialog's size.
    Layout();
    ShowDialog();
}

void RedistributeDialog::Clear(Section& section)
{
    // The exchange empties the section at once, while the old list keeps its items alive until the
    // loop ends.
    for (engine::Drawable* const item : std::exchange(section.items, {}))
        item->RemoveFromParent();
}

void RedistributeDialog::Add(Section& section, const Ref<engine::Drawable>& item)
{
    addChild(item);
    section.items.push_back(item);
}

// --- Places

float RedistributeDialog::Place(const Section& section, float y)
{
    // Places one section from `y` down and returns where the next one starts. An empty section
    // takes no room.
    section.title->SetVisible(!section.items.empty());
    if (section.items.empty())
        return y;
    section.title->SetPosition({border, y});
    y += std::ceil(section.title->TextHeight()) + gap / 2;
    // Counts by the width of the first item, so the items of a section should be equally wide.
    // Changes of 132 give (480 + 10) / (132 + 10) = 3 in a row, lost things of 52 give 7. An item
    // wider than 480 would give 0, and the loop below would not advance.
    const auto perRow = std::size_t((inside + gap) / (section.items.front()->Width() + gap));
    for (std::size_t first = 0; first < section.items.size(); first += perRow) {
        std::vector<engine::Arrangement> row;
        for (std::size_t i = first; i < std::min(first + perRow, section.items.size()); ++i)
            row.emplace_back(section.items[i]);
        // Rows are centred one by one, so a last row with fewer items is in the middle too.
        engine::Row(gap, std::move(row)).PlaceInMiddleOf({border, y, inside, boxSize});
        y += boxSize + gap;
    }
    return y;
}

void RedistributeDialog::Layout()
{
    // `y` runs down the dialog and is moved on by each step, so the order of the calls is the
    // order on the screen.
    float y = border;
    const auto place = [&](engine::Drawable& text, float below) {
        text.SetPosition({border, y});
        y += std::ceil(text.TextHeight()) + below;
    };
    place(*title, 2);
    place(*timeLeft, gap);
    place(*description, 1.5f * gap);
    for (const Section* const section : {&losses, &changes, &gains})
        y = Place(*section, y);
    y += gap;
    place(*warning, 1.5f * gap);
    engine::Row(20, {acceptButton, closeButton}).PlaceInMiddleOf({border, y, inside, buttonSize.y});
    frame->SetWidth(width);
    frame->SetHeight(y + buttonSize.y + border);
    // The dialog's size is that of the frame, which depends on the texts and on the number of
    // rows.
    DialogWidth = std::int32_t(width);
    DialogHeight = std::int32_t(y + buttonSize.y + border);
}

// --- What the player answers

void RedistributeDialog::AcceptClicked()
{
    // Nothing is claimed yet: Accept runs if the player confirms.
    GameDialogs::Instance().ShowGenericConfirmationDialog(offer->LegendaryOnly
            ? game::Text("redistribute_legendary_are_you_sure"_sym,
                  "Are you sure that this hero's equipment shall no longer be legendary?")
            : game::Text(
                  "redistribute_are_you_sure"_sym, "Are you sure that this hero shall lose these feats and levels?"),
        {.yesText = game::Text("yes"_sym, "Yes"),
            .noText = game::Text("no"_sym, "No"),
            .confirm = Bind<&RedistributeDialog::Accept>(this),
            .hold = true});
}

void RedistributeDialog::Accept()
{
    // The dialog stays open until the claim calls back.
    Offers().ClaimRedistribute(*offer, Bind<&RedistributeDialog::Close>(this));
}

}
