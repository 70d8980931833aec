#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

struct ChunkSeparator {
    std::string ClipName;
    float Width = 0;
    float MinSize = 0;
};

struct ChunkInfo {
    ChunkSeparator Separator;
    std::optional<std::int32_t> NumChunks;
    std::string OverlayClip;
};

struct InnerBarGraphics {
    std::string Bar;
    std::string LightBar;
    Color Tint;
};

class MonsterHealthBar : public engine::Drawable
{
public:
    explicit MonsterHealthBar(std::string_view outerBarClip = {}, Vector2 padding = {});
    void SetOuterBarClip(std::string_view, Vector2 padding);
    // Full and hidden.
    void Init(MonsterDef*, Quad health, std::optional<float> barWidth = {}, const ChunkInfo* = nullptr,
        std::int32_t numBars = 1, const InnerBarGraphics* = nullptr,
        std::optional<std::int32_t> remainingBarsCounter = {}, std::string_view name = {});
    void SetHealth(Quad, bool tween, bool show);
    void SetMaxHealth(Quad max, Quad health);
    Quad Health() const;
    void Show();
    void Hide();
    void HideName();
    void SetName(std::string_view);
    void FadeTag(bool show);
    void UpdateMonsterTagDisplay();
    void PulseHealthBar();
    void ChunkWiggle();
    void AddOverlay(engine::Drawable&, std::int32_t index = -1);
    void ReturnInnerClips();
    float BarWidth() const; // init may widen it
    float BarBottom() const;
    float InnerBarPaddingY() const;
    void SetInnerBarPaddingY(float);
    static constexpr std::int32_t DefaultBarWidth = 96;
};

}
