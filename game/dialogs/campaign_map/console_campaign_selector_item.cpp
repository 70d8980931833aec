/*
 * Draws a campaign card for the console strip, with a title above events and two swinging arrows
 * beside the selected card. It keeps the lock of the base class but shows its own picture instead
 * of the button. A change of selection sets the flag and the arrows' visibility; Layout must
 * follow to move the parts.
 */
#include "game/dialogs/campaign_map/console_campaign_selector_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/game_text.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float width = ConsoleCampaignSelectorItem::FixedWidth, height = ConsoleCampaignSelectorItem::FixedHeight;
constexpr float arrowSize = 24, gap = 10, titleHeight = 17;
constexpr float swing = 5, swingSpeed = 5;

}

ConsoleCampaignSelectorItem::ConsoleCampaignSelectorItem()
    : nameGraphic(engine::AddIcon(*this, "", {width, height})),
      eventTitle(engine::AddLabel(*this, base::ToUpper(game::Text("event"_sym, "Event")), "Zhavarr11",
          {.width = width, .align = "center", .outlined = true}))
{
    // This takes the button and the selection frame out of view, though the base Init still sets
    // them up. The parts are then added from back to front, so the lock lies over the picture.
    RemoveAllChildren();
    for (const Ref<engine::Drawable>& part :
        {Ref<engine::Drawable>(nameGraphic), eventTitle, lockedIconShadow, lockedIcon})
        addChild(part);
    for (Ref<engine::Drawable>& arrow : arrows)
        arrow = engine::AddIcon(*this, "ConsoleSelectArrow", {arrowSize, arrowSize});
    arrows[0]->SetScaleX(-1);
}

void ConsoleCampaignSelectorItem::Init(CampaignDef& shown, const std::vector<Ref<CampaignDef>>& all,
    std::int32_t indent, Callback<void(CampaignDef&)> onSelect)
{
    CampaignSelectorItem::Init(shown, all, indent, std::move(onSelect));
    nameGraphic->SetGraphicByID(shown.GamepadMapGraphicID);
    nameGraphic->SetGreyscale(shown.IsLocked);
    eventTitle->SetVisible(shown.IsEvent());
    Layout();
}

bool ConsoleCampaignSelectorItem::OnGamepadSelectionChanged(bool selected)
{
    isSelected = selected;
    for (const Ref<engine::Drawable>& arrow : arrows)
        arrow->SetVisible(selected);
    return true;
}

void ConsoleCampaignSelectorItem::Layout()
{
    // A selected event has its picture at (34, 17), an unselected campaign without a title at (0,
    // 0).
    const Vector2 corner{isSelected ? arrowSize + gap : 0, eventTitle->Visible() ? titleHeight : 0};
    nameGraphic->SetPosition(corner);
    eventTitle->SetPosition({corner.x, 0});
    PlaceLock(corner);
    middle = corner + Vector2{width, height - arrowSize} / 2;
    // Zero elapsed time places the arrows for the new middle without advancing the swing.
    UpdateAnimations(0);
}

void ConsoleCampaignSelectorItem::UpdateAnimations(float elapsed)
{
    // The phase stays within one full turn, so it doesn't grow and lose precision.
    phase = std::fmod(phase + swingSpeed * elapsed, 2 * std::numbers::pi_v<float>);
    // The distance from the middle runs from 77 to 87: 72 + 10, give or take 5.
    const float away = width / 2 + gap - swing * std::sin(phase);
    arrows[0]->SetXYUnrounded(middle.x - away, middle.y);
    arrows[1]->SetXYUnrounded(middle.x + away, middle.y);
}

float ConsoleCampaignSelectorItem::ActualWidth() const
{
    // With arrows and gaps on both sides this is 144 + 2 * 34 = 212.
    return isSelected ? width + 2 * (arrowSize + gap) : width;
}

float ConsoleCampaignSelectorItem::ActualHeight() const
{
    return eventTitle->Visible() ? height + titleHeight : height;
}

}
