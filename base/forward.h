/*
 * Declares shared types without defining them, so headers can name them in pointers, references
 * and template arguments without including their definitions.
 */
#pragma once

namespace base
{

class Interface;
class Json;
class Object;
class Subscriptions;
class Symbol;
struct Color;
struct Matrix;
struct Rect;
struct Vector2;
struct Vector3;
template <class Signature>
class ActionList;
template <class Signature>
class Callback;
template <class K, class V>
class Dictionary;
template <class Signature>
class Event;
template <class T>
class Ref;
template <class K>
class Set;
template <class T>
class Weak;

}
