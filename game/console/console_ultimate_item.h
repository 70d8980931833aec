#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/console_tile.h"
#include "game/defs/forward.h"
#include "game/visuals/forward.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// A round picture on the strip, with a panel behind it while it is selected.
class ConsoleRoundTile : public ConsoleTile
{
public:
    static constexpr float Size = 64;

    Rect GetCurrRect() const { return {0, 0, TileSize().x, TileSize().y}; }

protected:
    ConsoleRoundTile();
    void Arrange() override;
    engine::UniformScaledGraphic& Icon() const { return *icon; }
    engine::Drawable& Round() const { return *round; } // its middle is that of the picture
    void SetColor(const Color&); // of the border, and of the glow while it is in use
    // Beside it, the first one larger. Icons stand before the lines of the same place.
    void ShowLines(std::initializer_list<std::string_view> lines, std::initializer_list<std::string_view> icons = {});

private:
    const Ref<engine::Drawable> round;
    const Ref<engine::Drawable> border;
    const Ref<engine::UniformScaledGraphic> icon;
    std::array<Ref<engine::Drawable>, 3> lines;
    std::array<Ref<engine::UniformScaledGraphic>, 3> lineIcons;
};

// A hero's ultimate attack: its cool-down, and A that fires it.
class ConsoleUltimateItem : public ConsoleRoundTile
{
public:
    explicit ConsoleUltimateItem(OstvarsGameController*);
    void Init(Hero&);
    void Update(float elapsed);
    Hero* GetHero() const { return hero; }
    engine::Drawable& AttackIcon() const;
    bool AttackAllowed() const; // it would start at the next enemy
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);
    Callback<void(Hero&, AttackDef&)> OnUltimateUsed;

private:
    void Arrange() override;
    bool CanFire() const; // what is queued between two areas is lost
    void AttackFailed(ActiveCampaignData&, Hero&);
    void ShowState();
    void ShowTexts();
    void ShowCooldown();
    void TakeFamiliar();

    OstvarsGameController* controller;
    Hero* hero = nullptr;
    const Ref<engine::Drawable> shade, ring, dot, time;
    const Ref<engine::ConsoleButton> fireHint;
    std::int32_t secondsShown = 0;
    float angleShown = -1, sinceTexts = 0;
    bool waitsForEnemies = false; // queued while there was nobody to hit
    bool listens = false;
};

// The party's ultimate damage, and who has earned it.
class ConsoleUltimateDamageItem : public ConsoleRoundTile
{
public:
    explicit ConsoleUltimateDamageItem(OstvarsGameController*);
    void Update();

private:
    void Arrange() override;
    void Explain();
    void Changed() { isOld = true; }

    OstvarsGameController* controller;
    const Ref<engine::Drawable> title, damage;
    const Ref<ColoredGameToolTip> explanation; // while it is in use
    ToolTipData explanationText;
    Rect explainedAt; // on the screen
    bool isOld = true;
    bool listens = false;
};

}
