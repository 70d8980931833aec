/*
 * Builds a fixed panel of 100 by 40 with one centred line of text; all of it happens in the
 * constructor and nothing changes afterwards.
 */
#include "engine/ui/widgets/save_indicator.h"

#include "engine/core/text_defines.h"
#include "engine/ui/kit.h"

namespace engine
{

SaveIndicator::SaveIndicator()
{
    constexpr Rect box{0, 0, 100, 40};
    AddPanel(*this, "BGThin", box)->SetMouseEnabled(false);
    const std::string saving = TextDefines::Instance().GetTextDefineByKey("saving_popup_saving"_sym);
    Arrangement(AddLabel(*this, saving, "Zhavarr14", {.width = box.width, .align = "center"})).PlaceInMiddleOf(box);
}

}
