#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

class ChatInput;
class ChatList;
class ChatRoomSelector;

// A part of the screen that a floating chat must not hide. Its owner moves it.
class ChatAvoidRegion : public base::Object
{
public:
    Rect Rectangle;
};

// The chat of the battle screen. It stands in the interface, or the player pulls it out: then it shows the room's
// users, too, and can be moved and resized. The settings keep its place.
class ChatBox : public engine::Drawable
{
public:
    explicit ChatBox(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height);
    void AddChatAvoidRegion(ChatAvoidRegion&);
    void RemoveChatAvoidRegion(ChatAvoidRegion&);
    void CheckAvoidRegions(); // after moving one
    void PopIn();
    void PopOut();
    bool IsPoppedOut() const { return poppedOut; }
    Callbacks<void()> PoppedOut; // or in
    void Connect();
    void Disconnect();
    ChatHandler& GetChatHandler() const;

private:
    enum class Gesture { None, Move, Resize, MoveBorder };

    void MakeButtons();
    void ListenToChat();
    void TogglePoppedOut();
    void Pop(bool out, bool toLastPlace);
    std::int32_t UserListHeight() const;

    // Dragging by the player
    void BeginMove();
    void BeginResize();
    void BeginMoveBorder();
    void BeginGesture(Gesture);
    void PointerMoved(Vector2);
    void EndGesture();

    // The chat tells
    void UserJoined(ChatUserDef&);
    void UserLeft(ChatUserDef&);
    void RoomsUpdated(const std::vector<Ref<ChatRoomDef>>&);
    void RoomChanged(ChatRoomData&);
    void NewMessage(ChatRoomData&);
    void Disconnected();
    void ShowUsers();

    // The player does
    void Send(const std::string& text);
    void ChangeRoom(const ChatRoomDef&);
    void MessageClicked(ChatMessageDef&);
    void UserClicked(ChatMessageDef&);
    void ShowUser(std::int32_t id, ChatMessageDef*);

    OstvarsGameController& controller;
    Ref<ChatList> messages;
    Ref<ChatList> users; // only while it floats
    Ref<ChatInput> input;
    Ref<ChatRoomSelector> rooms;
    Ref<engine::Drawable> moveButton;
    Ref<engine::Drawable> resizeButton;
    Ref<engine::DrawableButton> popButton;
    Ref<engine::Drawable> popArrow;
    Ref<engine::Drawable> border; // between users and messages
    std::vector<Ref<ChatUserDef>> joined;
    Set<Ref<ChatAvoidRegion>> avoided;
    bool poppedOut = false;
    Vector2 size;
    Gesture gesture{};
    Vector2 grabbedAt;
    Vector2 before; // place, size or height of the users when it began
};

}
