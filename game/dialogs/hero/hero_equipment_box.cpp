/*
 * Draws a box for a hero's item or for a card from a chest, with its frame, icon, shine, pigments,
 * legendary level and tooltip. Init and InitAsCard each set one of loot and card and clear the
 * other; both go through ShowCard, which removes what the former content left, and end in Layout
 * at the remembered size. The background alone takes the mouse events, and OnClick decides whether
 * hovering and pressing light the box. With a gamepad, selection lights it, and the tooltip opens
 * on selection or on a button.
 */
#include "game/dialogs/hero/hero_equipment_box.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr float inset = 7; // of the border and the icon, from both sides
constexpr std::int32_t mostPigments = 4;
constexpr float hovered = 0.05f, emptyAlpha = 0.5f;
constexpr float toolTipWidth = 225;

// Returns a view of the argument, so the result must not outlive the text behind it.
std::string_view GraphicOr(std::string_view graphic)
{
    return graphic.empty() ? "UI_EquipmentBox" : graphic;
}

}

HeroEquipmentBox::HeroEquipmentBox(std::string_view graphic, bool showShinyBorder)
    : background(engine::AddPanel(*this, GraphicOr(graphic))),
      pressedLight(engine::AddPanel(*this, GraphicOr(graphic))),
      shinyBorder(engine::AddPanel(*this, "CompactHeroEquipment_Shine")),
      hoverLight(engine::AddBox(*this, {}, Color::White)),
      icon(engine::AddIcon(*this, "", {})),
      levelGround(engine::AddBox(*this, {}, Color::Black)),
      levelText(engine::AddLabel(*this, "", "Verdana20", {.align = "center", .color = Color::White})),
      tip(*background),
      hasShinyBorder(showShinyBorder)
{
    pressedLight->SetAdditive(true);
    pressedLight->SetVisible(false);
    hoverLight->SetAlpha(0);
    levelGround->SetAlpha(0.5f);
    // The lights and texts lie over the background and would otherwise take its events. Parts made
    // later, the piece and the pigment dots, turn the mouse off themselves.
    for (Drawable* const part : GetAllChildren())
        if (part != background) {
            part->SetMouseEnabled(false);
            part->SetMouseChildren(false);
        }
    engine::DrawableEventDispatcher& events = background->Events();
    events.MouseEnter.Add(Bind<&HeroEquipmentBox::PointerEntered>(this));
    events.MouseExit.Add(Bind<&HeroEquipmentBox::PointerLeft>(this));
    events.MouseDown.Add(Bind<&HeroEquipmentBox::Pressed>(this));
    events.MouseClick.Add(Bind<&HeroEquipmentBox::Clicked>(this));
    if (engine::IsConsole()) {
        prompt = New<engine::ConsoleButton>();
        prompt->SetPosition({6, 6});
        prompt->SetVisible(false);
        addChild(prompt);
    }
    // Starts as an empty box: frame 0, half transparent, without icon or tooltip.
    Init(nullptr);
}

// --- Display

