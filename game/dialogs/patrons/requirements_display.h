#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

enum class DisplayStyle {
    Total, // all that is asked for
    Need // what is still missing
};

// Conditions, one below the other, each with a tick or a cross.
class RequirementsDisplay : public engine::Drawable
{
public:
    explicit RequirementsDisplay(DisplayStyle style) : style(style) { }
    void Init(QuellaneGameInstance& party, std::span<const Ref<Requirement>> requirements);
    void Layout(std::int32_t width);
    float Height() const override { return height; }

private:
    struct Row {
        Ref<engine::UniformScaledGraphic> mark;
        Ref<engine::Drawable> text;
    };

    DisplayStyle style;
    std::vector<Row> rows;
    float height = 0;
};

}
