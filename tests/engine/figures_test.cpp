/*
 * Tests figures that are put together from moving pieces: how they are drawn and measured, what
 * follows or replaces their pieces, and how plays, frame events and callbacks come out. The
 * fixtures build most graphics in memory, a node in the scene gets one, and Pass moves time on
 * before a test looks at pixels, bounds or frames. Several tests run with all pieces on one
 * texture and again with a second texture, because the two are built in different ways. The last
 * test plays random steps with and without drawing and compares the logs.
 */
#include "base/log.h"
#include "base/memory.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/display/assets/animation_set_loader.h"
#include "engine/display/assets/skeletal_animation_loader.h"
#include "engine/display/assets/skeletal_animation_piece_follower.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/play_with_callback.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"
#include "tests/support/temporary_folder.h"

// Characters whose pieces move against each other.
namespace engine
{

using base::New;

class Figures : public DisplayScene
{
protected:
    using Pose = SkeletalAnimationFrameData;
    using Poses = std::vector<std::optional<Pose>>;

    void SetUp() override
    {
        DisplayScene::SetUp();
        GraphicFactory::Install(New<GraphicFactory>());
        // The tests name a texture by its place here: 0 red, 1 green, 2 blue. 3 is red again but a
        // texture of its own, so a figure can use a second texture and still look the same.
        for (const base::Color& color : {red, green, blue, red})
            textures.push_back(GraphicFactory::Instance().GetTextureManager().AddTextureToCache(
                New<platform::Texture2D>(platform::Picture{4, 4, std::vector<base::Color32>(16, color.ToBytes())}), "",
                1, false));
    }

    // A box of one colour with its pivot in a corner.
    base::Ref<PieceBitmapInfo> Picture(int color, int width = 10, int height = 10)
    {
        return New<PieceBitmapInfo>(
            textures[std::size_t(color)], base::Rect{0, 1, 1, 1}, width, height, base::Vector2());
    }
    using Piece = std::pair<base::Ref<PieceBitmapInfo>, Poses>;
    // The first piece tells how many frames there are, so the list may not be empty and the other
    // pieces need as many poses. An empty pose is a frame in which the piece is not shown.
    static base::Ref<SkeletalAnimationSequenceData> Sequence(const std::vector<Piece>& pieces)
    {
        const auto sequence = New<SkeletalAnimationSequenceData>("simple", std::int32_t(pieces[0].second.size()));
        for (const auto& [picture, poses] : pieces)
            sequence->AddPiece({picture, {}}, poses);
        sequence->AllPiecesAdded();
        return sequence;
    }
    // Each inner list becomes one sequence, numbered from 0. No loader is involved, so the graphic
    // is marked as loaded by hand.
    static base::Ref<GraphicDef> Figure(const std::vector<std::vector<Piece>>& sequences)
    {
        const auto graphic = New<GraphicDef>();
        graphic->SkelAnim = New<SkeletalAnimationClipData>();
        for (const auto& pieces : sequences)
            graphic->SkelAnim->AddSequence(Sequence(pieces));
        graphic->SetLoaded();
        return graphic;
    }
    static platform::Picture Shown() { return DrawScene(width, height, 1, base::Color::Black); }

