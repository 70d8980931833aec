/*
 * Declares network classes by name, so headers can refer to them without their definitions.
 */
#pragma once

namespace engine
{

class JSONRequestBase;
class Moment;
class ServerRequestsBase;
class ServerRequestsCorvelGameEngine;
class WebRequestProgressInfo;

}
