#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Lines like "Difficulty: Drizzle", with a picture before the value where it has one.
class TrialsDetails : public engine::Drawable
{
public:
    explicit TrialsDetails(std::span<const std::string> titles);
    void Set(std::size_t line, std::string_view value, std::int32_t graphicID = 0);
    void SetPlayer(std::size_t line, std::string_view name);
    void SetTitle(std::size_t line, std::string_view title); // with its colon, if it has one
    void SetShown(std::size_t line, bool shown);
    void Layout(float gap = 4);
    float Height() const override { return height; }

private:
    struct Line {
        Ref<engine::Drawable> title;
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> value;
    };
    std::vector<Line> lines;
    float height = 0;
};

}
