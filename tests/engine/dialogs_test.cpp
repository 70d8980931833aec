/*
 * Drives the dialog manager as a player would: dialogs are opened, time runs in steps of 0.1
 * seconds, clicks land on screen points, and the outcome is compared. The fixture hangs fresh
 * layers under the root and joins the manager's events to a Told object, which writes them into
 * one log in the order they come. Take empties that log, so an expectation covers what happened
 * since the last Take. Opening and closing take time, so most tests play 0.7 seconds before they
 * look at a resting place or click.
 */
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner_expand.h"
#include "engine/ui/dialogs/dialog_transitioner_popup.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/dialogs/downloading_box.h"
#include "engine/ui/dialogs/downloading_box_subtle.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/dialogs/message_box_large.h"
#include "engine/ui/dialogs/request_dialogs.h"
#include "engine/ui/dialogs/transition_location.h"
#include "engine/ui/kit.h"
#include "platform/app/worker.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "platform/web/web_request.h"
#include "tests/engine/display_scene.h"

namespace engine
{

// At 100 x 60 it rests at (150, 120) in the middle of 400 x 300: (400 - 100) / 2 and (300 - 60) /
// 2. The positions expected below build on that.
struct NewsDialog : Dialog {
    explicit NewsDialog(Drawable* parentClip) : Dialog(parentClip)
    {
        AddBox(*this, {0, 0, 100, 60}, Color::White);
        DialogWidth = 100;
        DialogHeight = 60;
        PlayDialogSounds = false;
    }
    void Update(float) override { ++updates; }
    int updates = 0;
};

// A screen of 400 x 300 with the layers of the game.
class Dialogs : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(400, 300);
        MakeGraphics(
            {"BGStandard", "Button_Green", "Button_Red", "GameList_PopUpBg", "LoadingCircle", "FriendsList_CancelBtn"});
        // Input is shared by the whole process, so clicks of an earlier test must not reach this
        // one.
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        // The layers are added to the root in this order, so a later one lies in front of those
        // before it.
        for (auto set : {&DialogManager::SetUILayer, &DialogManager::SetTooltipLayer, &DialogManager::SetMidLayer,
                 &DialogManager::SetTutorialLayer, &DialogManager::SetOverLayer}) {
            const auto layer = New<Drawable>();
            root->addChild(layer);
            (manager.*set)(*layer);
        }
        manager.Enable();
        told = New<Told>();
        manager.ActiveDialogsChanged.Add(Bind<&Told::Changed>(told));
        manager.DialogOpenOrClosed.Add(Bind<&Told::Begins>(told));
        manager.DialogTransitioned.Add(Bind<&Told::Ends>(told));
        manager.LastDialogWasClosed.Add(Bind<&Told::Last>(told));
    }
    // A step starts an input frame, hands over what workers have finished and then passes the
    // time, so answers and clicks are there before the dialogs update. Part of a step costs a
    // whole one: Play(0.25f) passes 0.3 seconds.
    static void Play(float seconds)
    {
        for (float t = 0; t < seconds; t += 0.1f) {
            platform::Input::BeginFrame();
            platform::Worker::Deliver();
            Pass(0.1f);
        }
    }
    // Points count from the top here but from the bottom in the injected input, so (20, 20) goes
    // in as (20, 280). The 300 is fixed: a test that enlarges the screen has to reckon with it.
    static void Click(float x, float y)
    {
        platform::InjectedInput::Click({x, 300 - y});
        // At least one step has to run before the input can tell whether the click is used up. The
        // step after the loop lets its effects show, so a click costs 0.2 seconds or more and
        // dialogs move on meanwhile.
        do
            Play(0.1f);
        while (!platform::Input::IsIdle());
        Play(0.1f);
    }
    // GetDialog hands out a closed dialog of this class and layer if there is one. Calling Open
    // twice without closing therefore gives two dialogs.
    NewsDialog& Open(UseLayer layer = UseLayer::Dialogs)
    {
        auto& dialog = manager.GetDialog<NewsDialog>(layer);
        dialog.ShowDialog();
        return dialog;
    }
    // The names of the layer's children, from back to front.
    static std::string Order(const Drawable& layer)
    {
        // A space follows every name, also the last, so expected strings end with one.
        std::string names;
        for (const Drawable* child : layer.GetAllChildren())
            names += base::Concat(child->Name(), " ");
        return names;
    }

    // Each entry ends with a space and stays in the log until Take. Begins gets the dialog itself,
    // while Ends gets just its name.
    struct Told : base::Object {
        std::string log;
        std::string Take() { return std::exchange(log, {}); }
        void Add(std::string_view what) { log += base::Concat(what, " "); }
        void Changed() { Add("changed"); }
        void Begins(Dialog&, TransitionType type) { Add(type == TransitionType::Shown ? "opens" : "closes"); }
        void Ends(Symbol name, TransitionType type)
        {
            Add(base::Concat(name.Text(), type == TransitionType::Shown ? ":shown" : ":hidden"));
        }
        void Last() { Add("last"); }
        void Hidden() { Add("OnHide"); }
        void Left() { Add("OnHideFinish"); }
        void Answer(bool ok) { Add(ok ? "ok" : "close"); }
    };
    Ref<Told> told;
    DialogManager& manager = DialogManager::Instance();
};

