#pragma once

#include <functional>
#include <string>
#include <string_view>

// What the phone knows and does. Here the options "phone.*" tell, so that any phone can be tried out.
namespace Phone {

std::string androidId();  // empty when it gives none
std::string model();
int memoryMegabytes();
int versionCode();  // of the installed app
std::string versionName();
bool isIos();  // "phone.system" is "ios"
bool isInstalled(std::string_view packageName);

enum class Network { None, Cellular, LocalArea, Other };
Network network();

// Answers later with the id for advertisers, whether it may be used, and what went wrong; false when it can't
// ask.
bool askAdvertisingId(std::function<void(std::string id, bool trackingEnabled, std::string error)> answer);

void openUrl(std::string_view url);  // the game goes to the background meanwhile
void share(std::string text);        // in the share sheet

}  // namespace Phone
