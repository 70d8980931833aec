/*
 * Tests the pictures shown on a hero: overlays that several askers share, overlays that carry a
 * number, pictures that end by themselves, and graphics swapped by an effect or a skin. The
 * fixture brings hero 1001 alone into battle; tests then work through the hero, or straight on its
 * formation slot, and look at both to see that a picture removed from one is gone from the other.
 */
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

namespace
{

class HeroLooks : public BattleParty
{
protected:
    void Begin(bool watched = false)
    {
        BattleParty::Begin({.heroes = {{.id = 1001}}, .watched = watched});
        hero = &GetHero(1001);
    }
    // Null until Begin has run, so each test calls Begin before it touches the hero.
    Hero* hero = nullptr;
};

}

// Two reasons for one picture: it goes with the second.
TEST_F(HeroLooks, ShowAnOverlayAsOftenAsItWasAsked)
{
    Begin();
    const Json data = *Json::Parse(
        R"({"active_graphic_id": 20003, "overlay": {"active_graphic_with_amount_only": true,
            "active_graphic_any_amount_frame": 3}})");
    // Each asker keeps its own flag, which remembers whether it is already counted. Asking twice
    // with `one` therefore counts once, and `other` brings the count to 2.
    bool one = false, other = false;
    hero->ShowGraphicOverlayFromData(data, false, one);
    EXPECT_FALSE(one);
    const OverlaySource source = hero->ShowGraphicOverlayFromData(data, true, one);
    hero->ShowGraphicOverlayFromData(data, true, one);
    hero->ShowGraphicOverlayFromData(data, true, other);
    ASSERT_EQ(hero->OverlayGraphics().size(), 1u);
    EXPECT_EQ(hero->OverlayGraphics().front()->Count, 2);
    EXPECT_EQ(hero->OverlayGraphics().front()->Properties.Frame, 3);
    // Takes back only the share of `one`: the count drops from 2 to 1, so the overlay stays until
    // `other` hides it.
    hero->ShowGraphicOverlayFromData(data, false, one);
    EXPECT_FALSE(one);
    EXPECT_TRUE(hero->HasOverlayGraphic(source));
    hero->HideGraphicOverlayFromData(data, true, other);
    EXPECT_FALSE(hero->HasOverlayGraphic(source));
}

TEST_F(HeroLooks, LoseAnOverlayThatShowsANumber)
{
    Begin();
    const Json data = *Json::Parse(R"({"active_graphic_id": 20003})");
    bool shown = false;
    hero->ShowGraphicOverlayFromData(data, true, shown);
    OverlayGraphic& overlay = *hero->OverlayGraphics().front();
    overlay.DisplayCount = 5;
    hero->OverlayUpdated(overlay);
    // The graphic ID alone is enough to look the overlay up, also after its number was set to 5.
    OverlayDef picture;
    picture.GraphicID = 20003;
    EXPECT_TRUE(hero->Slot()->GetOverlay(picture));
    hero->HideGraphicOverlayFromData(data, true, shown);
    EXPECT_FALSE(hero->Slot()->GetOverlay(picture));
}

// It plays once for each time that it was asked for.
TEST_F(HeroLooks, LoseAPictureThatPlaysOnce)
{
    Begin(true);
    // Once without a sequence and once with sequence 2; a failure prints -1 for the first case.
    for (const std::optional<std::int32_t> sequence : {std::optional<std::int32_t>(), std::optional(2)}) {
        OverlayDef picture;
        picture.GraphicID = 20003;
        picture.PlayMode = OverlayPlayMode::PlayOnce;
        picture.Sequence = sequence;
        hero->Slot()->AddOverlay(picture);
        hero->Slot()->AddOverlay(picture);
        Run(5);
        EXPECT_FALSE(hero->Slot()->GetOverlay(picture)) << sequence.value_or(-1);
    }
}

TEST_F(HeroLooks, TakeAnEffectsPictureInTheVariantOfTheSkin)
{
    Define(R"({"hero_skin_defines": [
        {"id": 7, "hero_id": 1001, "name": "Winter", "details": {"base_graphic_id": 20002, "as_bear": 20003}}]})");
    Begin();
    const std::int32_t usual = hero->HeroGraphic();
    const Ref<Effect> bear = Apply(*hero,
        *Json::Parse(
            R"({"effect_string": "transform", "change_ostvar_graphic_id": 20002, "override_name": "as_bear"})"));
    EXPECT_EQ(hero->HeroGraphic(), 20002);
    EXPECT_EQ(hero->HeroPortraitGraphic(), 20002);
    // The skin's "as_bear" entry, named by the effect's override_name, wins over the effect's own
    // 20002.
    hero->SetSkinID(7);
    EXPECT_EQ(hero->HeroGraphic(), 20003);
    // Cleared so that only SetHeroSkinDef can set it again, even though the hero wears this skin
    // already.
    hero->SaveDataDirty = false;
    hero->SetHeroSkinDef(OstvarsGameDataSet::Instance().GetHeroSkinDefByID(7));
    EXPECT_TRUE(hero->SaveDataDirty);
    // Without a skin the effect is still applied, so its own graphic returns, not the usual one.
    hero->SetSkinID(-1);
    EXPECT_EQ(hero->HeroGraphic(), 20002);
    bear->UnApplyDestroy();
    EXPECT_EQ(hero->HeroGraphic(), usual);
}

TEST_F(HeroLooks, LoseTheSignsOfItsPartyWithTheParty)
{
    Begin();
    BlockedSlotInfo info;
    // The effect graphic and the greyscale together account for the two overlays expected below.
    info.EffectGraphic = 20003;
    info.GreyscaleBlocked = true;
    hero->UpdateBlocked(&Party(), "rule"_sym, true, &info, false);
    EXPECT_EQ(hero->OverlayGraphics().size(), 2u);
    hero->InitInactive(false, true, 0);
    EXPECT_EQ(hero->OverlayGraphics().size(), 0u);
    EXPECT_FALSE(hero->IsBlocked(&Party()));
}
