/*
 * Sizes one box from outside; the width must be set first, as the content width is read back from
 * the box.
 */
#include "game/dialogs/stream/stream_generic_content_panel.h"

#include "engine/ui/kit.h"

namespace game
{

StreamGenericContentPanel::StreamGenericContentPanel() : box(engine::AddPanel(*this, "ContainerBox3")) { }

void StreamGenericContentPanel::LayoutWidth(std::int32_t width)
{
    box->SetWidth(float(width));
}

void StreamGenericContentPanel::LayoutTotalHeight(std::int32_t height)
{
    box->SetHeight(float(height));
}

}
