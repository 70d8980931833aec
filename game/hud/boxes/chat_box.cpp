/*
 * Joins the chat's parts into one box that is either docked in the game's UI or popped out, when
 * it can be moved and resized and also lists the room's users. Events of the ChatHandler flow into
 * the lists and the room selector, and the player's input flows back to the handler or its active
 * room. Layout places everything from size and poppedOut, so whatever changes these has to call it
 * afterwards. Moving, resizing and shifting the border between the lists share one gesture, from
 * BeginGesture through PointerMoved to EndGesture. Place, size and docking state are kept in
 * GameSettings.
 */
#include "game/hud/boxes/chat_box.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/boxes/chat_input.h"
#include "game/hud/boxes/chat_list.h"
#include "game/hud/boxes/chat_room_selector.h"
#include "game/server/chat_handler.h"
#include "game/server/chat_message_def.h"
#include "game/server/chat_room_data.h"
#include "game/server/chat_room_def.h"
#include "game/server/chat_user_def.h"

namespace game
{

namespace
{

constexpr std::int32_t topHeight = 34, inputHeight = 37, leastListHeight = 59;
// The height is exactly the top, the input and two lists at their least: 34 + 37 + 59 + 59 = 189.
constexpr Vector2 leastSize{200, 189};
constexpr float screenMargin = 10;

// Dresses a user up as a message, so that the same kind of list can show both users and messages.
Ref<ChatMessageDef> RowOf(const ChatUserDef& user)
{
    const auto row = New<ChatMessageDef>();
    row->UserID = user.ID;
    row->Name = user.Name;
    row->UserLinkOnly = true;
    row->AdminLevel = user.AdminLevel;
    row->HexColor = user.HexColor;
    return row;
}

}

ChatBox::ChatBox(OstvarsGameController& controller)
    : controller(controller),
      messages(New<ChatList>(3)),
      users(New<ChatList>(1)),
      input(New<ChatInput>()),
      rooms(New<ChatRoomSelector>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{messages, users, input, rooms})
        addChild(part);
    users->SetVisible(false);
    MakeButtons();
    ListenToChat();
    messages->OnClicked = Bind<&ChatBox::MessageClicked>(this);
    users->OnClicked = Bind<&ChatBox::UserClicked>(this);
    input->OnMessage = Bind<&ChatBox::Send>(this);
    input->OnReconnect = Bind<&ChatHandler::Reconnect>(&GetChatHandler());
    rooms->OnRoomSelected = Bind<&ChatBox::ChangeRoom>(this);
}

void ChatBox::MakeButtons()
{
    moveButton = engine::AddBox(*this, {0, 0, topHeight, topHeight}, Color::Clear);
    moveButton->Events().MouseDown.Add(Bind<&ChatBox::BeginMove>(this));
    // The icon lies over the clear box that starts the move, so it must let the pointer through.
    engine::AddGraphic(*this, "Icon_ChatMove", {8, 8})->SetMouseEnabled(false);
    popButton = engine::AddButton(*this, "Button_TinyBlue", "", {25, 25});
    popButton->OnClick = Bind<&ChatBox::TogglePoppedOut>(this);
    popArrow = engine::AddGraphic(*popButton, "Icon_DockChat", {12.5f, 12.5f});
    popArrow->SetMouseEnabled(false);
    popArrow->SetRotation(180);
    resizeButton = engine::AddPanel(*this, "Button_TinyBlue", {0, 0, 25, 25});
    resizeButton->SetVisible(false);
    resizeButton->Events().MouseDown.Add(Bind<&ChatBox::BeginResize>(this));
    border = engine::AddBox(*this, {}, Color::Clear);
    border->SetVisible(false);
    border->Events().MouseDown.Add(Bind<&ChatBox::BeginMoveBorder>(this));
}

// --- Layout

