#pragma once

#include "engine/ui/widgets/progress_bar.h"

namespace engine
{

// A progress bar in a frame, as large as its height allows.
class ConsoleProgressBar : public ProgressBar
{
public:
    explicit ConsoleProgressBar(
        std::string_view background = {}, std::string_view bar = {}, std::string_view border = {});
    void Layout(std::int32_t width, std::int32_t height) override;
    void Layout(std::int32_t width) { Layout(width, std::int32_t(BorderHeight)); }
    void SetProgressDirection(bool right);

    float BorderHeight = 34; // unscaled

private:
    void Measure();

    Ref<Drawable> progressBar; // shown as far as the fill reaches
    Ref<Drawable> glowMask;
    Ref<Drawable> border;
    Vector2 borderThickness;
    Vector2 wanted{-1, -1}; // size of the last layout
};

}
