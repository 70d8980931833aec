#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class QuompType { None, Fighter_Orange, Ranger_Red, Bard_Green, Cleric_Yellow, Rogue_Pink, Wizard_Purple };

class QuompWagonHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::optional<QuompType> TypeFromName(std::string_view); // "Wizard_Purple"
    bool IsQuompTypeActive(QuompType) const;
    bool IsQuompTypePrimary(QuompType) const;
    static Event<void()>& OnActiveQuompsChanged() // in any party
    {
        static Event<void()> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