void HeroEquipmentBox::Init(LootDef* item, bool owned, bool showPigments)
{
    loot = item;
    card = nullptr;
    // There are three looks. No item gives a half transparent box; an item that is not owned gives
    // a solid one with frame 0 and no icon; an owned item shows its rarity, icon and tooltip. An
    // item that is not owned still stays in loot, so a click passes it on.
    const bool isShown = item && owned;
    ShowCard(isShown ? std::int32_t(item->RarityValue()) : 0, isShown ? std::optional(item->Gild) : std::nullopt);
    background->SetAlpha(item ? 1 : emptyAlpha);
    if (isShown)
        icon->SetGraphicByID(item->Graphic);
    icon->SetVisible(isShown);
    // Has to follow ShowCard, which takes the former dots away.
    if (item && showPigments)
        AddPigments();
    UpdateLegendaryTextVisible();
    // New dots have no place yet, so the layout is repeated at the last size.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void HeroEquipmentBox::InitAsCard(ChestLootDetails& shown)
{
    // Without loot a click passes nothing on, and no legendary level is shown.
    loot = nullptr;
    card = &shown;
    ShowCard(std::int32_t(card->CardRarity), card->CardShininess);
    background->SetAlpha(1);
    icon->SetVisible(!card->CardTikkor);
    if (!card->CardTikkor) {
        icon->Clear(); // the card may have no graphic
        icon->SetGraphicByID(card->CardGraphic);
    } else {
        // Made for the first card that needs it and kept. It goes in just below levelGround, so
        // that the level's ground and text stay above it.
        if (!piece) {
            piece = New<TikkorPieceGraphic>();
            piece->SetMouseEnabled(false);
            piece->SetMouseChildren(false);
            addChildAt(piece, getChildIndex(levelGround));
        }
        piece->Init(card->CardTikkor);
        piece->SetVisible(true);
    }
    UpdateLegendaryTextVisible();
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

// Without a gild there is nothing to see but the frame.
void HeroEquipmentBox::ShowCard(std::int32_t frame, std::optional<Shininess> gild)
{
    background->gotoAndStop(frame);
    // No gild counts as bronze, and bronze has no shiny border.
    shinyBorder->SetVisible(hasShinyBorder && gild.value_or(Shininess::Bronze) != Shininess::Bronze);
    shinyBorder->SetSequence(gild == Shininess::Gold ? 1 : 0);
    if (piece)
        piece->SetVisible(false);
    // The exchange empties the member at once, while the loop holds the old dots until they are
    // removed.
    for (const Ref<Drawable>& dot : std::exchange(pigments, {}))
        dot->RemoveFromParent();
    // Describe turns to the card whenever loot is null, so an empty box must have no callback
    // here.
    tip.OnShow = gild ? Callback<void(ToolTipData&)>(Bind<&HeroEquipmentBox::Describe>(this)) : nullptr;
}

void HeroEquipmentBox::AddPigments()
{
    // Bit n stands for the pigment with ID n + 1: a mask of 5, with bits 0 and 2, gives the IDs 1
    // and 3. Bits without a definition are skipped and do not count towards the four dots. The
    // caller makes sure that loot is set.
    for (std::int32_t bit = 0; bit < 32 && std::int32_t(pigments.size()) < mostPigments; ++bit) {
        const PigmentEffectDef* const pigment = loot->HasPigmentsApplied(1u << bit)
            ? OstvarsGameDataSet::Instance().GetPigmentEffectByID(bit + 1)
            : nullptr;
        if (!pigment)
            continue;
        const Ref<Drawable> dot = pigments.emplace_back(engine::AddGraphic(*this, "circle_8"));
        dot->SetTint(pigment->Tint());
        dot->SetMouseEnabled(false);
    }
}

void HeroEquipmentBox::UpdateLegendaryTextVisible()
{
    // Legendary is read after IsLegendary has agreed. In every other case the level is 0, which
    // hides both the ground and the text.
    const std::int32_t level = ShowLegendaryLevel && loot && loot->IsLegendary() ? loot->Legendary->Level : 0;
    levelGround->SetVisible(level > 0);
    levelText->SetVisible(level > 0);
    engine::ChangeText(*levelText, base::Concat(level));
    levelText->SetAlpha(Greyscale() ? 0.5f : 1);
}

void HeroEquipmentBox::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    for (const auto& [panel, room] :
        {std::pair(background, 0.f), std::pair(pressedLight, 0.f), std::pair(shinyBorder, inset)}) {
        // The border is smaller by 7 in all: in a box 60 wide it is 53 wide and starts at
        // floor(3.5) = 3, which leaves 3 on the left and 4 on the right.
        panel->SetWidth(size.x - room);
        panel->SetHeight(size.y - room);
        panel->SetPosition({std::floor(room / 2), std::floor(room / 2)});
    }
    hoverLight->Sprite().SetAsBox(width, height, Color::White);
    const Vector2 inside = size - Vector2{inset, inset};
    icon->SetSize(inside.x, inside.y, 100);
    icon->SetPosition({std::floor(inset / 2), std::floor(inset / 2)});
    if (piece) {
        // Both directions are scaled on their own, so the piece fills a box that is not square by
        // stretching.
        piece->SetScaleX(inside.x / TikkorPieceGraphic::FixedSize);
        piece->SetScaleY(inside.y / TikkorPieceGraphic::FixedSize);
        piece->SetPosition(icon->Position());
    }
    // The prompt starts at 6, so a width smaller by 12 leaves 6 on the right as well.
    if (prompt)
        prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", width - 12));
    // Dots run from the left with 2 between them: four dots 8 wide would stand at 4, 14, 24 and
    // 34.
    float x = 4;
    for (const Ref<Drawable>& dot : pigments) {
        dot->SetPosition({x, size.y - dot->Height() - 6});
        x += dot->Width() + 2;
    }
    levelGround->Sprite().SetAsBox(width - 5, height - 5, Color::Black);
    levelGround->SetPosition({2, 2});
    levelText->SetTextAreaWidth(size.x);
    // Uses the height of the present text, so the level has to be set before the layout.
    levelText->SetY(std::floor((size.y - levelText->TextHeight()) / 2));
}

// --- Tooltip and pointer

void HeroEquipmentBox::Describe(ToolTipData& data)
{
    const Rect area = ScreenBounds();
    // With a screen 1920 wide and a box ending at 1700, the tooltip would reach 1925 and goes to
    // the left. Only a position of Right is changed; others stay as they were chosen.
    const bool fits = area.Right() + toolTipWidth <= float(engine::EngineSettings::Instance().ScreenWidth);
    tip.Position = TooltipPosition == ToolTipPosition::Right && !fits ? ToolTipPosition::Left : TooltipPosition;
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Without an active party the data gets a null controller.
    data.SetController(party ? party->Controller() : nullptr);
    if (loot)
        data.BuildFrom(*loot);
    else
        data.InitCard(*card);
}

void HeroEquipmentBox::SetLit(bool to)
{
    hoverLight->SetAlpha(to ? hovered : 0);
}

void HeroEquipmentBox::PointerEntered()
{
    // A box without a click handler does not light up under the pointer.
    SetLit(bool(OnClick));
}

void HeroEquipmentBox::Pressed()
{
    if (!OnClick)
        return;
    // The light is added onto the background, so it has to show the same frame.
    pressedLight->gotoAndStop(background->CurrentFrame());
    pressedLight->SetVisible(true);
    // The button may come up outside the box, so the release is awaited from the mouse as a whole
    // and not from the background.
    engine::MouseUpdater::Instance().MouseUp.Add(Bind<&HeroEquipmentBox::Released>(this));
}

void HeroEquipmentBox::Released()
{
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&HeroEquipmentBox::Released>(this));
    pressedLight->SetVisible(false);
}