std::int32_t ChatBox::UserListHeight() const
{
    // Docked, the user list is hidden and takes no room. Popped out at a height of 400, both lists
    // share 329, so the users get between 59 and 270. The inner maximum keeps the upper bound from
    // falling below the lower one in a low box, which std::clamp doesn't allow.
    if (!poppedOut)
        return 0;
    const std::int32_t both = std::int32_t(size.y) - topHeight - inputHeight,
                       wanted = GameSettings::Instance().ChatUserListHeight;
    return std::clamp(wanted, leastListHeight, std::max(leastListHeight, both - leastListHeight));
}

void ChatBox::Layout(std::int32_t width, std::int32_t height)
{
    // Has to come first, since UserListHeight works from size.
    size = {float(width), float(height)};
    const std::int32_t usersHeight = UserListHeight();
    rooms->Layout(width, topHeight);
    if (poppedOut)
        users->Layout(width, usersHeight);
    users->SetPosition({0, topHeight});
    // The messages get what is left: with a height of 400 and 100 for the users it is 400 - 34 -
    // 37 - 100 = 229, starting at 134.
    messages->Layout(width, height - topHeight - inputHeight - usersHeight);
    messages->SetPosition({0, float(topHeight + usersHeight)});
    input->Layout(width, inputHeight);
    input->SetPosition({0, size.y - inputHeight});
    popButton->SetPosition({size.x - 31, 4});
    resizeButton->SetPosition({size.x - 31, size.y - 32});
    // The border is a strip 10 high whose middle lies on the line between the two lists, so it can
    // be grabbed from either side.
    border->Sprite().SetAsBox(width, 10, Color::Clear);
    border->SetPosition({0, messages->Y() - 5});
    CheckAvoidRegions();
}

// --- Popping in and out

void ChatBox::PopIn()
{
    Pop(false, true);
}

void ChatBox::PopOut()
{
    Pop(true, true);
}

void ChatBox::TogglePoppedOut()
{
    Pop(!poppedOut, true);
}

// With toLastPlace the box returns to its saved place and size; without it, it stays where it is,
// as a drag needs. The flag is changed first because Layout, at the end, depends on it. Asking for
// the state the box is already in does nothing.
void ChatBox::Pop(bool out, bool toLastPlace)
{
    if (std::exchange(poppedOut, out) == out)
        return;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{users, resizeButton, border})
        part->SetVisible(out);
    popArrow->SetRotation(out ? 0 : 180);
    GameSettings& settings = GameSettings::Instance();
    if (out && toLastPlace) {
        // A saved coordinate below 1 counts as not set, and the box then shifts by 10 from where
        // it was. The size is likewise taken over only if both saved sides are positive.
        SetPosition({settings.ChatX >= 1 ? float(settings.ChatX) : X() - 10,
            settings.ChatY >= 1 ? float(settings.ChatY) : Y() - 10});
        if (settings.ChatWidth > 0 && settings.ChatHeight > 0)
            size = {float(settings.ChatWidth), float(settings.ChatHeight)};
    } else if (out) {
        // Popped out by a drag, the box keeps its present size, which becomes the saved one.
        settings.ChatWidth = std::int32_t(size.x);
        settings.ChatHeight = std::int32_t(size.y);
    }
    const OstvarsGameScreen& screen = controller.GameScreen();
    RemoveFromParent();
    (out ? screen.UnscaledUpperUILayer() : screen.UILayer()).addChild(this);
    settings.ChatPoppedOut = out;
    settings.SaveLocalSettings();
    PoppedOut();
    Layout(std::int32_t(size.x), std::int32_t(size.y));
    messages->ScrollToEnd();
}

// --- Moving and resizing

void ChatBox::BeginMove()
{
    // Dragging the docked box pops it out first. The start position is read only after that,
    // because the box has changed its parent by then.
    if (!poppedOut)
        Pop(true, false);
    before = Position();
    BeginGesture(Gesture::Move);
}

void ChatBox::BeginResize()
{
    before = size;
    BeginGesture(Gesture::Resize);
}

void ChatBox::BeginMoveBorder()
{
    // For the border, the vertical start value is the list's height, so the pointer's way down
    // adds straight to it.
    before = {0, users->Height()};
    BeginGesture(Gesture::MoveBorder);
}

