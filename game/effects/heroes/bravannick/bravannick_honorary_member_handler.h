#pragma once

#include "game/defs/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Bravannick joins the groups that most heroes of the formation belong to, and is the stronger the larger they are.
class BravannickHonoraryMemberHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Common {
        std::vector<AffiliationDef*> Groups;
        std::int32_t Members = 0; // of each
    };

    Common FindCommon() const;
    void Rejoin();
    void Leave();
    void SetStacks(std::size_t) const;

    Ref<Effect> tags;
};

}
