/*
 * Declares class names, so that headers can mention them without including their definitions.
 */
#pragma once

namespace game
{

class ChatHandler;
class ChatMessageDef;
class ChatRoomData;
class ChatRoomDef;
class ChatServerDetails;
class ChatUserDef;
class ServerRequests;
class WebSocket;
class WebSocketHandler;
class WebSocketMessage;

}
