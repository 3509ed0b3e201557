/*
 * Passes signing in and quitting on to a platform library, by the names of its methods. Try logs
 * exceptions, so its callers go on; Call by itself lets them through.
 */
#include "services/XiaoMiLoginMgr.h"

#include "core/PlayerMoments.h"
#include "engine/Engine.h"
#include "engine/platform/Log.h"
#include "services/Bridge.h"

namespace
{
const std::string library = "com.zvk.xiaomi.XiaoMiBridge";
}

void XiaoMiLoginMgr::Awake()
{
    ins = *this;
    playerMoments.onQuitting.AddListener(*this, XiaoMiQuit);
}

void XiaoMiLoginMgr::XiaoMiQuit()
{
    // Call would only log that the library is absent, and the game would never end.
    if (Bridge::Has(library))
        Call("setExitClickListener");
    else
        Engine::Quit();
}

void XiaoMiLoginMgr::Try(const std::string& method) const
try
{
    Call(method);
}
catch (const std::exception& error)
{
    Log(LogKind::Error, GetGameObject().name + " init error: " + error.what());
}

void XiaoMiLoginMgr::Call(const std::string& method)
{
    if (!Bridge::Has(library))
        return Log(LogKind::Error, "Can't find XiaoMiBridge");
    std::vector<BridgeValue> values;
    // "Init" alone is given the Activity; the other methods go without arguments.
    if (method == "Init")
        values.push_back(Activity());
    Bridge::installed->Call(library, method, values);
}
