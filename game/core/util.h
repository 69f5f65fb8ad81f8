#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/motion/flow.h"
#include "engine/motion/tween.h"

class Camera;
class Object;
class Text;
class Texture;

// What every corner of the game needs now and then: texts for numbers, checks of texts, random draws, and a
// few services of the phone.
class Util {
public:
    // Numbers for the player
    static std::string toThreeParts(std::int64_t num);     // 1,234,567
    static std::string formatNumber(std::int64_t num);     // 1.2M
    static std::int64_t getRoundNumber(std::int64_t num);  // cut to what formatNumber shows

    static bool isValidName(std::string_view text);  // for a player: letters, digits, blanks, "'" and "-"

    // Random draws
    static std::int32_t getRandomNum(std::int32_t min, std::int32_t max);  // below max
    static std::int32_t getRandomNumNoRepeating(std::int32_t min, std::int32_t max, std::int32_t last);
    static void shuffle(std::vector<std::int32_t>& list);  // no number stays where it was
    static std::vector<std::int32_t> pickData(std::int32_t n,
                                              std::int32_t pickCount);  // different ones below n
    static std::int32_t getRandomValueWithWeight(const std::vector<std::int32_t>& numbers,
                                                 const std::vector<std::int32_t>& weights);

    // The end and the two control points of a bend around one side, for pathTo.
    static std::vector<Vec3> getAverageBezierPath(Vec3 startPos, Vec3 endPos, bool clockwise);

    // The phone
    static void ShowSystemDialog(std::string title, std::string message, std::string btnTitle,
                                 std::function<void()> btnCallback);  // stays whatever the player presses
    static bool isAppInstalled(std::string_view androidPackageName, std::string_view iosPackageName);
    static void scheduleLocalNotification(std::string_view notifyId, std::int32_t notifySeconds,
                                          std::string_view title, std::string_view content);
    static void unscheduleAllLocalNotification();

    static std::string stackInfo();  // who has called, a line each

    // For patch scripts: nothing else of the game calls what follows.
    static bool isFloatEqual(float a, float b);
    static int compareVersion(std::string_view version1, std::string_view version2);  // 1, 0 or -1
    static std::string getMd5(std::string_view msg);
    static bool containEmoj(std::string_view text);
    static bool containPunctuation(std::string_view text);
    static std::vector<float> CalculateCumulativeProbabilities(const std::vector<std::int32_t>& weights);
    static std::int32_t GetRandomIndex(const std::vector<float>& cumulativeProbabilities);
    static Object* FindChildRecursively(const Object& parent, std::string_view childName);
    // Where in the world a part of a text stands, or the character before an index; else the text's own
    // place.
    static Vec3 GetPosAtText(const Text& text, std::string_view strFragment);
    static Vec3 GetPosAtText(const Text& text, std::int32_t charIndex);
    static Tween labelLoadingAnim(Text* label, std::string txt, float interval);  // "Loading...", for ever
    static Tween itemBreath(Object& t);
    // Pictures, written as PNG
    static std::unique_ptr<Texture> CameraCapture(Camera& camera, Rect rect, const std::string& fileName);
    static Flow<> ScreenCapture(Rect rect, std::string fileName, std::function<void()> callBack);
    static Flow<> ScreenShotTex(std::string fileName, std::function<void()> callBack);
    static void showSystemGdpr(std::string title, std::string message, std::string linkTitle,
                               std::string agreeTitle, std::string linkUrl,
                               std::function<void()> agreeCallback);
    static bool androidInstalledApp(std::string_view appName);
    static bool iosInstanlledApp(std::string_view appName);
    static void LongStrLog(std::string_view log);
    static void printStackInfo();
};
