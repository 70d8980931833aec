/*
 * Lets headers name the app classes without including their full definitions.
 */
#pragma once

namespace engine
{

class GameBase;
class GameScreen;
class GameUser;
class LoginManager;
class ScreenController;
class ScreenTransition;
class ScreenTransitionFade;

}
