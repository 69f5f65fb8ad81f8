#include "server/route.h"

// The client reports its address for push messages by itself. This server sends none, and only says thanks.
static const Route notificationRoute{"logic.logicHandler.uploadNotification", "S2CUploadNotification",
                                     [](Request&) { return Json::object(); }};
