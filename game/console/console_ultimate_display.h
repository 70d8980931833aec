#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/console_row.h"
#include "game/defs/forward.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleUltimateDamageItem;
class ConsoleUltimateItem;
class ConsoleUltimatesFamiliarSlots;

// The ultimates of the heroes in the formation, by their seats.
class ConsoleUltimateDisplay : public ConsoleRow
{
public:
    explicit ConsoleUltimateDisplay(OstvarsGameController*);
    void Init(); // the formation or an ultimate has changed
    void Update(float elapsed);
    std::vector<ConsoleTile*> Tiles() const override;
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);
    ConsoleUltimateItem* GetHeroUltimate(std::int32_t heroID) const; // or none
    ConsoleUltimateItem* GetRandomAvailableUltimate() const; // for a familiar, or none

private:
    void UltimateUsed(Hero&, AttackDef&);

    OstvarsGameController* controller;
    std::vector<Ref<ConsoleUltimateItem>> items;
    Ref<ConsoleUltimateDamageItem> damageItem; // with the new kind of damage only
    const Ref<ConsoleUltimatesFamiliarSlots> familiars;
};

}