TEST_F(Dialogs, TellWhatTheyDo)
{
    NewsDialog& dialog = Open();
    // These are set after Open. The second ShowDialog adds nothing to the log, which holds a
    // single opening.
    dialog.OnHide = Bind<&Told::Hidden>(told);
    dialog.OnHideFinish = Bind<&Told::Left>(told);
    dialog.ShowDialog(); // the dialog is open already
    EXPECT_EQ(told->Take(), "changed opens ");
    // It starts just outside the left edge, at minus its own width.
    EXPECT_EQ(dialog.X(), -100);
    Play(0.7f);
    EXPECT_EQ(dialog.Position(), Vector2(150, 120));
    EXPECT_EQ(told->Take(), "NewsDialog:shown ");
    EXPECT_GT(dialog.updates, 0);
    dialog.Hide();
    dialog.Hide();
    // The second Hide is ignored. While the dialog moves away it no longer counts as open, but it
    // stays among the active ones until it has arrived outside.
    EXPECT_EQ(told->Take(), "OnHide closes ");
    EXPECT_FALSE(manager.IsOpen("NewsDialog"_sym));
    EXPECT_EQ(manager.ActiveDialogCount(), 1);
    Play(0.7f);
    EXPECT_EQ(told->Take(), "OnHideFinish changed NewsDialog:hidden last ");
    dialog.Hide(); // not open: it can still be shown and closed afterwards
    dialog.ShowDialog(true);
    Play(0.2f);
    told->Take();
    dialog.Hide(true);
    // Hiding at once reverses the order: the dialog is reported hidden before it is reported
    // closing, and it has left its layer when Hide returns. The end of the last dialog is told in
    // a later pass, as the next part shows.
    EXPECT_EQ(told->Take(), "OnHide changed NewsDialog:hidden closes ");
    EXPECT_FALSE(dialog.HasParent());

    dialog.ShowDialog();
    Play(0.2f);
    dialog.Hide(true);
    told->Take();
    // If the broken-off arrival were still running, it would report the dialog as shown during
    // this time.
    Play(0.7f);
    EXPECT_EQ(told->Take(), "last ") << "it left before it had arrived";
}

TEST_F(Dialogs, AreReusedByClassAndLayer)
{
    NewsDialog &first = Open(), &second = Open();
    EXPECT_NE(&first, &second);
    // Of two open dialogs of one class the manager gives the one opened first. The top dialog is
    // instead looked for from the front, so the upper layer wins.
    EXPECT_EQ(manager.GetActiveDialog<NewsDialog>(), &first);
    EXPECT_EQ(manager.GetAllActiveDialogs("NewsDialog"_sym), (std::vector<Dialog*>{&first, &second}));
    NewsDialog& over = Open(UseLayer::DialogsOver);
    EXPECT_EQ(manager.GetTopDialog(), &over);
    // This closes without a transition, which is why the count is zero before any time has passed.
    // The closed dialogs are kept for their own layer and handed out again until
    // ForgetClosedDialogs drops them.
    manager.HideAllActiveDialogs();
    EXPECT_EQ(manager.ActiveDialogCount(), 0);
    EXPECT_EQ(&manager.GetDialog<NewsDialog>(), &first);
    EXPECT_EQ(&manager.GetDialog<NewsDialog>(UseLayer::DialogsOver), &over);
    manager.ForgetClosedDialogs();
    EXPECT_NE(&manager.GetDialog<NewsDialog>(), &first);
}

