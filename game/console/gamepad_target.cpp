/*
 * Makes a monster or a distraction selectable by a node that hangs below it in the display tree,
 * outlines it and turns A into a click. The base class handles the outline; the derived classes
 * decide what is selectable and how a click is made. What they stand for is held weakly and may go
 * first, so it is checked before use. Leave takes the additions off again.
 */
#include "game/console/gamepad_target.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/effects/outline_effect.h"

namespace game
{

using engine::GamepadButton;
using engine::GamepadButtonMode;

GamepadTarget::GamepadTarget(engine::Drawable& outlined) : outlined(&outlined), outline(New<OutlineEffect>())
{
    outline->OutlineColor = {1, 0, 0, 1};
    outline->Passes = 2;
    outline->AlphaCutoff = 0.5f;
}

bool GamepadTarget::OnGamepadSelectionChanged(bool selected)
{
    if (!outlined)
        return true;
    // Removing it first leaves one outline at the most, even if the selection is reported twice.
    outlined->RemoveLiveEffect(outline);
    if (selected)
        outlined->AddLiveEffect(outline);
    return true;
}

void GamepadTarget::Leave()
{
    // The class is named to bypass the override: a monster's would also tell the monster and set
    // the circle, which its Leave has just taken off.
    GamepadTarget::OnGamepadSelectionChanged(false);
    RemoveFromParent();
}

// --- Monsters

GamepadMonster::GamepadMonster(Area& area, Monster& monster)
    : GamepadTarget(monster.MonsterGraphic()),
      area(area),
      monster(&monster),
      circle(New<engine::Drawable>("ConsoleEnemyCircleHover"))
{
    // Taking the graphic's own index pushes the graphic up by one, so the circle is drawn beneath
    // it. A negative index becomes 0, the very bottom.
    monster.addChildAt(circle, std::max(0, monster.getChildIndex(&monster.MonsterGraphic())));
    monster.addChild(this);
    OnGamepadSelectionChanged(false);
}

const base::Object* GamepadMonster::Target() const
{
    return monster.Get();
}

bool GamepadMonster::IsSelectable() const
{
    return monster && monster->Active();
}

void GamepadMonster::Leave()
{
    circle->RemoveFromParent();
    GamepadTarget::Leave();
}

bool GamepadMonster::OnGamepadSelectionChanged(bool selected)
{
    // A monster that shows the selection itself gets an invisible circle; the outline below is set
    // in either case.
    const bool showsItself = monster && monster->OnGamepadSelectionChanged(selected);
    circle->SetAlpha(showsItself ? 0 : 1);
    circle->gotoAndStop(selected ? 1 : 0);
    return GamepadTarget::OnGamepadSelectionChanged(selected);
}

bool GamepadMonster::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    constexpr float timeBetweenClicks = 0.25f;
    // A new press clicks at once, however short the pause since the last click. Holding clicks
    // again only when the pause is over, so about four times a second. Repeated Down events of a
    // held button don't count as new, or they would get round the pause.
    const bool isNew = mode == GamepadButtonMode::Down && !engine::GamepadManager::Instance().IsRepeatedButtonHold();
    if (button != GamepadButton::A || !IsSelectable()
        || !(isNew || (mode == GamepadButtonMode::Hold && !pause.Active())))
        return false;
    area.MonsterClickedDirect(*monster);
    pause.Start(timeBetweenClicks, {});
    return true;
}

// --- Distractions

GamepadDistraction::GamepadDistraction(Distraction& distraction)
    : GamepadTarget(distraction.Graphic()),
      distraction(&distraction)
{
    distraction.Graphic().addChild(this);
}

const base::Object* GamepadDistraction::Target() const
{
    return distraction.Get();
}

bool GamepadDistraction::IsSelectable() const
{
    if (!distraction || !distraction->Active())
        return false;
    // Being partly on the screen is enough: a left edge of -50 with a width of 60 ends at 10 and
    // counts. Only the horizontal position is tested.
    const Rect place = distraction->Graphic().ScreenBounds();
    return place.Right() > 0 && place.x < float(engine::EngineSettings::Instance().ScreenWidth);
}

bool GamepadDistraction::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    // Unlike a monster, it answers only to Hold, and each such event clicks without a pause.
    if (button != GamepadButton::A || mode != GamepadButtonMode::Hold || !IsSelectable())
        return false;
    distraction->SimulateClick();
    return true;
}

}
