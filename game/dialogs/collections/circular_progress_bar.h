#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A ring that fills from the top, with its percentage, its numbers and a caption.
class CircularProgressBar : public engine::Drawable
{
public:
    void SetLabel(std::string_view caption);
    void Update(const CompletionSummaryData& stat, float labelWidth = 1); // as part of the ring's width
    void Layout(std::int32_t labelWidth = 0);
};

}