// Dialogs with the same blocker share one, which lies right behind the frontmost of them. When
// that dialog goes, the blocker moves back behind the next one.
TEST_F(Dialogs, HaveOneBlockerForEachColour)
{
    const Drawable& layer = *manager.GetDialogLayer();
    NewsDialog &lower = Open(), &upper = Open();
    EXPECT_EQ(Order(layer), "NewsDialog DialogBlocker NewsDialog ");
    upper.Hide(true);
    EXPECT_EQ(Order(layer), "DialogBlocker NewsDialog ");
    // Another kind of blocker can't be shared with the lower dialog, so there are two from here
    // on.
    upper.BlockerInfo = DialogBlockerInfo(DialogBlockerInfo::Invisible);
    upper.ShowDialog();
    EXPECT_EQ(Order(layer), "DialogBlocker NewsDialog DialogBlocker NewsDialog ");
    EXPECT_EQ(manager.ActiveBlockers(), 2);
    // An empty info asks for no blocker. Setting it changes nothing by itself, so UpdateBlockers
    // has to be called for dialogs that are already open.
    lower.BlockerInfo = upper.BlockerInfo = {};
    manager.UpdateBlockers();
    EXPECT_EQ(Order(layer), "NewsDialog NewsDialog ");
    auto& third = manager.GetDialog<NewsDialog>();
    third.BlockerInfo = {};
    // The second argument puts the dialog behind those already open, at index 0.
    third.ShowDialog(false, true);
    EXPECT_EQ(layer.getChildIndex(&third), 0);
}

TEST_F(Dialogs, CloseOnAClickBesideThem)
{
    auto& dialog = manager.GetDialog<NewsDialog>();
    dialog.SetClickBackgroundToClose(true);
    dialog.ShowDialog();
    Play(0.7f);
    // The dialog covers x 150 to 250 and y 120 to 180, so this click hits it and the next one, at
    // (20, 20), goes past it.
    Click(200, 150);
    EXPECT_TRUE(manager.IsOpen("NewsDialog"_sym));
    Click(20, 20);
    EXPECT_FALSE(manager.IsOpen("NewsDialog"_sym));
    Play(0.7f);
    dialog.ShowDialog();
    Play(0.7f);
    // The click below lands at (700, 550), outside the old 400 x 300. It can close the dialog only
    // if the area that takes clicks has grown with the screen.
    SetScreen(800, 600);
    manager.ResolutionChanged(800, 600);
    Draw(); // the pointer finds things where they were drawn
    Click(700, 250); // from the lower edge of the old screen
    EXPECT_FALSE(manager.IsOpen("NewsDialog"_sym));
}

TEST_F(Dialogs, MoveAsTheirTransitionerSays)
{
    auto& dialog = manager.GetDialog<NewsDialog>();
    const auto slide = New<DialogTransitionerSlide>(dialog);
    slide->SetTransitionStyle(TransitionLocation::Top, TransitionLocation::Bottom);
    slide->TargetOffsetY = 20;
    const auto expand = New<DialogTransitionerExpand>(dialog);
    expand->SetValues(10, 20, 150, 120);
    // The slide starts at -60, its height above the top edge, rests at 120 + 20 = 140 and leaves
    // at 300 + 20 = 320. The popup starts and ends at 300 + 60 = 360. The expanding one goes from
    // the point given to SetValues to the middle and back.
    const struct {
        Ref<DialogTransitioner> transitioner;
        Vector2 start, rest, end;
    } cases[]{{slide, {150, -60}, {150, 140}, {150, 320}},
        {New<DialogTransitionerPopup>(dialog), {150, 360}, {150, 195}, {150, 360}},
        {expand, {10, 20}, {150, 120}, {10, 20}}};
    for (const auto& [transitioner, start, rest, end] : cases) {
        dialog.Transitioner = transitioner;
        dialog.ShowDialog();
        // The expanding one isn't held to its start here; its first point is compared at the end
        // of the way back.
        if (transitioner != expand) {
            EXPECT_EQ(dialog.Position(), start);
        }
        EXPECT_TRUE(dialog.IsTransitioning());
        Play(0.7f);
        EXPECT_NEAR(dialog.X(), rest.x, 1);
        EXPECT_NEAR(dialog.Y(), rest.y, 1);
        // Whatever a transitioner does to the size on the way, the dialog must be at full scale
        // when it rests.
        EXPECT_EQ(dialog.Scale(), 1);
        dialog.Hide();
        Play(0.7f);
        EXPECT_EQ(dialog.Position(), end);
        EXPECT_FALSE(dialog.Active());
    }
}