    std::vector<std::int32_t> textures;
};

TEST_F(Figures, FollowersStayOnTheirPiece)
{
    const auto follower = New<SkeletalAnimationPieceFollower>();
    const auto node = New<Drawable>();
    node->SetPosition({50, 20});
    root->addChild(node);
    follower->addChild(Box(0, 0, 2, 2, blue));
    root->addChild(follower);
    for (const int colors : {1, 2}) { // one mesh, then a node for each piece
        // The small piece lies at 50 + 30 and 20 + 40, so the blue box of 2 x 2 that follows it
        // covers the pixel 81, 61. With colors 1 both pieces use texture 0, with 2 the small one
        // uses texture 1.
        node->SetGraphicDef(Figure({{{Picture(0, 20, 20), Poses{Pose{0, 0, 1, 1, 0, 0}}},
            {Picture(colors - 1, 5, 5), Poses{Pose{1, 0, 1, 1, 30, 40}}}}}));
        // The size of 6 x 6 picks the 5 x 5 piece and not the 20 x 20 one, and later the 6 x 6
        // piece of the other figure.
        follower->Init(node, New<FindBySize>(6, 6));
        Pass(0);
        EXPECT_EQ(At(Shown(), 81, 61), "0000FF") << colors; // in the same picture
        node->SetUseSkeletalScaleXFakeFlip(true);
        node->SetScaleX(-1);
        Pass(0);
        // Mirrored about the node's own position: 50 - 30 = 20, while y stays 60.
        EXPECT_EQ(follower->Position(), (base::Vector2{20, 60})) << colors;
        node->SetScaleX(1);

        // Another figure that stands at the same frame; nothing is left of the first.
        node->SetGraphicDef(Figure({{{Picture(2, 6, 6), Poses{Pose{0, 0, 1, 1, 10, 12}}}}}));
        base::Object::Sweep();
        Pass(0);
        EXPECT_EQ(follower->Position(), (base::Vector2{60, 32})) << colors;
        node->SetGraphicDef(nullptr);
        Pass(0);
    }
    follower->Clear();
}

TEST_F(Figures, AreThereWhenSomebodyLooksAgain)
{
    for (const int colors : {1, 2}) {
        const auto node = New<Drawable>();
        root->addChild(node);
        DrawableSettings& settings = Drawable::GlobalSettings();
        // These settings are shared by all drawables, so the mode is switched off again before the
        // round ends.
        settings.FastRenderMode = true;
        node->SetGraphicDef(Figure(
            {{{Picture(0), Poses{Pose{0, 0, 1, 1, 10, 10}}}, {Picture(colors - 1), Poses{Pose{0, 0, 1, 1, 30, 10}}}}}));
        Pass(0);
        // Measured while the fast mode is on. It has to be what the node tells once the mode is
        // off, and not an empty rectangle.
        const base::Rect measured = node->GetBounds();
        settings.FastRenderMode = false;
        EXPECT_GT(measured.width, 0) << colors;
        EXPECT_EQ(measured, node->GetBounds()) << colors;
        Pass(0);
        EXPECT_EQ(At(Shown(), 15, 15), "FF0000") << colors;
        root->RemoveAllChildren();
    }
}

TEST_F(Figures, PausedPiecesGoOn)
{
    // The green piece is an animation of its own, 20 further right in its second frame, inside a
    // figure with a single frame. Placed at 20, 20 it covers 25, 25 at first and 45, 25 after one
    // step.
    const auto inner = Figure({{{Picture(1), Poses{Pose{0, 0, 1, 1, 0, 0}, Pose{0, 0, 1, 1, 20, 0}}}}});
    const auto node = New<Drawable>();
    root->addChild(node);
    // Paused before there is a figure, so the pause has to hold for pieces that come later.
    node->PauseAnimation();
    node->SetGraphicDef(Figure({{{Picture(0), Poses{Pose{}}},
        {New<PieceBitmapInfo>(inner->SkelAnim.Get()), Poses{Pose{1, 0, 1, 1, 20, 20}}}}}));
    Pass(0.04f);
    EXPECT_EQ(At(Shown(), 25, 25), "00FF00");
    node->ResumeAnimation();
    Pass(0.04f);
    EXPECT_EQ(At(Shown(), 45, 25), "00FF00");
    node->PauseAnimation();
    Pass(0.04f);
    EXPECT_EQ(At(Shown(), 45, 25), "00FF00");
}

// The same picture whether a character is one mesh or many nodes, and mirrored as the whole node would be.
TEST_F(Figures, LookTheSameEitherWay)
{
    const auto figure = [&](int colors) {
        const Pose still{0, 0, 1, 1, 5, 5}, turned{2, 0.5, 1, -1.5, 25, 20}, back{1, 0.3, -2, 1, 30, 12};
        // The empty poses take the third piece out of frame 0 and the fourth out of frame 1. The
        // fourth is red either way, but from texture 3 it makes the figure one node for each
        // piece.
        return Figure({{{Picture(0), Poses{still, still}}, {Picture(0, 6, 12), Poses{turned, back}},
            {Picture(0, 20, 4), Poses{{}, turned}}, {Picture(colors == 1 ? 0 : 3, 3, 3), Poses{back, {}}}}});
    };
    const auto one = figure(1), many = figure(2);
    struct Case {
        float scale;
        bool mirrorsItself;
    };
    const auto node = New<Drawable>();
    root->addChild(node);
    for (const int frame : {0, 1})
        for (const Case& c : {Case{1, false}, {-1, false}, {-1, true}}) {
            // A mirrored figure reaches to the left, so it starts at 80 to stay inside the
            // picture.
            node->SetPosition({c.scale > 0 ? 10.f : 80.f, 10});
            node->SetScaleX(c.scale);
            node->SetUseSkeletalScaleXFakeFlip(c.mirrorsItself);
            platform::Picture pictures[2];
            base::Rect bounds[2];
            // The same node takes both figures in turn, so the second also has to replace the
            // first completely.
            for (const int i : {0, 1}) {
                node->SetGraphicDef(i == 0 ? one : many);
                node->gotoAndStop(frame);
                bounds[i] = node->GetBoundsInParent();
                pictures[i] = Draw();
            }
            int different = 0;
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x)
                    different += At(pictures[0], x, y) != At(pictures[1], x, y);
            EXPECT_EQ(different, 0) << frame << c.scale << c.mirrorsItself;
            EXPECT_NEAR(bounds[0].x, bounds[1].x, 0.01f);
            EXPECT_NEAR(bounds[0].height, bounds[1].height, 0.01f);
        }
}

