/*
 * Shows the potions of one group in a row, next to the group's icon and a text on what the running
 * ones do together. Init collects the buffs and writes the texts; Layout has to follow, as it
 * makes the potion items: one for each buff if they fit into the given places, otherwise rows that
 * a scrolling list lends out. FillPotion fills both kinds, and whether the list is visible decides
 * which kind is in use. Init also subscribes to the party's time scale, and Clear ends that.
 */
#include "game/dialogs/features/potion_group_item.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/features/buff_group_def.h"
#include "game/dialogs/features/potion_inventory_item.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

#include <numeric>

namespace game
{

namespace
{

constexpr float inset = 10, potionGap = 8, textGap = 8, lineGap = 2;
constexpr float mostEnlarged = 1.3f;
// Scroll positions are fractions, so an arrow already goes off when the row is within a thousandth
// of its end.
constexpr float atStart = 0.001f, atEnd = 0.999f;
const Color yellow{1, 0.92156863f, 0.015686275f, 1}, grey{0.7f, 0.7f, 0.7f, 1};

}

PotionGroupItem::PotionGroupItem()
    : border(engine::AddPanel(*this, "UI_EquipmentBox")),
      icon(New<engine::UniformScaledGraphic>()),
      title(engine::AddLabel(*this, "", "Zhavarr14")),
      description(engine::AddLabel(*this, "", "Verdana11", {.color = yellow})),
      nothingRuns(engine::AddLabel(*this, game::Text("no_active_potions"_sym, "No Active Potions"), "Zhavarr16",
          {.align = "center", .color = grey})),
      list(New<List>()),
      arrows(New<engine::LeftRightButtons>())
{
    IsGamepadTraversible = true;
    addChild(icon);
    list->SetHorz(true);
    list->RemoveScrollBar();
    list->SetVisible(false);
    // Rows are filled when the pool lends them and cleared when they go back, so only those in use
    // are tied to a buff.
    list->LendFromPool(Bind<&PotionGroupItem::FillPotion>(this), [](PotionInventoryItem& potion) { potion.Clear(); });
    list->ScrollPane().OnScroll.Add(Bind<&PotionGroupItem::ShowArrows>(this));
    addChild(list);
    arrows->SetVisible(false);
    arrows->OnButtonClicked = Bind(this, [this](bool right) {
        // PlaceList makes the list one gap shorter than a whole number of steps. With that gap
        // added, a click moves by whole potions.
        const std::int32_t view = list->ScrollPane().VisibleHeight() + std::int32_t(potionGap);
        list->ScrollPixelAmount(right ? view : -view, false);
    });
    addChild(arrows);
}

void PotionGroupItem::Init(QuellaneGameInstance& of, const BuffGroupDef& group)
{
    // Ends the subscription to the last party and empties the running buffs, which would otherwise
    // pile up with each call.
    Clear();
    party = &of;
    amountsAdd = group.EffectAmountsAdd;
    icon->SetGraphicByID(group.GraphicID);
    engine::ChangeText(*title, group.Title);
    const auto held = UserData::Instance().BuffHandler().InventoryBuffsByID();
    buffs.clear();
    for (const std::int32_t id : group.BuffIDs) {
        // The account's own buff comes first. The general definition takes its place for a potion
        // that isn't held, so every potion of the group has an entry.
        BuffDef* const inInventory = held.Get(id);
        buffs.emplace_back(inInventory ? inInventory : OstvarsGameDataSet::Instance().GetBuffDefByID(id));
        // Keeps the group's order, which matters because Describe takes the first running buff as
        // the model for the text.
        if (BuffDef* const active = of.BuffHandler().GetActiveBuff(id))
            running.emplace_back(active);
    }
    familiarSlot = of.Controller()->GetFamiliarDisplay().GetFamiliarSlotByAssignment(
        AssignmentType::BuffType, group.FamiliarAssignment);
    // The slot comes from the party's familiar display and is only borrowed here.
    if (familiarSlot)
        addChild(familiarSlot);
    engine::ChangeText(*description, Describe());
    description->SetVisible(!running.empty());
    nothingRuns->SetVisible(running.empty());
    of.OnTimeScaleChanged.Add(Bind<&PotionGroupItem::TimeScaleChanged>(this));
}

void PotionGroupItem::Clear()
{
    if (party)
        party->OnTimeScaleChanged.Remove(Bind<&PotionGroupItem::TimeScaleChanged>(this));
    party = nullptr;
    // The slot may have been given another parent since. Then it is left where it is.
    if (familiarSlot && familiarSlot->Parent() == this)
        familiarSlot->RemoveFromParent();
    familiarSlot = nullptr;
    for (PotionInventoryItem* const potion : ShownPotions())
        potion->Clear();
    running.clear();
}

// The one place that knows where the items are, for the methods that go through them. Layout sets
// the list's visibility on which this depends.
std::vector<PotionInventoryItem*> PotionGroupItem::ShownPotions() const
{
    return list->Visible() ? list->ShownRows() : std::vector<PotionInventoryItem*>(potions.begin(), potions.end());
}

// --- What they do together

std::string PotionGroupItem::Describe() const
{
    if (running.empty())
        return {};
    BuffDef& first = *running.front();
    // For time scale the party's total multiplier is shown, not an amount worked out from the
    // running buffs. The cap reads as 10 if the rule is missing.
    if (first.IsTimeScaleBuff()) {
        const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("time_scale_cap"_sym);
        const std::int32_t cap = rule ? engine::SafeRead::Int(rule->Rule, "cap"_sym, 10) : 10;
        return game::Text("time_scale_potion_buff_desc"_sym,
            "Current total acceleration: $amount (caps at $time_scale_cap)",
            {{"$time_scale_cap", base::Concat(cap, "x")},
                {"$amount", base::Concat(engine::Utils::FormatBigNumber(party->CurrentTimeScaleMultiplier()), "x")}});
    }
    const EffectDef* const effect = first.GetEffectDef();
    if (!effect)
        return {};
    std::vector<Quad> amounts;
    for (const Ref<BuffDef>& buff : running)
        amounts.push_back(buff->BaseEffectAmount());
    // Depending on the group, amounts are summed or combined by MultAmounts. Summed, 50 and 100
    // give 150.
    const Quad amount = amountsAdd ? std::accumulate(amounts.begin(), amounts.end(), Quad(0))
                                   : EffectKeyCollection::MultAmounts(amounts);
    // The first buff's effect writes the description, with the joint amount in place of its own.
    // This relies on the running buffs of a group having the same sort of effect.
    Json together;
    together.Set("amount"_sym, double(amount));
    return effect->GetEffectDescription(party->Controller(), &first, {.overrideData = &together});
}

void PotionGroupItem::TimeScaleChanged()
{
    // Only the time scale text reads the party's multiplier; the others stay as Init wrote them.
    if (running.empty() || !running.front()->IsTimeScaleBuff())
        return;
    engine::ChangeText(*description, Describe());
    // The new text may have another height, and the two texts are centred together.
    PlaceTexts();
}

// --- Layout

void PotionGroupItem::Layout(Vector2 to, std::size_t places)
{
    size = to;
    border->SetWidth(size.x);
    border->SetHeight(size.y);
    const float tile = size.y - 2 * inset, step = tile + potionGap;
    icon->SetSize(tile, tile, mostEnlarged);
    icon->SetPosition({inset, inset});
    // At 600 by 80 with 4 places, a tile is 60 and a step 68, so the row starts at 600 - 272 - 2 =
    // 326. The last potion then ends at 590, as far from the border as the icon is on the left.
    const float firstX = size.x - float(places) * step - 2;
    const bool scrolls = buffs.size() > places;
    // Must be set before potions are placed, since PlacePotions and FillPotion read it.
    list->SetVisible(scrolls);
    arrows->SetVisible(scrolls);
    if (scrolls)
        PlaceList(firstX, places);
    else
        list->Clear();
    // Needed when the list scrolls, too: it then removes the single items of an earlier layout.
    PlacePotions(firstX);
    const float textX = inset + tile + textGap;
    for (engine::Drawable* const text : {title.Get(), description.Get(), nothingRuns.Get()}) {
        text->SetTextAreaWidth(firstX - textX - textGap);
        text->SetX(textX);
    }
    // Comes last because the widths set above decide how the texts wrap and so how tall they are.
    PlaceTexts();
}

// Those that the list doesn't hold.
void PotionGroupItem::PlacePotions(float left)
{
    const std::size_t count = list->Visible() ? 0 : buffs.size();
    // Items are used again from one layout to the next. Surplus ones are cleared before they leave
    // the display, and missing ones are made in the loop below.
    for (; potions.size() > count; potions.pop_back()) {
        potions.back()->Clear();
        potions.back()->RemoveFromParent();
    }
    const float tile = size.y - 2 * inset;
    for (std::size_t i = 0; i < count; ++i) {
        if (i == potions.size())
            addChild(potions.emplace_back(New<PotionInventoryItem>()));
        FillPotion(*potions[i], buffs[i]);
        potions[i]->SetPosition({left + float(i) * (tile + potionGap), inset});
    }
}

void PotionGroupItem::FillPotion(PotionInventoryItem& potion, const Ref<BuffDef>& buff)
{
    // After Clear there is no party to fill a potion from, though the list may still ask.
    if (!party)
        return;
    // In a scrolling row the tip goes by the arrows, which stay put. Otherwise it goes by the
    // first potion, which exists by now because PlacePotions adds an item before filling it.
    potion.TipBeside = list->Visible() ? static_cast<engine::Drawable*>(arrows.Get()) : potions.front().Get();
    potion.Init(*party, *buff);
    potion.Layout(size.y - 2 * inset);
    potion.PositionFamiliar();
}

// The arrows share the room of one potion. Rows stay where they are: the gamepad may have selected one.
void PotionGroupItem::PlaceList(float left, std::size_t places)
{
    const float tile = size.y - 2 * inset, step = tile + potionGap;
    // Two arrows and the gap between them make up one tile: with 60, each is floor(52 / 2) = 26.
    // With 4 places the list is 3 * 68 - 8 = 196 long, and arrows, gaps and list come to 264, the
    // same as four potions.
    const float arrowWidth = std::floor((tile - potionGap) / 2);
    arrows->SetSize(arrowWidth, tile);
    arrows->Layout(float(places) * step - potionGap);
    arrows->SetPosition({left, inset});
    list->SetPosition({left + arrowWidth + potionGap, inset});
    list->MaskExpand = {0, inset, 0, 0}; // familiars stand out
    list->Layout(std::int32_t(float(places - 1) * step - potionGap), std::int32_t(tile), 1, {potionGap, 0});
    const auto entries = list->ScrollPane().Items();
    // Rows are rebuilt only if their number or size has changed. The number is compared first, and
    // there are more buffs than places here, so entries[0] is read only when it exists.
    if (entries.size() != buffs.size() || entries[0]->Width() != tile)
        list->SetItems(buffs, std::int32_t(tile), std::int32_t(tile));
    else
        for (std::size_t i = 0; i < buffs.size(); ++i) {
            entries[i]->SetData(buffs[i]);
            // A row out of view has no item. It gets the new buff as data and is filled when it is
            // lent one.
            if (PotionInventoryItem* const potion = entries[i]->Clip())
                FillPotion(*potion, buffs[i]);
        }
    ShowArrows();
}

void PotionGroupItem::ShowWholePotions()
{
    if (!list->Visible())
        return;
    const float step = size.y - 2 * inset + potionGap;
    // Goes to the nearest potion: with a step of 68, a scroll of 150 is 2.2 steps and becomes
    // index 2.
    list->ScrollPane().ScrollToIndex(std::int32_t(std::round(list->ScrollPane().CurrentScrollAmount() / step)), true);
}

void PotionGroupItem::ShowArrows()
{
    const float percent = list->GetScrollPercent();
    arrows->SetLeftButtonEnabled(percent > atStart);
    arrows->SetRightButtonEnabled(percent < atEnd);
}

void PotionGroupItem::PlaceTexts()
{
    // With nothing running, the title stays at the top and the notice is centred alone. Otherwise
    // title and description are centred as one block: in a height of 80, texts of 20 and 28 start
    // at 15 and 37.
    if (running.empty()) {
        title->SetY(inset);
        nothingRuns->SetY((size.y - nothingRuns->TextHeight()) / 2);
        return;
    }
    title->SetY((size.y - title->TextHeight() - lineGap - description->TextHeight()) / 2);
    description->SetY(title->Y() + title->TextHeight() + lineGap);
}

void PotionGroupItem::PositionFamiliars(std::size_t places, float dialogWidth)
{
    if (familiarSlot) {
        // Leaves out a square of the full height for each place and another 50: a dialog 900 wide
        // with 4 places and a height of 80 leaves 530.
        const auto width = std::int32_t(dialogWidth - float(places) * size.y - 50);
        engine::Drawable& hole = familiarSlot->CutoutBox();
        hole.SetNineRect(DefaultNineRect);
        hole.SetWidth(float(width));
        hole.SetHeight(size.y);
        familiarSlot->SaveTrueBounds(width, std::int32_t(size.y));
    }
    for (PotionInventoryItem* const potion : ShownPotions())
        potion->PositionFamiliar();
}

void PotionGroupItem::UpdateTimes()
{
    // Potions scrolled out of view are passed over; FillPotion sets them up when they come in.
    for (PotionInventoryItem* const potion : ShownPotions())
        potion->UpdateTime();
}

}
