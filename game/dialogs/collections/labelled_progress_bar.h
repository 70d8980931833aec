#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

struct ProgressBarData;

enum class CaptionPlace { Inside, Above, Left };

class LabelledProgressBar : public engine::Drawable, public engine::IGamepadElement
{
public:
    explicit LabelledProgressBar(float width = 0, float height = 0);
    void SetSize(float width, float height);
    void Init(const ProgressBarData& data);
    bool ShowRaw = false; // also writes the amounts
    void Update(float fraction);
    void Update(Quad completed, Quad required);
};

// Without a total the fraction counts.
struct ProgressBarData {
    std::string Caption;
    std::string Font = "Verdana16";
    CaptionPlace Place{};
    std::int32_t Completed = 0;
    std::int32_t Total = 0;
    std::optional<float> Fraction;
};

}
