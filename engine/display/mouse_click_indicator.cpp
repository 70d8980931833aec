/*
 * Puts one reused picture on top of a layer at each press and takes it away a tenth of a second
 * later. Init subscribes to the MouseDown event of MouseUpdater, whose handler loads the picture
 * when first needed and starts the timer.
 */
#include "engine/display/mouse_click_indicator.h"

#include "engine/display/mouse_updater.h"

namespace engine
{

MouseClickIndicator::MouseClickIndicator() : clickIndicator(base::New<Drawable>())
{
    // The picture appears right under the pointer and would otherwise take the mouse events meant
    // for the nodes below.
    clickIndicator->SetMouseEnabled(false);
    clickIndicator->SetMouseChildren(false);
}

void MouseClickIndicator::Init(Drawable* layer, std::string_view graphic, float offsetX, float offsetY)
{
    clickLayer = layer;
    drawableName = graphic;
    offset = {offsetX, offsetY};
    auto& pressed = MouseUpdater::Instance().MouseDown;
    pressed.Remove(base::Bind<&MouseClickIndicator::MouseClicked>(this)); // avoids two flashes if it is called twice
    pressed.Add(base::Bind<&MouseClickIndicator::MouseClicked>(this));
}

void MouseClickIndicator::MouseClicked(base::Vector2 position)
{
    if (!clickLayer)
        return;
    if (!clickIndicator->Loaded())
        clickIndicator->LoadFromGraphicName(drawableName);
    clickLayer->addChildAt(clickIndicator, clickLayer->NumChildren());
    clickIndicator->SetPosition(position + offset);
    shown.Start(0.1f, base::Bind<&MouseClickIndicator::HideClickIndicator>(this));
}

void MouseClickIndicator::HideClickIndicator()
{
    clickIndicator->RemoveFromParent();
}

}
