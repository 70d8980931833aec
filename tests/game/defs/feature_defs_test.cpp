/*
 * Checks the definitions behind sounds, music, news, notices, the shop and the Tikkor parts,
 * mostly for what happens when keys are absent, conflict or are read a second time. Most tests
 * build a definition through the Read helper and look at its fields. Those that call ReadData
 * again on one object check which values start over and which stay. The pieces get a table of port
 * layouts, since their names and flow rules follow from the ports alone.
 */
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/features/music_album_def.h"
#include "game/defs/features/music_track_def.h"
#include "game/defs/features/news_def.h"
#include "game/defs/features/shop_category_def.h"
#include "game/defs/features/shop_display_def.h"
#include "game/defs/features/sound_def.h"
#include "game/defs/features/stack_display_notification_def.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/dialogs/shop/shop_colors.h"
#include "tests/game/defs/read_def.h"

#include <gmock/gmock.h>

using namespace game;
using testing::ElementsAre;

namespace
{

TEST(SoundDef, ReadsItsVolumeInPercent)
{
    // A missing volume means full volume, while a written 0 is respected as silence. Otherwise
    // percent is turned into a fraction, so 50 gives 0.5.
    EXPECT_EQ(Read<SoundDef>("{}")->Volume(), 1);
    EXPECT_EQ(Read<SoundDef>(R"({"vol": 0})")->Volume(), 0);
    const auto sound = Read<SoundDef>(R"({"sound_id": 4, "name": "bell", "vol": 50, "stream": 2})");
    EXPECT_EQ(sound->Volume(), 0.5);
    // The 2 given for stream does not count as true.
    EXPECT_TRUE(sound->ID() == 4 && sound->Name() == "bell" && !sound->Stream);
}

TEST(MusicTrackDef, AnAlbumHeadsItsTracks)
{
    // A track without a sound clip answers -1.
    EXPECT_EQ(Read<MusicTrackDef>(R"({"id": 1})")->SoundClipID(), -1);
    const auto entry = MusicTrackDef::CreateAlbumTrackDef(*Read<MusicAlbumDef>(R"({"id": 3, "name": "Fens"})"));
    // An album's entry among the tracks gets the album id times 1000000, so album 3 becomes
    // 3000000.
    EXPECT_TRUE(entry->IsAlbum && entry->ID == 3000000 && entry->AlbumId == 3 && entry->Name == "Fens");
}

TEST(NewsDef, ReadsItsPictureAndButtons)
{
    // The picture address is put together from this root, so it has to be set before the record is
    // read.
    engine::EngineSettings::Instance().WebRoot = "http://play/";
    const auto news = Read<NewsDef>(R"({"id": 4, "news_id": 9, "is_sticky": 2, "picture": "fair.png",
        "buttons": [{"text": "Go", "action": "shop"}]})");
    // The news_id of 9 wins over the id of 4, and a sticky value of 2 does not count as true.
    EXPECT_TRUE(news->ID == 9 && !news->IsSticky);
    EXPECT_EQ(news->PictureURL, "http://play/images/news_images/fair.png");
    ASSERT_EQ(news->Buttons.size(), 1u);
    EXPECT_TRUE(news->Buttons[0].Action == "shop" && news->Buttons[0].URL.empty());
}

TEST(StackDisplayNotificationDef, IsGoldenUnlessItsRecordSaysOtherwise)
{
    const auto notice = New<StackDisplayNotificationDef>(StackDisplayNotificationType::FlashSale, 1, 2, "a$(nl)b");
    // The $(nl) mark in the text becomes a line break.
    EXPECT_EQ(notice->Description, "a\nb");
    notice->ReadData(Json::Parse(R"({"type": "daily_deal", "priority": 3})").value());
    EXPECT_EQ(notice->NotificationType, StackDisplayNotificationType::DailyDeal);
    notice->ReadData(Json::Parse(R"({"text": "c"})").value());
    // A record without a type sets the notice back to Golden, even after it was a daily deal, but
    // the priority of 3 from the earlier read stays.
    EXPECT_EQ(notice->NotificationType, StackDisplayNotificationType::Golden);
    EXPECT_TRUE(notice->Priority == 3 && notice->Description == "c" && notice->AllowClose);
}

TEST(ShopCategoryDef, StartsOverWhenItIsReadAgain)
{
    const auto category = New<ShopCategoryDef>();
    for (int time = 0; time < 2; ++time)
        category->ReadData(Json::Parse(R"({"details": {"sorts": ["name"], "additional_sorts": ["cost"],
            "filters": [["a", "b"]], "color": "gold", "panel_size": [2, 3]}})")
                .value());
    // The additional sorts follow the plain ones, and the second read replaces the lists instead
    // of doubling them.
    EXPECT_THAT(category->Sorts, ElementsAre("name"_sym, "cost"_sym));
    EXPECT_THAT(category->Filters, ElementsAre(ElementsAre("a"_sym, "b"_sym)));
    EXPECT_EQ(category->GetColor(), ShopColors::Gold);
    category->ReadData(Json::Parse(R"({"details": {"color": "00FF00"}})").value());
    // A colour that is no known name is read as hexadecimal red, green and blue, with full
    // opacity.
    EXPECT_EQ(category->GetColor(), Color(0, 1, 0, 1));
    // This record has no panel size, so the default returns in place of the 2 by 3 read before.
    EXPECT_EQ(category->PanelSize, Vector2(4, 2));
    EXPECT_EQ(Read<ShopCategoryDef>("{}")->GetColor(), ShopColors::Red);
}

