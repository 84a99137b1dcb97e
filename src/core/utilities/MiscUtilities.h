// Small operations that every screen shares: texts with the player's name in them, web addresses,
// and what is done to objects again and again.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/time/Dates.h"
#include "engine/objects/Object.h"
#include "engine/values/Color.h"
#include "engine/values/Fields.h"
#include "engine/values/OrderedMap.h"

class Sprite;
class Texture;
struct IconDecorator;
struct TransformOffset;

namespace MiscUtilities {

// The callback for buttons that only close their dialog.
inline void NoneCB() {}

// ---- Texts.
// Puts the names of the player, of people, places and things in place of their tags: "<name>",
// "<title>", "<nickname_3>", "<areaName_1>", "<questName_1_2>", "<cardName_12>", "<cardTitle_12>",
// "<itemName_5>", "<key_CAPTION>". A tag that leads nowhere stays.
std::string RegText(std::string input);
// Only "<name>", and only while the player is choosing it.
std::string RegTex_ProcessAvatarMode(std::string input);
// "09:05" today, "9/5" on any other day.
std::string ShowRestTime(DateTime time);
// 12 becomes "拾貳". From 0, which is empty, to 999999999.
std::string GetCountRefundInfoInChinese(int inputNum);
// "F2B84B", and one part of it.
std::string ToRGBHex(const Color& color);
uint8_t ToByte(float value);
// The values of an enumeration in a text like "Low, High,3"; what is no such value is left out.
template <typename T>
std::vector<T> AnalysisDeviceConfigr(std::string_view config);

// ---- Web addresses.
using Parameters = OrderedMap<std::string, std::string>;
// Whether the text is an address, or holds one for each language; `webURL` is then the player's.
bool IsWebviewURL(std::string_view url, std::string& webURL);
// Tells a web page who is playing, on which server and in which language.
std::string AppendNeededURL(std::string url);
// What comes before the next parameter: "?", "&" or nothing.
std::string_view CheckPrepos(std::string_view origURL);
// Calls back once, with the address as it is to be opened and all its parameters.
void ProcessingURL(const std::string& url,
                   const std::function<void(std::string url, Parameters parameters)>& callback);
// Puts those parameters into the address, in front of its own, and takes out what is for the client
// alone.
std::string RebuildURL(const std::string& url, Parameters parameters = {});
// For the log: the parameters can tell who is playing.
std::string_view WithoutQuery(std::string_view url);

// ---- Versions.
// Whether the client is older (-1), newer (1) or the same (0) as the game server; one of those
// listed is enough.
bool CheckClientVersionIs(const std::vector<int>& checkType);

// ---- Dates; the bounds of days, weeks and months stand in Dates.h.
using ::GetMonthEnd;
using ::GetMonthStart;
using ::GetTodaysBegin;
using ::GetTodaysEnd;
using ::GetWeekEnd;
using ::GetWeekStart;
using ::ParseDateTime;

// ---- Members by name.
// False when the record has no such member of that type.
template <typename T, typename Record>
bool SetPropertyValue(Record& record, std::string_view name, T value);
// 0, or whatever is empty, when there is none.
template <typename T, typename Record>
T GetPropertyValue(const Record& record, std::string_view name);

// ---- Numbers.
bool IsInvalidVector(Vec3 vector);
// The nearest of the steps between two bounds, which count on beyond them.
float SnapToStep(float subject, float min, float max, int steps);
Vec3 ClampVector(Vec3 source, Vec3 lowerBound, Vec3 upperBound);
// An angle from -180, which is left out, to 180.
float WrapDegree(float degrees);
Vec3 WrapEulerAngle(Vec3 degrees);
// 0 up to, not including, `intervalMax`; with 0 the number itself. No other lower bound is
// known: any gives 0 and a warning.
int WrapInt(int subject, int intervalMax, int intervalMin = 0);
Vec3 RandomVector(Vec3 lowerBound, Vec3 upperBound);
float TruncateWithBase(float number, float base);
// The one that is farther from 0, or nearer to it.
template <typename T>
T AbsMax(T a, T b) {
  return std::abs(a) < std::abs(b) ? b : a;
}
template <typename T>
T AbsMin(T a, T b) {
  return std::abs(a) < std::abs(b) ? a : b;
}

// ---- Objects.
// At its parent's origin, without turn, at scale 1.
void ResetLocalTransformation(Object& subject);
void CopyLocalTransformation(Object& target, const Object& source);
// Its place and turn in the world, whatever the two stand under.
void CopyTransformationExceptScale(Object& target, const Object& source);
void SetLocalTransformOffset(Object& subject, const TransformOffset& offset);
// The first of that name; null without a root or a name.
Object* FindDirectChildByName(const Object* root, std::string_view name);
void DisableRootChildren(Object& root);
// Poses the object as that clip of its ClipPlayer begins, and leaves nothing playing.
void PositionToFirstFrame(Object& target, const std::string& clip);
void SwitchState(Object* ui, bool active);
// Lays out the grids and tables on these objects at once.
void UpdateWidget(const std::vector<Ref<Object>>& containers);

enum class ElementSearchType { Self, Child, Parent };
// The first component found, in the order of the list.
template <typename T>
T* SearchComponentByType(const Object* self, const std::vector<ElementSearchType>& searchList);
template <typename T>
T* FindChildComponent(const Object& parent);
template <typename T>
T* FindParentComponent(const Object& self);

// ---- Icons.
// Shows a picture of an atlas ("package/atlas"), in its own size when `pixelSize` says so. What
// cannot be found hides the widget.
bool ShowSprite(Sprite* sprite, std::string_view atlas, std::string_view name,
                bool pixelSize = false);
// Puts each decoration on the icon of the same place, and those that are assets of a package below
// `root`. `originDepth` keeps the depth that each icon had before, so that it can be done again.
void SetIconDecorations(Object* root, const std::vector<IconDecorator>& decorations,
                        const std::vector<Ref<Sprite>>& icons, std::map<int, int>* originDepth,
                        int sortOrderBase);
void SetIconDecoration(Object* root, const IconDecorator* decoration, Sprite* icon,
                       std::map<int, int>* originDepth, int index, int sortOrderBase);

// ---- Later. Each is a routine, for whatever host it is started on.
Routine DelayedLambda0Arg(float seconds, std::function<void()> action);
Routine DelayedFrameLambda0Arg(std::function<void()> action, int frames);
// Covers the screen with a colour that turns into another one, in real time.
Routine Fade(float seconds, Color from, Color to, std::function<void()> finished);
// Turns the loudness of everything from one value to another in the same way.
Routine FadeGlobalSound(float seconds, float from, float to, std::function<void()> finished);

// ---- For developers.
// An entry of the log, in a colour where one is named.
void Log(std::string_view msg, std::string_view color = {});
// Logs how many milliseconds lie between one event and the next. Both kinds are the same.
enum class TimePassEventType { SinceBeginning = 0, SinceLastTime = 0 };
void TimePassStart();
void TimePassEvent(std::string_view eventLog,
                   TimePassEventType type = TimePassEventType::SinceLastTime);
void TimePassEnd();

// As a PNG file in the data folder; false when that fails.
bool SaveTextureToFile(Texture* texture, std::string_view filePath);

// ---------------------------------------------------------------------------------------------

std::vector<std::string> SplitConfig(std::string_view config);

template <typename T>
std::vector<T> AnalysisDeviceConfigr(std::string_view config) {
  std::vector<T> values;
  for (const std::string& part : SplitConfig(config)) {
    T value;
    int64_t number;
    if (ParseJsonKey(part, number)) {
      values.push_back(static_cast<T>(number));
    } else if (ValueTraits<T>::FromName(value, part)) {
      values.push_back(value);
    }
  }
  return values;
}

template <typename T, typename Record>
bool SetPropertyValue(Record& record, std::string_view name, T value) {
  T* member = FindMember<T>(record, name);
  if (member) *member = std::move(value);
  return member;
}

template <typename T, typename Record>
T GetPropertyValue(const Record& record, std::string_view name) {
  const T* member = FindMember<T>(record, name);
  return member ? *member : T();
}

template <typename T>
T* FindChildComponent(const Object& parent) {
  for (Object* child : parent.Children()) {
    if (T* found = child->GetInChildren<T>(true)) return found;
  }
  return nullptr;
}

template <typename T>
T* FindParentComponent(const Object& self) {
  return self.Parent() ? self.Parent()->GetInParents<T>() : nullptr;
}

template <typename T>
T* SearchComponentByType(const Object* self, const std::vector<ElementSearchType>& searchList) {
  if (!self) return nullptr;
  for (ElementSearchType where : searchList) {
    T* found = where == ElementSearchType::Self    ? self->Get<T>()
               : where == ElementSearchType::Child ? FindChildComponent<T>(*self)
                                                   : FindParentComponent<T>(*self);
    if (found) return found;
  }
  return nullptr;
}

}  // namespace MiscUtilities
