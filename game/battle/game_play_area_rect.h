#pragma once

#include "game/names.h"

namespace game
{

// The area in which monsters and characters move, in units of the character layer. Owned by the party's controller.
class GamePlayAreaRect : public base::Object
{
public:
    GamePlayAreaRect();

    const Rect& PlayArea() const;
    std::int32_t PlayAreaLeft() const;
    std::int32_t PlayAreaRight() const;
    std::int32_t MaxPlayAreaHeight() const; // the bottom edge
    std::int32_t SpawnX() const;
    std::int32_t TargetX() const;
    double PlayAreaScaleFactor() const;
    Event<void()> OnRectChanged;
    std::int32_t GetRandomSpawnY(float startPercent, float endPercent) const; // fractions of the height
    void SetPlayArea(const Rect&);
    void Set1080Preset(float playAreaScale, std::int32_t width = -1);
    static constexpr std::int32_t DEFAULT_PLAY_AREA_WIDTH = 1000;
    static constexpr std::int32_t DEFAULT_FORMATION_WIDTH = 480;

private:
    Rect playArea;
};

}