TEST(ShopDisplayDef, ItsOwnKeysWin)
{
    const auto rule = Read<ShopDisplayDef>(
        R"({"application": {"tags": ["hero"], "display": "view"}, "display": "preview", "details": {"scale": 2}})");
    EXPECT_THAT(rule->Tags, ElementsAre("hero"_sym));
    // Keys inside application are taken as if they stood at the top, but a key that really stands
    // there wins: "preview" over "view".
    EXPECT_EQ(rule->Display, "preview"_sym);
    EXPECT_EQ(rule->Data.Read("scale"_sym, 0), 2);
}

TEST(TikkorCoreDef, ReadsPriceAndUse)
{
    const auto core = Read<TikkorCoreDef>(R"({"core_id": 2, "graphic_id": -1, "cost": {"chests": 30, "gems": 5},
        "grid_base": [[0, 4], [1, 0]], "properties": {"name": "Brass", "in_flash_sale": true, "is_premium": false}})");
    // A price in chests is kept as Silver, and it wins over the gems beside it.
    EXPECT_TRUE(core->CostType == TikkorCostType::Silver && core->CostAmount == 30);
    // Being in a flash sale makes the core premium even where is_premium says false, and a graphic
    // id of -1 is read as 0.
    EXPECT_TRUE(core->IsPremium && core->ShowInShop && core->GraphicID == 0);
    EXPECT_THAT(core->GridBase, ElementsAre(ElementsAre(0, 4), ElementsAre(1, 0)));
    // Both calls must give the same card, not two equal ones.
    EXPECT_EQ(core->GetChestCardDef(), core->GetChestCardDef());
    EXPECT_EQ(core->GetChestCardDef()->CardName, "Brass");
}

TEST(TikkorPieceDef, KnowsWhereFlowMayPass)
{
    // Ports and inputs list the four sides in one shared order, with left first. In these rows a
    // piece is one-way exactly when its inputs differ from its ports.
    struct Case {
        std::string_view ports;
        std::string_view inputs;
        std::string_view name;
        bool oneWay;
        bool output;
        bool outLeft;
    };
    for (const Case& c : {
             Case{"[true, true, true, true]", "[true, true, true, true]", "Cross Component", false, true, true},
             Case{"[true, true, true, true]", "[true, false, false, false]", "Directed Cross Component", true, false,
                 false},
             Case{"[true, true, false, false]", "[true, false, false, false]", "Directed J Component", true, false,
                 false},
             Case{"[true, false, false, false]", "[false, true, false, false]", "Endpoint Component", true, true, true},
             Case{"[false, false, true, true]", "[false, false, true, true]", "r Component", false, true, false},
             Case{"[]", "[]", " Component", false, false, false},
         }) {
        const auto piece
            = Read<TikkorPieceDef>(base::Concat(R"({"ports": )", c.ports, R"(, "ports_input": )", c.inputs, "}"));
        // Names the row in a failure, since every row runs through the same checks.
        SCOPED_TRACE(c.name);
        EXPECT_EQ(piece->GenerateCardName(), c.name);
        EXPECT_EQ(piece->IsOneWay(), c.oneWay);
        EXPECT_EQ(piece->IsOutputPiece(), c.output);
        // In the first row left is an input and still lets flow out, as the piece is not one-way.
        // In the second row left is the only input of a one-way piece, so nothing leaves there.
        EXPECT_EQ(piece->IsOutputDir(PipeDir::Left), c.outLeft);
    }
}

TEST(TikkorPieceDef, DescribesItself)
{
    const auto piece = New<TikkorPieceDef>();
    for (int time = 0; time < 2; ++time)
        piece->ReadData(Json::Parse(R"({"rarity": 3, "ports": [true, true, true, false], "multiplier": 0.5,
            "ports_input": [true, true, true, false], "properties": {"automate": "reset", "automations": ["buff", "x"],
            "graphic_name": "TikkorAuto_Icon_Gold2", "multi_input_bonuses": [0.1]}})")
                .value());
    // Of three open ports one takes the flow in, which leaves 2 ways out. The multiplier of 0.5 is
    // shown as 50%.
    EXPECT_EQ(piece->GenerateDescription(),
        "Drag on to Tikkor Core to direct flow.\nFlow through this component is split 2 ways.\n"
        "Flow through this component receives a 50% modifier. Bonuses for multiple inputs.");
    // The unknown task "x" is left out, and reading twice adds no task again.
    EXPECT_THAT(piece->Automations, ElementsAre(TikkorAutoTask::Reset, TikkorAutoTask::Buff));
    // Gold appears in the record only within the graphic's name, from which the effect type is
    // taken.
    EXPECT_EQ(piece->EffectType, "gold"_sym);
    EXPECT_EQ(piece->UpgradeCost, 250);
}

}
