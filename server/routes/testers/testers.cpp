#include "server/realm.h"
#include "server/route.h"

namespace {

const Route testerRoutes[] = {{"gm.gmHandler.debugCommon", "S2CDebug", TesterCommand::answer}};

}  // namespace
