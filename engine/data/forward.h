/*
 * Lets headers name the data classes without including their definitions.
 */
#pragma once

namespace engine
{

class GameData;
class GameDataSet;

}
