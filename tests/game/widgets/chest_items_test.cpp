/*
 * Exercises floating items and loot cards by letting time pass in small steps and then looking at
 * the display tree, the drawn picture or the sounds. Init may be called again to reuse a card, so
 * several tests check that nothing of its previous item stays behind or arrives late. A card turns
 * over only once CanShow is set, and each test with a card calls Clear at its end.
 */
#include "base/clock.h"
#include "base/log.h"
#include "engine/core/sound_player.h"
#include "game/defs/features/sound_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/open_chest/card_hero_holder.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/counting_text.h"
#include "game/widgets/enchant_progress_bar.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/engine/display_scene.h"
#include "tests/support/temporary_folder.h"
#include "tests/support/tone.h"

namespace game
{

class ChestItems : public DisplayScene
{
protected:
    // Passes the time in steps of 0.1. The limit lies 0.01 below the wanted time, so that rounding
    // in the sum of floats can't add a step: 0.1 gives one step, as the second t of 0.1 is above
    // 0.09.
    static void Play(float seconds)
    {
        for (float t = 0; t < seconds - 0.01f; t += 0.1f)
            Pass(0.1f);
    }
    void MakeCardGraphics()
    {
        MakeGraphics(
            {"CardBack", "CardFront", "CardFront_Border", "CardFront_IconMask", "CardFront_ShineMask", "CardShine_Line",
                "CardChevron", "CardRarityGem_Bronze", "CardRarityGem_Silver", "LootCard_DuplicateStamp",
                "LootCard_UpgradeStamp", "GlowBox_Corner", "CardGlow", "SmokeEffect", "UI_HeroHolder"},
            200, 280);
    }
    // Counts how often a bound callback is called, which shows both a missing call and a repeated
    // one.
    struct Told : base::Object {
        int times = 0;
        void Tell() { ++times; }
    };
    Ref<Told> told = New<Told>();
};

TEST_F(ChestItems, FloatAroundTheirPlace)
{
    const auto item = New<ChestItem>();
    root->addChild(item);
    item->Appear({50, 40}, {0, 0}, Bind<&Told::Tell>(told), 0.5f);
    EXPECT_EQ(item->Position(), Vector2(0, 0));
    Play(0.8f);
    EXPECT_EQ(told->times, 1);
    bool moved = false;
    for (int i = 0; i < 20; ++i) {
        Play(0.1f);
        EXPECT_EQ(item->Position(), Vector2(50, 40));
        const Vector2 shown = item->LocalToGlobal({});
        // The floating shows only in the global place, up to about 3 to either side, while
        // Position() stays exactly at the target. Code that reads Position() thus doesn't see the
        // sway.
        EXPECT_NEAR(shown.x, 50, 3.1f);
        moved |= shown.x != 50;
    }
    EXPECT_TRUE(moved);
    item->EndFloat();
    item->MoveTo(10, 10, Bind<&Told::Tell>(told), 0);
    // With a duration of 0 the callback comes within MoveTo itself, before any time passes.
    EXPECT_EQ(told->times, 2);
    Play(0.3f);
    EXPECT_EQ(item->LocalToGlobal({}).x, 10);
}

TEST_F(ChestItems, CardsTurnOverOnce)
{
    MakeCardGraphics();
    const auto def = New<ChestCardDef>();
    def->CardName = "honey";
    def->Count = 3;
    def->CardRarity = Rarity::Rare;
    const auto card = New<ChestCard>();
    root->addChild(card);
    card->OnFlip = Bind<&Told::Tell>(told);
    card->Init(nullptr, *def, false);
    card->Layout(300);
    // The height follows the 200 by 280 shape of the card: 300 * 280 / 200 = 420.
    EXPECT_EQ(card->CardHeight(), 420);
    card->CardBackClicked(); // not yet
    Play(1);
    EXPECT_FALSE(card->Flipped());
    card->CanShow = true;
    card->CardBackClicked();
    // A second click during the turn must not start another one, or OnFlip would be told twice.
    card->CardBackClicked();
    Play(2);
    EXPECT_TRUE(card->Flipped());
    EXPECT_EQ(told->times, 1);
    EXPECT_EQ(card->ScaleX(), 1);
    // Reused, it shows its back again.
    card->Init(nullptr, *def, false);
    EXPECT_FALSE(card->Flipped());
    card->Clear();
    card->RemoveFromParent();
    // Whatever the cleared card left running would act during these 4 seconds, when it no longer
    // has a parent.
    Play(4);
}

TEST_F(ChestItems, SmokeStaysWhereItIsWhileItsCardTurnsOver)
{
    MakeCardGraphics();
    const auto def = New<ChestCardDef>();
    def->CardName = "honey";
    def->CardRarity = Rarity::Rare;
    const auto card = New<ChestCard>();
    root->addChild(card);
    card->Init(nullptr, *def, false);
    card->ItemAppeared();
    card->CanShow = true;
    card->OnGamepadSelectionChanged(true);
    Play(0.5f);
    // The smoke hangs on the root and not on the card, so the card's change of scale during the
    // turn can't move or squeeze it.
    const engine::Drawable* const smoke = root->childByName("Particle Layer");
    ASSERT_TRUE(smoke && !smoke->GetAllChildren().empty());
    // Taken before the click; the five steps of 0.1 that follow compare the smoke with it while
    // the card is turning.
    const Vector2 place = smoke->LocalToGlobal({});
    card->CardBackClicked();
    for (int i = 0; i < 5; ++i) {
        Play(0.1f);
        EXPECT_EQ(smoke->LocalToGlobal({}), place);
    }
    card->Clear();
    card->RemoveFromParent();
    Play(4);
}

TEST_F(ChestItems, PortraitsThatLoadLateDontReachTheNextItem)
{
    MakeCardGraphics();
    // The graphic is known by its id but not loaded, so the portrait has to wait until SetLoaded
    // is called below.
    const auto portrait = New<engine::GraphicDef>();
    portrait->ID = 9000;
    engine::GraphicFactory::Instance().AddGraphicDef(portrait);
    OstvarsGameDataSet::Instance().ReadData(
        *Json::Parse(R"({"hero_defines": [{"id": 1, "name": "Ada", "portrait_graphic_id": 9000}]})"), true);
    const auto hers = New<ChestCardDef>();
    hers->CardHeroID = 1;
    const auto card = New<ChestCard>();
    // Looks two levels down, as the portrait sits in a holder that is a child of the card.
    const auto showsPortrait = [&card] {
        for (const engine::Drawable* const holder : card->GetAllChildren())
            for (const engine::Drawable* const part : holder->GetAllChildren())
                if (dynamic_cast<const CardHeroHolder*>(part))
                    return true;
        return false;
    };
    card->Init(nullptr, *hers, true);
    card->ShowEquippedHero();
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u); // its file isn't there yet
    // The card is reused for an item without a hero while the first portrait is still awaited. The
    // load that follows must not put that portrait on the new item.
    card->Init(nullptr, *New<ChestCardDef>(), true);
    portrait->SetLoaded();
    EXPECT_FALSE(showsPortrait());
    // With the graphic loaded the portrait appears at once, which also proves that showsPortrait
    // can find one.
    card->Init(nullptr, *hers, true);
    card->ShowEquippedHero();
    EXPECT_TRUE(showsPortrait());
    card->Clear();
}

