/*
 * Draws one tab, which lies to the left of its own origin and reports clicks through OnClick.
 * Init, SetRoom, SetGround and a real change in SetActive each store their values and run Layout,
 * which works out every size, place and colour from the stored state. The order of these calls
 * therefore doesn't matter. Pointer and gamepad both end in Clicked, which ignores a tab that is
 * already chosen.
 */
#include "game/dialogs/event/event_tab.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float leastWidth = 72, besideTitle = 20, narrower = 6; // than the chosen one
constexpr float activeHeight = 80, usualHeight = 78;
constexpr float border = 7, iconSize = 42, iconY = 10;
constexpr float overlap = 8; // the chosen one covers the dialog's rim
const Color usualGround = Color::FromHex(0x3d3059), usualText = Color::FromHex(0xcdbfe0);

}

EventTab::EventTab()
    : ground(engine::AddBox(*this, {}, Color::White)),
      frame(engine::AddPanel(*this, "UI_Event_Tab")),
      glow(engine::AddIcon(*this, "", {})),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      title(engine::AddLabel(*this, "", "Verdana11")),
      width(leastWidth)
{
    // These parts lie over ground, which has the click handler, so they must let the mouse
    // through.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{frame, glow, icon})
        part->SetMouseEnabled(false);
    ground->Events().MouseClick.Add(Bind<&EventTab::Clicked>(this));
    Layout();
}

void EventTab::Init(std::int32_t graphicID, std::int32_t glowID, std::string_view name)
{
    icon->SetGraphicByID(graphicID);
    glow->SetGraphicByID(glowID);
    SetName(base::Concat("tab ", name));
    engine::ChangeText(*title, name);
    Layout();
}

float EventTab::TitleWidth() const
{
    return title->TextWidth();
}

void EventTab::SetRoom(float forTitle)
{
    // A title 60.3 wide gives 61 + 20 = 81; one 40 wide would give 60 and is raised to 72.
    width = std::max(leastWidth, std::ceil(forTitle) + besideTitle);
    Layout();
}

void EventTab::SetActive(bool to)
{
    if (std::exchange(isActive, to) != to)
        Layout();
}

void EventTab::SetGround(Color newTop, Color newBottom)
{
    // Both colours are kept even while the tab isn't chosen; Layout uses them once it is.
    top = newTop;
    bottom = newBottom;
    Layout();
}

// Its right end is at 0, where the dialog begins.
void EventTab::Layout()
{
    const Vector2 size = isActive ? Vector2{width, activeHeight} : Vector2{width - narrower, usualHeight};
    // For a chosen tab 81 wide, the frame runs from -81 to 8, covering the rim, and middle is (7 -
    // 81) / 2 = -37. That is half a border to the right of the true middle between -81 and 0.
    const float shown = size.x + (isActive ? overlap : 0), middle = (border - size.x) / 2;
    frame->SetFrame(isActive ? 1 : 0);
    frame->SetPosition({-size.x, 0});
    frame->SetWidth(shown);
    frame->SetHeight(size.y);
    constexpr std::int32_t inset = 5;
    ground->SetPosition({inset - size.x, inset});
    // Starting 5 further right and being 5 narrower than the frame, the ground ends at the same
    // right edge, while it stays 5 inside at the left, top and bottom.
    ground->Sprite().SetAsBox(std::int32_t(shown) - inset, std::int32_t(size.y) - 2 * inset,
        isActive ? bottom : usualGround, isActive ? top : usualGround);
    glow->SetAlpha(isActive ? 1 : 0.5f);
    const float glowSize = iconSize + (isActive ? 16 : 10);
    glow->SetSize(glowSize, glowSize);
    // The glow is centred on the icon and may reach past it: one 58 high starts at y = 10 + (42 -
    // 58) / 2 = 2.
    glow->SetPosition({middle - glow->MaxWidth() / 2, iconY + (iconSize - glow->MaxHeight()) / 2});
    icon->SetAlpha(isActive ? 1 : 0.75f);
    icon->SetPosition({middle - iconSize / 2, iconY});
    title->SetTint(isActive ? engine::LabelLook().color : usualText);
    title->SetPosition({middle - title->TextWidth() / 2, size.y - border - std::ceil(title->TextHeight()) - 2});
}

void EventTab::Clicked()
{
    // The gamepad comes through here too, so this one test keeps both from choosing the chosen tab
    // again.
    if (!isActive)
        OnClick();
}

bool EventTab::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Other buttons and the release of A are reported as unhandled. A press of A counts as handled
    // even on the chosen tab, where nothing happens.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
