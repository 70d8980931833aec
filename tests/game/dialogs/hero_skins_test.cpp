/*
 * Checks how a hero's skins are listed, put on, forced by an area, offered and described. The
 * fixture defines three skins for hero 1001, begins a battle with him and gives the account one of
 * them. The tests then change that state through the hero, the party or a dialog, and read the
 * result from the hero or from the display tree, which Tiles and TextsIn walk. Definitions and
 * account live in singletons, so the dialogs see a change there without being handed it.
 */
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/hero/hero_skin_description_dialog.h"
#include "game/dialogs/hero/hero_skin_offer.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/dialogs/hero/hero_skin_selector_item.h"
#include "game/dialogs/portrait_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

class HeroSkins : public BattleParty
{
protected:
    HeroSkins()
    {
        Logs = false;
        // The three skins differ in how they can be had: 7 has a price in soft currency, 8 comes
        // from flash sales, and 9 stays out of sight until it is owned. Area 6002 forces skin 8 on
        // the same hero.
        Define(R"({"adventure_area_defines": [{"id": 6002, "properties":
            {"active_game_changes": [{"type": "force_skin", "hero_id": 1001, "hero_skin_id": 8}]}}],
          "hero_skin_defines": [
            {"id": 7, "hero_id": 1001, "name": "Moth", "cost": {"soft_currency": 500},
                "details": {"base_graphic_id": 1, "portrait_graphic_id": 20002}},
            {"id": 8, "hero_id": 1001, "name": "Ember", "details": {"base_graphic_id": 1},
                "availabilities": {"in_flash_sales": true}},
            {"id": 9, "hero_id": 1001, "name": "Secret", "details": {"base_graphic_id": 1},
                "properties": {"show_only_if_owned": true}}]})");
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        // With 7 owned and the others not, the tests have a skin that can be worn, a locked one
        // and a hidden one.
        UserData::Instance().HeroHandler().AddHeroSkin(7);
    }

    // Collects the tiles depth first in child order, so an index into the result follows the order
    // in the display tree. A tile's own children aren't searched.
    static std::vector<HeroSkinSelectorItem*> Tiles(engine::Drawable& in)
    {
        std::vector<HeroSkinSelectorItem*> tiles;
        for (engine::Drawable* const child : in.GetAllChildren())
            if (auto* const tile = dynamic_cast<HeroSkinSelectorItem*>(child))
                tiles.push_back(tile);
            else
                std::ranges::copy(Tiles(*child), std::back_inserter(tiles));
        return tiles;
    }
    static void Press(HeroSkinSelectorItem& tile)
    {
        tile.OnGamepadButton(engine::GamepadButton::A, engine::GamepadButtonMode::Down);
    }
    // Joins the texts of a node and its descendants, parents first, with a "|" after each. An
    // invisible node cuts off its whole subtree, so a text below it doesn't count as shown.
    static std::string TextsIn(engine::Drawable& node)
    {
        std::string texts = node.Visible() && !node.Text().empty() ? node.Text() + "|" : "";
        if (node.Visible())
            for (engine::Drawable* const child : node.GetAllChildren())
                texts += TextsIn(*child);
        return texts;
    }
};

TEST_F(HeroSkins, StandInRows)
{
    // With three as the second argument, 5 tiles stay in one row and 6 are split evenly. What
    // doesn't divide evenly goes to the upper rows: 17 is 3 * 5 + 2, hence 6, 6, 5, and 10 is 3 *
    // 3 + 1, hence 4, 3, 3.
    const auto rows = [](std::int32_t count) { return HeroSkinSelectorDialog::CalcItemsPerRow(count, 3); };
    EXPECT_THAT(rows(5), ElementsAre(5));
    EXPECT_THAT(rows(6), ElementsAre(3, 3));
    EXPECT_THAT(rows(10), ElementsAre(4, 3, 3));
    EXPECT_THAT(rows(17), ElementsAre(6, 6, 5)) << "four rows are too high";
}

TEST_F(HeroSkins, CantBeChosenWhereAnAreaForcesOne)
{
    const Hero& hero = GetHero(1001);
    OstvarsGameController& party = *Party().Controller();
    AreaLevel& first = *party.GetArea().GetAreaLevel();
    party.SetNewArea(*first.NextArea(), false);
    EXPECT_FALSE(HeroSkinSelectorDialog::IsFor(hero));
    // Going back shows that the selector is barred by the current area and not for good once a
    // skin was forced.
    party.SetNewArea(first, false);
    EXPECT_TRUE(HeroSkinSelectorDialog::IsFor(hero));
}

TEST_F(HeroSkins, ArePutOnByAClick)
{
    Hero& hero = GetHero(1001);
    HeroSkinSelectorDialog& dialog = GameDialogs::Instance().ShowHeroSkinSelectorDialog(hero);
    const std::vector<HeroSkinSelectorItem*> tiles = Tiles(dialog);
    std::string names;
    for (const HeroSkinSelectorItem* const tile : tiles)
        names += tile->Def()->Name + (tile->IsCurrentSkin() ? "! " : " ");
    // The "!" marks the skin being worn; the hero has none yet, so it stands behind "No Skin".
    ASSERT_EQ(names, "Moth Ember No Skin! "); // a secret one shows only to its owner
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    // The dialog becomes the owner before one of its tiles is selected, as it would be when a
    // player opens it with a gamepad.
    gamepads.PushOwner(dialog);
    ASSERT_TRUE(gamepads.SelectElement(tiles[0]));
    EXPECT_FALSE(tiles[0]->Highlight()) << "it would look as pale as a locked one";
    Press(*tiles[0]);
    EXPECT_EQ(hero.SkinID(), 7);
    EXPECT_TRUE(dialog.IsHiding());
}

