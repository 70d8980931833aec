/*
 * Draws a hero's health and attack rings, effect bubbles, damage readout and level-up flare in two
 * layers around him. Init binds a hero and refreshes everything; later the owner calls the update
 * method for whatever has changed. UpdateDPS rebuilds the texts for the current mode and also
 * notices a new level. Consoles get a framed box with the damage and its share of the party's,
 * other platforms a single scaled label. The frame, ground and share label exist on consoles only,
 * so code that touches them must stay behind that check.
 */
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

Ref<Drawable> Flare(std::string_view graphic)
{
    const auto flare = New<Drawable>(graphic);
    flare->SetY(flareY);
    // Stopping at the end goes with PlayOnce, which takes the flare out of its layer on
    // completion.
    flare->SetStopAtEnd(true);
    flare->SetMouseEnabled(false);
    return flare;
}

void PlayOnce(Drawable& flare, Drawable& layer, std::int32_t index)
{
    layer.addChildAt(&flare, index);
    // The overlay keeps its own reference, so a flare that has left the layer can be played again.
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
      frame(engine::IsConsole() ? engine::AddPanel(*overLayer, "ConsoleBorderThin") : nullptr),
      ground(engine::IsConsole() ? engine::AddBox(*overLayer, {}, Color::Black) : nullptr),
      shareText(engine::IsConsole() ? engine::AddLabel(*overLayer, "", DamageFont(), {.outlined = true}) : nullptr),
      damageText(engine::AddLabel(*overLayer, "", DamageFont(), {.outlined = true})),
      flareBack(Flare("Effect_LevelUpBack")),
      flareFront(Flare("Effect_LevelUpFront"))
{
    underLayer->SetName("HeroUI_UnderLayer");
    overLayer->SetName("HeroUI_OverLayer");
    underLayer->SetMouseEnabled(false);
    overLayer->SetMouseEnabled(false);
    overLayer->SetMouseChildren(false);
    if (ground)
        ground->SetAlpha(0.6f);
    // The numbers are turned into text only during an update, so a change of this option has to
    // start one.
    UserOptions::Instance().OnForceScientificChanged.Add(Bind<&ActiveHeroUIOverlay::UpdateDPS>(this));
}

bool ActiveHeroUIOverlay::ShowsHero() const
{
    return hero && hero->Type() == HeroType::Hero;
}

void ActiveHeroUIOverlay::Init(Hero* to, Quad)
{
    hero = to;
    // Taken over before UpdateDPS runs, or putting another hero into the slot would look like a
    // new level and play the flare.
    if (hero)
        heroLevel = hero->Level();
    UpdateHealth();
    UpdateDPS();
    UpdateAttackTime();
    // On consoles the rings and bubbles start hidden even for a hero; an explicit ShowAttackBar
    // still brings them in.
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
    // Wider than ShowsHero: escorts that can be hurt pass their health on too, so the rings are
    // right if ShowAttackBar is called for them.
    if (hero && hero->Type() != HeroType::InvincibleEscort)
        rings->SetHealth(hero->Health(), hero->MaxHealth(), hero->TemporaryHP());
}

void ActiveHeroUIOverlay::UpdateAttackTime()
{
    // A hero without a base attack shows an empty attack ring.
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
    // The exchange stores the new level and returns the old one. Going from 4 to 5 compares 4 with
    // 5 and plays the flare; the next call compares 5 with 5 and doesn't. Any difference counts, a
    // lower level too.
    if (ShowsHero() && std::exchange(heroLevel, hero->Level()) != hero->Level())
        DoLevelUpFlare();
    engine::ChangeText(*damageText, ShowsHero() ? ReadDamage() : "");
    if (engine::IsConsole())
        return PlaceConsoleReadout();
    damageText->SetScale(readoutScale);
    // Centred by hand, with the scale counted in: a text 100 wide at 0.82 starts at -41.
    damageText->SetPosition({-damageText->TextWidth() * damageText->Scale() / 2, readoutY});
}

// Above the hero, so that it hides neither him nor his neighbours.
void ActiveHeroUIOverlay::PlaceConsoleReadout()
{
    frame->SetVisible(ShowsHero());
    ground->SetVisible(ShowsHero());
    engine::ChangeText(*shareText, ShowsHero() ? ReadShare() : "");
    if (!ShowsHero())
        return;
    constexpr float atEyes = 0.85f, edge = 2;
    const float width = damageText->TextWidth(), height = damageText->TextHeight();
    // The top left corner of the damage text. With an eye height of 100 it lies 85 above the
    // origin, as y grows downwards.
    const Vector2 corner{-width / 2, -atEyes * float(hero->Def().EyeHeight)};
    // The box is as wide as the damage text plus an edge on both sides, and tall enough for both
    // lines. A text 60 wide starts at -30, its ground is 64 wide from -32, and the frame is 68
    // wide from -34.
    const Vector2 box{std::floor(width) + 2 * edge, std::floor(height + shareText->TextHeight())};
    damageText->SetPosition(corner);
    shareText->SetPosition({-shareText->TextWidth() / 2, corner.y + height});
    ground->Sprite().SetAsBox(std::int32_t(box.x), std::int32_t(box.y), Color::Black);
    ground->SetPosition(corner - Vector2{edge, 0});
    frame->SetWidth(box.x + 2 * edge);
    frame->SetHeight(box.y + 2 * edge);
    frame->SetPosition(ground->Position() - Vector2{edge, edge});
}

std::string ActiveHeroUIOverlay::ReadShare() const
{
    const auto share = [](const Quad& own, const Quad& all) {
        // 25 of 200 gives 12.5. A party without damage gives 0 instead of a division by zero.
        const double percent = all > 0 ? static_cast<double>(own / all) * 100 : 0;
        return base::Concat(engine::Utils::FormatNumber(percent, "0.0"), "%");
    };
    if (mode == DPSDisplayMode::Average) {
        const std::optional<Quad> own = hero->InstrumentedAverageDPS(), all = campaign.AveragedDPS();
        // Either average may still be missing, and a share needs both.
        return own && all ? share(*own, *all) : "--";
    }
    // In this mode such a hero's readout is click damage, which isn't compared with the party's,
    // so the share is a plain zero.
    if (mode == DPSDisplayMode::Damage && hero->Def().HeroDamage == DamageType::CLK)
        return base::Concat(share(0, 0), " ", Text("DPS"_sym, "DPS"));
    // Both sides change together, so that a static value is never divided by one of the other
    // kind.
    if (mode == DPSDisplayMode::Damage && GameSettings::Instance().NewDPS)
        return share(hero->StaticBaseAttackDPS(), campaign.StaticAttackBasedDPS());
    return share(hero->BaseAttackDPS(), campaign.AttackBasedDPS());
}

std::string ActiveHeroUIOverlay::ReadDamage() const
{
    const std::string perSecond = Text("DPS"_sym, "DPS");
    switch (mode) {
    case DPSDisplayMode::Damage: {
        if (hero->Def().HeroDamage == DamageType::CLK)
            return Text("hero_list_item_clk"_sym, "Text Not Found",
                {{"$(amount)", FormatBigNumber(hero->ClickDamage(), true)}});
        // One hit on a single target, not a rate, hence the other unit in the text. A hero without
        // a base attack shows 0.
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
    // The campaign's average is required although only the hero's is printed; that way this line
    // and the share turn from dashes into numbers together.
    return average && campaign.AveragedDPS() ? base::Concat(FormatBigNumber(*average), " ", perSecond) : "--";
}

void ActiveHeroUIOverlay::DoLevelUpFlare()
{
    // Goes just under the topmost child: with two children the index is 1, between them. An empty
    // layer would give -1, so the index is held at 0.
    PlayOnce(*flareBack, *underLayer, std::max(0, underLayer->NumChildren() - 1));
    // At index 0 the front flare stays behind the labels of its layer, which remain readable.
    PlayOnce(*flareFront, *overLayer, 0);
}

void ActiveHeroUIOverlay::MoveFlare(Vector2 fromSlot)
{
    // Adds the same offset that Flare() set, so a flare keeps its height relative to the hero
    // while he moves.
    for (Drawable* flare : {flareBack.Get(), flareFront.Get()})
        flare->SetPosition(fromSlot + Vector2{0, flareY});
}

}