// A figure that mirrors its pieces keeps its children as they are; other graphics mirror them too.
TEST_F(Figures, LeaveNoMirroredChildren)
{
    const auto node = New<Drawable>(Figure({{{Picture(0), Poses{Pose{}}}, {Picture(1), Poses{Pose{}}}}}).Get());
    node->SetUseSkeletalScaleXFakeFlip(true);
    node->SetScaleX(-1);
    node->SetPosition({50, 0});
    node->addChild(Box(10, 0, 4, 4, blue));
    root->addChild(node);
    Pass(0);
    node->SetGraphicDef(nullptr);
    // Mirrored about 50, the box from 10 to 14 lies between 36 and 40. Left unmirrored it would
    // lie between 60 and 64.
    EXPECT_EQ(At(Draw(), 38, 2), "0000FF");
}

TEST_F(Figures, CostNothingWhereNobodyLooks)
{
    std::vector<base::Ref<Drawable>> nodes;
    for (const int colors : {1, 2}) {
        const auto graphic = Figure({{{Picture(0), Poses(9, Pose{})}, {Picture(colors - 1), Poses(9, Pose{})}},
            {{Picture(0), Poses(9, Pose{})}, {Picture(colors - 1), Poses(9, Pose{})}}});
        nodes.push_back(New<Drawable>(graphic.Get()));
        nodes.back()->SetFrameEvent(1, 5, [](Drawable&) { });
        nodes.back()->gotoAndPlay(0);
        root->addChild(nodes.back());
    }
    std::size_t before = 0;
    for (int pass = 0; pass < 60; ++pass) {
        // Passes 0 to 19 have shown each sequence in two stretches of five, so whatever is
        // allocated once and kept is there by now. The 40 passes that follow may allocate nothing.
        if (pass == 20)
            before = base::Allocations();
        for (const auto& node : nodes) {
            node->SetSequence(pass / 5 % 2);
            node->SetTint(base::Color{1, pass % 2 ? 0.5f : 1, 1, 1});
            node->SetScaleX(pass % 3 ? 1 : -1);
        }
        Pass(0.2f, false);
    }
    EXPECT_EQ(base::Allocations(), before);
    for (const auto& node : nodes)
        EXPECT_EQ(node->CurrentFrame(), nodes[0]->CurrentFrame());
}

