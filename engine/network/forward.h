#pragma once

namespace engine
{

class JSONRequestBase;
class ServerRequestsBase;
class ServerRequestsCorvelGameEngine;
class WebRequestProgressInfo;

}
