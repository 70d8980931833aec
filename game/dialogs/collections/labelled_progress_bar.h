#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"

namespace engine
{
class ProgressBar;
}

namespace game
{

enum class CaptionPlace { Inside, Above, Left };

// The bar shows Completed of Total, or Fraction if Total is 0.
struct ProgressBarData {
    std::string Caption;
    std::string Font = "Verdana16";
    CaptionPlace Place{};
    std::int32_t Completed = 0;
    std::int32_t Total = 0;
    std::optional<float> Fraction;

    bool operator==(const ProgressBarData&) const = default;
};

// Tells how much is done in percent. A full one is green.
class LabelledProgressBar : public engine::Drawable
{
public:
    explicit LabelledProgressBar(float width = 0, float height = 0);
    void SetSize(float width, float height); // the height is that of the bar, without a caption above
    void Init(const ProgressBarData& data);
    bool ShowRaw = false; // also writes the amounts
    void Update(float fraction);
    void Update(Quad completed, Quad required);
    void ShowFull(std::string_view text); // in place of the percentage
    float Width() const override { return size.x; }
    float Height() const override;

private:
    void Show(float fraction, std::string_view amounts);
    void Layout();

    Ref<engine::Drawable> caption;
    Ref<engine::ProgressBar> bar;
    CaptionPlace place{};
    std::string captionFont = "Verdana16";
    std::string written;
    bool isFull = false;
    Vector2 size;
};

}