void HeroEquipmentBox::Clicked()
{
    if (loot)
        OnClick(*loot);
}

// --- Gamepad

bool HeroEquipmentBox::OnGamepadSelectionChanged(bool selected)
{
    // Selection lights the box even without OnClick, unlike the pointer, because the player must
    // see where the selection is.
    SetLit(selected);
    pressedLight->gotoAndStop(background->CurrentFrame());
    pressedLight->SetVisible(selected);
    // The prompt would be of no use where selecting already opens the tooltip, since the buttons
    // are then not handled here.
    if (prompt)
        prompt->SetVisible(selected && !TellsWhenSelected);
    if (!selected)
        tip.Hide();
    else if (TellsWhenSelected)
        tip.Show();
    return true;
}

bool HeroEquipmentBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (TellsWhenSelected || mode != engine::GamepadButtonMode::Down
        || engine::GamepadManager::Instance().IsCadenceEvent(button))
        return false;
    if (button == engine::GamepadButton::A) {
        // The first press of A opens the tooltip, and a press while it is shown counts as a click.
        if (tip.IsShown())
            Clicked();
        else
            tip.Show();
        return true;
    }
    // B is used while the tooltip is open. Otherwise it is reported as not handled.
    if (button != engine::GamepadButton::B || !tip.IsShown())
        return false;
    tip.Hide();
    return true;
}

}
