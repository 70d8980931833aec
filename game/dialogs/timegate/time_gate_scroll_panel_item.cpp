/*
 * Shows one card of the time gate list: the hero, his gear or his swap partners, the levels behind
 * the gate and a banner for a reduced price. The constructor builds the parts once; Init refills
 * them for a gate and may run again with another one, so it has to set whatever an earlier gate
 * left behind. Init first decides texts and visibility and then calls Layout, which measures the
 * parts. Mouse clicks and the A button both end in Clicked, which hands the gate to OnSelected.
 * With a gamepad, X makes the card the owner of the icons inside it until a button or the stick
 * leads out.
 */
#include "game/dialogs/timegate/time_gate_scroll_panel_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/open_chest/chest_pity_timer_display.h"
#include "game/dialogs/timegate/swap_hero_display.h"
#include "game/game_text.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/hud/notices/hero_equipment_compact_display_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/time_gate_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/widgets/ui_constants.h"

#include <ranges>

namespace game
{

namespace
{

// A gate at this cost shows no price; the banner appears below it.
constexpr std::int32_t usualCost = 6;
constexpr float margin = 10, besideIcons = 20, gap = 4;
// The scale grows with the card: at a height of 250 it is 0.92, at 125 it is 0.46.
constexpr float tallCard = 250, figureScale = 0.92f; // in a card of that height
constexpr float pityHeight = 10;
const Color costColor = Color::FromHex(0xffeb04), costTextColor = Color::FromHex(0x2a1740);

}

TimeGateScrollPanelItem::TimeGateScrollPanelItem()
    : background(engine::AddPanel(*this, "TimeGate_Door")),
      figure(engine::AddGraphic(*this, "")),
      light(engine::AddBox(*this, {}, Color::White)),
      levelGround(engine::AddPanel(*this, "ContainerBox1_NoShadow")),
      levels(engine::AddLabel(*this, "", "Verdana12", {.align = "center"})),
      costGround(engine::AddPanel(*this, "Shop2ButtonBanner")),
      cost(engine::AddLabel(*this, "", "Zhavarr16", {.color = costTextColor})),
      costIcon(engine::AddIcon(*this, "", {24, 24})),
      caption(engine::AddLabel(*this, "", "Verdana11", {.align = "center", .outlined = true})),
      equipment(New<HeroEquipmentCompactDisplay>()),
      pityTimer(New<ChestPityTimerDisplay>()),
      swapHeroes(New<SwapHeroDisplay>()),
      name(engine::AddLabel(*this, "", "Zhavarr18", {.align = "center", .outlined = true})),
      goalTip(*background, ToolTipPosition::Below)
{
    figure->UseRealTime = true;
    // The click and the goal tip belong to the background. These parts lie over it, so the mouse
    // has to pass through them.
    for (const Ref<Drawable>& part : {figure, light, levelGround, costGround, costIcon}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    light->SetAlpha(0);
    costGround->SetTint(costColor);
    // The field is a plain Drawable, so SetGraphicByID is reached through a cast. The cast is
    // unchecked: costIcon has to stay an object of this class.
    static_cast<engine::UniformScaledGraphic&>(*costIcon).SetGraphicByID(UIConstants::TimeGatePieceGraphicID);
    for (Drawable* const part : std::initializer_list<Drawable*>{equipment, pityTimer, swapHeroes})
        addChild(part);
    equipment->EnableToolTips();
    pityTimer->EnableTooltip(true);
    for (Drawable* const part : std::initializer_list<Drawable*>{this, swapHeroes}) { // its icons come later
        part->Events().AddMouseRollOver(Bind<&TimeGateScrollPanelItem::Light>(this));
        part->Events().AddMouseRollOut(Bind<&TimeGateScrollPanelItem::Unlight>(this));
    }
    // The three containers cover part of the background, so a click on them is led to the same
    // handler.
    background->Events().MouseClick.Add(Bind<&TimeGateScrollPanelItem::Clicked>(this));
    for (Drawable* const part : std::initializer_list<Drawable*>{equipment, pityTimer, swapHeroes}) // only tooltips
        part->Events().ContainerMouseClick.Add(Bind<&TimeGateScrollPanelItem::Clicked>(this));
}

// Has to run before the card can be clicked, as Clicked dereferences the gate. Layout comes last
// because it uses the sizes that the new texts and contents give.
void TimeGateScrollPanelItem::Init(TimeGateData& shown, Vector2 size)
{
    gate = &shown;
    SetName("gate of " + gate->ValdrunName());
    Unlight();
    // With 5 pieces a gate that costs 6 is grey, with 6 pieces it isn't. Grey is just a look here:
    // Clicked reports the gate all the same.
    SetGreyscale(gate->Blackout || gate->Cost > UserData::Instance().TimeGateHandler().GatePieces);
    engine::ChangeText(*name, gate->ValdrunName());
    std::vector<std::string> areas;
    // Levels 50, 120 and 300 give the two lines "50" and "120". With a single level there is one
    // line, with none the label is empty.
    for (const std::int32_t level : gate->ObjectiveLevels | std::views::take(2)) // the variant has no area
        areas.push_back(base::Concat(level));
    engine::ChangeText(*levels, base::Join(areas, "\n"));
    std::string goals = gate->Goals();
    std::erase_if(goals, [](char letter) { return letter == '{' || letter == '}'; }); // tooltips have no highlights
    goalTip.SetText(goals);
    const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(gate->ValdrunID);
    // Without a hero these parts are hidden, while name, levels and cost stay. With one they are
    // shown first, which undoes what an earlier gate hid, and InitHero then hides those that don't
    // fit.
    for (Drawable* const part : std::initializer_list<Drawable*>{figure, caption, equipment, pityTimer, swapHeroes})
        part->SetVisible(hero);
    if (hero)
        InitHero(*hero);
    ShowCost();
    Layout(size);
}

// An owned hero shows his equipment and perhaps the pity timer, any other one the heroes he swaps
// with. The caption is the heading for either.
void TimeGateScrollPanelItem::InitHero(const Hero& hero)
{
    const HeroDef& def = hero.Def();
    figure->LoadFromGraphicID(hero.GraphicLarge(), -1, -1, true);
    figure->SetSequence(def.AnimationFrames.Idle());
    figure->gotoAndPlay(0);
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(def.GoldChestID);
    equipment->SetVisible(hero.Owned);
    // The chest may be unknown, hence the null check before its timer is read. A negative timer
    // hides the display, though it is still initialised below.
    pityTimer->SetVisible(hero.Owned && chest && chest->GetPityTimer() >= 0);
    swapHeroes->SetVisible(!hero.Owned);
    if (!hero.Owned) {
        const std::vector<Hero*> others = UserData::Instance().HeroHandler().GetSwapHeroes(hero);
        swapHeroes->Init(others);
        // Without swap partners the heading is blank, so that it doesn't announce an empty row.
        engine::ChangeText(
            *caption, others.empty() ? "" : game::Text("SWAPHEROPANEL_SWAPS_WITH_TEXT"_sym, "Swaps with:"));
        // The equipment keeps its earlier contents here; it is hidden, and is filled anew when the
        // card next shows an owned hero.
        return;
    }
    equipment->Init(hero.Loot());
    if (chest)
        pityTimer->Init(*chest);
    engine::ChangeText(*caption, base::Concat(game::Text("ilvl"_sym, "iLvl: "), gate->ItemLevel));
}

void TimeGateScrollPanelItem::ShowCost()
{
    // Cost 6 shows nothing, cost 4 shows "x4" with the icon, and cost 0 shows "FREE" without it.
    const bool isCheap = gate->Cost < usualCost;
    costGround->SetVisible(isCheap);
    cost->SetVisible(isCheap);
    costIcon->SetVisible(isCheap && gate->Cost > 0);
    engine::ChangeText(*cost, gate->Cost == 0 ? game::Text("FREE_TEXT"_sym, "FREE") : base::Concat("x", gate->Cost));
}

// Hero parts are stacked upwards from the lower edge, levels and price sit in the upper corners.
// Needs the final texts, since the arrangements are computed from the sizes of the parts.
void TimeGateScrollPanelItem::Layout(Vector2 size)
{
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // Five units stay free at each edge: a card of 200 by 250 gets a light of 190 by 240 at (5,
    // 5).
    light->Sprite().SetAsBox(std::int32_t(size.x) - 10, std::int32_t(size.y) - 10, Color::White);
    light->SetPosition({5, 5});
    const float width = size.x - 2 * besideIcons;
    equipment->Layout(width, -1, 2);
    pityTimer->Layout(width, pityHeight);
    swapHeroes->Layout(width);
    caption->SetTextAreaWidth(size.x);
    name->SetTextAreaWidth(size.x);
    const engine::Arrangement below
        = engine::Column(gap, {caption, equipment, swapHeroes, pityTimer, name}, engine::Across::Middle);
    // The column ends one margin above the lower edge. In a card 250 high, a column of 100 starts
    // at 250 - 10 - 100 = 140, and the figure is placed at 136.
    const float top = size.y - margin - below.Size().y;
    below.PlaceAt({std::floor((size.x - below.Size().x) / 2), top});
    figure->SetScale(figureScale * size.y / tallCard);
    figure->SetPosition({std::floor(size.x / 2), top - gap});

    engine::Framed(levelGround, 6, engine::Column(0, {levels})).PlaceAt({margin, margin});
    const engine::Arrangement price = engine::Framed(costGround, 6, engine::Row(2, {cost, costIcon}));
    // The price is aligned to the right, so its place depends on the width of the text that
    // ShowCost has set.
    price.PlaceAt({size.x - price.Size().x - margin, margin});
}

void TimeGateScrollPanelItem::Clicked()
{
    OnSelected(*gate);
}

// --- Gamepad

bool TimeGateScrollPanelItem::OnGamepadSelectionChanged(bool selected)
{
    if (selected) {
        Light();
        goalTip.Show();
    } else {
        Unlight();
        goalTip.Hide();
    }
    // Old prompts go first in either case, so being selected twice in a row doesn't leave doubles
    // on the card.
    for (const Ref<engine::ConsoleButton>& prompt : prompts)
        prompt->RemoveFromParent();
    prompts.clear();
    if (!selected)
        return true;
    // The prompt for A moves below the price banner if there is one, as both want the upper right
    // corner. Both places come from the last Layout.
    AddPrompt(engine::GamepadButton::A, costGround->Visible() ? costGround->Y() + costGround->Height() + gap : margin);
    // X is offered under the same condition under which OnGamepadButton accepts it.
    if (!GetAllGamepadElements().empty())
        AddPrompt(engine::GamepadButton::X, caption->Y());
    return true;
}

void TimeGateScrollPanelItem::AddPrompt(engine::GamepadButton button, float y)
{
    const Ref<engine::ConsoleButton> prompt = prompts.emplace_back(New<engine::ConsoleButton>());
    prompt->Init(engine::ConsoleButtonData(button, "$", "Zhavarr16"));
    // The width is read after Init has given the prompt its contents, as it is aligned to the
    // right edge.
    prompt->SetPosition({background->Width() - prompt->Width(), y});
    addChild(prompt);
}

bool TimeGateScrollPanelItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    if (button == engine::GamepadButton::A) {
        Clicked();
        return true;
    }
    // Without icons X counts as not handled, so the card doesn't become an owner that has nothing
    // to select.
    if (button != engine::GamepadButton::X || GetAllGamepadElements().empty())
        return false;
    // From here on OnGamepadOwnerButton and OnGamepadOwnerAxis get the input, until one of them
    // removes the owner again.
    engine::GamepadManager::Instance().PushOwner(*this);
    return true;
}

engine::GamepadElements TimeGateScrollPanelItem::GetAllGamepadElements() const
{
    // InitHero shows this part just for a hero who isn't owned, so its visibility tells which kind
    // of icons the card has.
    if (swapHeroes->Visible())
        return engine::GamepadManager::Instance().GetAllChildrenElements(*swapHeroes);
    engine::GamepadElements worn;
    // Empty slots are left out: three boxes of which one holds loot give one element, and none at
    // all means no prompt for X.
    for (const Ref<HeroEquipmentCompactDisplayItem>& box : equipment->EquipmentBoxes())
        if (box->GetLoot())
            worn.push_back(box);
    return worn;
}

engine::IGamepadElement* TimeGateScrollPanelItem::GetDefaultGamepadElement() const
{
    const engine::GamepadElements all = GetAllGamepadElements();
    // Null tells that there is nothing to select.
    return all.empty() ? nullptr : all.front();
}

// Any button leads out again; others than those that say so act there.
bool TimeGateScrollPanelItem::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // The owner is removed before the button is passed on; otherwise the press would come back to
    // this method. B and X merely lead out, while A, for example, is pressed again for whoever is
    // in charge then.
    engine::GamepadManager::Instance().RemoveOwner(*this);
    if (button != engine::GamepadButton::B && button != engine::GamepadButton::X)
        engine::GamepadManager::Instance().ButtonPressed(button, mode);
    return true;
}

// Below the icons the stick leads out, too.
bool TimeGateScrollPanelItem::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse
        || engine::GamepadUtils::GetDirectionFromVector(stick) != engine::AxisDirection::Down)
        return false;
    // The move among the icons is tried first, and the card gives up ownership if there was none.
    // Either way the stick's movement is used up.
    if (!engine::GamepadManager::Instance().Moved(stick, false))
        engine::GamepadManager::Instance().RemoveOwner(*this);
    return true;
}

}
