/*
 * Narrows the inventory's list of pieces by checkboxes and by a set of ports put together in the
 * builder. The constructor makes the children once, Layout measures and places them, and Init
 * clears the choices. A click on a checkbox, or a change of the ports while their checkbox is on,
 * ends in OnChange, after which the listener can ask Accepts about its pieces. Accepts reads the
 * boxes and the builder directly, so there is no second copy of the filter to keep in step.
 */
#include "game/dialogs/automation/tikkor_inventory_filter_tool.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/dialogs/automation/tikkor_piece_builder.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t boxHeight = 24;
// leastWidth is the lower bound of the panel's width, and promptWidth is added on consoles only.
constexpr float padding = 12, gap = 4, leastWidth = 200, promptWidth = 30;

// The kind is an index into connections, and the kinds overlap. A one-way piece with 4 ports of
// which 1 is an input passes as 1 and, because 4 - 1 = 3 is more than 1, also as 2, but not as 3.
bool IsConnectedAs(std::size_t kind, const TikkorPieceDef& piece)
{
    switch (kind) {
    case 0:
        return !piece.IsOneWay();
    case 1:
        return piece.IsOneWay();
    case 2:
        return piece.IsOneWay() && piece.PortCount - piece.InputPortsCount() > 1;
    default:
        return piece.IsOneWay() && piece.InputPortsCount() > 1;
    }
}

}

TikkorInventoryFilterTool::TikkorInventoryFilterTool() : builder(New<TikkorPieceBuilder>())
{
    const std::string_view font = engine::IsConsole() ? "Zhavarr18" : "Zhavarr16";
    // Only the index links a name to its test, so this order must match the cases of
    // IsConnectedAs.
    const std::array<std::string, 4> connectionNames{game::Text("undirected"_sym, "Undirected"),
        game::Text("directed"_sym, "Directed"), game::Text("directed_multi_out"_sym, "Directed Multi-Out"),
        game::Text("directed_multi_in"_sym, "Directed Multi-In")};
    // In the order of the rarity values from 1 on, because Accepts compares a piece's value with
    // the index plus 1.
    const std::array<std::string, 4> rarityNames{game::Text("rarity_common"_sym, "Common"),
        game::Text("rarity_uncommon"_sym, "Uncommon"), game::Text("rarity_rare"_sym, "Rare"),
        game::Text("rarity_epic"_sym, "Epic")};

    engine::AddGraphic(*this, "TikkorAuto_Point", {-10, 10})->SetTint(Color::FromHex(0xf2c063)); // to the list
    background = engine::AddPanel(*this, "BGThin");
    title = engine::AddLabel(*this, game::Text("TIKKORINVENTORY_FILTER_COMPONENTS_TEXT"_sym, "Filter Components"),
        "Zhavarr18", {.align = "center"});
    for (Ref<Drawable>& line : lines)
        line = engine::AddBox(*this, {0, 0, 150, 1}, Color::FromHex(0x8a6a9c));
    const auto addBox = [&](std::string_view name) {
        const auto box = New<TitledCheckbox>(TitledCheckbox::TitleSide::Right, "");
        box->Init(name, font);
        addChild(box);
        return box;
    };
    for (std::size_t i = 0; i < connections.size(); ++i) {
        connections[i] = addBox(connectionNames[i]);
        // The index is captured by value: the loop is over when the click comes, and each box must
        // report its own place.
        connections[i]->OnClick = Bind(this, [this, i] { Choose(connections, i); });
    }
    for (std::size_t i = 0; i < rarities.size(); ++i) {
        rarities[i] = addBox(rarityNames[i]);
        rarities[i]->OnClick = Bind(this, [this, i] { Choose(rarities, i); });
    }
    addChild(builder);
    builder->SetScale(1.2f);
    builder->OnLayoutChange = Bind<&TikkorInventoryFilterTool::PortsChanged>(this);
    // Elsewhere builderHint stays null, which Layout tests before it gives the hint any room.
    if (engine::IsConsole())
        builderHint
            = engine::AddLabel(*this, game::Text("TIKKORINVENTORY_USE_DPAD_TEXT"_sym, "(Use DPad to choose pipes)"),
                "Verdana12", {.align = "center"});
    byLayout = addBox(game::Text("filter_by_layout"_sym, "Filter by Layout"));
    // This box belongs to no group, so it bypasses Choose and can be combined with a choice in
    // each of the others.
    byLayout->OnClick = Bind(this, [this] { OnChange(); });
}

// The choices are left as they are, so Accepts goes on filtering by them while the tool is closed,
// until Init clears them.
void TikkorInventoryFilterTool::Close()
{
    builder->LeaveStick();
    RemoveFromParent();
    engine::GamepadManager::Instance().RemoveOwner(*this);
}

void TikkorInventoryFilterTool::Init()
{
    // The braces copy both arrays, but the copied Refs point to the same boxes, so the real ones
    // are cleared.
    for (const Boxes& group : {connections, rarities})
        for (const Ref<TitledCheckbox>& box : group)
            box->SetSelected(false);
    // Cleared before the builder is reset: if that reports a change of layout, PortsChanged finds
    // the box off and stays silent.
    byLayout->SetSelected(false);
    builder->Init();
}

