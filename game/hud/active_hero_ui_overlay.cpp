#include "game/hud/active_hero_ui_overlay.h"

#include "base/text.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"
#include "game/hud/hero_rings.h"
#include "game/user/account/user_options.h"
#include "game/visuals/characters/formation_bubble_circle_stack.h"

namespace game
{

using engine::Drawable;
using engine::Utils::FormatBigNumber;

namespace
{

constexpr float flareY = 30;
constexpr float readoutY = 6;
constexpr float readoutScale = 0.82f; // larger ones hide the rings and the neighbours

// Chinese characters are harder to read.
const char* DamageFont()
{
    const bool isChinese = GameSettings::Instance().Language() == GameLanguage::Chinese;
    if (engine::IsConsole())
        return isChinese ? "Zhavarr20" : "Zhavarr18";
    return isChinese ? "Zhavarr22" : "Zhavarr19";
}

Ref<Drawable> Flare(std::string_view graphic)
{
    const auto flare = New<Drawable>(graphic);
    flare->SetY(flareY);
    flare->SetStopAtEnd(true);
    flare->SetMouseEnabled(false);
    return flare;
}

void PlayOnce(Drawable& flare, Drawable& layer, std::int32_t index)
{
    layer.addChildAt(&flare, index);
    flare.AnimationCompleted = [](Drawable& played) { played.RemoveFromParent(); };
    flare.gotoAndPlay(0);
}

}

ActiveHeroUIOverlay::ActiveHeroUIOverlay(ActiveCampaignData& campaign, FormationSlot&)
    : campaign(campaign),
      underLayer(New<Drawable>()),
      overLayer(New<Drawable>()),
      rings(New<HeroRings>()),
      bubbles(New<FormationBubbleCircleStack>()),
      damageText(engine::AddLabel(*overLayer, "", DamageFont(), {.outlined = true})),
      flareBack(Flare("Effect_LevelUpBack")),
      flareFront(Flare("Effect_LevelUpFront"))
{
    underLayer->SetName("HeroUI_UnderLayer");
    overLayer->SetName("HeroUI_OverLayer");
    underLayer->SetMouseEnabled(false);
    overLayer->SetMouseEnabled(false);
    overLayer->SetMouseChildren(false);
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&ActiveHeroUIOverlay::UpdateDPS>(this));
}

bool ActiveHeroUIOverlay::ShowsHero() const
{
    return hero && hero->Type() == HeroType::Hero;
}

void ActiveHeroUIOverlay::Init(Hero* to, Quad)
{
    hero = to;
    if (hero)
        heroLevel = hero->Level();
    UpdateHealth();
    UpdateDPS();
    UpdateAttackTime();
    if (ShowsHero() && !engine::IsConsole())
        ShowAttackBar();
    else
        HideAttackBar();
}

void ActiveHeroUIOverlay::ShowAttackBar()
{
    underLayer->addChild(rings);
    underLayer->addChild(bubbles);
}

void ActiveHeroUIOverlay::HideAttackBar()
{
    rings->RemoveFromParent();
    bubbles->RemoveFromParent();
}

void ActiveHeroUIOverlay::UpdateHealth()
{
    if (hero && hero->Type() != HeroType::InvincibleEscort)
        rings->SetHealth(hero->Health(), hero->MaxHealth(), hero->TemporaryHP());
}

void ActiveHeroUIOverlay::UpdateAttackTime()
{
    if (ShowsHero())
        rings->SetAttack(hero->BaseAttack() ? hero->BaseAttack()->CooldownPercent() : 0);
}

// --- Damage

void ActiveHeroUIOverlay::SetDPSMode(DPSDisplayMode to)
{
    mode = to;
    UpdateDPS();
}

void ActiveHeroUIOverlay::UpdateDPS()
{
    if (ShowsHero() && std::exchange(heroLevel, hero->Level()) != hero->Level())
        DoLevelUpFlare();
    engine::ChangeText(*damageText, ShowsHero() ? ReadDamage() : "");
    damageText->SetScale(engine::IsConsole() ? 1 : readoutScale);
    damageText->SetPosition({-damageText->TextWidth() * damageText->Scale() / 2, readoutY});
}

std::string ActiveHeroUIOverlay::ReadDamage() const
{
    const std::string perSecond = Text("DPS"_sym, "DPS");
    switch (mode) {
    case DPSDisplayMode::Damage: {
        if (hero->Def().HeroDamage == DamageType::CLK)
            return Text("hero_list_item_clk"_sym, "Text Not Found",
                {{"$(amount)", FormatBigNumber(hero->ClickDamage(), true)}});
        const Quad damage = hero->BaseAttack()
            ? hero->AttackDamage(*hero->BaseAttack(), DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget,
                ChainedAttacksMode::HighestDamageAttackOnly)
            : 0;
        return base::Concat(FormatBigNumber(damage, true), " ", Text("dmg"_sym, "DMG"));
    }
    case DPSDisplayMode::Calculated:
        return base::Concat(FormatBigNumber(hero->BaseAttackDPS()), " ", perSecond);
    case DPSDisplayMode::Average:
        break;
    }
    const std::optional<Quad> average = hero->InstrumentedAverageDPS();
    return average ? base::Concat(FormatBigNumber(*average), " ", perSecond) : "--";
}

void ActiveHeroUIOverlay::DoLevelUpFlare()
{
    PlayOnce(*flareBack, *underLayer, std::max(0, underLayer->NumChildren() - 1));
    PlayOnce(*flareFront, *overLayer, 0);
}

}
