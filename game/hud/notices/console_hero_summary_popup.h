#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleHeroEffectDisplay;
class ConsoleHeroNextUpgradeItem;
class ConsoleHeroInfoDamageBoxItem;

// A summary of a hero, on consoles: name, equipment, the abilities that reach the hero, next upgrade, attack and the
// first two tips. The owner adds and removes it.
class ConsoleHeroSummaryPopup : public engine::Drawable
{
public:
    // The size on a screen 1080 high
    static constexpr std::int32_t BaseWidth = 720;
    static std::int32_t BaseHeight();

    ConsoleHeroSummaryPopup();
    void Init(OstvarsGameController&, Hero*); // none or an escort: the last one stays
    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    void Fill();
    void Refresh(); // the hero can gain levels while the player carries him

    OstvarsGameController* controller = nullptr;
    Weak<Hero> hero;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> border;
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> kind; // gender, race, class
    Ref<HeroEquipmentCompactDisplay> equipment;
    Ref<engine::Drawable> effectsTitle;
    Ref<ConsoleHeroEffectDisplay> effects;
    Ref<engine::Drawable> cellsBorder;
    Ref<ConsoleHeroNextUpgradeItem> nextUpgrade;
    Ref<ConsoleHeroInfoDamageBoxItem> attack;
    std::array<Ref<UpgradeTip>, 2> tips;
    Vector2 size;
    base::Subscriptions listen;
};

}
