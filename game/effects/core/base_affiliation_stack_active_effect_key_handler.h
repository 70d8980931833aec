#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Keeps the stacks of its key at one more than keys of another name add on the hero. Subclasses are empty.
class BaseAffiliationStackActiveEffectKeyHandler : public BaseActiveEffectKeyHandler
{
protected:
    virtual Symbol AdditionalStacksKey() = 0;
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroFeatChanged(std::int32_t heroID);
    void UpdateStacks(); // once a pass at most
    void SetStacks(std::int32_t);

    bool isDirty = false;
};

class BaseThulvaranceStackActiveEffectKeyHandler : public BaseAffiliationStackActiveEffectKeyHandler
{
protected:
    Symbol AdditionalStacksKey() override { return "add_thulvarance_stacks"_sym; }
};

class BaseGharmundelStackActiveEffectKeyHandler : public BaseAffiliationStackActiveEffectKeyHandler
{
protected:
    Symbol AdditionalStacksKey() override { return "add_gharmundel_stacks"_sym; }
};

}
