#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ThoskHypeHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetBackupSingerStacks(Hero*);
    static std::int32_t GetCreamOfTheCropStacks(Hero*);
    static std::int32_t GetCriticalMomentNumMonstersOnScreen(Hero*);
    static std::int32_t GetCriticalMomentStacks(Hero*);
    static std::int32_t GetInspiredBardStacks(Hero*);
    static std::int32_t GetRallyChordSecondsSinceLastKill(Hero*);
    static std::int32_t GetRallyChordStacks(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
