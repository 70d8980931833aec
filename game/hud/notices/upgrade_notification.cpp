/*
 * Shows a hero's picture beside the title, level and description of an upgrade, in a panel that
 * grows with the text. Init fills in the texts and then lays everything out, since each part's
 * place follows from the heights above it. The picture may load later and is then placed again
 * against the panel's final height. A press on the background, mask, hero or shade runs the
 * callback given to Init.
 */
#include "game/hud/notices/upgrade_notification.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Rect backgroundNine{0.6172249f, 0.25225225f, 0.6196172f, 0.27027026f};
constexpr float textLeft = 173, textWidth = 295, textTop = 15, leastHeight = 115;
constexpr Vector2 maskSize{300, 400};
constexpr float heroScale = 1.25f;

}

UpgradeNotification::UpgradeNotification()
    : background(engine::AddPanel(*this, "UpgradeNotification")),
      mask(engine::AddBox(*this, {-50, 0, maskSize.x, maskSize.y}, Color::White)),
      hero(engine::AddGraphic(*this, "")),
      shade(engine::AddBox(*this, {}, Color::White))
{
    background->SetNineRect(backgroundNine);
    mask->SetMask(20);
    hero->SetMaskedBy(mask);
    hero->SetScale(heroScale);
    hero->OnGraphicLoaded.Add(Bind<&UpgradeNotification::PlaceHero>(this));
    shade->SetTint(25, 25, 25);
    shade->SetAlpha(0.5f);
    for (std::size_t i = 0; i < garnishes.size(); ++i) {
        garnishes[i] = engine::AddGraphic(*this, i < 2 ? "BorderFlair_4" : "BorderFlair_5");
        // The right-hand garnishes are the left ones mirrored, so they reach inwards from the
        // panel's right edge.
        garnishes[i]->SetScaleX(i % 2 == 0 ? 1 : -1);
    }
    setChildIndex(garnishes.front(), getChildIndex(hero)); // behind the hero
    const engine::LabelLook look{.at = {textLeft, textTop}, .width = textWidth, .align = "center"};
    title = engine::AddLabel(*this, "UPGRADE UNLOCKED", "Zhavarr20", look);
    title->SetTint({0.827451f, 0.019607844f, 0.019607844f, 1});
    level = engine::AddLabel(*this, "", "Zhavarr12", look);
    description = engine::AddLabel(*this, "", "Zhavarr12", look);
    description->SetTint({1, 0.80784315f, 0, 1});
    for (Drawable* const part : {background.Get(), mask.Get(), hero.Get(), shade.Get()})
        part->Events().MouseDown.Add(Bind<&UpgradeNotification::Clicked>(this));
}

void UpgradeNotification::Init(const UpgradeDef& upgrade, Callback<void()> clicked)
{
    onClick = std::move(clicked);
    // An unknown hero leaves the picture as it was.
    if (const HeroDef* const def = OstvarsGameDataSet::Instance().GetHeroDefByID(upgrade.HeroID))
        hero->LoadFromGraphicID(def->GraphicLarge());
    engine::ChangeText(*level, base::Concat("LEVEL ", upgrade.RequiredLevel, " UPGRADE"));
    engine::ChangeText(*description, upgrade.GetBaseDescription(nullptr));
    Layout();
}

void UpgradeNotification::Layout()
{
    level->SetY(textTop + title->TextHeight() + 2);
    description->SetY(level->Y() + level->TextHeight() + 15);
    // With heights of 24, 14 and 20 the texts start at 15, 41 and 70, and the panel is 70 + 20 +
    // 27 = 117 high. Shorter texts stop at 115.
    size = {textWidth + 203, std::max(leastHeight, std::floor(description->Y() + description->TextHeight() + 27))};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // The mask is taller than such a panel, so the hero can rise above it, but is cut off 10 above
    // the lower edge: 117 - 400 - 10 = -293.
    mask->SetY(size.y - maskSize.y - 10);
    shade->Sprite().SetAsBox(std::int32_t(textWidth + 40), std::int32_t(size.y - 35));
    shade->SetPosition({153, 23});
    for (std::size_t i = 0; i < garnishes.size(); ++i)
        garnishes[i]->SetPosition({i % 2 == 0 ? 0 : size.x, i < 2 ? 0 : size.y - garnishes[i]->Height()});
    // Needed here too, because a picture that loaded earlier was placed with the old height.
    PlaceHero();
}

void UpgradeNotification::PlaceHero()
{
    // A quarter of the hero's height goes below the panel's lower edge: 400 high on a panel of 117
    // gives a y of 217.
    hero->SetPosition({80, hero->Height() * 0.25f + size.y});
}

}
