/*
 * Lets headers name these tutorial types without including their definitions.
 */
#pragma once

namespace game
{

class TutorialBlocker;
class TutorialController;
class TutorialEvents;
class TutorialStateDef;
enum class BlockerMode;

}
