/*
 * Checks that a click on another room only reports the wish to go there: the title keeps the old
 * room until SetCurrentRoom names the new one.
 */
#include "game/hud/boxes/chat_room_selector.h"
#include "game/server/chat_room_def.h"
#include "tests/game/dialogs/dialog_screen.h"
#include "tests/game/hud/shown_texts.h"

namespace game
{

class ChatRooms : public DialogScreen
{
protected:
    static Ref<ChatRoomDef> Room(std::string name, std::int32_t instance, std::int32_t users)
    {
        const auto room = New<ChatRoomDef>();
        room->Name = std::move(name);
        room->InstanceID = instance;
        room->UserCount = users;
        return room;
    }
};

TEST_F(ChatRooms, TheTitleWaitsForTheChat)
{
    MakeGraphics({"BGThin", "CheckIcon", "UI_DropDownArrow", "UI_TextField", "circle_16"});
    const auto selector = New<ChatRoomSelector>();
    std::string asked;
    selector->OnRoomSelected = Bind(selector, [&asked](const ChatRoomDef& room) { asked += room.Name; });
    root->addChild(selector);
    selector->Layout(300, 34);
    selector->SetRooms({Room("Lobby", 1, 12), Room("Forge", 2, 3)});
    selector->SetCurrentRoom(1);
    // The first click lands on the title and opens the list, which lets the second one find Forge.
    Click(*root, "Lobby (12)");
    Click(*root, "Forge (3)");
    EXPECT_EQ(asked, "Forge");
    EXPECT_EQ(ShownTexts(*selector), "[Lobby (12)]");
    selector->SetCurrentRoom(2);
    // The callback appends, so asked would read ForgeForge if SetCurrentRoom reported a selection
    // as well.
    EXPECT_EQ(asked, "Forge");
    EXPECT_EQ(ShownTexts(*selector), "[Forge (3)]");
}

}
