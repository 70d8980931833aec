/*
 * Draws one row of the potion list: a remove button, icon, name and area field. Rows are reused,
 * so Init replaces everything that belongs to the former potion, and Layout must follow it because
 * the words' height depends on the new name. Clicks and typed areas go out through OnRemove and
 * OnAreaChanged, which the owner sets; the row itself changes no data.
 */
#include "game/dialogs/automation/settings/tikkor_buff_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/items/buff_def.h"
#include "game/dialogs/automation/settings/area_field.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float height = TikkorBuffItem::Height - 4, edge = 4, iconSize = 36, fieldWidth = 48, fieldHeight = 30;
constexpr std::int32_t mostArea = 999;

}

TikkorBuffItem::TikkorBuffItem()
    : background(engine::AddPanel(*this, "ContainerBox1_NoShadow")),
      removeButton(engine::AddButton(*this, "Button_SimpleRed", "", {26, 28}, {edge, (height - 28) / 2})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize}, {edge + 30, (height - iconSize) / 2})),
      name(engine::AddLabel(*this, "", "Verdana10", {.width = 1})),
      noneAvailable(engine::AddLabel(*this, game::Text("TIKKORBUFFITEM_NONE_AVAILABLE_TEXT"_sym, "( None Available )"),
          "Verdana9", {.width = 1, .color = {1, 0.3f, 0.3f, 1}})),
      area(New<AreaField>(3)),
      tip(*area)
{
    IsGamepadTraversible = true;
    addChild(area);
    removeButton->SetIcon("CrossIcon", 7);
    // The handlers read buffID when they run, not when they are made, so they stay right after
    // Init gives the row another potion.
    removeButton->OnClick = Bind(this, [this] { OnRemove(buffID); });
    area->Layout(fieldWidth, fieldHeight);
    area->OnChanged = Bind(this, [this](std::int32_t to) { OnAreaChanged(buffID, to); });
    tip.HasArrow = true;
    tip.SetText(game::Text("activate_at_area"_sym, "Activate At Area"));
}

void TikkorBuffItem::Init(const BuffDef& buff, std::int32_t at, bool isHeld)
{
    buffID = buff.ID;
    icon->Clear();
    icon->SetGraphicByID(buff.Graphic);
    engine::ChangeText(*name, buff.Name);
    removeButton->SetName(base::Concat("remove ", buff.Name));
    noneAvailable->SetVisible(!isHeld);
    area->Init(at, 1, mostArea);
}

void TikkorBuffItem::Layout(float width)
{
    background->SetWidth(width);
    background->SetHeight(height);
    area->SetPosition({width - fieldWidth - edge, (height - fieldHeight) / 2});
    // The words fill the space between icon and field. At a width of 240 the field starts at 188
    // and the words at 74, which leaves 110 for them.
    const float left = icon->X() + iconSize + edge, room = area->X() - edge - left;
    name->SetTextAreaWidth(room);
    noneAvailable->SetTextAreaWidth(room);
    const engine::Arrangement words = engine::Column(0, {name, noneAvailable});
    words.PlaceAt({left, std::floor((height - words.Size().y) / 2)});
}

bool TikkorBuffItem::Contains(const engine::IGamepadElement* element) const
{
    // Climbs from the element through its parents until it meets this row or runs out. Null, or an
    // element that is not a Drawable, gives false.
    const auto* node = dynamic_cast<const engine::Drawable*>(element);
    while (node && node != this)
        node = node->Parent();
    return node;
}

bool TikkorBuffItem::RemoveIfSelected()
{
    // The answer is stored before OnRemove, since that call refills the list and may change this
    // row.
    const bool isSelected = Contains(engine::GamepadManager::Instance().SelectedElement());
    if (isSelected)
        OnRemove(buffID);
    return isSelected;
}

void TikkorBuffItem::StopTyping()
{
    area->StopTyping();
}

}