TEST_F(Figures, AreReadWithGaps)
{
    // Sequences in which nothing is shown, one of them without a frame, at the end of the file.
    FileWriter file;
    // The ä takes two bytes in UTF-8, so the name has six. A reader that took the 5 for bytes
    // would start on the next number one byte too early.
    file.Ints({8, 8, 0, 1}).Add(std::int16_t(5)).data += "Gräme"; // five characters
    file.Ints({2, 500, 0, 0, 0});
    New<SkeletalAnimationLoader>()->LoadFromBytes("ghosts", base::Deflate(base::AsBytes(file.data)));
    const auto ghost = New<Drawable>("Gräme");
    EXPECT_EQ(ghost->TotalFrames(), 500);
    ghost->gotoAndStop(499);
    root->addChild(ghost);
    for (const int sequence : {0, 1}) {
        ghost->SetSequence(sequence);
        EXPECT_EQ(At(Draw(), 1, 1), "000000");
        EXPECT_EQ(ghost->GetBounds(), base::Rect());
    }

    // The last piece decides how long a sequence is.
    const TemporaryFolder folder;
    std::filesystem::create_directories(folder.Path() + "/Textures");
    platform::WriteFile(folder.Path() + "/Textures/page.png",
        platform::Picture{4, 4, std::vector<base::Color32>(16, red.ToBytes())}.ToPng());
    platform::Resources::SetRoot(folder.Path());
    // Gives a piece of 4 x 4 that lies at x and has as many poses as asked for.
    const auto piece = [](int x, int frames) {
        std::string poses;
        for (int i = 0; i < frames; ++i)
            poses += base::Concat(i ? "," : "", R"({"used": true, "sx": 1, "sy": 1, "tx": )", x, "}");
        return base::Concat(R"({"w": 4, "h": 4, "sequence": [)", poses, "]}");
    };
    New<SkeletalAnimationLoaderJSON>()->LoadFromJSON("pack",
        *base::Json::Parse(base::Concat(R"({"files": ["page.png"], "characters": [{"name": "imp", "sequences": [[], [)",
            piece(0, 1), ",", piece(10, 5), ",", piece(20, 3), "]]}]}")));
    const auto imp = New<Drawable>("imp");
    root->addChild(imp);
    EXPECT_EQ(imp->TotalFrames(), -1);
    imp->SetSequence(1);
    // The pieces have 1, 5 and 3 poses, so there are 3 frames. In frame 2 the first piece has run
    // out of poses and is gone, while those at 10 and 20 remain.
    EXPECT_EQ(imp->TotalFrames(), 3);
    for (const int frame : {0, 2}) {
        imp->gotoAndStop(frame);
        const auto picture = Draw();
        EXPECT_EQ(At(picture, 2, 2), frame == 0 ? "FF0000" : "000000");
        EXPECT_EQ(At(picture, 12, 2), "FF0000");
        EXPECT_EQ(At(picture, 22, 2), "FF0000");
    }
    // The root is shared by the whole process and must not go on pointing into a folder that
    // belongs to this test.
    platform::Resources::SetRoot("");
}

class Avatars : public Figures
{
protected:
    // The avatar knows the movement, a character brings the pictures. The pieces of Walk have no
    // picture, just the keys hand at 0 and hat at 20, and Parts supplies a picture for each key.
    void SetUp() override
    {
        Figures::SetUp();
        avatar = GraphicFactory::Instance().GetAnimationAvatar("drill", true);
        avatar->AddSequence("Walk", *moves);
        const auto walk = New<SkeletalAnimationSequenceData>("Walk", 1);
        walk->AddPiece({nullptr, "hand"}, Poses{Pose{0, 0, 1, 1, 0, 0}});
        walk->AddPiece({nullptr, "hat"}, Poses{Pose{0, 0, 1, 1, 20, 0}});
        avatar->SequenceLoaded("Walk", walk);
    }
    // A character, or equipment for one.
    base::Ref<GraphicDef> Parts(const std::vector<std::pair<std::string, int>>& colors)
    {
        const auto graphic = New<GraphicDef>();
        graphic->Type = GraphicDef::ExportType::AnimationPieces;
        graphic->AvatarName = "drill";
        for (const auto& [key, color] : colors)
            graphic->AnimationSetPieces[key] = Picture(color);
        graphic->SetLoaded();
        return graphic;
    }
    // The hand first, then the hat: the pieces are 10 wide and start at 0 and 20, so 5 and 25 lie
    // inside them.
    std::string Colors()
    {
        const auto picture = Draw();
        return At(picture, 5, 5) + " " + At(picture, 25, 5);
    }

