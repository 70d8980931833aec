#pragma once

namespace game
{

class ChatHandler;
class ChatMessageDef;
class ChatRoomData;
class ChatRoomDef;
class ChatUserDef;
class ServerRequests;

}