void ChatBox::BeginGesture(Gesture which)
{
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    gesture = which;
    grabbedAt = pointer.MousePos;
    // Listened to on the pointer as a whole, not on the button, so the gesture goes on when the
    // pointer leaves the box. EndGesture takes both handlers off again.
    pointer.MouseMove.Add(Bind<&ChatBox::PointerMoved>(this));
    pointer.MouseUp.Add(Bind<&ChatBox::EndGesture>(this));
}

void ChatBox::PointerMoved(Vector2 pointer)
{
    // Always reckoned from the start of the gesture: a box at 100, grabbed at 500, goes to 130
    // when the pointer is at 530. So the box meets the pointer again after being held at a limit.
    const Vector2 wanted = before + pointer - grabbedAt,
                  room = engine::EngineSettings::Instance().ScreenSize() - Vector2{screenMargin, screenMargin};
    if (gesture == Gesture::Move) {
        // On a screen 1280 wide, a box of 300 can go from x = 10 to 1270 - 300 = 970. If it is too
        // large for that range, the right and lower limits win.
        SetPosition({std::min(std::max(wanted.x, screenMargin), room.x - size.x),
            std::min(std::max(wanted.y, screenMargin), room.y - size.y)});
        return CheckAvoidRegions();
    }
    // The least size is applied last, so it holds even where the screen leaves less room.
    if (gesture == Gesture::Resize)
        size = {std::max(std::min(wanted.x, room.x - X()), leastSize.x),
            std::max(std::min(wanted.y, room.y - Y()), leastSize.y)};
    else
        GameSettings::Instance().ChatUserListHeight = std::int32_t(wanted.y);
    // The border's raw height may be out of range during the drag. UserListHeight limits it
    // whenever it is read, and EndGesture stores the limited value.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ChatBox::EndGesture()
{
    engine::MouseUpdater::Instance().MouseMove.Remove(Bind<&ChatBox::PointerMoved>(this));
    engine::MouseUpdater::Instance().MouseUp.Remove(Bind<&ChatBox::EndGesture>(this));
    GameSettings& settings = GameSettings::Instance();
    // The gesture is reset before the results are stored. Settings are saved to disk here, once
    // per gesture, not on every move.
    const Gesture ended = std::exchange(gesture, Gesture::None);
    if (ended == Gesture::Move) {
        settings.ChatX = std::int32_t(X());
        settings.ChatY = std::int32_t(Y());
    } else if (ended == Gesture::Resize) {
        settings.ChatWidth = std::int32_t(size.x);
        settings.ChatHeight = std::int32_t(size.y);
        users->ScrollToStart();
    } else
        settings.ChatUserListHeight = UserListHeight();
    // A move leaves the lists' heights alone; the other gestures change them, so the newest
    // message is brought back into view.
    if (ended != Gesture::Move)
        messages->ScrollToEnd();
    settings.SaveLocalSettings();
}

// --- Regions to avoid

void ChatBox::AddChatAvoidRegion(ChatAvoidRegion& region)
{
    avoided.Add(&region);
    CheckAvoidRegions();
}

void ChatBox::RemoveChatAvoidRegion(ChatAvoidRegion& region)
{
    avoided.Remove(&region);
    CheckAvoidRegions();
}

void ChatBox::CheckAvoidRegions()
{
    const Vector2 corner = LocalToGlobal({}), end = corner + size;
    bool hides = false;
    for (const Ref<ChatAvoidRegion>& region : avoided) {
        const Rect& area = region->Rectangle;
        // The comparisons are strict, so a box that merely touches a region's edge doesn't count
        // as overlapping it.
        hides = hides || (end.x > area.x && corner.x < area.Right() && end.y > area.y && corner.y < area.Bottom());
    }
    // Only the popped-out box gives way; docked, it stays visible whatever the regions are.
    SetVisible(!poppedOut || !hides);
}

// --- The chat tells

ChatHandler& ChatBox::GetChatHandler() const
{
    return ChatHandler::Instance();
}

void ChatBox::ListenToChat()
{
    ChatHandler& chat = GetChatHandler();
    chat.ServerDisconnectedEvent.Add(Bind<&ChatBox::Disconnected>(this));
    chat.ChatMessageEvent.Add(Bind<&ChatBox::NewMessage>(this));
    chat.ChatRoomChangedEvent.Add(Bind<&ChatBox::RoomChanged>(this));
    chat.ChatRoomListUpdatedEvent.Add(Bind<&ChatBox::RoomsUpdated>(this));
    chat.ChatUserLeftEvent.Add(Bind<&ChatBox::UserLeft>(this));
    chat.ChatUserJoinedEvent.Add(Bind<&ChatBox::UserJoined>(this));
}

void ChatBox::Connect()
{
    if (!GetChatHandler().IsConnected())
        GetChatHandler().Connect();
}

void ChatBox::Disconnect()
{
    GetChatHandler().Disconnect();
}

void ChatBox::Disconnected()
{
    input->Disconnected();
}

void ChatBox::UserJoined(ChatUserDef& user)
{
    // A user already listed under the same ID is ignored, so repeated events make no second row.
    if (std::ranges::find(joined, user.ID, [](const ChatUserDef* one) { return one->ID; }) != joined.end())
        return;
    joined.emplace_back(&user);
    ShowUsers();
    rooms->ShowCurrentRoom();
}

void ChatBox::UserLeft(ChatUserDef& user)
{
    std::erase_if(joined, [&user](const ChatUserDef* one) { return one->ID == user.ID; });
    ShowUsers();
    users->ScrollToStart();
    rooms->ShowCurrentRoom();
}

void ChatBox::ShowUsers()
{
    std::vector<Ref<ChatMessageDef>> rows;
    for (const ChatUserDef* const user : joined)
        rows.push_back(RowOf(*user));
    users->SetRows(std::move(rows));
}

void ChatBox::RoomsUpdated(const std::vector<Ref<ChatRoomDef>>& all)
{
    rooms->SetRooms(all);
    const ChatRoomData* const active = GetChatHandler().ActiveRoom();
    // Without an active room no entry matches, so active is not read below and the first room is
    // chosen. An empty list leaves the current room as it was.
    const auto isActive
        = [active](const ChatRoomDef* room) { return active && room->InstanceID == active->InstanceID; };
    if (!all.empty())
        rooms->SetCurrentRoom(std::ranges::any_of(all, isActive) ? active->InstanceID : all.front()->InstanceID);
}

void ChatBox::RoomChanged(ChatRoomData& room)
{
    // The list belongs to one room, so the users of the previous one go before those of the new
    // one are added.
    joined.clear();
    for (const auto& [id, user] : room.UserDetails)
        joined.push_back(user);
    ShowUsers();
    rooms->SetCurrentRoom(room.InstanceID);
}

void ChatBox::NewMessage(ChatRoomData& room)
{
    if (ChatMessageDef* const message = room.LastMessage())
        messages->Add(message);
}

// --- The player does

void ChatBox::Send(const std::string& text)
{
    // Nothing is sent while no room is active.
    if (ChatRoomData* const room = GetChatHandler().ActiveRoom())
        room->SendMessage(text);
}

void ChatBox::ChangeRoom(const ChatRoomDef& room)
{
    GetChatHandler().ChangeRoom(room.ServerID, room.RoomID, room.InstanceID);
}

void ChatBox::MessageClicked(ChatMessageDef& message)
{
    // A message with a link opens it and, in addition, brings up the dialog for its sender.
    if (!message.ClickLink.empty())
        Game::Instance().OpenURL(message.ClickLink);
    ShowUser(message.UserID, &message);
}

void ChatBox::UserClicked(ChatMessageDef& row)
{
    // The row was only made up by RowOf and is no real message, so none is passed on.
    ShowUser(row.UserID, nullptr);
}

void ChatBox::ShowUser(std::int32_t id, ChatMessageDef* message)
{
    // Only users now in the room can be found. A click on a message whose sender has left opens no
    // dialog.
    const auto user = std::ranges::find(joined, id, [](const ChatUserDef* one) { return one->ID; });
    if (user != joined.end())
        GameDialogs::Instance().ShowUserMessageDialog(**user, GetChatHandler(), message);
}

}
