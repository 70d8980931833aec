#pragma once

#include "engine/display/node/drawable.h"
#include "engine/display/text/tmp_text.h"
#include "game/names.h"

// How numbers and words on the battlefield look: light, with an edge of ink.
namespace game::BattleText
{

inline const Color Ink = Color::FromHex(0x35203f);
inline const Color Damage = Color::FromHex(0xfff6dc); // damage that monsters take
inline const Color Critical = Color::FromHex(0xffd34a);
inline const Color Taken = Color::FromHex(0xe04030); // by heroes; also bad news
inline const Color Healing = Color::FromHex(0xb6f07a); // also good news
inline const Color GoldColor = Color::FromHex(0xffd98a);

inline void AddEdge(engine::Drawable& text)
{
    text.tmpText().SetOutline(Ink, 0.3f);
}

}
