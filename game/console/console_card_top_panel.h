#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleUltimateDisplay;

// The ultimate attacks and the menu above the cards: one row that the selection goes round. In use it grows, and the
// cards make room for it.
class ConsoleCardTopPanel : public engine::Drawable
{
public:
    static constexpr float Height = 64;

    explicit ConsoleCardTopPanel(OstvarsGameController*);
    void Init();
    void Clear();
    void Layout(float width);
    void Update(float elapsed);
    void ChangeMode(bool inUse);
    ConsoleUltimateDisplay& UltimateDisplay() const { return *ultimates; }
    ConsoleMenuDisplay& MenuDisplay() const { return *menu; }
    void ShiftItem(std::int32_t direction);
    // What a tutorial points at, in this row or elsewhere; or none. Then up still leads once to the last one: its text
    // may say so, and the player may have closed that first.
    void SetTarget(engine::Drawable* to);
    void SelectTarget(); // if it is in this row
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);

private:
    void HeroSlotChanged(ActiveCampaignData&, Hero&) { HeroesChanged(); }
    void UltimateChanged(ActiveCampaignData&, Hero&, AttackDef*) { HeroesChanged(); }
    void HeroesChanged();
    void Arrange();
    void Grow(float part);
    void Pan(float part);

    OstvarsGameController* controller;
    const Ref<ConsoleMenuDisplay> menu;
    const Ref<ConsoleUltimateDisplay> ultimates;
    float width = 1728;
    Weak<engine::Drawable> target;
    Weak<engine::Drawable> unvisited; // the last target, until up has led there
    bool inUse = false;
    float grown = 0; // from 0 to 1
    engine::SimpleTween growing;
    float pan = 0, panEnd = 0; // of a row that is too long: 0 shows its start, 1 its end
    engine::SimpleTween panning;
    bool listens = false;
};

}