    base::Ref<GraphicDef> moves = New<GraphicDef>();
    AnimationAvatar* avatar;
};

TEST_F(Avatars, WearWhatTheyAreGiven)
{
    const auto hero = Parts({{"hand", 0}, {"hat", 0}}), glove = Parts({{"hand", 1}}), sword = Parts({{"hand", 2}});
    const auto node = Drawable::GetPoolDrawable();
    node->SetGraphicDef(hero);
    root->addChild(node);
    EXPECT_EQ(Colors(), "FF0000 FF0000");
    node->ReplaceAvatarPieces(glove);
    EXPECT_EQ(Colors(), "00FF00 FF0000");
    node->ReplaceAvatarPieces(sword);
    EXPECT_EQ(Colors(), "0000FF FF0000");
    EXPECT_EQ(sword->DrawableRefCount(), 1); // or its textures would go while it is worn
    EXPECT_EQ(glove->DrawableRefCount(), 0);
    node->RestoreAvatarPiecesFrom(glove); // the sword has replaced the glove
    EXPECT_EQ(Colors(), "0000FF FF0000");
    node->RestoreAvatarPiecesFrom(sword);
    EXPECT_EQ(Colors(), "FF0000 FF0000");
    EXPECT_EQ(sword->DrawableRefCount(), 0);

    // A piece without a picture hides what it replaces.
    node->ReplaceAvatarPiece("hat", New<PieceBitmapInfo>());
    EXPECT_EQ(Colors(), "FF0000 000000");
    // With true the earlier replacements go as well, so the hidden hat is the hero's red one
    // again.
    node->ReplaceAvatarPieces(sword->AnimationSetPieces, true);
    EXPECT_EQ(Colors(), "0000FF FF0000");
    node->ReplaceAvatarPieces(glove);
    // The glove stays on when the character below it changes; the hat comes from the new
    // character.
    node->SetGraphicDef(Parts({{"hand", 0}, {"hat", 2}}));
    EXPECT_EQ(Colors(), "00FF00 0000FF");

    // A figure with movements of its own has none of the avatar's.
    node->SetGraphicDef(Figure({{{Picture(0), Poses{Pose{}}}, {Picture(1), Poses{Pose{}}}}}));
    EXPECT_EQ(node->SetSequence("Walk"), Drawable::SetNamedSequenceResult::Failed);

    // Not in the next life.
    Drawable::ReturnPoolDrawable(node);
    EXPECT_EQ(glove->DrawableRefCount(), 0);
    // What follows proves nothing unless the pool hands out the very same node again.
    ASSERT_EQ(Drawable::GetPoolDrawable(), node);
    node->SetGraphicDef(hero);
    root->addChild(node);
    EXPECT_EQ(Colors(), "FF0000 FF0000");
}

