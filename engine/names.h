#pragma once

#include "base/bind.h"
#include "base/callbacks.h"
#include "base/color.h"
#include "base/dictionary.h"
#include "base/event.h"
#include "base/json.h"
#include "base/object.h"
#include "base/rect.h"
#include "base/symbol.h"
#include "base/vector.h"
#include "engine/foundation/quad.h"

// Names from base that every class uses, without their namespace.
namespace engine
{

using base::Bind;
using base::Callback;
using base::Callbacks;
using base::Color;
using base::Dictionary;
using base::Event;
using base::Json;
using base::New;
using base::Rect;
using base::Ref;
using base::Set;
using base::Symbol;
using base::Vector2;
using base::Weak;
using namespace base::literals;

}
