/*
 * Builds a region that a gamepad can select, with a prompt for its button and a tip with details.
 * Init makes the box, the inner elements, the border and the prompts, and leaves the region
 * looking unselected. A change of selection shows or hides them in one of two ways: with a tinted
 * first element the change is immediate, otherwise prompt and border fade. While the region gets
 * the buttons, A runs the actions of the data and Y shows the tip for as long as it is held.
 */
#include "game/dialogs/features/dynamic_layout_element_console_region.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/layout_def.h"
#include "game/game_text.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

using engine::GamepadButton;
using engine::GamepadButtonMode;

namespace
{

constexpr float margin = 8, borderOutside = 4, detailsGap = 3, fadeTime = 0.1f;

}

void DynamicLayoutElementConsoleRegion::Init(LayoutElementData& element)
{
    DynamicLayoutElement::Init(element);
    const auto width = float(std::max(0, element.Width)), height = float(std::max(0, element.Height));
    region = engine::AddBox(*this, {0, 0, width, height}, Color::Clear);
    details = New<HoverTip>(*region, ToolTipPosition::Right);
    AddElements(element.Elements);
    // Needs the elements added just above. A first element with any other graphic than
    // "ConsoleBorder" is tinted to show the selection.
    if (!ChildElements().empty() && ChildElements().front()->GraphicName() != "ConsoleBorder")
        tintedBorder = ChildElements().front();
    // Reaches 4 beyond each side: a region of 100 by 50 gets a border of 108 by 58 at (-4, -4).
    selectBorder = engine::AddPanel(*this, "UI_BorderGreenSelect",
        {-borderOutside, -borderOutside, width + 2 * borderOutside, height + 2 * borderOutside});
    prompt = New<engine::ConsoleButton>();
    prompt->Init(engine::ConsoleButtonData(base::Concat("[", element.Button.Text(), "] ", element.ButtonText)));
    // Comes before PlacePrompt, which reads the prompt's width and height.
    prompt->Layout();
    prompt->SetEnabled(element.Enabled);
    addChild(prompt);
    PlacePrompt();
    Fade(0);

    detailsPrompt = New<engine::ConsoleButton>();
    detailsPrompt->Init(engine::ConsoleButtonData(base::Concat("[Y] ", game::Text("DETAILS_TEXT"_sym, "Details"))));
    detailsPrompt->Layout();
    // Placed above the prompt with a gap of 3, but not added as a child until the region is
    // selected.
    detailsPrompt->SetPosition({prompt->X(), prompt->Y() - detailsGap - detailsPrompt->Height()});
    // A set OnShow is also the sign, when the selection changes, that there are details to offer.
    if (FindChildChestCardDef())
        details->OnShow = Bind<&DynamicLayoutElementConsoleRegion::FillToolTip>(this);
}

void DynamicLayoutElementConsoleRegion::PlacePrompt()
{
    const Symbol place = Data().ButtonPosition;
    // In a region 200 wide, a prompt of 60 leaves 140 free: its x is 8 on the left, 132 on the
    // right and 70 in the middle. Any other name leaves the prompt where it was.
    const float free = region->Width() - prompt->Width();
    const float y = region->Height() - margin - prompt->Height();
    if (place == "bottom_left"_sym)
        prompt->SetPosition({margin, y});
    else if (place == "bottom_right"_sym)
        prompt->SetPosition({free - margin, y});
    else if (place == "bottom_middle"_sym)
        prompt->SetPosition({free / 2, y});
}

void DynamicLayoutElementConsoleRegion::Fade(float alpha)
{
    prompt->SetAlpha(alpha);
    // The green border stays invisible where an element is tinted instead.
    selectBorder->SetAlpha(tintedBorder ? 0 : alpha);
}

bool DynamicLayoutElementConsoleRegion::OnGamepadSelectionChanged(bool selected)
{
    if (!selected)
        details->Hide();
    if (!tintedBorder) {
        // Starts from the present alpha, so a change in the middle of a fade doesn't jump. The
        // time shrinks with the distance: from 0.4 to 1 takes 0.06 seconds.
        const float from = prompt->Alpha(), to = selected ? 1 : 0;
        fade.Init(Bind<&DynamicLayoutElementConsoleRegion::Fade>(this), engine::SimpleTween::EaseLinear, from, to,
            std::abs(to - from) * fadeTime);
        return true;
    }
    tintedBorder->SetTint(selected ? Color{0, 1, 0, 1} : Color::White);
    Fade(selected ? 1 : 0);
    if (selected && details->OnShow)
        addChild(detailsPrompt);
    else
        detailsPrompt->RemoveFromParent();
    return true;
}

bool DynamicLayoutElementConsoleRegion::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button == GamepadButton::Y && mode == GamepadButtonMode::Down)
        details->Show();
    else if (button == GamepadButton::Y && mode == GamepadButtonMode::Up)
        details->Hide();
    if (button != GamepadButton::A || mode != GamepadButtonMode::Down)
        return false;
    // A disabled region runs nothing, but still returns true for A.
    if (Data().Enabled)
        HandleActions(Data().Actions);
    return true;
}

void DynamicLayoutElementConsoleRegion::FillToolTip(ToolTipData& toolTip)
{
    // Bound in Init only if a card was found.
    toolTip.InitCard(*FindChildChestCardDef());
}

}