TEST_F(Avatars, TellWhoeverWaitsForAMovement)
{
    const auto other = New<GraphicDef>();
    other->Type = GraphicDef::ExportType::None; // nothing can load it
    other->SetName("other");
    EXPECT_EQ(avatar->GetDefaultAnimationName(), "Walk");
    // Idle is preferred as the default, even though Walk was there first. The second graphic for
    // Idle cannot be loaded, so the requests below have to be served by the first.
    avatar->AddSequence("Idle", *moves);
    avatar->AddSequence("Idle", *other);
    EXPECT_EQ(avatar->GetDefaultAnimationName(), "Idle");
    EXPECT_EQ(GraphicFactory::Instance().GetAnimationAvatar("nobody", true)->GetDefaultAnimationName(), "");
    // What is there already stays: height remains 1 and just weight is added.
    for (const char* more : {R"({"height": 1})", R"({"height": 2, "weight": 3})"})
        avatar->AddProperties(*base::Json::Parse(more));
    EXPECT_EQ(avatar->Properties().Write(), R"({"height":1,"weight":3})");

    struct Heard : base::Object {
        std::string text;
    };
    const auto heard = New<Heard>();
    // Returns what GetAnimation says about whether an answer with a movement can come. The
    // callback writes down who was told what, so the text also shows the order.
    const auto ask = [&](std::string name, std::string as) {
        return avatar->GetAnimation(
            name, base::Bind(heard, [heard = heard.Get(), as](SkeletalAnimationSequenceData* is) {
                heard->text += as + (is ? is->SequenceKey : "none") + " ";
            }));
    };
    EXPECT_TRUE(ask("Idle", "1"));
    EXPECT_TRUE(ask("Idle", "2"));
    EXPECT_EQ(heard->text, "");
    FileWriter file;
    file.Ints({2, 1}).Text<std::int16_t>("drill").Text<std::int16_t>("Idle").Ints({3, 0});
    New<AnimationSetLoader>()->LoadFromBytes("moves", base::Deflate(base::AsBytes(file.data)));
    EXPECT_TRUE(ask("Idle", "3"));
    EXPECT_FALSE(ask("Dance", "4"));
    // Its one graphic cannot be loaded, so whoever asks is told none, including the one who asks
    // after the failure.
    avatar->AddSequence("Fall", *other);
    ask("Fall", "5");
    EXPECT_FALSE(ask("Fall", "6"));
    EXPECT_EQ(heard->text, "1avatar_Idle 2avatar_Idle 3avatar_Idle 4none 5none 6none ");
}

struct PlayOutcome : base::Object {
    std::string text;
    base::Ref<Drawable> node;
    base::Callback<void(bool)> Note()
    {
        return base::Bind(this, [this](bool finished) { text += finished ? '+' : '-'; });
    }
    void PlayAgain() { PlayWithCallback::Play(*node, 0, Note()); }
};

// An event in the last frame may begin the next play.
TEST_F(Figures, APlayIsNotEndedByTheOneBefore)
{
    const auto outcome = New<PlayOutcome>();
    outcome->node = New<Drawable>(Figure({{{Picture(0), Poses(3, Pose{})}}}).Get());
    root->addChild(outcome->node);
    // Frame 2 is the last of three, so the second play begins before the first has told its end.
    outcome->node->SetFrameEvent(0, 2, base::Bind<&PlayOutcome::PlayAgain>(outcome));
    outcome->PlayAgain();
    Pass(0.07f);
    EXPECT_EQ(outcome->node->CurrentFrame(), 2);
    // Otherwise the second play would start a third one when it reaches the last frame.
    outcome->node->ClearFrameEvents();
    Pass(0);
    EXPECT_EQ(outcome->text, "+"); // the first
    Pass(0.07f);
    Pass(0);
    EXPECT_EQ(outcome->text, "++");
}

struct Fighter : base::Object {
    base::Ref<Drawable> node;
    int hits = 0;
    int attacks = 0;
    void Attack()
    {
        // The last argument changes between 8 and 7 with each finished attack, so a play is not a
        // mere repeat of the one before.
        PlayWithCallback::Play(
            *node, 1, base::Bind<&Fighter::Attacked>(this), Drawable::PlayMode::Forwards, 0, attacks % 2 ? 7 : 8);
        node->SetFrameEvent(1, 4, base::Bind<&Fighter::Hit>(this));
    }
    void Hit() { ++hits; }
    // Runs as the callback of one play and starts the next from there, so the old play has to be
    // done with by the time it calls.
    void Attacked(bool finished)
    {
        attacks += finished;
        node->SetSequence(0);
        Attack();
    }
};

