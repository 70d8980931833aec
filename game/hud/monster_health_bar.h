#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Lines between the parts of a bar.
struct ChunkSeparator {
    std::string ClipName;
    float Width = 0; // of the gap
    float MinSize = 0; // of a part between two gaps
};

struct ChunkInfo {
    ChunkSeparator Separator;
    std::optional<std::int32_t> NumChunks; // none: one for each point of health
    std::string OverlayClip; // over the part that is hit next; sequences: idle, break, wiggle
};

class HealthBarFill;

struct InnerBarGraphics {
    std::string Bar;
    std::string LightBar; // what was just lost
    Color Tint; // of the counter, when this one comes next
};

// Health of a monster: one bar, or several that lie on each other and are emptied from the top. What was just lost
// stays for a moment in a light colour. The monster's name stands above it; health and tags are shown below it while
// the pointer is on the monster.
//
// Its sources are split: monster_health_bar.cpp and monster_health_bar_chunks.cpp (bars of several parts).
class MonsterHealthBar : public engine::Drawable
{
public:
    explicit MonsterHealthBar(std::string_view outerBarClip = {}, Vector2 padding = {});
    void SetOuterBarClip(std::string_view, Vector2 padding); // empty: the usual one
    // Full and hidden. The counter shows how many bars are left below the current one: 1 counts them all, 0 leaves out
    // the next one, which can be seen.
    void Init(MonsterDef*, Quad health, std::optional<float> barWidth = {}, const ChunkInfo* = nullptr,
        std::int32_t numBars = 1, const InnerBarGraphics* = nullptr,
        std::optional<std::int32_t> remainingBarsCounter = {}, std::string_view name = {});
    void SetHealth(Quad, bool tween, bool show);
    void SetMaxHealth(Quad max, Quad health);
    Quad Health() const { return health; }
    void Show();
    void Hide();
    void HideName();
    void SetName(std::string_view);
    void FadeTag(bool show);
    Rect TextsOnScreen() const; // empty if it has none to show
    void CoverTexts(bool); // fades them out: those of another bar lie over them
    void UpdateMonsterTagDisplay();
    void PulseHealthBar();
    void ChunkWiggle(); // a hit that breaks no part
    void AddOverlay(engine::Drawable&, std::int32_t index = -1);
    void ReturnInnerClips(); // before it goes back to a pool
    float BarWidth() const { return barWidth; } // Init may widen it
    float Width() const override { return barWidth; }
    float BarBottom() const { return holder->Y() + barHeight / 2; }
    float InnerBarPaddingY() const { return innerPadding.y; }
    void SetInnerBarPaddingY(float to) { innerPadding.y = to; }
    static constexpr std::int32_t DefaultBarWidth = 96;

private:
    struct Chunk {
        Quad End; // health where it is full
        float From = 0;
        float To = 0;
    };
    struct InnerBar {
        Ref<HealthBarFill> Fill;
        Ref<HealthBarFill> Light;
        Quad Start;
        Quad Amount;
        std::vector<Chunk> Chunks;

        Quad End() const { return Start + Amount; }
        std::int32_t ChunkAt(Quad health) const;
    };

    float FillWidth() const { return barWidth - 2 * innerPadding.x; }
    InnerBarGraphics GraphicsOfLayer(std::int32_t) const;
    void DivideHealth();
    void DivideBar(InnerBar&, std::int32_t chunks) const;
    std::int32_t BarAt(Quad health) const;
    float FillAt(const InnerBar&, Quad health) const;
    InnerBar& Current() { return bars[static_cast<std::size_t>(current)]; }
    void DrawFills(bool light, Quad upTo);

    void DropTo(Quad);
    void DrainCurrentBar();
    void DrainNextBar();
    void Drained();
    void ShowDisplayedHealth(Quad);
    void MakeCurrent(std::int32_t bar, bool tween);
    void ShadeBars(bool tween);
    void ShowCounter();

    void WriteHealth();
    void PlaceTexts();
    void SetDetailsAlpha(float);
    void SetTextsAlpha(float);

    // Chunks
    void WidenForChunks();
    void UpdateChunks();
    float SeparatorAt(std::int32_t chunk);
    void AddChunkOverlay();
    void ClearChunkOverlay();
    void CancelChunkOverlay();
    void BreakChunks(std::int32_t downTo);
    Ref<engine::Drawable> NewChunkOverlay(std::int32_t chunk, std::int32_t sequence);

    // holder: the frame, the fills and separators, then overlays of chunks
    const Ref<engine::Drawable> holder, frame, fills, overChunks, centeredOverlays;
    const Ref<engine::Drawable> nameText, healthText, tagText;
    Ref<engine::Drawable> counter, counterGlow, counterText;

    MonsterDef* def = nullptr;
    std::optional<InnerBarGraphics> ownGraphics;
    std::optional<ChunkInfo> chunkInfo;
    std::int32_t chunkCount = 1; // of all bars
    std::optional<std::int32_t> countedBars; // 0 or 1, see Init
    std::vector<InnerBar> bars; // from the last health to the first
    std::int32_t current = 0; // the bar in which the displayed health lies

    Quad health;
    Quad maxHealth;
    Quad displayed; // follows health
    double drainTime = 0; // left for all bars
    engine::SimpleTweenQuad drain;
    engine::SimpleTween brighten;
    engine::SimpleTween pulse;
    engine::SimpleTween fadeDetails;
    engine::SimpleTween fadeTexts;
    float detailsAlpha = 0; // of health and tags, where textsAlpha is 1
    float textsAlpha = 1;
    bool textsCovered = false;

    float barWidth = DefaultBarWidth;
    float barHeight = 25;
    float endWidth; // of what isn't stretched
    Vector2 padding; // round the bar, inside the frame's graphic
    Vector2 innerPadding;

    std::vector<Ref<engine::Drawable>> separators;
    Ref<engine::Drawable> chunkOverlay;
    std::int32_t overlayChunk = -1;
    engine::SimpleTween fadeOverlay;
};

}
