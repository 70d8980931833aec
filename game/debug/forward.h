/*
 * Lets headers name these debug dialogs and panels without including their definitions.
 */
#pragma once

namespace game
{

class AdminDialog;
class AlphaDialog;
class CenterPortraitDialog;
class ChangeHeroInstanceDialog;
class DebugCombatLog;
class MonsterGraphicPanel;
class MonsterInfoPanel;
class MonsterSortPanel;
class TestingDialog;

}