TEST_F(Dialogs, RestInTheMiddleOfAScreenThatChangedWhileTheyMoved)
{
    auto& dialog = manager.GetDialog<NewsDialog>();
    const Ref<DialogTransitioner> slide = dialog.Transitioner, expand = New<DialogTransitionerExpand>(dialog);
    // The expanding transitioner gets no SetValues here, so it has to find the middle itself. Both
    // must aim anew when the screen grows on the way: (800 - 100) / 2 = 350 and (600 - 60) / 2 =
    // 270.
    for (const Ref<DialogTransitioner>& transitioner : {slide, expand}) {
        SetScreen(400, 300);
        dialog.Transitioner = transitioner;
        dialog.ShowDialog();
        Play(0.1f);
        SetScreen(800, 600);
        manager.ResolutionChanged(800, 600);
        Play(0.7f);
        EXPECT_EQ(dialog.Position(), Vector2(350, 270));
        // Closing at once lets the next round start with a closed dialog.
        dialog.Hide(true);
    }
}

TEST_F(Dialogs, MessageBoxesAnswerOnce)
{
    MessageBox& box = manager.ShowMessageBox("Leave?", "Go home", "Stay", Bind<&Told::Answer>(told));
    Play(0.7f);
    EXPECT_EQ(Vector2(float(box.DialogWidth), float(box.DialogHeight)), Vector2(290, 170));
    told->Take();
    // The point is 30 into the left button, which begins 40 from the edge, and 35 above the lower
    // edge. The second click reads the position anew because the box is moving away by then.
    Click(box.X() + 40 + 30, box.Y() + 170 - 35);
    Click(box.X() + 40 + 30, box.Y() + 170 - 35);
    EXPECT_TRUE(told->Take().starts_with("ok closes "));
    Play(0.7f);
    // A long message makes it higher.
    std::string words;
    // Sixty times twelve characters make 720, which at a width of 200 need more height than the
    // whole screen has. The box was closed, so the same object is handed out and must take on the
    // new size.
    for (int i = 0; i < 60; ++i)
        words += "seven lamps ";
    EXPECT_EQ(&manager.ShowMessageBox(words, "OK", {}, {}, {.width = 200}), &box);
    EXPECT_EQ(box.DialogWidth, 200);
    EXPECT_GT(box.DialogHeight, 300);
    box.Hide(true);
    // Whoever leaves it says no, unless nothing closes it.
    const auto leave = [&](const MessageBox::Options& options) {
        // Take drops what opening has told, so the result holds what Leave caused and nothing
        // else.
        MessageBox& left = manager.ShowMessageBox("Leave?", "Go home", "Stay", Bind<&Told::Answer>(told), options);
        told->Take();
        left.Leave();
        return told->Take();
    };
    EXPECT_TRUE(leave({}).starts_with("close closes "));
    Play(0.7f);
    // An empty log means that there was neither an answer nor a closing. This box lies on the
    // layer above, so it stays open without getting in the way of the first one.
    EXPECT_EQ(leave({.overLayer = true, .forceNoHide = true}), "");
    // Nothing closes one without buttons.
    manager.ShowMessageBox("Please wait", {}).Hide(true);
    // The box without buttons is the first one, handed out again, and even hiding it at once has
    // left it active.
    EXPECT_TRUE(box.Active());
    EXPECT_GT(manager.GetDialog<MessageBoxLarge>().Width(), 0);
}

