#include "engine/display/play_with_callback.h"
#include "game/hud/health_bar_fill.h"
#include "game/hud/monster_health_bar.h"

// Bars of several parts: lines between them, and a graphic over the part that is hit next.
namespace game
{

using engine::Drawable;

namespace
{

enum Sequence { Idle, Break, Wiggle }; // of an overlay

}

// Wider ends ask for a wider bar, and that for wider ends.
void MonsterHealthBar::WidenForChunks()
{
    const float inBar = static_cast<float>(chunkCount) / static_cast<float>(bars.size());
    if (inBar < 2)
        return; // a single part has room enough
    const float least = endWidth;
    const float middle = (chunkInfo->Separator.MinSize + chunkInfo->Separator.Width) * (inBar - 2);
    for (int pass = 0; pass < 2; ++pass) {
        endWidth = std::max(least, barWidth / inBar);
        barWidth = std::max(barWidth, 2 * endWidth + middle);
    }
}

float MonsterHealthBar::SeparatorAt(std::int32_t chunk)
{
    const std::vector<Chunk>& chunks = Current().Chunks;
    if (chunk <= 0)
        return 0;
    return chunk < std::ssize(chunks) ? chunks[static_cast<std::size_t>(chunk)].From - chunkInfo->Separator.Width / 2
                                      : FillWidth();
}

// A full bar beneath shows through the gaps of an upper one; below the last health there is nothing to divide.
void MonsterHealthBar::UpdateChunks()
{
    if (!chunkInfo)
        return;
    const InnerBar& bar = Current();
    const auto count = static_cast<std::int32_t>(bar.Chunks.size());
    std::int32_t lines = count - 1;
    if (current == 0)
        lines = displayed > bar.Start ? std::min(bar.ChunkAt(displayed) + 1, count - 1) : 0;
    while (std::ssize(separators) > lines) {
        separators.back()->RemoveFromParent();
        separators.pop_back();
    }
    while (std::ssize(separators) < lines) {
        separators.push_back(New<Drawable>(chunkInfo->Separator.ClipName));
        fills->addChild(separators.back());
    }
    for (std::int32_t i = 0; i < lines; ++i)
        separators[static_cast<std::size_t>(i)]->SetPosition({SeparatorAt(i + 1), 0});
}

// --- The part that is hit next

Ref<Drawable> MonsterHealthBar::NewChunkOverlay(std::int32_t chunk, std::int32_t sequence)
{
    const auto overlay = New<Drawable>(chunkInfo->OverlayClip);
    overlay->SetPosition({(SeparatorAt(chunk) + chunkInfo->Separator.Width + SeparatorAt(chunk + 1)) / 2 + 1,
        Current().Fill->PixelHeight() / 2 + 2});
    overlay->SetSequence(sequence);
    overChunks->addChild(overlay);
    return overlay;
}

void MonsterHealthBar::AddChunkOverlay()
{
    if (!chunkInfo || chunkInfo->OverlayClip.empty() || health <= 0)
        return ClearChunkOverlay();
    const std::int32_t chunk = Current().ChunkAt(health);
    const bool isSame = std::exchange(overlayChunk, chunk) == chunk;
    if (isSame && chunkOverlay)
        return;
    ClearChunkOverlay();
    chunkOverlay = NewChunkOverlay(chunk, Idle);
    if (isSame) // healed before the drop had ended
        return;
    chunkOverlay->SetAlpha(0);
    fadeOverlay.Init(Bind(chunkOverlay, [overlay = chunkOverlay.Get()](float alpha) { overlay->SetAlpha(alpha); }),
        engine::SimpleTween::EaseLinear, 0, 1, 0.4f);
}

void MonsterHealthBar::ClearChunkOverlay()
{
    fadeOverlay.Stop();
    if (const Ref<Drawable> overlay = std::exchange(chunkOverlay, nullptr))
        overlay->RemoveFromParent();
}

void MonsterHealthBar::CancelChunkOverlay()
{
    overlayChunk = -1;
    ClearChunkOverlay();
}

void MonsterHealthBar::BreakChunks(std::int32_t downTo)
{
    if (!chunkInfo || chunkInfo->OverlayClip.empty())
        return;
    for (std::int32_t chunk = overlayChunk; chunk >= downTo; --chunk) {
        const Ref<Drawable> broken = NewChunkOverlay(chunk, Break);
        engine::PlayWithCallback::Play(
            *broken, Break, Bind(broken, [node = broken.Get()] { node->RemoveFromParent(); }));
    }
}

void MonsterHealthBar::ChunkWiggle()
{
    if (chunkOverlay)
        engine::PlayWithCallback::Play(*chunkOverlay, Wiggle);
}

}
