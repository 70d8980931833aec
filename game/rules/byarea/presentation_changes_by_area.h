#pragma once

#include "base/date.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
}

namespace game
{

class FormationRemovalInfo : public MinAreaChange
{
public:
    explicit FormationRemovalInfo(const Json&);

    bool Block = false;
};

class ForceCinematicsInfo : public MinAreaChange
{
public:
    explicit ForceCinematicsInfo(const Json&);

    bool Force = false;
};

class DisableHotkeysInfo : public MinAreaChange
{
public:
    explicit DisableHotkeysInfo(const Json&);

    bool Enabled = true;
};

class HideUIInfo : public MinAreaChange
{
public:
    explicit HideUIInfo(const Json&);

    bool Hide = false;
};

class SkipBossLootInfo : public MinAreaChange
{
public:
    explicit SkipBossLootInfo(const Json&);

    bool Skip = false;
};

class CapTimeScaleInfo : public MinAreaChange
{
public:
    explicit CapTimeScaleInfo(const Json&);

    bool ShouldCapTimeScale = false;
    float TimeScaleCap = 1;
};

class BlockGamepadInputInfo : public MinAreaChange
{
public:
    explicit BlockGamepadInputInfo(const Json&);

    bool Blocked = false;
    std::vector<engine::GamepadButton> BlockedGamepadButtons;
    std::vector<engine::GamepadAxis> BlockedGamepadAxes;
};

class ForcedSkinsInfo : public MinAreaChange
{
public:
    explicit ForcedSkinsInfo(const Json&);

    Dictionary<std::int32_t, std::int32_t> ForcedSkins; // by hero id; below 1: the base look
};

// Heroes wear other skins than the player has chosen.
class ForcedSkinsByArea : public ChangeByArea<ForcedSkinsInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    Ref<ForcedSkinsInfo> applied;
    OstvarsGameController* controller = nullptr;
};

// The highest speed of the party. The party asks for the entry in force when it computes its speed.
class CapTimeScaleByArea : public ChangeByArea<CapTimeScaleInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    OstvarsGameController* controller = nullptr;
};

// Familiars wear a second hat on these days of each year, both included.
class FamiliarHatGameRule : public base::Object
{
public:
    explicit FamiliarHatGameRule(const Json&);

    base::Date StartDate; // this year's
    base::Date EndDate;
};

}
