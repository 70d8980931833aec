#pragma once

#include "engine/display/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Again and again Tolvek gives another hero a mirror image for a while, with effects that suit the hero's tags.
class MirrorImageHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetMirrorEffectDetailsDesc() const;
    std::int32_t CountActiveEffectsOn(const Hero&) const; // of the image that stands with the hero

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Image {
        std::vector<Ref<Effect>> Effects;
        float Age = 0; // seconds
        bool HasMoved = false; // with the hero: it counts no more for the achievement
        Ref<engine::Drawable> Picture;
    };

    float Duration() const;
    void DurationChanged();
    void Update(float elapsed);
    void ShowCountdown(float elapsed); // in whole seconds
    void Cast(); // in time for the next image
    Hero* Choose() const; // or none
    void AddImage(Hero&);
    void RemoveImage(const Weak<Hero>&);
    void RemoveAll();
    void Show(const Hero&, Image&); // anew where he stands now
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void SkinChanged(ActiveCampaignData&, Hero&);
    void CountNeighbours(); // for the achievement

    Dictionary<Symbol, Ref<EffectDef>> defsByTag;
    Dictionary<Weak<Hero>, Image> images;
    float untilNext = 0; // seconds
    bool hasCast = false; // for the next image
    float untilShown = 0; // seconds until the countdown is shown anew
};

}
