#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class EmergenceQuestBox;

// An emergence event: a merchant who talks, the quest of the day, the gems that were found, and the way to their shop.
// It closes with the event.
class EmergenceDialog : public FramedDialog
{
public:
    explicit EmergenceDialog(engine::Drawable* parentClip);
    void Show(SpecialEventHandler&);
    void Hide(bool instant = false) override;
    void Update(float elapsed) override;

private:
    void AddMerchant();
    void AddGems();
    void Speak();
    void ShowCounts();
    void OpenShop();
    void ShowFAQ();

    Ref<engine::UniformScaledGraphic> merchant;
    Ref<engine::Drawable> speech;
    const Ref<EmergenceQuestBox> quest;
    Ref<engine::UniformScaledGraphic> gem;
    Ref<engine::Drawable> gemCount;
    Ref<engine::Drawable> earned;
    Ref<engine::Drawable> available; // beside it, line by line
    Ref<engine::UniformScaledGraphic> shopBanner;
    Ref<GenericCountdownTimer> timeLeft;
    Weak<SpecialEventHandler> event;
    std::int64_t shownSecond = -1;
    bool hasSpoken = false; // in this run
};

}
