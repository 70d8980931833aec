#pragma once

#include "base/date.h"
#include "engine/ui/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
}

namespace game
{

class FormationRemovalInfo : public MinAreaChange
{
public:
    bool Block = false;
};

class ForceCinematicsInfo : public MinAreaChange
{
public:
    bool Force = false;
};

class DisableHotkeysInfo : public MinAreaChange
{
public:
    bool Enabled = false;
};

class HideUIInfo : public MinAreaChange
{
public:
    bool Hide = false;
};

class SkipBossLootInfo : public MinAreaChange
{
public:
    bool Skip = false;
};

class CapTimeScaleInfo : public MinAreaChange
{
public:
    bool ShouldCapTimeScale = false;
    float TimeScaleCap = 0;
};

class BlockGamepadInputInfo : public MinAreaChange
{
public:
    bool Blocked = false;
    std::vector<engine::GamepadButton> BlockedGamepadButtons;
    std::vector<engine::GamepadAxis> BlockedGamepadAxes;
};

class ForcedSkinsInfo : public MinAreaChange
{
public:
    Dictionary<std::int32_t, std::int32_t> ForcedSkins;
};

class FamiliarHatGameRule : public base::Object
{
public:
    base::Date StartDate;
    base::Date EndDate;
};

}
