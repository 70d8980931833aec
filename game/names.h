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

namespace engine
{
namespace DrawableProperties
{
}
namespace MiniUtils
{
}
namespace Parser
{
}
namespace SafeRead
{
}
namespace TagParser
{
}
}

// The names that every class uses, without their namespace.
namespace game
{

using base::ActionList;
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
using engine::Quad;
using namespace base::literals;

namespace DrawableProperties = engine::DrawableProperties;
namespace MiniUtils = engine::MiniUtils;
namespace Parser = engine::Parser;
namespace SafeRead = engine::SafeRead;
namespace TagParser = engine::TagParser;

}
