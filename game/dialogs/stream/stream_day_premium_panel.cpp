/*
 * Frames one offer of a stream and replaces it after a purchase. Init keeps the stream, because
 * Purchased fills the panel again from it.
 */
#include "game/dialogs/stream/stream_day_premium_panel.h"

#include "game/defs/features/stream_def.h"
#include "game/dialogs/stream/stream_ad_display.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"

namespace game
{

StreamDayPremiumPanel::StreamDayPremiumPanel() : panel(New<StreamGenericContentPanel>()), offer(New<StreamAdDisplay>())
{
    IsGamepadTraversible = true;
    addChild(panel);
    addChild(offer);
    offer->OnPurchased = Bind<&StreamDayPremiumPanel::Purchased>(this);
}

bool StreamDayPremiumPanel::Init(StreamDef& shown)
{
    stream = &shown;
    // Hides just the offer inside the frame; the result lets the owner decide about the panel as a
    // whole.
    offer->SetVisible(offer->Init(shown));
    return offer->Visible();
}

void StreamDayPremiumPanel::Clear()
{
    // After this, Init has to run before a purchase can be handled, since that reads the stream.
    offer->Clear();
    stream = nullptr;
}

// Another one takes its place, or none.
void StreamDayPremiumPanel::Purchased()
{
    Init(*stream);
}

void StreamDayPremiumPanel::Layout(std::int32_t width, std::int32_t height)
{
    panel->LayoutWidth(width);
    panel->LayoutTotalHeight(height);
    offer->SetPosition({float(panel->ContentX()), float(panel->ContentY())});
    // Takes the frame's margin below to equal the one above: a height of 158 with an offset of 10
    // leaves 138.
    offer->Layout(panel->ContentWidth(), height - 2 * panel->ContentY());
}

float StreamDayPremiumPanel::Height() const
{
    return panel->Height();
}

}
