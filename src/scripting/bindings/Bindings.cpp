#include "scripting/bindings/Bindings.h"

void ExposeAll()
{
    ExposeMaths();
    ExposeScene();
    ExposeScripting();
    ExposeSoldiers();
    ExposeWidgets();
}
