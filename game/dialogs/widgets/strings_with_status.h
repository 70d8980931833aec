#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// Lines of text, each behind a mark that tells how it stands with it.
class StringsWithStatus : public engine::Drawable
{
public:
    enum class Status { NotStarted, Started, Finished, Failed };
    void Init(std::span<const std::string> texts, std::string_view font, std::span<const Status> statuses);
    // Each line gets the first font in which it isn't higher than that.
    void Init(std::span<const std::string> texts, const engine::FontChoices& fonts, std::span<const Status> statuses,
        std::int32_t height);
    void RefreshTextScale(std::int32_t height, const engine::FontChoices& fonts);
    std::int32_t GetWidth() const;
    std::int32_t GetHeight() const;
    float TextAreaWidth() const override { return areaWidth; }
    void SetTextAreaWidth(float width) override; // 0: no limit; kept by the next Init

private:
    struct Line {
        Ref<engine::Drawable> mark;
        Ref<engine::Drawable> text;
        float Height() const;
    };

    void Place();

    std::vector<Line> lines;
    float areaWidth = 0;
};

}
