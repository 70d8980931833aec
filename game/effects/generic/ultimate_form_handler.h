#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// While his ultimate lasts the hero has another figure. Then he plays the ultimate backwards.
class UltimateFormHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void Cancel(); // ends the effect at once, for the next ultimate

protected:
    // The figure has this name in the key's data and in those of his skins.
    UltimateFormHandler(Symbol graphicName, std::int32_t usualGraphic)
        : graphicName(graphicName),
          usualGraphic(usualGraphic)
    {
    }
    void AddEffect() override; // overrides call AddEffect and RemoveEffect of this class
    void RemoveEffect() override;

private:
    void ShowForm();
    void HeroSkinChanged(ActiveCampaignData&, Hero&);

    const Symbol graphicName;
    const std::int32_t usualGraphic;
    bool returns = true; // with its animation
};

}
