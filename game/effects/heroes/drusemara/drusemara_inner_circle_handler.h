#pragma once

#include "game/app/forward.h"
#include "game/effects/heroes/skovval/i_active_effect_key_handler_custom_spec_hint_string.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/effects/keys/i_active_effect_key_handler_target_count.h"

namespace game
{

// Each party draws three heroes for Drusemara's inner circle and remembers them. The key binds one of them to her: he
// shares her affiliations, and may get a tag.
class DrusemaraInnerCircleHandler : public BaseActiveEffectKeyHandler,
                                    public IActiveEffectKeyHandlerCustomSpecHintString,
                                    public IActiveEffectKeyHandlerTargetCount
{
public:
    static std::int32_t GetInnerCircleHeroId(const Hero&); // her partner; below 1 for none
    static Hero* GetInnerCircleHeroByGameInstanceAndKey(QuellaneGameInstance&, Symbol key); // or none
    static void InitInnerCircleValdrunsForGameInstance(QuellaneGameInstance&); // call when the party begins to play

    std::string GetCustomSpecHintString() const override;
    std::int32_t GetTargetCount(bool excludeOwner) const override; // the partner's seat

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    Hero* FindPartner() const; // or none
    void Tag();

    Hero* partner = nullptr; // or none
    Ref<Effect> tag; // none if he has it anyway
};

}
