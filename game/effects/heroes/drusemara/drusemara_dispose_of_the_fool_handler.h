#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class DrusemaraSearchForTheCrownHandler;

// Another key of the effect acts while the hero is a Darklord and her partner isn't in the formation.
class DrusemaraDisposeOfTheFoolHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetBuffEnabledState(Hero*);
    static std::string GetDarklordFormState(Hero*);
    static std::string GetInnerCircleInFormationState(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Transformed(DrusemaraSearchForTheCrownHandler&);
    void UpdateBuff();
    void SetBuff(bool on);
    static std::string Describe(Hero*, bool state);

    bool isOn = false;
};

}
