#pragma once

namespace game
{

class AdminDialog;
class AlphaDialog;
class CenterPortraitDialog;
class ChangeHeroInstanceDialog;
class TestingDialog;

}
