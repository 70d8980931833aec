#pragma once

#include "engine/names.h"
#include "engine/ui/widgets/progress_bar.h"

namespace engine
{

class ConsoleProgressBar : public ProgressBar
{
public:
    explicit ConsoleProgressBar(
        std::string_view background = {}, std::string_view bar = {}, std::string_view border = {});
    void Layout(std::int32_t width); // at its border's height
    float BorderHeight = 0;
    void SetProgressDirection(bool right);
};

}
