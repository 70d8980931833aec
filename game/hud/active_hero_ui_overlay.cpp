#include "game/hud/active_hero_ui_overlay.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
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

std::string Percent(Quad of, Quad whole)
{
    const double share = whole > 0 ? static_cast<double>(of / whole) * 100 : 0;
    return base::Concat(base::FormatNumber(share, "0.0"), "%");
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
    if (engine::IsConsole()) {
        border = engine::AddPanel(*overLayer, "ConsoleBorderThin");
        box = engine::AddBox(*overLayer, {}, Color::Black);
        box->SetAlpha(0.6f);
        overLayer->addChild(damageText);
        shareText = engine::AddLabel(*overLayer, "", DamageFont(), {.outlined = true});
    }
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
    const Readout readout = ShowsHero() ? ReadDamage() : Readout();
    engine::ChangeText(*damageText, readout.Damage);
    if (!engine::IsConsole()) {
        damageText->SetScale(readoutScale);
        damageText->SetPosition({-damageText->TextWidth() / 2, readoutY});
        return;
    }
    engine::ChangeText(*shareText, readout.Share);
    box->SetVisible(ShowsHero());
    border->SetVisible(ShowsHero());
    if (ShowsHero())
        PlaceConsoleReadout();
}

ActiveHeroUIOverlay::Readout ActiveHeroUIOverlay::ReadDamage() const
{
    const std::string perSecond = Text("DPS"_sym, "DPS");
    const Quad attackDPS = hero->BaseAttackDPS();
    switch (mode) {
    case DPSDisplayMode::Damage: {
        if (hero->Def().HeroDamage == DamageType::CLK)
            return {Text("hero_list_item_clk"_sym, "Text Not Found",
                        {{"$(amount)", FormatBigNumber(hero->ClickDamage(), true)}}),
                base::Concat("0.0% ", perSecond)};
        const Quad damage = hero->BaseAttack()
            ? hero->AttackDamage(*hero->BaseAttack(), DamageDPSMode::UseFieldedStatus, TargetsMode::ForSingleTarget,
                ChainedAttacksMode::HighestDamageAttackOnly)
            : 0;
        return {base::Concat(FormatBigNumber(damage, true), " ", Text("dmg"_sym, "DMG")),
            GameSettings::Instance().NewDPS ? Percent(hero->StaticBaseAttackDPS(), campaign.StaticAttackBasedDPS())
                                            : Percent(attackDPS, campaign.AttackBasedDPS())};
    }
    case DPSDisplayMode::Calculated:
        return {
            base::Concat(FormatBigNumber(attackDPS), " ", perSecond), Percent(attackDPS, campaign.AttackBasedDPS())};
    case DPSDisplayMode::Average:
        break;
    }
    const std::optional<Quad> average = hero->InstrumentedAverageDPS(), ofParty = campaign.AveragedDPS();
    if (!average || !ofParty)
        return {"--", "--"};
    return {base::Concat(FormatBigNumber(*average), " ", perSecond), Percent(*average, *ofParty)};
}

void ActiveHeroUIOverlay::PlaceConsoleReadout()
{
    const Vector2 corner{-damageText->TextWidth() / 2, -0.85f * static_cast<float>(hero->Def().EyeHeight)};
    damageText->SetPosition(corner);
    shareText->SetPosition({-shareText->TextWidth() / 2, corner.y + damageText->TextHeight()});
    const auto width = static_cast<std::int32_t>(damageText->TextWidth()) + 4;
    const auto height = static_cast<std::int32_t>(damageText->TextHeight() + shareText->TextHeight());
    box->Sprite().SetAsBox(width, height, Color::Black);
    box->SetPosition({corner.x - 2, corner.y});
    border->SetWidth(static_cast<float>(width + 4));
    border->SetHeight(static_cast<float>(height + 4));
    border->SetPosition(box->Position() - Vector2{2, 2});
}

void ActiveHeroUIOverlay::DoLevelUpFlare()
{
    PlayOnce(*flareBack, *underLayer, std::max(0, underLayer->NumChildren() - 1));
    PlayOnce(*flareFront, *overLayer, 0);
}

}