TEST_F(ChestItems, EnchantmentBarsReturnWhenTheirCardGrows)
{
    MakeCardGraphics();
    const auto item = New<ChestCardDef>();
    item->MaxCardEnchant = 9;
    const auto card = New<ChestCard>();
    // Gives the visibility of the first bar it finds, and false if there is none; a hidden bar and
    // a missing one look the same to the checks.
    const auto showsBar = [&card] {
        for (const engine::Drawable* const holder : card->GetAllChildren())
            for (const engine::Drawable* const part : holder->GetAllChildren())
                if (dynamic_cast<const EnchantProgressBar*>(part))
                    return part->Visible();
        return false;
    };
    card->Init(nullptr, *item, true, 4);
    EXPECT_TRUE(showsBar());
    // At a width of 140 the bar is hidden, and at 150 it is shown again, so the limit lies between
    // them.
    card->Layout(140);
    EXPECT_FALSE(showsBar());
    card->Init(nullptr, *item, true, 4); // reused, it is still small at first
    card->Layout(150);
    EXPECT_TRUE(showsBar());
    card->Init(nullptr, *New<ChestCardDef>(), true, 4); // has no highest level
    EXPECT_FALSE(showsBar());
    card->Clear();
}

TEST_F(ChestItems, LongTextsScrollWhenTheirCardComesIntoView)
{
    MakeCardGraphics();
    const auto item = New<ChestCardDef>();
    // Twelve times 28 characters make 336, too many for the card to show without scrolling.
    for (int i = 0; i < 12; ++i)
        item->CardDescription += "An apron with many pockets. ";
    const auto card = New<ChestCard>();
    card->Init(nullptr, *item, true);
    // The card has no parent yet, so this second must not use up the rest before the scrolling.
    // Counted from addChild, the picture is unchanged after 2 seconds and differs after 4.
    Play(1); // as in a list that shows it later
    card->SetPosition({width / 2, -58}); // the texts lie on the screen
    root->addChild(card);
    const platform::Picture before = Draw();
    Play(2);
    EXPECT_EQ(Draw().pixels, before.pixels) << "it rests first";
    Play(2);
    EXPECT_NE(Draw().pixels, before.pixels);
    card->Clear();
}

TEST_F(ChestItems, StampsLandOnceAndAreQuiet)
{
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.Path() + "/Sounds");
    platform::WriteFile(folder.Path() + "/Sounds/stamp.wav", Tone(0.1f));
    platform::Resources::SetRoot(folder.Path());
    // Static, so that the lambda below can read it without a capture. It is assigned separately
    // because a static initializer would run only once, even if the test is repeated.
    static std::int64_t now;
    now = 1'000'000;
    base::Clock::Set([] { return now; });
    const auto stamp = New<SoundDef>();
    stamp->ReadData(*Json::Parse(R"({"sound_id": 207, "name": "stamp", "vol": 60})"));
    engine::SoundPlayer& sounds = engine::SoundPlayer::Instance();
    sounds.IDTable[207] = stamp;
    // No source comes back while the same sound has only just begun, so a null result tells that
    // the stamp was played. The probe starts the sound itself when it isn't held back.
    const auto isHeard = [&] { return !sounds.PlaySound(207); }; // it doesn't begin again at once

    MakeCardGraphics();
    const auto card = New<ChestCard>();
    card->Init(nullptr, *New<ChestCardDef>(), false);
    card->ShowDuplicateStamp(false);
    Play(1);
    EXPECT_TRUE(isHeard());
    // Play doesn't move this clock, so the first probe ran at the very time of the stamp. One
    // second later the probe gets through, which means the stamp hasn't sounded again.
    now += 1000;
    Play(1);
    EXPECT_FALSE(isHeard());
    card->Clear();
    // The clock is shared by the whole program and would otherwise stay frozen for later tests.
    base::Clock::Set(nullptr);
    platform::Resources::SetRoot("");
}

}
