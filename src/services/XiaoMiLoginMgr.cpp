#include "services/XiaoMiLoginMgr.h"

#include "engine/platform/Log.h"
#include "services/Bridge.h"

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
    const std::string library = "com.zvk.xiaomi.XiaoMiBridge";
    if (!Bridge::Has(library))
        return Log(LogKind::Error, "Can't find XiaoMiBridge");
    std::vector<BridgeValue> values;
    if (method == "Init")
        values.push_back(Activity());
    Bridge::installed->Call(library, method, values);
}
