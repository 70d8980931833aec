#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
struct FontChoices;
}

namespace game
{

class StringsWithStatus : public engine::Drawable
{
public:
    enum class Status { NotStarted, Started, Finished, Failed };
    void Init(std::span<const std::string>, std::string_view font, std::span<const Status>);
    void Init(std::span<const std::string>, const engine::FontChoices&, std::span<const Status>, std::int32_t height);
    std::int32_t GetWidth() const;
    std::int32_t GetHeight() const;
    void SetTextAreaWidth(float width) override;
};

}
