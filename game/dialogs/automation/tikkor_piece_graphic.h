#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class PipeBubble;
enum class PlugType;

// A piece of the automation grid, 64 pixels wide and high: a tile in the colour of its rarity, and the pipes that join
// its ports. On a grid it also shows what flows through it.
class TikkorPieceGraphic : public engine::Drawable
{
public:
    static constexpr float FixedSize = 64;
    enum class Motion : std::uint8_t { Still, Lively };

    TikkorPieceGraphic();
    float Width() const override { return FixedSize * ScaleX(); }
    float Height() const override { return FixedSize * ScaleY(); }

    void Init(const TikkorPieceDef* piece, Motion motion = Motion::Still); // none: an empty tile
    // --- After Init
    void OverrideGraphic(std::string_view tileGraphic);
    void SetupPlug(PlugType type); // the piece belongs to the core

    void ShowFlow(const SimulatedTile& flow);
    void ShowNoFlow();
    void StopMotion(); // of what flows; a hidden one must not go on

    engine::Drawable& MainGraphic() const { return *tile; } // takes the pointer

private:
    Ref<engine::Drawable> AddPart(std::string_view graphic, float degrees, float distance = 0);
    void AddPipes();
    void AddModifier();
    void ShowModifier(float total);
    void StartBubbles(const SimulatedTile& flow);
    void StopBubbles();
    void Burst(); // of the source

    const TikkorPieceDef* piece = nullptr;
    Ref<engine::Drawable> tile; // centred on the piece
    Ref<engine::Drawable> singlePipe; // of two ports
    Ref<engine::Drawable> joint; // of the pipes, which lie above it
    std::array<Ref<engine::Drawable>, 4> quarterPipes; // by PipeDir
    Ref<engine::Drawable> plug;
    Ref<engine::Drawable> overlay;
    Ref<engine::Drawable> modifierText;
    std::vector<Ref<PipeBubble>> bubbles;
    std::array<bool, 4> bubblesEnter{}; // by PipeDir
    Ref<engine::Drawable> drop; // the drop that bursts from the source
    engine::SimpleTimer nextBurst;
    engine::SimpleTween bursting;
};

}