// Hides the dialog from within the click of its own button, so closing begins while the click is
// still being handled. The pointer has to be set before the first click.
struct Buys : base::Object {
    Dialog* dialog = nullptr;
    int bought = 0;
    void Buy()
    {
        ++bought;
        dialog->Hide();
    }
};

TEST_F(Dialogs, ClosingOnesIgnoreASecondClick)
{
    const auto buys = New<Buys>();
    auto& dialog = manager.GetDialog<NewsDialog>();
    buys->dialog = &dialog;
    AddButton(dialog, "Button_Green", "Buy", {80, 30}, {10, 10})->OnClick = Bind<&Buys::Buy>(buys);
    // The second round shows that a dialog which ignored clicks while closing takes them again
    // once it is reopened.
    for (int i = 1; i < 3; ++i) {
        dialog.ShowDialog();
        Play(0.7f);
        // The middle of the button: 10 + 80 / 2 = 50 across and 10 + 30 / 2 = 25 down.
        Click(dialog.X() + 50, dialog.Y() + 25);
        EXPECT_TRUE(dialog.IsHiding());
        Click(dialog.X() + 50, dialog.Y() + 25); // the button moves away
        EXPECT_EQ(buys->bought, i);
        Play(0.7f);
        EXPECT_FALSE(dialog.Active());
    }
}

// The message has to lie in front of the box that waits, and closing it must leave the waiting one
// open.
TEST_F(Dialogs, FailedCallsAreToldAboveWhatWaitsForThem)
{
    LoadingTextBox& waits = manager.ShowLoadingTextBox("Switching Parties...");
    Play(0.7f);
    RequestDialogs boxes;
    boxes.ShowMessage({.Text = "The server is away", .CloseText = "Try again"});
    EXPECT_EQ(manager.GetTopDialog()->DialogName(), "MessageBox"_sym);
    boxes.CloseMessage();
    EXPECT_EQ(manager.GetTopDialog(), &waits);
}

TEST_F(Dialogs, ACallThatIsSentAgainCanBeGivenUp)
{
    RequestDialogs boxes;
    const RequestBoxes::Waiting waiting
        = boxes.ShowRetry("Retrying Request", Bind(told, [this] { told->Answer(false); }));
    Play(0.7f);
    Dialog& box = *manager.GetTopDialog();
    told->Take();
    // The button is in the middle, 35 above the lower edge. Pressing it gives the call up and
    // closes the box, so the handle kept in waiting then stands for a box that is gone.
    Click(box.X() + float(box.DialogWidth) / 2, box.Y() + float(box.DialogHeight) - 35);
    EXPECT_TRUE(told->Take().starts_with("close closes ")) << "once";
    Play(0.7f);
    boxes.ShowMessage({.Text = "The server is away", .CloseText = "OK"});
    waiting.Hide();
    EXPECT_EQ(manager.GetTopDialog()->DialogName(), "MessageBox"_sym) << "the end of a call closes no other box";
}

TEST_F(Dialogs, CallsThatAreSentAgainShareOneBox)
{
    RequestDialogs boxes;
    const auto show = [&] { return boxes.ShowRetry("Retrying", Bind(told, [this] { told->Answer(false); })); };
    const RequestBoxes::Waiting first = show();
    // The handle is dropped here without Hide, which doesn't end the wait: the box has to stay
    // after the first call has ended.
    show();
    Play(0.7f);
    EXPECT_EQ(manager.ActiveDialogCount(), 1);
    first.Hide();
    Play(0.7f);
    Dialog* const box = manager.GetTopDialog();
    ASSERT_TRUE(box) << "another call is still under way";
    show();
    told->Take();
    Click(box->X() + float(box->DialogWidth) / 2, box->Y() + float(box->DialogHeight) - 35);
    // Three calls have joined the box and the first has ended. Giving up therefore reaches the two
    // that are left, and the box closes once.
    EXPECT_TRUE(told->Take().starts_with("close close closes "));
}

