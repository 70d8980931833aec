#pragma once

namespace engine
{

class ServerRequestsBase;
class ServerRequestsCorvelGameEngine;
class WebRequestProgressInfo;

}
