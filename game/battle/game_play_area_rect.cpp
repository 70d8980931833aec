/*
 * Holds the rectangle of the battle and derives from it points beyond its left and right edges,
 * random heights and a scale that follows its width. The constructor sets it from the screen size,
 * and later changes go through SetPlayArea(), which tells the listeners. Whole-number results are
 * cut towards zero.
 */
#include "game/battle/game_play_area_rect.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/monsters/monster.h"

namespace game
{

GamePlayAreaRect::GamePlayAreaRect()
{
    const engine::EngineSettings& settings = engine::EngineSettings::Instance();
    playArea = {0, 100, float(settings.ScreenWidth), float(settings.ScreenHeight - 200)};
}

const Rect& GamePlayAreaRect::PlayArea() const
{
    return playArea;
}

std::int32_t GamePlayAreaRect::PlayAreaLeft() const
{
    return std::int32_t(playArea.x);
}

std::int32_t GamePlayAreaRect::PlayAreaRight() const
{
    return std::int32_t(playArea.Right());
}

std::int32_t GamePlayAreaRect::MaxPlayAreaHeight() const
{
    return std::int32_t(playArea.Bottom());
}

double GamePlayAreaRect::PlayAreaScaleFactor() const
{
    // 1 at the default width of 1000; a width of 1520 gives 1040 / 520 = 2.
    return (playArea.width - DEFAULT_FORMATION_WIDTH) / double(DEFAULT_PLAY_AREA_WIDTH - DEFAULT_FORMATION_WIDTH);
}

std::int32_t GamePlayAreaRect::SpawnX() const
{
    return std::int32_t(playArea.Right() + Monster::MONSTER_SPAWN_X_OFFSCREEN * PlayAreaScaleFactor());
}

std::int32_t GamePlayAreaRect::TargetX() const
{
    return std::int32_t(playArea.x - Monster::MONSTER_TRANSITION_THRESHOLD * PlayAreaScaleFactor());
}

std::int32_t GamePlayAreaRect::GetRandomSpawnY(float startPercent, float endPercent) const
{
    constexpr float margin = 50; // at the top
    // For y 325, height 425 and fractions 0 to 1 the range is 375 to 750.
    const float top = playArea.y + margin + playArea.height * startPercent;
    const float bottom = playArea.y + playArea.height * endPercent;
    return std::int32_t(engine::Utils::RandomFloatInRange(top, bottom));
}

void GamePlayAreaRect::SetPlayArea(const Rect& to)
{
    // An unchanged rectangle raises no event. A new one is stored first, so that listeners already
    // read it.
    if (to == playArea)
        return;
    playArea = to;
    OnRectChanged();
}

void GamePlayAreaRect::Set1080Preset(float playAreaScale, std::int32_t width)
{
    if (width == -1)
        width = engine::EngineSettings::Instance().ScreenWidth;
    // A width of 1920 at scale 1.5 gives 1280. The scale must not be 0.
    SetPlayArea({0, 325, std::trunc(float(width) / playAreaScale), 425});
}

}