TEST_F(Dialogs, TheEndOfACallLeavesTheBoxOfTheNext)
{
    RequestDialogs boxes;
    // Time runs before the look, so a box that is on its way out isn't taken for an open one.
    const auto isOpen = [this] {
        Play(0.7f);
        return manager.GetTopDialog() != nullptr;
    };
    // Both kinds of box have to keep this rule, the one for waiting and the one for retrying.
    for (const bool again : {false, true}) {
        SCOPED_TRACE(again);
        const auto show = [&] { return again ? boxes.ShowRetry("Retrying", {}) : boxes.ShowWaiting("Loading", 0); };
        const RequestBoxes::Waiting first = show();
        manager.HideAllActiveDialogs(); // a reset does that
        EXPECT_FALSE(isOpen());
        const RequestBoxes::Waiting next = show();
        // The first handle lost its box in the reset. Its late Hide must not touch the box that
        // the next call has opened since.
        first.Hide();
        EXPECT_TRUE(isOpen());
        next.Hide();
        EXPECT_FALSE(isOpen());
    }
    // A call that has ended is sent again to another server.
    const RequestBoxes::Waiting moved = boxes.ShowWaiting("Loading", 2);
    // Hide ends the wait but doesn't use up the handle: ShowAgain opens a box through it, and the
    // same handle closes that one too.
    moved.Hide();
    moved.ShowAgain("Retrying");
    EXPECT_TRUE(isOpen());
    moved.Hide();
    EXPECT_FALSE(isOpen());
}

// Closes everything and asks again, as the game does when the account is read anew.
struct AsksAgain : base::Object {
    DialogManager& manager = DialogManager::Instance();
    int answers = 0;
    void Ask(bool instantHide)
    {
        manager.ShowMessageBox("Again?", "Yes", "No", Bind<&AsksAgain::Answered>(this), {.instantHide = instantHide});
    }
    // Runs while the box is still handling its click, and closes that very box before it asks
    // again. Yes leads to a new question, no ends the chain.
    void Answered(bool ok)
    {
        ++answers;
        manager.HideAllActiveDialogs();
        if (ok)
            Ask(true);
    }
};

TEST_F(Dialogs, AnswersMayCloseAndOpenDialogs)
{
    auto asks = New<AsksAgain>();
    asks->Ask(false);
    auto& box = *manager.GetActiveDialog<MessageBox>();
    Play(0.7f);
    // Zero presses the left button, 70 from the left edge; another value counts from the right
    // edge. The box is read at each press, as the same object serves every question.
    const auto press = [&](float fromRight) {
        Click(fromRight > 0 ? box.X() + float(box.DialogWidth) - fromRight : box.X() + 70,
            box.Y() + float(box.DialogHeight) - 35);
    };
    // The first box closes with a transition and the later ones at once, because Ask gets false
    // first and true from then on. The new question has to survive both ways of closing.
    for (int i = 1; i < 4; ++i) {
        press(0);
        EXPECT_EQ(asks->answers, i);
        EXPECT_EQ(manager.ActiveDialogs(), std::vector<Dialog*>{&box}); // the new question stands
        Play(0.7f);
    }
    asks = nullptr; // nobody waits for the answer any more
    // Sweeping removes the object before the click, so the box has to close by itself, without a
    // receiver for its answer.
    base::Object::Sweep();
    press(70);
    Play(0.7f);
    EXPECT_EQ(manager.ActiveDialogCount(), 0);
    EXPECT_EQ(manager.ActiveBlockers(), 0);
}

// A box with a delay counts as active from the start but joins its layer when the delay has
// passed. Until then it has no parent and no blocker, and hiding it calls off its appearance.
TEST_F(Dialogs, LoadingBoxesThatEndSoonAreNeverSeen)
{
    LoadingTextBox& box = manager.ShowLoadingTextBox("Lighting lamps", 1, false, true);
    Play(0.5f);
    EXPECT_TRUE(box.Active());
    EXPECT_FALSE(box.HasParent());
    EXPECT_EQ(manager.ActiveBlockers(), 0);
    box.Hide();
    Play(1);
    EXPECT_FALSE(box.HasParent());
    EXPECT_EQ(&manager.ShowLoadingTextBox("Lighting lamps", 0.2f), &box);
    Play(1);
    EXPECT_EQ(manager.ActiveBlockers(), 1);
    EXPECT_EQ(box.X(), 65);
    box.Hide();
    // Once it has been seen it leaves with a transition, so it still has a parent right after
    // Hide.
    EXPECT_TRUE(box.HasParent());
    Play(1);
    EXPECT_FALSE(box.Active());
}