// The card below the battle stays open while another skin is chosen.
TEST_F(HeroSkins, ChangeThePortraitAtOnce)
{
    Hero& hero = GetHero(1001);
    const auto card = New<engine::Drawable>();
    // Zero is neither of the two graphics expected below, so a callback that never ran can't pass.
    std::int32_t shown = 0;
    const auto portrait = New<PortraitHandler>(*card, *card, Callback<void(engine::Drawable&)>(),
        Bind(card.Get(), [&](Hero& worn, engine::GraphicDef*) { shown = worn.HeroPortraitGraphic(); }),
        Bind(card.Get(), [](engine::Drawable&) { }));
    portrait->Init(&Party(), &hero);
    // Nothing is asked of the handler after Init: the change of the skin itself has to reach the
    // callback, which stores portrait graphic 20002 of skin 7.
    hero.SetSkinID(7);
    EXPECT_EQ(shown, 20002);
    // -1 takes the skin off, and the portrait falls back to that of the hero's own definition.
    hero.SetSkinID(-1);
    EXPECT_EQ(shown, hero.Def().PortraitGraphic);
    // The callback writes to a local variable, so the handler lets go of the hero while that
    // variable still exists.
    portrait->ClearHero();
}

TEST_F(HeroSkins, AreOfferedOnceForADoubleClick)
{
    const tests::ServerAnswers server{[](std::string_view) {
        return R"({"success": true, "shop_data": {"all_items": [{"type": "skin", "type_id": 7}]}})";
    }};
    HeroSkinDef& moth = *OstvarsGameDataSet::Instance().GetHeroSkinDefByID(7);
    // Both offers are made before Await, so the second comes while the first is still waiting for
    // the shop data. Two answers that each opened a dialog would make the count below 2.
    OfferSkinForGems(moth, {});
    OfferSkinForGems(moth, {});
    server.Await();
    EXPECT_EQ(engine::DialogManager::Instance().GetAllActiveDialogs("ConfirmPurchaseDialog"_sym).size(), 1u);
}

TEST_F(HeroSkins, FitOnTheScreenHoweverManyThereAre)
{
    std::string many;
    // Ids 100 to 159 make 60 skins for the one hero, far more than fit in a few rows of full-sized
    // tiles.
    for (std::int32_t id = 100; id < 160; ++id)
        many += base::Concat(many.empty() ? "" : ", ",
            R"({"hero_id": 1001, "name": "Later", "details": {"base_graphic_id": 1}, "id": )", id, "}");
    Define(base::Concat(R"({"hero_skin_defines": [)", many, "]}"));
    LoadDefinitions({"hero_skin_defines"_sym});
    // The last of the 60 ids is the one that is owned and worn, so finding it as the default
    // element isn't just a matter of taking the first definition.
    UserData::Instance().HeroHandler().AddHeroSkin(159);
    GetHero(1001).SetHeroSkinDef(OstvarsGameDataSet::Instance().GetHeroSkinDefByID(159));
    engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // The screen size is set before the dialog opens, because the dialog's width and height are
    // checked against it right after it is shown.
    screen.ScreenWidth = 1280;
    screen.ScreenHeight = 720;
    HeroSkinSelectorDialog& dialog = GameDialogs::Instance().ShowHeroSkinSelectorDialog(GetHero(1001));
    EXPECT_LE(dialog.DialogWidth, 1280);
    EXPECT_LE(dialog.DialogHeight, 720);
    const auto* const first = dynamic_cast<HeroSkinSelectorItem*>(dialog.GetDefaultGamepadElement());
    ASSERT_TRUE(first);
    EXPECT_EQ(first->Def()->ID, 159) << "the one that he wears is in view";
}

TEST_F(HeroSkins, TellHowTheyCanBeHad)
{
    HeroSkinSelectorDialog& dialog = GameDialogs::Instance().ShowHeroSkinSelectorDialog(GetHero(1001));
    // Index 1 is Ember, as the tiles come in the order Moth, Ember, No Skin.
    HeroSkinSelectorItem& ember = *Tiles(dialog)[1];
    EXPECT_EQ(TextsIn(ember), "Ember|From Wild Offers|");
    // Ember isn't owned, so pressing it opens its description instead of putting it on.
    Press(ember);
    auto* const description = engine::DialogManager::Instance().GetActiveDialog<HeroSkinDescriptionDialog>();
    ASSERT_TRUE(description);
    EXPECT_THAT(TextsIn(*description), testing::HasSubstr("Occasionally obtainable in Wild Offers.|"));
    description->Hide(true);
    // The same dialog is shown again for the same skin, now with 500 passed along. The text then
    // names two ways to get it, joined by "OR", and a button for gems appears.
    description->Show(*ember.Def(), {}, 500, nullptr, true, nullptr);
    const std::string texts = TextsIn(*description);
    EXPECT_THAT(texts, testing::HasSubstr("gem shop.|OR|Occasionally"));
    EXPECT_TRUE(FindButton(*description, "Obtain With Gems"));
    EXPECT_FALSE(FindButton(*description, "Open Current Wild Offer"));
}

}
