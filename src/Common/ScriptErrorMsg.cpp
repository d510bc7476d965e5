/*
 * Turns a survived error into a record with the code version and the player's fields, and posts it
 * through Reports. In debug mode scriptError() also logs it and shows a message box.
 */
#include "src/Common/ScriptErrorMsg.h"

#include "engine/base/Log.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Include/VersionConfig.h"

#include <algorithm>

namespace ravo {

void scriptError(std::string_view message) {
    const std::string text = fmt::format("SCRIPT ERROR: {}", message);
    sendMsgToServer(text);
    if (!state().appDebugMode) return;
    const std::string line(40, '-');
    for (const std::string& part : {line, text, line}) log::info("{}", part);
    showMessageBox(text);
}

void sendMsgToServer(std::string_view errorText) {
    if (isMac()) return;
    std::string bug = fmt::format("[ (Hot_version={})\n{}\n]", CODE_VERSION, errorText);
    std::ranges::replace(bug, '\'', '"');
    Value record = Reports::player();
    record.set("step", "scriptError").set("bug", bug);
    // The text is its own key, so equal errors are held back even when the player's fields have
    // changed.
    Reports::getInstance().postOnce(bug, std::move(record), Reports::Mode::LogSearch);
}

}