TEST_F(Dialogs, DownloadBoxesLeaveWhenTheirFileIsThere)
{
    // The script answers the requests with an empty answer, so nothing depends on a server.
    platform::WebRequest::SetScript(
        [](const std::string&, const std::string&) { return platform::WebRequest::Answer(); });
    const std::string name(50, 'x');
    const auto get = [] { return platform::WebRequest::Get("http://localhost/a"); };
    // The long name shows two rules: the folders are left out and the rest is cut to 40
    // characters, as the text compared below tells. The third box has a delay of 5 and is active
    // without being seen yet.
    manager.ShowDownloadingBox("a/b/" + name, *get(), 0, false, false);
    manager.ShowDownloadingBoxSubtle("a/b/" + name, *get(), 0, false, false);
    manager.ShowDownloadingBoxSubtle("a", *get(), 5, false, false);
    EXPECT_EQ(manager.ActiveDialogs().size(), 3);
    EXPECT_EQ(manager.ActiveDialogCount(), 1) << "a subtle one keeps nothing from the player";
    EXPECT_EQ(manager.GetTopDialog(), manager.GetActiveDialog<DownloadingBox>());
    Drawable& subtle = *manager.GetActiveDialog<DownloadingBoxSubtle>();
    // Pass is used here instead of Play because Play would deliver the answers, and the boxes
    // would leave before they could be looked at.
    Pass(0.1f);
    EXPECT_TRUE(subtle.HasParent());
    EXPECT_FALSE(subtle.GetTopDrawableUnderCoord(200, 40)) << "it takes clicks";
    const auto texts = subtle.GetAllChildren();
    EXPECT_TRUE(std::ranges::any_of(
        texts, [&](const Drawable* node) { return node->Text() == "Downloading: " + name.substr(0, 40); }));
    Play(1.5f);
    EXPECT_TRUE(manager.ActiveDialogs().empty());

    manager.ShowDownloadingBoxSubtle("a", *get(), 0, false, false);
    // After 4 seconds without an answer the subtle box is still there, and after 6 it has given
    // up.
    for (int i = 0; i < 40; ++i)
        Pass(0.1f); // no answer comes
    EXPECT_FALSE(manager.ActiveDialogs().empty());
    for (int i = 0; i < 20; ++i)
        Pass(0.1f);
    EXPECT_TRUE(manager.ActiveDialogs().empty()) << "it hides buttons for nothing";
    // The answer that was held back arrives now, when its box is gone, and before the script is
    // taken away.
    Play(0.1f);
    platform::WebRequest::SetScript(nullptr);
}

TEST_F(Dialogs, NoticesLeaveByThemselves)
{
    manager.ShowNotification("Marta is back", 1);
    manager.ShowErrorBox("No honey", 1);
    manager.ShowExceptionLog("first");
    // Both messages go into one dialog. Together with the notification that makes the two counted
    // below.
    manager.ShowExceptionLog("second");
    // The small sign of an error isn't counted: it takes neither keys nor clicks.
    EXPECT_EQ(manager.ActiveDialogCount(), 2);
    EXPECT_EQ(manager.ActiveBlockers(), 2);
    // The notices set to one second have left, while the log of exceptions stays until a click
    // beside it.
    Play(2);
    EXPECT_EQ(manager.ActiveDialogs(), (std::vector<Dialog*>{manager.GetTopDialog()}));
    Click(399, 299);
    EXPECT_FALSE(manager.IsOpen("ExceptionLogDialog"_sym));
    // The box has been used with one second before. The new time of 3 has to replace that, so it
    // is still open after 2.
    manager.ShowErrorBox("No honey again", 3);
    Play(2);
    EXPECT_TRUE(manager.IsOpen("ErrorBox"_sym));
}

}