TEST_F(Figures, AttackWithoutAskingForMemory)
{
    const auto fighter = New<Fighter>();
    fighter->node = New<Drawable>(Figure({{{Picture(0), Poses(9, Pose{})}}, {{Picture(0), Poses(9, Pose{})}}}).Get());
    root->addChild(fighter->node);
    fighter->Attack();
    std::size_t before = 0;
    for (int pass = 0; pass < 400; ++pass) {
        if (pass == 200)
            before = base::Allocations();
        Pass(0.2f, false);
    }
    EXPECT_EQ(base::Allocations(), before);
    // 100 attacks in 400 passes leave four passes for each. The equal counts below show that the
    // event in frame 4 fires once for each finished attack, although it is set anew every time.
    EXPECT_GE(fighter->attacks, 100);
    EXPECT_EQ(fighter->hits, fighter->attacks);
}

// Anything may happen to characters in any order. It comes out the same whether somebody looks or not.
class AnyOrder : public Avatars
{
protected:
    // Draws a kind from 0 to 4: pieces for an avatar, a figure on one texture, a figure on two
    // textures with an animation as a piece, and a plain sprite graphic that is loaded for 3 and
    // not for 4. A figure's first sequence has up to five frames and may have none.
    base::Ref<GraphicDef> AnyGraphic(base::SeededRandom& random)
    {
        // One pose in four is a gap. Values between braces are drawn from left to right, as the
        // language guarantees, so a seed does not give other poses with another compiler.
        const auto poses = [&](int frames) {
            Poses made;
            for (int i = 0; i < frames; ++i)
                if (random.Next(0, 4) == 0)
                    made.emplace_back();
                else
                    made.push_back(Pose{random.Next(0, 5), double(random.Next(0, 3)), random.Next(0, 2) ? 1.0 : -2.0, 1,
                        double(random.Next(0, 50)), 5});
            return made;
        };
        const int kind = random.Next(0, 5), frames = random.Next(0, 6);
        if (kind == 0)
            return Parts({{"hand", random.Next(0, 3)}, {"hat", random.Next(0, 3)}});
        if (kind == 1)
            return Figure({{{Picture(0), poses(frames)}, {Picture(0), poses(frames)}}, {{Picture(0), poses(9)}}});
        if (kind == 2) {
            const auto inner = Figure({{{Picture(1), poses(1)}}});
            return Figure({{{Picture(0), poses(frames)}, {Picture(1), poses(frames)}}, {{Picture(0), poses(9)}},
                {{New<PieceBitmapInfo>(inner->SkelAnim.Get()), poses(3)}, {Picture(0), poses(3)}}});
        }
        const auto graphic = New<GraphicDef>();
        graphic->Sequences.push_back(New<SpriteSequenceDef>());
        // One frame more than the number drawn, so a sprite sequence has at least one.
        for (int i = 0; i <= frames; ++i)
            graphic->Sequences.back()->AddFrame(textures[0], {}, {0, 1, 1, 1}, {0, 0, 4, 4}, 1);
        if (kind == 3)
            graphic->SetLoaded();
        return graphic;
    }