// Stops at the first test that fails. A box that is off tests nothing, so with none selected each
// piece passes.
bool TikkorInventoryFilterTool::Accepts(const TikkorPieceDef& piece) const
{
    for (std::size_t i = 0; i < connections.size(); ++i)
        if (connections[i]->Selected() && !IsConnectedAs(i, piece))
            return false;
    for (std::size_t i = 0; i < rarities.size(); ++i)
        if (rarities[i]->Selected() && std::int32_t(piece.RarityValue) != std::int32_t(i) + 1)
            return false;
    return !byLayout->Selected() || piece.Ports == builder->PipeSelectionStatus();
}

// The chosen box keeps the state it came with. If the click has turned it off, the whole group is
// off and no longer filters.
void TikkorInventoryFilterTool::Choose(Boxes& group, std::size_t chosen)
{
    for (std::size_t i = 0; i < group.size(); ++i)
        if (i != chosen)
            group[i]->SetSelected(false);
    OnChange();
}

void TikkorInventoryFilterTool::PortsChanged()
{
    // With the box off Accepts ignores the ports, so listing the pieces again would change
    // nothing.
    if (byLayout->Selected())
        OnChange();
}

// Works in two passes: the width of the panel follows from the widest box, so all boxes are
// measured before the first one is placed. After that y runs downwards and ends up as the height.
void TikkorInventoryFilterTool::Layout()
{
    float widest = byLayout->Width();
    const auto layOut = [&](const Ref<TitledCheckbox>& box) {
        box->Layout(0, boxHeight);
        widest = std::max(widest, box->Width());
    };
    std::ranges::for_each(connections, layOut);
    std::ranges::for_each(rarities, layOut);
    layOut(byLayout);
    if (engine::IsConsole())
        widest += promptWidth;
    // A widest box of 150 needs 174, so the least width of 200 holds and left is 25. One of 220
    // gives a width of 244 and a left of 12.
    const float width = std::max(leastWidth, widest + 2 * padding), left = std::floor((width - widest) / 2);
    float y = 8;
    // Uses y as it stands at the call, so a node must be centred before y is moved past it.
    const auto centre
        = [&](Drawable& node, float itsWidth) { node.SetPosition({std::floor((width - itsWidth) / 2), y}); };
    const auto place = [&](const Ref<TitledCheckbox>& box) {
        box->SetPosition({left, y});
        // A box 20 high moves y on by 28, one 30 high by 34.
        y += std::max(float(boxHeight), box->Height()) + gap;
    };
    const auto placeLine = [&](const Ref<Drawable>& line) {
        y += gap;
        centre(*line, line->Width());
        y += line->Height() + 8;
    };
    title->SetTextAreaWidth(width);
    centre(*title, width);
    y += title->TextHeight() + gap;
    placeLine(lines[0]);
    std::ranges::for_each(connections, place);
    placeLine(lines[1]);
    std::ranges::for_each(rarities, place);
    placeLine(lines[2]);
    centre(*builder, builder->Width());
    y += builder->Height() + 2 * gap;
    if (builderHint) {
        builderHint->SetTextAreaWidth(width);
        centre(*builderHint, width);
        y += builderHint->TextHeight() + gap;
    }
    place(byLayout);
    // Sized last, because only now has y reached the bottom.
    background->SetWidth(width);
    background->SetHeight(y + gap);
}

// --- Gamepad: up and down through all of them

engine::GamepadElements TikkorInventoryFilterTool::GetAllGamepadElements() const
{
    // The same order as on the screen from top to bottom, since the stick moves through the
    // elements by -1 and 1.
    engine::GamepadElements all;
    for (const Boxes& group : {connections, rarities})
        all.insert(all.end(), group.begin(), group.end());
    all.push_back(builder);
    all.push_back(byLayout);
    return all;
}

engine::IGamepadElement* TikkorInventoryFilterTool::GetDefaultGamepadElement() const
{
    // The weak reference is empty until the stick has moved, and again if its element is gone.
    // Then the first box serves.
    return lastSelected ? lastSelected.Get() : connections[0].Get();
}

bool TikkorInventoryFilterTool::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::B || mode != engine::GamepadButtonMode::Down)
        return false;
    Close();
    return true;
}

bool TikkorInventoryFilterTool::OnGamepadOwnerAxis(
    engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis == engine::GamepadAxis::LeftStick && mode == engine::GamepadAxisMode::Impulse) {
        const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
        if (direction == engine::AxisDirection::Up || direction == engine::AxisDirection::Down) {
            engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
            gamepad.ShiftElement(direction == engine::AxisDirection::Up ? -1 : 1, false);
            // Read back after the shift, so that it holds what the manager really selected.
            lastSelected = gamepad.SelectedElement();
        }
    }
    // True for each axis event, also for those that move nothing.
    return true;
}

}
