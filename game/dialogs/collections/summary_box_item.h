#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A category as a box that opens its page. What stands in it the category tells.
class SummaryBoxItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(DataSummaryHandler& category, bool premium);
    void Layout(std::int32_t width = 0, std::int32_t height = 0); // 0 keeps it
    void SetPremiumState(bool premium);
    Callback<void()> OnClick; // not of a locked category
    Callback<void(bool isOver)> OnHover;
    DataSummaryHandler* GetCategory() const;
};

struct SummaryBoxLook {
    std::int32_t IconGraphicID = -1;
    std::int32_t TitleGraphicID = -1;
    std::int32_t PortraitGraphicID = -1;
    HeroDef* Hero = nullptr;
    std::string Subtitle;
    bool ShowsProgress = true;
    bool HasChains = false;
    bool IsGolden = false;
};

}