    // One run, with a log of what can be noticed from outside. draws goes to Pass and nowhere
    // else, and the steps are drawn from the seed alone, so two runs with the same seed take the
    // same steps.
    std::string Play(std::int32_t seed, bool draws)
    {
        using Mode = Drawable::PlayMode;
        base::SeededRandom random(seed);
        std::vector<base::Ref<Drawable>> nodes(5);
        std::vector<base::Ref<GraphicDef>> graphics(6);
        const auto told = New<PlayOutcome>();
        const auto plays = New<ManagedAnimationCallbackSet>();
        const auto follower = New<SkeletalAnimationPieceFollower>();
        root->addChild(follower);
        std::string log;
        for (int step = 0; step < 3000; ++step) {
            base::Ref<Drawable>& node = nodes[std::size_t(random.Next(0, 5))];
            base::Ref<GraphicDef>& graphic = graphics[std::size_t(random.Next(0, 6))];
            if (!graphic || random.Next(0, 40) == 0)
                graphic = AnyGraphic(random);
            // A node goes now and then while plays, events and the follower may still be set on
            // it.
            if (!node || random.Next(0, 40) == 0) {
                if (node)
                    node->Destroy();
                node = New<Drawable>(graphic.Get());
                root->addChild(node);
            }
            const int a = random.Next(0, 4), b = random.Next(0, 4);
            const Mode mode = b == 0 ? Mode::Backwards : Mode::Forwards;
            // 0 to 22 are single actions. The 7 numbers left of 30 move time on, so about 700 of
            // the 3000 steps add to the log.
            switch (random.Next(0, 30)) {
            case 0:
                node->SetGraphicDef(graphic);
                break;
            case 1:
                // Reaches from -1 to 2 and so also asks for sequences and frames that are not
                // there.
                node->SetSequence(a - 1, b - 1, a == b);
                break;
            case 2:
                node->SetSequence(a ? "Walk" : "Dance");
                break;
            case 3:
                node->gotoAndPlay(a - 1, mode);
                break;
            case 4:
                node->PauseAnimation();
                break;
            case 5:
                node->ResumeAnimation();
                break;
            case 6:
                node->SetScaleX(a ? 1 : -1);
                break;
            case 7:
                node->SetUseSkeletalScaleXFakeFlip(a);
                break;
            case 8:
                node->RemoveFromParent();
                break;
            case 9:
                root->addChild(node);
                break;
            case 10:
                node->SetVisible(a);
                break;
            case 11:
                node->ReplaceAvatarPieces(graphic);
                break;
            case 12:
                node->RestoreAvatarPiecesFrom(graphic);
                break;
            case 13:
                node->ReplaceAvatarPiece("hat", a ? Picture(a - 1).Get() : nullptr);
                break;
            case 14:
                graphic->Unloaded();
                break;
            case 15:
                graphic->SetLoaded();
                break;
            case 16:
                follower->Init(node, New<FindBySize>(10, 10));
                break;
            case 17:
                plays->Play(*node, a / 2, told->Note(), mode, b);
                break;
            case 18:
                plays->Play(*node, a / 2, told->Note(), mode, 0, b);
                break;
            case 19:
                plays->Cancel();
                break;
            case 20:
                node->SetFrameEvent(a / 2, b, base::Bind(told, [told = told.Get()] { told->text += '!'; }), a);
                break;
            case 21:
                node->SetTint(base::Color{1, a ? 1 : 0.5f, 1, 1});
                break;
            case 22:
                root->GetTopDrawableUnderCoord(a * 10, b * 10);
                break;
            default:
                Pass(float(a) * 0.05f, draws);
                const base::Rect bounds = node->GetBounds();
                // The callback marks since the last entry, then sequence, frame, whether it plays,
                // and the bounds cut to whole numbers.
                log += base::Concat(std::exchange(told->text, {}), " ", node->GetSequence(), ":", node->CurrentFrame(),
                    node->isPlaying() ? ">" : "|", std::int32_t(bounds.x), "+", std::int32_t(bounds.width));
            }
        }
        // Both runs use the same scene, so nothing of this one may be left in it: the follower and
        // the plays let go first, then the nodes.
        follower->Clear();
        plays->Cancel();
        for (const auto& node : nodes)
            if (node)
                node->Destroy();
        root->RemoveAllChildren();
        Pass(0);
        base::Log::TakeWarnings({"Graphic Failed to Load"});
        return log;
    }
};

TEST_F(AnyOrder, ComesOutTheSameWithoutAScreen)
{
    base::Log::SetLevel(base::Log::Level(4)); // there is nothing to load
    for (const int seed : {1, 2, 3, 4, 5, 6}) {
        const std::string seen = Play(seed, true), unseen = Play(seed, false);
        // Where the logs part. mismatch stops at the end of the shorter one, so this alone does
        // not show whether one log is just the beginning of the other; the whole texts are
        // compared for that.
        const auto differs = std::ranges::mismatch(seen, unseen).in1 - seen.begin();
        // On failure 90 characters of each log are shown, from 60 before the difference, or from
        // the start if it comes earlier.
        EXPECT_TRUE(seen == unseen) << seed << ": "
                                    << seen.substr(std::size_t(std::max<std::ptrdiff_t>(differs - 60, 0)), 90)
                                    << "\n   "
                                    << unseen.substr(std::size_t(std::max<std::ptrdiff_t>(differs - 60, 0)), 90);
    }
    base::Log::SetLevel(base::Log::Level::Info);
}

}
