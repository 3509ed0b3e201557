#pragma once

#include "core/SingletonBehavior.h"

/// Lets the daily tasks begin anew whenever the date changes, be it back or forth.
class DailyMgr : public SingletonBehavior<DailyMgr>
{
public:
    void Awake() override;
    void Update() override;

    void CheckRefresh();

private:
    double lastCheckTime = 0; // real time
};
