/*
 * Opens custom messages from JSON layouts and checks when their buttons and timers act. A test
 * writes only the elements. The fixture puts them into a titled layout, opens it with the listener
 * as callback and plays a second, so that the next steps meet a page that has arrived. The
 * listener's log then tells whether the dialog has closed, and how often.
 */
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/defs/features/layout_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/support/server_answers.h"

namespace game
{

class CustomMessage : public DialogScreen
{
protected:
    void Open(std::string_view elements)
    {
        const auto layout = New<LayoutDef>();
        layout->ReadData(Json::Parse(
            base::Concat(R"({"title": "The Notice", "width": 500, "height": 300, "elements": [)", elements, "]}"))
                .value());
        dialogs.ShowCustomMessageDialog(nullptr, *layout, Bind<&Listener::Confirmed>(listener.Get()));
        Play(1);
    }
    bool IsOpen(std::string_view text) const { return FindText(*root, text); }
};

TEST_F(CustomMessage, DoesWhatItsButtonsName)
{
    Open(R"({"type": "button", "text": "Sing", "action": "sing"},
        {"type": "button", "y": 80, "text": "Leave", "actions": [{"action": "close", "delay": 1}]})");
    FindButton(*root, "Sing")->Clicked();
    EXPECT_FALSE(FindButton(*root, "Sing")->Enabled()); // once is enough, unless it says otherwise
    FindButton(*root, "Leave")->Clicked();
    // The delay of one second starts with the click, so half a second is too early and two more
    // are enough.
    Play(0.5f);
    EXPECT_EQ(listener->Take(), "");
    Play(2);
    EXPECT_EQ(listener->Take(), "confirmed ");
    EXPECT_FALSE(IsOpen("The Notice"));
}

TEST_F(CustomMessage, CountsDownAndActsOnce)
{
    Open(
        R"({"type": "text", "text": "Soon", "timer": 3, "timer_mode": "countdown", "actions": [{"action": "close"}]})");
    // Open has played one second already, so about 2.5 of the 3 are over. The remaining half is
    // rounded up and shown as one second.
    Play(1.5f);
    EXPECT_TRUE(IsOpen("00:00:01"));
    EXPECT_EQ(listener->Take(), "");
    // The timer runs well past zero here, and the log must still hold a single answer.
    Play(2);
    EXPECT_EQ(listener->Take(), "confirmed ");
}

TEST_F(CustomMessage, ForgetsWhatTheLastOneWaitedFor)
{
    Open(R"({"type": "button", "text": "Later", "actions": [{"action": "close", "delay": 3}]})");
    FindButton(*root, "Later")->Clicked();
    // The delayed close is still waiting at this point. It has to end with its page, or it would
    // close the next one during the four seconds below.
    engine::DialogManager::Instance().HideAllActiveDialogs();
    EXPECT_EQ(listener->Take(), "confirmed ");
    Open(R"({"type": "text", "text": "Another one"})");
    Play(4);
    EXPECT_TRUE(IsOpen("Another one"));
    EXPECT_EQ(listener->Take(), "");
}

TEST_F(CustomMessage, ActsLaterAlthoughAnotherPageHasCome)
{
    const tests::ServerAnswers server([](std::string_view) {
        return R"({"success": true, "dialog_data":
            {"width": 400, "height": 200, "elements": [{"type": "text", "text": "Thank you"}]}})";
    });
    Open(R"({"type": "button", "text": "Send", "actions":
        [{"action": "close", "delay": 3}, {"action": "show_dynamic_dialog", "params": {"dialog": "thanks"}}]})");
    FindButton(*root, "Send")->Clicked();
    // Frames must run while waiting, because Play also delivers the results of the workers.
    server.Await([] { Play(0.1f); });
    EXPECT_TRUE(IsOpen("Thank you"));
    // The close was due three seconds after the click. It belongs to the dialog and not to the
    // page, so the new page does not cancel it.
    Play(4);
    EXPECT_EQ(listener->Take(), "confirmed ");
}

TEST_F(CustomMessage, OpensNothingWhenTheServerSendsNoPage)
{
    std::string answer = R"({"success": true})";
    // The answer is captured by reference, so the second call gets the text assigned in between.
    const tests::ServerAnswers server([&answer](std::string_view) { return answer; });
    const auto opens = [&] {
        const auto notice = New<CustomNotificationInfo>(Json::Parse(R"({"dialog": "evening"})").value());
        UserData::Instance().DynamicDialogHandler().NotificationClicked(*notice);
        server.Await([] { Play(0.1f); });
        Play(1);
        return engine::DialogManager::Instance().IsOpen("CustomMessageDialog"_sym);
    };
    EXPECT_FALSE(opens());
    answer = R"({"success": true, "dialog_data": {"title": "Bridge open again", "width": 400, "height": 200}})";
    EXPECT_TRUE(opens());
}

}
