/*
 * Declares the formation types by name and defines their small enums, so that headers can refer to
 * them without including the full classes.
 */
#pragma once

namespace game
{

class ArrowContainer;
class ArrowDrawable;
class ArrowGenerator;
class CircleDrawable;
class EffectIndicatorArrowGenerator;
class Formation;
class FormationBubbleStack;
class FormationSlot;
class FormationSlotArrowGenerator;
class FormationSlotConsoleDisplay;
class FormationSlotEffectIndicator;
class FormationTargetInversionHandler;
class FormationTimedActionHandler;
class IArrowEndpoint;
struct ArrowData;
struct ForcedDrag;
struct HeroHit;

/* The values index transitionOverrides in Formation, so that member needs a list for each of them. */
enum class TransitionDirection { OnFromLeft, OnFromRight, OffToLeft, OffToRight };

enum class StaticTransitionType { LeavingArea, EnteringArea };

enum class AttackingMonsterChangeType { MonsterStartedAttacking, MonsterStoppedAttacking };

enum class FormationSlotSorting { Default, Top, Bottom };

enum class DPSDisplayMode { Damage, Calculated, Average };

enum class FormationAbilityArrowsLayer { Formation, UI };

}
